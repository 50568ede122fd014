/*
 * Shows lists of rewards per step and marks the steps that are cleared. The base class fills the
 * grid and scrolls it, and asks its subclass for the steps, the title format and the progress. The
 * subclass for the tower collects its steps from the tables once, sorted by floor, and shows the
 * next floor in a separate row. Its progress has to be set before Show(), which derives the next
 * floor from it.
 */
#include "Kelvo/screens/tower/ClearRewardWidget.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ClearRewardItem, ClearRewardWidget, ClearRewardWidget_InfTower)

// --- ClearRewardItem

void ClearRewardItem::plain(Node& node) {
  using namespace PlainParts;
  // ClearRewardWidget_InfTower::plain() places its word in this column with the same number, so
  // change both together.
  constexpr float titleWidth = 92;
  node.add<FitContent>();
  addBackground(node);
  Rect::of(node).setSize({look.column, look.icon + 2 * look.gap});
  auto& mark = addPlate(node, "cleared", {0.35f, 0.75f, 0.4f, 0.3f}, look.round);
  cleared = mark.node();
  tmp_title = addText(node, "step", {}, {}, look.normal);
  tmp_title->side = TextSide::Left;
  stretch(tmp_title->node(), {0, 0}, {0, 1}, {look.gap, 0}, {-titleWidth, 0});
  shrinkToFit(*tmp_title);
  grid = addPlain<SmartGrid>(node, "things");
  auto& scroll = *grid->scroll;
  scroll.vertical = false;  // dragging scrolls the whole list instead
  scroll.node().get<Image>()->bare = {0, 0, 0, 0};
  stretch(scroll.node(), {0, 0}, {1, 1}, {titleWidth + look.gap, 0}, {look.gap, 0});
  auto& cells = *grid->node().get<GridLayout>();
  cells.setStretches(false);
  cells.setLines(GridLines::Rows, 1);
  cells.setCell({look.icon, look.icon});
  // No node is made for this field, so here only the missing "cleared" plate tells that a step is
  // still open.
  skipPlainFields(node, {"notclear"});
}

void ClearRewardItem::Set(int rank, const RewardItems& reward, const Text& fmt, int clearIdx) {
  GUIHelper::setFormat2(tmp_title, fmt, rank);
  // With a `clearIdx` of 5, step 5 is cleared and step 6 isn't.
  SceneHelper::setActive(cleared, clearIdx >= rank);
  SceneHelper::setActive(notclear, clearIdx < rank);
  if (grid) grid->show<ItemIconWidget>(reward);
}

// --- ClearRewardWidget

void ClearRewardWidget::DoInvalidate() {
  if (!grid) return;
  InvalidateGrid();
  // Comes after the grid is filled, as the position is that of a row.
  grid->setPos(getInitPos());
  WidgetBase::DoInvalidate();
}

void ClearRewardWidget::InvalidateGrid() {
  grid->show<ClearRewardItem>(*this, getRewards(), [](ClearRewardWidget& self, auto& step, auto& row) {
    row.Set(step, self.getStringFmt(step.first), self.getCleared());
  });
}

RewardItems ClearRewardWidget::rewardValidate(const RewardItems& items, const List<Ref<const RewardPoint>>& points) {
  RewardItems things = empty;
  // Leaves out a whole range of the enum, so the order of its values matters: a type added between
  // these two would be left out too.
  for (auto& item : items)
    if (item->type < RewardItemType::ItemGroup || item->type > RewardItemType::ItemGroupStore) things.add(item);
  for (auto& point : points) {
    auto type = RewardTypeUtil::Convert(point->type);
    // Points that have no matching item type are omitted.
    if (type == RewardItemType::None) continue;
    auto thing = make<RewardItem>();
    thing->type = type;
    thing->min = toInt(point->min);
    thing->max = toInt(point->max);
    things.add(thing);
  }
  return things;
}

// --- ClearRewardWidget_InfTower

void ClearRewardWidget_InfTower::plain(Node& node) {
  using namespace PlainParts;
  constexpr float next = look.icon + 2 * look.gap;
  node.add<FitContent>();
  node.add<Image>().bare = look.panel;
  grid = addPlainGrid(node, "floors", {look.column, next});
  // Leaves room at the top for the row of the next floor.
  stretch(grid->scroll->node(), {0, 0}, {1, 1}, {}, {0, next + look.gap});
  myReward = addPlain<ClearRewardItem>(node, "next");
  stretch(myReward->node(), {0, 1}, {1, 1}, {0, -next}, {});
  auto& word = addText(myReward->node(), "word", {}, {}, look.small);
  word.side = TextSide::Left;
  word.colour = look.faint;
  word.setText("Next");
  stretch(word.node(), {0, 0.55f}, {0, 1}, {look.gap, 0}, {-92, 0});
}

Text ClearRewardWidget_InfTower::getStringFmt(int) { return LocalStringMgr::getString("formatstr", "floor"); }

void ClearRewardWidget_InfTower::buildRewards() {
  // Called on waking and perhaps again by Show(), so it starts from an empty list to not add
  // floors twice.
  rewards_.clear();
  auto floors = Data::table<InfTowerTable>();
  if (!floors) return;
  for (auto [number, floor] : floors->GetAll())
    if (auto reward = Data::row<RewardTable>(floor->reward))
      if (auto things = rewardValidate(reward->items, reward->points); !things.isEmpty())
        rewards_.add({number, things});
  // Show() takes the last element for the highest floor, so the order matters for more than the
  // display.
  std::ranges::sort(rewards_, {}, &RewardStep::first);
}

// Shows the reward of the next floor separately, unless it is the last one.
void ClearRewardWidget_InfTower::Show(bool show) {
  if (show) {
    if (rewards_.isEmpty()) buildRewards();
    int floor = lastStage_ + 1;
    // Finds nothing if the floor doesn't exist or has no rewards to show, since buildRewards()
    // skips those.
    auto* next = rewards_.find([=](auto& step) { return step.first == floor; });
    // With rewards for floors 1 to 10, floor 9 is announced after clearing 8, but floor 10 isn't
    // after clearing 9.
    bool isAnnounced = next && floor < rewards_.last().first;
    SceneHelper::setActive(myReward, isAnnounced);
    // The -1 is below any floor number in use here, so the row isn't marked as cleared.
    if (isAnnounced && myReward) myReward->Set(*next, getStringFmt(floor), -1);
  }
  ClearRewardWidget::Show(show);
}

}  // namespace Kelvo
