/*
 * Builds and fills a panel that lists a season's rewards twice, by rank bracket on the left and by
 * tier on the right, below the player's own rating and place. buildRewards() copies the season
 * table's rows into two sorted lists, Set() stores the player's standing, and InvalidateGrid()
 * brings both together: it hands each list to its grid and writes the stored numbers. Set() draws
 * nothing by itself, so a redraw must follow it.
 */
#include "Kelvo/screens/arena/ShowDownSingleRewards.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/screens/arena/PlainRows.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ClearRewardItem_ShowDownSingle, ClearRewardItem_ShowDownSingleByRank, ClearRewardWidget_ShowDownSingle)

using SceneHelper::setActive;

static constexpr float rowHeight = look.icon + look.gap;

static void showReward(const Live<Label>& label, ItemType type) {
  if (label) label->setText(type == ItemType::None ? Text("-") : ItemDescTool::BuildName(type));
}

// --- rows

static Live<Label> addRightOfPicture(Node& row, const char* name, float low, float high) {
  // The tier picture takes up the row's left side up to look.gap / 2 + look.icon, so a text
  // starting at look.icon + 2 * look.gap keeps 1.5 gaps between them.
  return PlainParts::addLine(row, name, {0, low}, {1, high}, look.icon + 2 * look.gap, look.gap);
}

void ClearRewardItem_ShowDownSingle::plain(Node& node) {
  using namespace PlainParts;
  PlainRows::beginRow(node, rowHeight);
  bg = addPlate(node, "colour", {1, 1, 1, 0.25f}, look.round);
  auto& picture = addPicture(node, "tier", {}, {look.icon, look.icon}, look.field);
  pin(picture.node(), {0, 0.5f}, {look.gap / 2, 0});
  tierIcon = picture;
  tmp_tierName = addRightOfPicture(node, "name", 0.5f, 1);
  tmp_reward = addRightOfPicture(node, "reward", 0, 0.5f);
}

void ClearRewardItem_ShowDownSingle::Set(const Ref<const ShowDownSingleTierData>& tier) {
  GUIHelper::setSprite(tierIcon, tier->icon);
  // A colour text that can't be parsed leaves the plate as it is. The table's alpha is left out,
  // which keeps the 0.25 set in plain().
  if (auto colour = parseColour(tier->rewardBgColor.view())) GUIHelper::setColorWithoutAlpha(bg, *colour);
  if (tmp_tierName) tmp_tierName->setText(MonsterDescTool::BuildShowDownTier(tier->tier));
  showReward(tmp_reward, tier->rewardItemType);
}

void ClearRewardItem_ShowDownSingleByRank::plain(Node& node) {
  PlainRows::beginRow(node, rowHeight);
  ranking = addPlain<RankingWidget>(node, "place");
  PlainParts::pin(ranking->node(), {0, 0.5f}, {look.gap / 2, 0});
  PlainParts::localize(*ranking->tmp_txt, "arena", "upto");
  ranking->tmp_txt->setSize(look.normal);
  PlainParts::shrinkToFit(*ranking->tmp_txt);
  tmp_reward = addRightOfPicture(node, "reward", 0, 1);
}

void ClearRewardItem_ShowDownSingleByRank::Set(const Ref<const ShowDownSingleRankReward>& bracket) {
  if (ranking) ranking->Set(uint32_t(bracket->rank));
  showReward(tmp_reward, bracket->rewardItemType);
}

// --- ClearRewardWidget_ShowDownSingle

