/*
 * Lets a tab show one of two sets of nodes and lets a group keep a single tab selected. A press
 * reaches OnClick(), which activates the page in the EnumTable, if one was given, and then raises
 * `callback`. A TabMenuGroup listens there, asks OnTabCheck, selects the tab and raises
 * OnTabChanged. OnClick() itself doesn't change the selection; that is left to whoever receives
 * the press.
 */
#include "Kelvo/ui/lists/TabMenu.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/parts/EnumTable.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TabMenu, TabMenuStrengthen, TabMenuTier, TabMenuJob)

void TabMenu::plain(Node& node) {
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  Rect::of(node).setSize({160, look.line});
  auto part = [&](const char* name, const Colour& bare) -> Node& {
    auto& image = create(name, &node).add<Image>();
    image.rect().fill();
    image.bare = bare;
    image.round = look.round;
    return image.node();
  };
  auto& tab = *node.get<TabMenu>();
  tab.off.add(part("Off", look.field));
  tab.on.add(part("On", look.button));
  // Matches `selected_`, which starts as false.
  tab.on[0]->setActive(false);
  auto& label = addPlain<Label>(node, "Text");  // not a PlainLabel, since tiers are shown as sprites
  label.rect().fill({look.gap / 2, 0});
  label.side = TextSide::Centre;
  label.hitTarget = false;
  label.node().add<PlainLine>();
  // A node named "Tab_Items" passes "Items" to captionOf(); other names are passed whole.
  label.setText(captionOf(node.name.substr(node.name.starts_with("Tab_") ? 4 : 0)));
}

void TabMenu::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &TabMenu::OnClick); }

void TabMenu::OnClick() {
  Ref<Object> self(this);  // the callbacks may destroy this tab
  // The local reference keeps the table alive even if the call leads to this tab getting another
  // one.
  if (auto table = enumTable_) table->SetActive(key);
  callback.raise(*this);
}

void TabMenu::setSelected(bool selected) {
  selected_ = selected;
  for (auto& part : on) SceneHelper::setActive(part, selected);
  for (auto& part : off) SceneHelper::setActive(part, !selected);
}

Text TabMenu::getText() const {
  auto labels = node().getBelow<PlainLabel>(true);
  return labels.empty() ? Text("") : labels.front()->shown();
}

// Skips the label of the badge.
void TabMenu::setText(const Text& text) {
  for (auto& label : node().getBelow<PlainLabel>(true)) {
    if (notifier && label->node().isBelow(notifier->node())) continue;
    if (auto format = label->node().get<LabelLocalFormat>()) format->textSetByCode = true;
    label->setText(text);
  }
}

void TabMenu::init(const Text& text) {
  for (auto& mark : imageMarks)
    if (mark) mark->OnApply(text);
  setText(text);
}

// Only remembers where a press leads; neither the page nor the selection changes yet.
void TabMenu::init(Ref<EnumTable> enumTable, int key) {
  enumTable_ = std::move(enumTable);
  this->key = key;
}

void TabMenuStrengthen::setStrengthen(int value) { setText("+" + std::to_string(value)); }
void TabMenuTier::setTier(int value) { setText(GUIHelper::getTierString(value)); }

// TabMenuGroup

TabMenuGroup::TabMenuGroup(List<Live<TabMenu>> tabs) : tabs_(std::move(tabs)) {
  for (auto& tab : tabs_) {
    if (!tab) continue;
    // Drops earlier listeners, including those of a previous group, so a tab answers to one group
    // at a time. Other listeners must be added after the group is made.
    tab->callback.clear();
    tab->callback.add(Callback<TabMenu&>(*this, &TabMenuGroup::OnTabClicked));
  }
}

void TabMenuGroup::OnTabClicked(TabMenu& tab) {
  Ref<Object> self(this);  // a listener may replace this group
  if (OnTabCheck && !OnTabCheck(tab)) return;
  // Selects before raising the event, so listeners already see the new tab in selected().
  setSelected(tab);
  OnTabChanged.raise(tab);
}

// Read from the tabs on each call, so it also reflects tabs that were selected without the group.
Live<TabMenu> TabMenuGroup::selected() const {
  for (auto& tab : tabs_)
    if (tab && tab->selected()) return tab;
  return nullptr;
}

// Null deselects all tabs. OnTabChanged isn't raised, so this can be called from its listeners.
void TabMenuGroup::setSelected(Live<TabMenu> selected) {
  for (auto& tab : tabs_)
    if (tab) tab->setSelected(tab == selected);
}

void TabMenuGroup::setActive(bool on) {
  for (auto& tab : tabs_) SceneHelper::setActive(tab, on);
}

}  // namespace Kelvo
