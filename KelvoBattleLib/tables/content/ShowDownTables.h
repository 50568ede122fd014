#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"

// The single showdown, a free-for-all battle in a shrinking storm, and its rewards by rank.
namespace KelvoBattleLib {

struct SkillBuffUnit;

struct ShowDownSingleRankReward : Record {
  int rank = 0;  // last rank of the bracket
  ItemType rewardItemType{};
  FIELDS(rank, rewardItemType)
};

ENUM(RankTierType, Unranked = -1, Bronze, Silver, Gold, Platinum, Master);

struct ShowDownSingleTierData : Record {
  RankTierType tier{};
  TexturePath icon;
  int limitRating = 0;  // minimum rating
  ItemType rewardItemType{};
  Text rewardBgColor;
  FIELDS(tier, icon, limitRating, rewardItemType, rewardBgColor)
};

// A buff that a drop box can give.
struct DropBoxBuff : Record {
  MonsterStateType stateType{};
  List<Ref<const SkillBuffUnit>> units;
  float duration = 0;
  FIELDS(stateType, units, duration)
};

struct ShowDownSingleTable : KeyValueTable {
  ShowDownSingleTable();

  List<Ref<const ShowDownSingleRankReward>> rankRewards = empty;
  List<Ref<const ShowDownSingleTierData>> tiers;  // in ascending order of rating
  Text startHour = "19", endHour = "21";
  float stormTime = 30;
  float StormRadius = 100;
  float StormReduceSpeed = 0.5f;
  float StormDamageInterval = 5;
  // The damage is a fixed number plus a fraction of the maximum HP. Both increase from Min to Max within this time.
  float stormDamageIncMaxTime = 90;
  float stormDamageRate_Min = 0.005f, stormDamageRate_Max = 0.05f;
  float stormDamageFixed_Min = 100, stormDamageFixed_Max = 1000;
  List<float> dropBoxTimes = {30, 60, 90};
  List<Ref<const DropBoxBuff>> dropBoxBuffs;
  int PlayerCount = 30;
  FIELDS(startHour, endHour, rankRewards, tiers, stormTime, StormRadius, StormReduceSpeed, StormDamageInterval,
         stormDamageIncMaxTime, stormDamageRate_Min, stormDamageRate_Max, stormDamageFixed_Min, stormDamageFixed_Max,
         dropBoxTimes, dropBoxBuffs, PlayerCount)

  void OnPostLoadData(bool fromRawFiles) override;
  bool CheckTableError() override;

  ItemType GetByRank(uint32_t rank) const;  // None if there is no reward
  // Returns the highest tier that the rating reaches. Below the first tier, returns Unranked and null if
  // `allowUnranked` is true, and the first tier otherwise.
  std::pair<RankTierType, Ref<const ShowDownSingleTierData>> GetTier(int rating, bool allowUnranked) const;
  // Returns the rewards for the rank and for each tier reached.
  List<ItemType> GetRankingRewards(uint32_t ranking, int rating) const;
  float GetDropBoxTime(int idx) const;  // the highest float if there is no such box
  Ref<const DropBoxBuff> pickDropBoxBuff() const;
};

// The reward for position `id`. `rate` is independent of that: the factor for all rewards in a battle with `id`
// players.
struct ShowDownSingleBattleRewardData : CSVTableData {
  int id = 0;
  int topaz = 0, gold = 0, skylight = 0;
  float rate = 0;
  FIELDS(id, topaz, gold, skylight, rate)
};
struct ShowDownSingleBattleRewardTable : DataTable<ShowDownSingleBattleRewardData> {
  struct Points {
    int topaz = 0, gold = 0, skylight = 0;
  };
  Points GetBattleRewards(uint32_t position, int membersCount) const;
};

// The reward of a guild by its rank.
struct GuildPvPRankRewardData : CSVTableData {
  int rank = 0;  // last rank of the bracket
  Text rewardId;
  int GetId() const { return rank; }
  bool isValid() const { return true; }
  bool checkError() const override { return rank > 0; }
  FIELDS(rank, rewardId)
};
struct GuildPvPRankRewardTable : DataTable<GuildPvPRankRewardData> {
  // The last row also applies to all ranks beyond it.
  Ptr<const GuildPvPRankRewardData> getRankReward(uint32_t rank) const;
};

}  // namespace KelvoBattleLib
