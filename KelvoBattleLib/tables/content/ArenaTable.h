#pragma once
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

struct ArenaRewardInfo : Record {
  int rank = 0;  // the last one that gets it
  Text reward;
  FIELDS(rank, reward)
};

// Rewards for the final ranks in one kind of arena.
struct ArenaData : CSVTableData {
  Text arenaType;
  List<Ref<const ArenaRewardInfo>> rankRewards;  // from the first rank on
  Text GetId() const { return arenaType; }
  FIELDS(named("ArenaType", arenaType), rankRewards)
  MEMBERS(arenaType, rankRewards)
};

// Its raw file is a JSON text that holds the rows by their keys.
class ArenaTable : public DataTable<ArenaData> {
 public:
  void sync(ISynchronizer& s) override;
  bool CheckTableError() override;

  Ptr<const ArenaData> findArenaData(const Text& type) const { return Get(type); }
  // The last bracket holds for all ranks beyond it; nobody has rank 0.
  Ptr<const ArenaRewardInfo> getRankRewardInfo(const Text& type, uint32_t rank) const;
};

}  // namespace KelvoBattleLib
