/*
 * Converts the arena rewards between rows and the "datas" object of the raw JSON, finds the reward
 * for a rank and logs rewards that don't exist. sync() handles only the form with named members
 * and leaves the others to DataTable.
 */
#include "KelvoBattleLib/tables/content/ArenaTable.h"

#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(ArenaRewardInfo, ArenaData)

template <>
std::unique_ptr<ILoader> loaderOf<ArenaTable>() {
  return std::make_unique<JsonLoader<ArenaTable>>();
}

void ArenaTable::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Members) return DataTable::sync(s);
  Dict<Text, Ref<ArenaData>> datas = empty;
  if (!s.reading())
    for (auto& row : mutableRows()) datas.add(row->arenaType, row);
  s("datas", datas);
  if (!s.reading()) return;
  for (auto [type, row] : datas) {
    if (!row) continue;
    // The key in the object wins over an arenaType inside the row, and must be set before Add(),
    // which files the row by it.
    row->arenaType = type;
    Add(row);
  }
}

Ptr<const ArenaRewardInfo> ArenaTable::getRankRewardInfo(const Text& type, uint32_t rank) const {
  auto row = findArenaData(type);
  if (!row || rank == 0 || row->rankRewards.isEmpty()) return nullptr;
  // With brackets 10, 100 and 1000, rank 11 finds 100. In 64 bits a bracket of -1 stays below
  // every rank, instead of turning into 4294967295.
  auto* bracket = row->rankRewards.find([&](auto& info) { return int64_t(info->rank) >= int64_t(rank); });
  return (bracket ? *bracket : row->rankRewards.last()).get();
}

bool ArenaTable::CheckTableError() {
  for (auto [type, row] : GetAll())
    for (auto& info : row->rankRewards)
      if (!Data::row<RewardTable>(info->reward))
        Logger::error(
            format("ArenaReward is invalid. ArenaType:{0} Rank:{1} Reward:{2}", type, info->rank, info->reward));
  return DataTable::CheckTableError();
}

}  // namespace KelvoBattleLib
