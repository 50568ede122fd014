/*
 * Finds the rewards, tiers and buffs of showdowns and the rewards of guilds by rank. Rank 0 stands
 * for no rank. Reward brackets store their last rank, so a lookup takes the first bracket that
 * ends at or after the rank, whereas tiers store their minimum rating, and the last one reached
 * counts. Both rely on ascending order. Items without data are logged when the tables are loaded
 * or checked.
 */
#include "KelvoBattleLib/tables/content/ShowDownTables.h"

#include <cmath>
#include <limits>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace KelvoBattleLib {

RECORDS(ShowDownSingleRankReward, ShowDownSingleTierData, DropBoxBuff, ShowDownSingleBattleRewardData,
        GuildPvPRankRewardData)
TABLES(ShowDownSingleTable, ShowDownSingleBattleRewardTable, GuildPvPRankRewardTable)

ShowDownSingleTable::ShowDownSingleTable() {
  // These defaults differ only in their minimum rating.
  for (int limit : {100, 200, 300}) asMutable(tiers.add(make<ShowDownSingleTierData>())).limitRating = limit;
  for (auto [state, ability] : {std::pair{MonsterStateType::DropBoxMoveSpeed, MonsterAbilityType::MoveSpeed},
                                {MonsterStateType::DropBoxAttackSpeed, MonsterAbilityType::AttackSpeed}}) {
    auto buff = make<DropBoxBuff>();
    buff->stateType = state;
    buff->units = {make<SkillBuffUnit>(ability, Amount::Point(3))};
    buff->duration = 30;
    dropBoxBuffs.add(buff);
  }
}

void ShowDownSingleTable::sync(ISynchronizer& s) {
  s.checkVersion(2);
  fieldList(s);
}

// None is a valid setting that means no reward, so it isn't reported.
static bool isMissing(ItemType reward) { return reward != ItemType::None && !Data::GetItemData(reward); }

void ShowDownSingleTable::OnPostLoadData(bool) {
  for (auto& reward : rankRewards)
    if (isMissing(reward->rewardItemType))
      Logger::error(format("ShowDownSingle Rank RewardItemType is invalid. ranking:{0} RewardItemType:{1}",
                           reward->rank, reward->rewardItemType));
}

bool ShowDownSingleTable::CheckTableError() {
  auto first = tiers.getIf([](auto& tier) { return tier->rewardItemType != ItemType::None; });
  if (first && isMissing(first->rewardItemType))
    Logger::error(format("ShowDownSingle Tier RewardItemType is invalid. limitRating:{0} RewardItemType:{1}",
                         first->limitRating, first->rewardItemType));
  return true;
}

ItemType ShowDownSingleTable::GetByRank(uint32_t rank) const {
  if (rank == 0) return ItemType::None;
  // With brackets that end at 1, 3 and 10, rank 2 gets the second one and rank 11 gets nothing.
  // Comparing as int64_t keeps ranks beyond the range of int exact.
  auto reward = rankRewards.getIf([&](auto& bracket) { return bracket->rank >= int64_t(rank); });
  return reward ? reward->rewardItemType : ItemType::None;
}

std::pair<RankTierType, Ref<const ShowDownSingleTierData>> ShowDownSingleTable::GetTier(int rating,
                                                                                        bool allowUnranked) const {
  // Finds the first tier that is out of reach; the one before it is the result. With limits 100,
  // 200 and 300, a rating of 250 stops at index 2 and gives tier 1. A rating of 300 finds none, so
  // the size stands in and gives the last tier. A rating of 50 stops at index 0, which means
  // unranked or, if that isn't allowed, the first tier.
  int above = tiers.indexIf([&](auto& tier) { return rating < tier->limitRating; });
  if (above < 0) above = tiers.size();
  if (tiers.isEmpty() || (above == 0 && allowUnranked)) return {RankTierType::Unranked, nullptr};
  auto tier = tiers[std::max(above - 1, 0)];
  return {tier->tier, tier};
}

List<ItemType> ShowDownSingleTable::GetRankingRewards(uint32_t ranking, int rating) const {
  List<ItemType> rewards = empty;
  if (auto item = GetByRank(ranking); item != ItemType::None) rewards.add(item);
  // Rewards add up over the tiers: with limits 100, 200 and 300, a rating of 250 earns those of
  // the first two. Tiers whose item has no data are left out.
  for (auto& tier : tiers)
    if (tier->limitRating <= rating && Data::GetItemData(tier->rewardItemType)) rewards.add(tier->rewardItemType);
  return rewards;
}

float ShowDownSingleTable::GetDropBoxTime(int idx) const {
  return dropBoxTimes.get(idx, std::numeric_limits<float>::max());
}

Ref<const DropBoxBuff> ShowDownSingleTable::pickDropBoxBuff() const {
  return Pick(dropBoxBuffs, MersenneTwister::instance());
}

ShowDownSingleBattleRewardTable::Points ShowDownSingleBattleRewardTable::GetBattleRewards(uint32_t position,
                                                                                          int membersCount) const {
  // Two rows of the same table are combined: one by position for the points, one by number of
  // players for the rate. If either is missing, all points are 0.
  auto reward = Get(int(position)), factor = Get(membersCount);
  if (!reward || !factor) return {};
  // Rounds up, so 5 points at a rate of 0.5 become 3.
  auto scaled = [&](int points) { return toInt(std::ceil(factor->rate * float(points))); };
  return {scaled(reward->topaz), scaled(reward->gold), scaled(reward->skylight)};
}

Ptr<const GuildPvPRankRewardData> GuildPvPRankRewardTable::getRankReward(uint32_t rank) const {
  if (rank == 0) return nullptr;
  Ptr<const GuildPvPRankRewardData> last;
  // With rows for ranks 1 and 10, rank 5 stops at the second row. Rank 50 runs through to the end
  // and keeps that row as well. An empty table gives null.
  for (auto [end, row] : GetAll()) {
    last = row.get();
    if (end >= int64_t(rank)) break;
  }
  return last;
}

}  // namespace KelvoBattleLib