void ClearRewardWidget_ShowDownSingle::plain(Node& node) {
  using namespace PlainParts;
  // Height kept free above the grids. The player's strip ends one gap earlier, at head - look.gap,
  // so the two don't touch.
  constexpr float head = 2 * 28 + 3 * look.gap;
  node.add<FitContent>();
  node.add<Image>().bare = look.panel;
  auto& own = addPart(node, "own", {}, {});
  PlainRows::beginFacts(own, 2);
  stretch(own, {0, 1}, {1, 1}, {0, -head + look.gap}, {});
  myRating = PlainRows::addFact(own, 0, "seasonrating");
  myRanking = PlainRows::addFact(own, 1, "place");
  auto& fighting = PlainRows::addValue(own, 1);
  localize(fighting, "arena", "inbattle");
  inBattleObj = fighting.node();
  auto& tier = addPicture(own, "tier", {}, {look.icon, look.icon}, look.field);
  pin(tier.node(), {0.5f, 0.5f}, {});
  myTierIcon = tier;
  for (auto [grid, name, left] : {std::tuple(&this->grid, "places", 0.f), {&gradeRewardGrid, "tiers", 0.5f}}) {
    *grid = addPlainGrid(node, name, {look.column, rowHeight});
    stretch((*grid)->scroll->node(), {left, 0}, {left + 0.5f, 1}, {}, {0, head});
  }
}

// Clears both lists first, so it can run repeatedly without doubling rows. Without a season table
// they stay empty, and Show() tries again.
void ClearRewardWidget_ShowDownSingle::buildRewards() {
  rewardsNormal_.clear();
  rewardsByGrade_.clear();
  auto season = Data::table<ShowDownSingleTable>();
  if (!season) return;
  for (auto& bracket : season->rankRewards) rewardsNormal_.add(bracket);
  for (auto& tier : season->tiers)
    if (tier->rewardItemType != ItemType::None) rewardsByGrade_.add(tier);
  // Ranks rise while rating limits fall: brackets 10, 1, 3 become 1, 3, 10, and limits 1000, 2000
  // become 2000, 1000. Rows with equal keys keep the table's order.
  std::ranges::stable_sort(rewardsNormal_, {}, [](auto& bracket) { return bracket->rank; });
  std::ranges::stable_sort(rewardsByGrade_, std::greater(), [](auto& tier) { return tier->limitRating; });
}

void ClearRewardWidget_ShowDownSingle::Set(int lastWeekRating, uint32_t lastWeekRanking, bool inBattle) {
  lastWeekRating_ = lastWeekRating;
  lastWeekRanking_ = lastWeekRanking;
  inBattle_ = inBattle;
}

void ClearRewardWidget_ShowDownSingle::Show(bool show) {
  // Looks at the rank list alone, so a season without rank rewards is read anew at each show.
  if (show && rewardsNormal_.isEmpty()) buildRewards();
  ClearRewardWidget::Show(show);
}

const List<RewardStep>& ClearRewardWidget_ShowDownSingle::getRewards() {
  // Static because the caller gets a reference, which must outlive the call.
  static const List<RewardStep> none = empty;
  return none;
}

Text ClearRewardWidget_ShowDownSingle::getStringFmt(int tier) {
  return MonsterDescTool::BuildShowDownTier(RankTierType(tier));
}

void ClearRewardWidget_ShowDownSingle::InvalidateGrid() {
  grid->show<ClearRewardItem_ShowDownSingleByRank>(rewardsNormal_);
  if (gradeRewardGrid) gradeRewardGrid->show<ClearRewardItem_ShowDownSingle>(rewardsByGrade_);
  GUIHelper::setInt(myRating, lastWeekRating_);
  GUIHelper::setInt(myRanking, int(lastWeekRanking_));
  // Place 0 means no place. The dash has to follow setInt(), which has just written the 0.
  if (myRanking && lastWeekRanking_ == 0) myRanking->setText("-");
  // Both share the second column, so one is switched on exactly when the other is switched off.
  setActive(myRanking, !inBattle_);
  setActive(inBattleObj, inBattle_);
  auto season = Data::table<ShowDownSingleTable>();
  // No table or no matching tier gives null, which hides the icon.
  auto tier = season ? season->GetTier(lastWeekRating_, true).second : nullptr;
  setActive(myTierIcon, bool(tier));
  if (tier) GUIHelper::setSprite(myTierIcon, tier->icon);
}

}  // namespace Kelvo
