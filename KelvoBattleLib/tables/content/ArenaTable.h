#pragma once
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

struct ArenaRewardInfo : Record {
  int rank = 0;  // last rank of the bracket
  Text reward;
  FIELDS(rank, reward)
};

// Rewards for the final ranks in one type of arena.
struct ArenaData : CSVTableData {
  Text arenaType;
  List<Ref<const ArenaRewardInfo>> rankRewards;  // brackets in ascending order of rank
  Text GetId() const { return arenaType; }
  FIELDS(named("ArenaType", arenaType), rankRewards)
  MEMBERS(arenaType, rankRewards)
};

// Rewards of all arenas. The raw file is a JSON object with the rows by key.
class ArenaTable : public DataTable<ArenaData> {
 public:
  void sync(ISynchronizer& s) override;
  bool CheckTableError() override;

  Ptr<const ArenaData> findArenaData(const Text& type) const { return Get(type); }
  // Returns the reward for a rank. The last bracket also applies to all ranks beyond it. Null for rank 0, or if the
  // arena has no rewards.
  Ptr<const ArenaRewardInfo> getRankRewardInfo(const Text& type, uint32_t rank) const;
};

}  // namespace KelvoBattleLib
