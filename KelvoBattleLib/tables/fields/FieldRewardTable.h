#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/fields/FieldKeys.h"

namespace KelvoBattleLib {

struct ItemData;
struct RewardData;

// Rewards of a dungeon or boss field at one difficulty: a common one for all players, and others by final rank.
struct FieldRewardData : CSVTableDataMultiLine {
  struct RankReward : Record {
    int rank = 0;  // last rank of the bracket
    Text rewardId;
    RankReward() = default;
    RankReward(int r, Text reward) : rank(r), rewardId(std::move(reward)) {}
    FIELDS(rank, rewardId)

    Ptr<const RewardData> GetRewardData() const;
  };

  FieldIdWithDifficulty id;
  Text commonRewardId;
  List<Ref<const RankReward>> rankRewards = empty;  // in descending order of rank, once the table is loaded
  FIELDS(id, named("rewardId", commonRewardId), rankRewards)

  void AddReward(int rank, Text rewardId);  // sets the common reward if the rank is below 0
  Ptr<const RewardData> commonReward() const;
  Ptr<const RewardData> GetByRank(int rank) const;
};

class FieldRewardTable : public DataTable<FieldRewardData> {
 public:
  using Rewards = List<Ptr<const RewardData>>;

  void OnPostLoadData(bool fromRawFiles) override;

  Rewards GetFieldRewards(const Text& fieldId) const { return rewardsByFieldId_.get(fieldId); }  // of all difficulties
  Ptr<const RewardData> GetCommonReward(const Text& fieldId, int difficulty) const;
  Ptr<const RewardData> GetRewardByRank(const Text& fieldId, int difficulty, int rank) const;
  // Returns the common reward and the one for the rank. Absent if there is no row.
  Rewards GetRewardsByRank(const Text& fieldId, int difficulty, int rank) const;
  // Returns whether any reward of the field can contain the item.
  bool IsIncluded(const Text& fieldId, const ItemData& item) const;

 private:
  Dict<Text, Rewards> rewardsByFieldId_ = empty;
};

}  // namespace KelvoBattleLib
