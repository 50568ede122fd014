/*
 * Shows one MenuGroup at a time as a filtered grid and keeps the opened groups as a path. Pressing
 * a row either runs its action or adds its group to the path, and going back removes the last one.
 * Grid callbacks read the group's filtered list by index, so the grid is refreshed after each
 * change of the filter.
 */
#include "Kelvo/devtools/console/ConsoleMenu.h"

#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ConsoleMenu)

void MenuGroup::SetFilter(const Text& filter) {
  // The exchange empties makeRows_, so rows are made once. filtered_ points into rows_, which must
  // not change afterwards.
  if (auto make = std::exchange(makeRows_, nullptr)) rows_ = make();
  auto wanted = lower(filter);
  filtered_ = empty;
  for (auto& row : rows_)
    if (lower(row.key.isAbsent() ? row.name : row.key).find(wanted) != std::string::npos) filtered_.add(&row);
}

void ConsoleMenu::plain(Node& node) {
  auto& grid = addPlainGrid(node, "commandGrid", {300, look.line});
  node.get<ConsoleMenu>()->commandGrid = grid;
}

void ConsoleMenu::onWake() {
  GUIHelper::AddButtonHandler(Btn_back, *this, &ConsoleMenu::OnBack);
  filter->onChanged.add(*this, &ConsoleMenu::OnFilterChanged);
}

void ConsoleMenu::Init() {
  if (path_.isEmpty()) Enter(makeConsoleMenu());
}

void ConsoleMenu::Enter(const Ref<MenuGroup>& group) {
  path_.add(group);
  Refresh();
}

// Shows all rows of the group, even if the input field still contains a filter.
void ConsoleMenu::Refresh() {
  auto group = current();
  if (!group) return;
  group->SetFilter("");
  menuName->setText("<< " + group->name.str());
  commandGrid->show<Console::Line>(
      *this, [group] { return group->filtered().size(); },
      [group](ConsoleMenu& self, int idx, Console::Line& line) {
        line.text->setText(group->filtered()[idx]->name);
        SmartGridItem::Set(line.node(), idx, self, &ConsoleMenu::press);
      });
  commandGrid->setPos(0);
}

void ConsoleMenu::press(int idx) {
  // A copy, so that the action stays alive whatever it does to the menu.
  auto row = *current()->filtered()[idx];
  row.group ? Enter(row.group) : row.press();
}

void ConsoleMenu::OnFilterChanged(const Text& text) {
  if (auto group = current()) group->SetFilter(text);
  commandGrid->Refresh(true);
}

void ConsoleMenu::OnBack() {
  // The first page stays in the path; going back from it hides the console.
  if (path_.size() < 2) return Console::Show(false);
  path_.takeLast();
  Refresh();
  filter->setText("");
}

}  // namespace Kelvo
