/*
 * Lists the collections of one type and keeps track of the selected one. Set takes the type and
 * restores the saved choice about completed collections; DoInvalidate then asks CollectionRules
 * for the rows, makes sure that the selection is among them and fills the cells. A click on a row
 * stores its collection and raises onClicked. The toggle saves the new choice and has the list
 * built again.
 */
#include "Kelvo/screens/characters/collections/CollectionListWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"
#include "Kelvo/screens/characters/collections/CollectionMaterialWidget.h"
#include "Kelvo/screens/characters/collections/CollectionNotifier.h"
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "Kelvo/screens/characters/collections/CollectionWindow.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionListItem, CollectionListWidget)

using SceneHelper::setActive;

// --- CollectionListItem

// Icon on the left; next to it the name with the ability icons, the slots, and the progress.
void CollectionListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float picture = 64, slot = 44, ability = 24;
  constexpr int abilities = 3;
  constexpr float left = picture + 2 * look.gap;
  setFixedLayout(node, {look.column, 104}, look.row);
  auto& frame = addPlate(node, "selected", chosen);
  frame.round = look.round;
  selected = frame.node();
  icon = addPicture(node, "picture", {}, Vector2::one * picture, look.field);
  pin(icon->node(), {0, 0.5f}, {look.gap, 0});
  for (int i = 0; i < abilities; ++i) {
    auto& plate = addPicture(node, "plate", {}, Vector2::one * ability, look.field);
    plate.round = look.round / 2;
    // Lines the plates up towards the right edge. At 24 wide and 4 apart, the three are shifted
    // left by 56, 28 and 0, in addition to the gap.
    pin(plate.node(), {1, 1}, {-look.gap - float(abilities - 1 - i) * (ability + 4), -look.gap});
    iconBgs.add(plate.node());
    icons.add(addPlate(plate.node(), "ability", {0, 0, 0, 0}));
  }
  tmp_name = addText(node, "name", {}, {}, look.normal);
  tmp_name->side = TextSide::Left;
  // The 100 on the right keeps the name clear of the ability plates, which take up 3 * 24 + 2 * 4
  // = 80 plus the gap.
  stretch(tmp_name->node(), {0, 1}, {1, 1}, {left, -look.gap - ability}, {100, look.gap});
  materials = addPlain<SmartGrid>(node, "slots");
  auto& slots = *materials->node().get<GridLayout>();
  slots.setStretches(false);
  slots.setCell(Vector2::one * slot);
  slots.setSpacing({look.gap, 0});
  slots.setPadding({});
  auto& view = materials->scroll->node();
  view.add<CanvasGroup>().input = false;  // clicks go to the row
  view.get<Image>()->bare = {0, 0, 0, 0};
  stretch(view, {0, 0}, {1, 0}, {left, 16}, {look.gap, -16 - slot});
  progress = addGauge(node, "progress", {}, {}, look.title);
  stretch(progress->node(), {0, 0}, {1, 0}, {left, 6}, {look.gap, -10});
  auto& done = addText(node, "done", {}, {}, look.large);
  done.setText("✓");
  done.colour = look.title;
  stretch(done.node(), {1, 0}, {1, 1}, {-50, 0}, {look.gap, 30});
  completed = done.node();
  notifier = addPlain<CollectionNotifierWidget>(node, "notifier");
}

void CollectionListItem::Set(Ptr<const CollectionData> collection, bool isSelected) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  GUIHelper::setSprite(icon, collection->icon);
  if (tmp_name) tmp_name->setText(CollectionDescTool::BuildName(collection->id));
  // The row has a fixed number of icons. With three, a collection with two abilities hides the
  // last icon, and a fourth ability would not be shown. Each icon needs a background at the same
  // index in iconBgs.
  for (int i = 0; i < icons.size(); ++i) {
    bool isThere = i < collection->buffs.size();
    setActive(icons[i], isThere);
    setActive(iconBgs[i], isThere);
    if (isThere) MonsterDescTool::setAbilityIcon(icons[i], collection->buffs[i]->abilityType);
  }
  int slots = collection->materials.size(), full = 0;
  // Adds 1 for each slot that lacks nothing.
  for (int i = 0; i < slots; ++i) full += CollectionRules::countMissing(*team, *collection, i) == 0;
  bool isDone = team->isCollectionCompleted(collection->id);
  // Three full slots of four give 0.75. A completed collection shows 1 regardless of the count,
  // and the test for 0 also keeps a collection without slots from dividing 0 by 0.
  GUIHelper::setValue(progress, isDone ? 1 : full == 0 ? 0 : float(full) / float(slots));
  setActive(completed, isDone);
  setActive(selected, isSelected);
  if (notifier) notifier->Set(collection);
  if (!materials) return;
  // The callback holds the collection itself, so it does not depend on the arguments of Set
  // staying alive.
  materials->show<CollectionMaterialWidget>(
      slots, [collection](int i, CollectionMaterialWidget& cell) { cell.Set(collection, i); });
}

// --- CollectionListWidget

void CollectionListWidget::plain(Node& node) {
  includeCompleted = addPlain<TabMenu>(node, "Include completed");
  grid = addPlainGrid(node, "grid", {look.column, 104});
  grid->setEmptyText("collections", "allcomplete");
}

void CollectionListWidget::onWake() {
  if (includeCompleted) includeCompleted->callback.add(*this, &CollectionListWidget::OnToggled);
}

void CollectionListWidget::OnToggled(TabMenu& toggle) {
  // The toggle's state is flipped here, before it is saved and before the list reads it.
  toggle.setSelected(!toggle.selected());
  ClientSaveData::CollectionListIncludeCompleted.set(toggle.selected());
  Invalidate();
  // For managers, the toggle also leads to a cheat that is given the ids of the whole table.
  if (Session::IsManager() && cheatClick_.click())
    CollectionWindow::CheatToggle(Data::table<CollectionTable>()->getIds());
}

void CollectionListWidget::Set(CollectionType type) {
  type_ = type;
  // The saved choice must be in place before InvalidateNow, because the list is built from the
  // toggle's state.
  if (includeCompleted) includeCompleted->setSelected(ClientSaveData::CollectionListIncludeCompleted.get());
  InvalidateNow();
  // Done after the rows are filled, so that another type starts at the top.
  if (grid) grid->setPos(0);
}

void CollectionListWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // A missing toggle counts as switched off.
  auto shown = CollectionRules::listed(*team, type_, includeCompleted && includeCompleted->selected());
  // The selection survives as long as it is listed. Otherwise, for example after a change of type,
  // the first row takes over.
  if (!shown.contains(selected_)) selected_ = shown.get(0);
  if (!grid) return;
  grid->show<CollectionListItem>(*this, shown, [](CollectionListWidget& self, auto& collection, auto& cell) {
    cell.Set(collection, collection == self.selected_);
    // This runs again whenever the list is shown, so the handler is set and not added to earlier
    // ones.
    GUIHelper::SetButtonHandler(Live<Node>(cell.node()), self, [collection](CollectionListWidget& self) {
      // Only the stored selection changes here; the highlight moves when DoInvalidate next fills
      // the rows.
      self.selected_ = collection;
      self.onClicked.raise();
    });
  });
}

}  // namespace Kelvo
