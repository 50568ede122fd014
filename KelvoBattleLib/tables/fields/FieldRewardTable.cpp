/*
 * Reads and writes the rewards of a field as a group of lines, and finds the reward for a rank.
 * After loading, OnPostLoadData() collects the rewards of all difficulties by field, which
 * IsIncluded() searches, and sorts the ranks of each row. GetByRank() relies on that order, so
 * lookups by rank need a table that went through this step.
 */
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(FieldRewardData::RankReward)
TABLES(FieldRewardTable)

// Each line has a rank and its reward in the third and fourth column. The first two contain the key, and are empty in
// all lines but the first.
void FieldRewardData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& cells = Cells::of(s);
  s.sync(id);
  if (!s.reading()) {
    // The common reward takes the line with the key and is written as rank -1, which AddReward()
    // turns back into commonRewardId.
    RankReward(-1, commonRewardId).sync(s);
    for (auto& reward : rankRewards) cells.nextLine(), cells.skip(1), asMutable(reward).sync(s);
    return;
  }
  RankReward line;
  line.sync(s);
  // Unlike the lines below, the first one is added even without a reward: `den,2,,` gives rank 0
  // with an empty id, which OnPostLoadData() reports.
  AddReward(line.rank, line.rewardId);
  while (cells.nextLine()) {
    cells.skip(1);
    RankReward next;
    next.sync(s);
    if (!next.rewardId.isEmpty()) AddReward(next.rank, next.rewardId);
  }
}

void FieldRewardData::AddReward(int rank, Text rewardId) {
  if (rank < 0)
    commonRewardId = std::move(rewardId);
  else
    rankRewards.add(make<RankReward>(rank, std::move(rewardId)));
}

Ptr<const RewardData> FieldRewardData::RankReward::GetRewardData() const { return Data::row<RewardTable>(rewardId); }
Ptr<const RewardData> FieldRewardData::commonReward() const { return Data::row<RewardTable>(commonRewardId); }

Ptr<const RewardData> FieldRewardData::GetByRank(int rank) const {
  if (rank < 1) return nullptr;
  // Ranks descend, so the last match is the smallest bracket that includes the rank. With 10, 3
  // and 1, rank 2 matches 10 and 3 and gets the reward of 3, while rank 11 matches none.
  Ref<const RankReward> closest;
  for (auto& reward : rankRewards)
    if (reward->rank >= rank) closest = reward;
  return closest ? closest->GetRewardData() : nullptr;
}

void FieldRewardTable::OnPostLoadData(bool fromRawFiles) {
  // Starting anew keeps a repeated call from adding the rewards twice.
  rewardsByFieldId_ = empty;
  for (auto& row : mutableRows()) {
    auto [fieldId, difficulty] = row->id;
    auto add = [&](Ptr<const RewardData> reward) {
      if (reward) rewardsByFieldId_.getOrAdd(fieldId).add(reward);
      return bool(reward);
    };
    // A row may do without a common reward, so an empty id is no error here. An empty id of a rank
    // is one.
    if (!row->commonRewardId.isEmpty() && !add(row->commonReward()))
      Logger::error(format("commonreward is null {0} {1} {2}", fieldId, difficulty, row->commonRewardId));
    for (auto& reward : row->rankRewards)
      if (!add(reward->GetRewardData()))
        Logger::error(
            format("rankreward is null {0} {1} {2} {3}", fieldId, difficulty, reward->rank, reward->rewardId));
    std::ranges::stable_sort(row->rankRewards, std::greater(), [](auto& reward) { return reward->rank; });
  }
  DataTable::OnPostLoadData(fromRawFiles);
}

Ptr<const RewardData> FieldRewardTable::GetCommonReward(const Text& fieldId, int difficulty) const {
  auto row = Get({fieldId, difficulty});
  return row ? row->commonReward() : nullptr;
}

Ptr<const RewardData> FieldRewardTable::GetRewardByRank(const Text& fieldId, int difficulty, int rank) const {
  auto row = Get({fieldId, difficulty});
  return row ? row->GetByRank(rank) : nullptr;
}

FieldRewardTable::Rewards FieldRewardTable::GetRewardsByRank(const Text& fieldId, int difficulty, int rank) const {
  auto row = Get({fieldId, difficulty});
  if (!row) return {};
  // If the row exists but nothing matches, the list is empty rather than absent.
  Rewards rewards = empty;
  if (auto common = row->commonReward()) rewards.add(common);
  if (auto own = row->GetByRank(rank)) rewards.add(own);
  return rewards;
}

bool FieldRewardTable::IsIncluded(const Text& fieldId, const ItemData& item) const {
  return GetFieldRewards(fieldId).any(
      [&](auto& reward) { return Data::table<RewardTable>()->IsIncludedInReward(*reward, item); });
}

}  // namespace KelvoBattleLib
