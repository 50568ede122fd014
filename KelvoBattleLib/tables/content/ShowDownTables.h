#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"

// The single showdown, a battle of all against all in a shrinking storm, and what ranks are worth.
namespace KelvoBattleLib {

struct SkillBuffUnit;

struct ShowDownSingleRankReward : Record {
  int rank = 0;  // the last one that gets it
  ItemType rewardItemType{};
  FIELDS(rank, rewardItemType)
};

ENUM(RankTierType, Unranked = -1, Bronze, Silver, Gold, Platinum, Master);

struct ShowDownSingleTierData : Record {
  RankTierType tier{};
  TexturePath icon;
  int limitRating = 0;  // it begins there
  ItemType rewardItemType{};
  Text rewardBgColor;
  FIELDS(tier, icon, limitRating, rewardItemType, rewardBgColor)
};

// Buff that a drop box may give.
struct DropBoxBuff : Record {
  MonsterStateType stateType{};
  List<Ref<const SkillBuffUnit>> units;
  float duration = 0;
  FIELDS(stateType, units, duration)
};

struct ShowDownSingleTable : KeyValueTable {
  ShowDownSingleTable();

  List<Ref<const ShowDownSingleRankReward>> rankRewards = empty;
  List<Ref<const ShowDownSingleTierData>> tiers;  // by rating
  Text startHour = "19", endHour = "21";
  float stormTime = 30;
  float StormRadius = 100;
  float StormReduceSpeed = 0.5f;
  float StormDamageInterval = 5;
  // The damage grows up to the highest in that time: a part of the HP, and a fixed number.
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

  ItemType GetByRank(uint32_t rank) const;  // None for no reward
  // The highest tier that the rating reaches. Below all of them it is Unranked and none, or the first one.
  std::pair<RankTierType, Ref<const ShowDownSingleTierData>> GetTier(int rating, bool allowUnranked) const;
  List<ItemType> GetRankingRewards(uint32_t ranking, int rating) const;  // of the rank, and of all tiers reached
  float GetDropBoxTime(int idx) const;                                   // never for a box that there isn't
  Ref<const DropBoxBuff> pickDropBoxBuff() const;
};

// Reward for the place number `id`, and the factor for it in a battle of `id` players.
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

// By the rank of a guild.
struct GuildPvPRankRewardData : CSVTableData {
  int rank = 0;  // the last one that gets it
  Text rewardId;
  int GetId() const { return rank; }
  bool isValid() const { return true; }
  bool checkError() const override { return rank > 0; }
  FIELDS(rank, rewardId)
};
struct GuildPvPRankRewardTable : DataTable<GuildPvPRankRewardData> {
  Ptr<const GuildPvPRankRewardData> getRankReward(uint32_t rank) const;  // the last row for all ranks behind
};

}  // namespace KelvoBattleLib
