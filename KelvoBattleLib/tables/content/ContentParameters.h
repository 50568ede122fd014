/*
 * Keeps the settings of several kinds of battles as records whose initializers hold the defaults.
 * A few getters look up a bonus, reward or tower, so that callers needn't know how the lists are
 * indexed. `GuildBattleFieldTable` is a table of its own, whereas the others are plain records.
 */
#pragma once
#include "KelvoBattleLib/tables/TableData.h"
#include "TovakCoreLib/base/DateTime.h"

// Parameters of dungeons, castle battles and guild battles.
namespace KelvoBattleLib {

// Found by `idx`, which needn't match its place in the list.
struct DungeonDifficulty : Record {
  int idx = 0;
  int recommendedBattlePower = 0;
  FIELDS(idx, recommendedBattlePower)
};

struct DungeonTicket : Record {
  int resetPrice = 0;
  int maxNum = 0;
  FIELDS(resetPrice, maxNum)
};

struct ExpDungeonParameters : Record {
  // The order matters, because the first entry also serves any `idx` that isn't listed.
  List<Ref<const DungeonDifficulty>> difficuties;
  Ref<DungeonTicket> tickets;
  FIELDS(difficuties, tickets)

  // Defaults to the first one; if there is none, returns one that is too hard for anybody.
  Ref<const DungeonDifficulty> getDifficulty(int idx) const;
};

struct ChaosDungeonParameters : Record {
  // The count itself is the index, so the entry at 0 is only a filler for an empty group. Counts
  // above 4 get the last rate, 1.5.
  List<float> bonusRateByNum = {1, 1, 1.1f, 1.25f, 1.5f};    // by number of players
  List<float> bonusRateByClass = {1, 1, 1.1f, 1.25f, 1.5f};  // by number of different classes
  FIELDS(bonusRateByNum, bonusRateByClass)

  float GetExpBonusRateByClientNum(int clientsCount) const { return bonusRateByNum.getClamped(clientsCount); }
  // Classes are counted once each: four players of the same class count as 1 and get no bonus
  // here.
  float GetExpBonusRateByRaceTypes(int raceTypesCount) const { return bonusRateByClass.getClamped(raceTypesCount); }
  // The two rates multiply: 3 players of 2 classes get 1.25 * 1.1 = 1.375.
  float GetExpBonusRate(int clientsCount, int raceTypesCount) const {
    return GetExpBonusRateByClientNum(clientsCount) * GetExpBonusRateByRaceTypes(raceTypesCount);
  }
};

struct CastleBattleParameters : Record {
  float buildTowerDuration = 10;
  int pvpKillPoint = 10;
  // With the defaults, two ticks earn 2 * 5 = 10, as much as one kill.
  int scorePerTickTime = 5;
  float tickTimeToEarnScore = 1;
  // By default bids run from Thursday 0:00 to Friday 23:59 and so end before the battle on
  // Saturday at 21:50. Keep this order when changing one of the times.
  DayOfWeek bidStartDayOfWeek = DayOfWeek::Thursday;
  int bidStartHour = 0, bidStartMinute = 0;
  DayOfWeek bidEndDayOfWeek = DayOfWeek::Friday;
  int bidEndHour = 23, bidEndMinute = 59;
  DayOfWeek battleDayOfWeek = DayOfWeek::Saturday;
  int battleHour = 21, battleMinute = 50;
  int battleDuration = 20;
  // Positions count from 0, so 0 gets the reward for the 1st place.
  List<Text> participantRewards = {"reward_siegewar_prize_1st", "reward_siegewar_prize_2nd",
                                   "reward_siegewar_prize_3rd", "reward_siegewar_prize_4th"};  // by final position
  FIELDS(buildTowerDuration, pvpKillPoint, scorePerTickTime, tickTimeToEarnScore, bidStartDayOfWeek, bidStartHour,
         bidStartMinute, bidEndDayOfWeek, bidEndHour, bidEndMinute, battleDayOfWeek, battleHour, battleMinute,
         battleDuration, participantRewards)

  Text GetParticipantReward(int position) const { return participantRewards.get(position); }
};

struct GuildPvPParameters : Record {
  float captureFlagDuration = 5;
  float prepareDuration = 15;
  float gameDuration = 300;
  float extentDuration = 30;
  // Unlike the points below, the rewards have no default text.
  Text winner_reward, draw_reward, loser_reward;
  int winner_point = 10, draw_point = 2, loser_point = 1;
  int dispRankingCount = 10;
  DayOfWeek dayOfWeek = DayOfWeek::Saturday;
  int startHour = 0, endHour = 0;
  FIELDS(captureFlagDuration, prepareDuration, gameDuration, extentDuration, winner_reward, draw_reward, loser_reward,
         winner_point, draw_point, loser_point, dispRankingCount, dayOfWeek, startHour, endHour)
};

struct SkyLightTowerInfo : Record {
  int count = 0;
  // Has to be declared, since the constructor with a number would otherwise suppress it, and
  // `make` without arguments would fail.
  SkyLightTowerInfo() = default;
  explicit SkyLightTowerInfo(int number) : count(number) {}
  FIELDS(count)
};

// The battlefield that is shared by all guilds.
struct GuildBattleFieldTable : KeyValueTable {
  // `GetSkyLightTower` looks up these keys, so a type must be spelled like the key. The defaults
  // are 10 big and 5 small towers.
  Dict<Text, Ref<const SkyLightTowerInfo>> SkyLightTowerInfos = {{"big", make<SkyLightTowerInfo>(10)},
                                                                 {"small", make<SkyLightTowerInfo>(5)}};
  float SkyLightTowerDuration = 30;
  int SkyLightTowerPoint = 5;
  uint32_t DropBoxInterval = 60;
  FIELDS(SkyLightTowerInfos, SkyLightTowerDuration, SkyLightTowerPoint, DropBoxInterval)

  Ref<const SkyLightTowerInfo> GetSkyLightTower(const Text& type) const { return SkyLightTowerInfos.get(type); }
};

}  // namespace KelvoBattleLib
