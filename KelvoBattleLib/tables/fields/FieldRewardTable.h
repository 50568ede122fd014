#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/fields/FieldKeys.h"

namespace KelvoBattleLib {

struct ItemData;
struct RewardData;

// Rewards of a dungeon or boss field at one difficulty: something for everybody, and more by the final rank.
struct FieldRewardData : CSVTableDataMultiLine {
  struct RankReward : Record {
    int rank = 0;  // the last one that gets it
    Text rewardId;
    RankReward() = default;
    RankReward(int r, Text reward) : rank(r), rewardId(std::move(reward)) {}
    FIELDS(rank, rewardId)

    Ptr<const RewardData> GetRewardData() const;
  };

  FieldIdWithDifficulty id;
  Text commonRewardId;
  List<Ref<const RankReward>> rankRewards = empty;  // from the last rank to the first once the table is loaded
  FIELDS(id, named("rewardId", commonRewardId), rankRewards)

  void AddReward(int rank, Text rewardId);  // the common one for a rank below 0
  Ptr<const RewardData> commonReward() const;
  Ptr<const RewardData> GetByRank(int rank) const;
};

class FieldRewardTable : public DataTable<FieldRewardData> {
 public:
  using Rewards = List<Ptr<const RewardData>>;

  void OnPostLoadData(bool fromRawFiles) override;

  Rewards GetFieldRewards(const Text& fieldId) const { return rewardsByFieldId_.get(fieldId); }  // all difficulties
  Ptr<const RewardData> GetCommonReward(const Text& fieldId, int difficulty) const;
  Ptr<const RewardData> GetRewardByRank(const Text& fieldId, int difficulty, int rank) const;
  Rewards GetRewardsByRank(const Text& fieldId, int difficulty, int rank) const;  // both; none without a row
  bool IsIncluded(const Text& fieldId, const ItemData& item) const;               // whether the field can yield it

 private:
  Dict<Text, Rewards> rewardsByFieldId_ = empty;
};

}  // namespace KelvoBattleLib
