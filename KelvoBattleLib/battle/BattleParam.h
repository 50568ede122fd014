#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

struct ArenaOpponentInfo;
struct GuildJoinStateSchema;
struct GuildSimpleInfo;
struct MonsterInfo;
struct ShowDownSingle_Result;
struct ShowDownSingleTeamSchema;
struct TeamTable;

// Parameters of a battle, set by the server: field, random seed, and more for each mode.
struct BattleParam : Record {
  uint64_t id = 0;
  int seed = 0;  // of the world's random generator
  Text fieldId;
  int channelNumber = -1;
  bool isManuallyChanged = false;
  FIELDS(id, seed, fieldId, channelNumber, isManuallyChanged)

  virtual int CurArea() const { return 0; }
  virtual bool UseChannel() const { return false; }
  virtual bool showVictorySeq() const { return false; }
  virtual bool showReadyStartEffect() const { return false; }
  virtual bool IsDungeon() const { return false; }  // only for a dungeon inside a field; see FieldData::isDungeon()
  virtual bool IsField() const { return false; }
  virtual bool IsGlobalDungeon() const { return false; }
  // Returns the side of the player, usually a MonsterTeamFlagType.
  virtual int getPlayerTeamFlag(uint64_t /*teamId*/) const { return 0; }
};

// --- open world

struct FieldBattleParam : BattleParam {
  TYPE_CODE(550)
  FIELDS(base<BattleParam>(this))
  bool IsField() const override { return true; }
  bool UseChannel() const override;
};

struct GlobalFieldBattleParam : BattleParam {
  TYPE_CODE(1521)
  int maxClientNumPerTeam = 0;
  DateTime limitTimeUtc;
  FIELDS(base<BattleParam>(this), maxClientNumPerTeam, limitTimeUtc)
  bool IsGlobalDungeon() const override { return true; }
};

struct NormalDungeonBattleParam : BattleParam {
  TYPE_CODE(555)
  Vector3 savedPos;
  FIELDS(base<BattleParam>(this), savedPos)
  bool UseChannel() const override { return true; }
};

struct ResourceDungeonBattleParam : BattleParam {
  TYPE_CODE(554)
  FIELDS(base<BattleParam>(this))
};

struct TestBattleParam : BattleParam {
  TYPE_CODE(551)
  FIELDS(base<BattleParam>(this))
};

// Lets a player watch another battle.
struct ObserverBattleParam : BattleParam {
  TYPE_CODE(1371)
  uint64_t targetUid = 0;
  Ref<BattleParam> targetParam;  // not serialized; null until it is set locally
  FIELDS(base<BattleParam>(this), targetUid)
  int CurArea() const override { return targetParam ? targetParam->CurArea() : 0; }
  bool showReadyStartEffect() const override { return targetParam && targetParam->showReadyStartEffect(); }
  bool IsDungeon() const override { return targetParam && targetParam->IsDungeon(); }
  bool IsField() const override { return targetParam && targetParam->IsField(); }
  int getPlayerTeamFlag(uint64_t) const override { return -1; }
};

// --- dungeons with several areas

struct DungeonPlayerInfo : Record {
  uint64_t teamId = 0;
  bool entered = false;
  bool online = false;
  FIELDS(teamId, entered, online)
};

struct DungeonBattleParam : BattleParam {
  int curArea = -1;  // -1 before the first area has started
  int64_t areaStartedTick = 0;
  bool isFieldDungeon = false;
  List<Ref<DungeonPlayerInfo>> playerInfos;
  FIELDS(base<BattleParam>(this), curArea, areaStartedTick, isFieldDungeon, playerInfos)
  int CurArea() const override { return curArea; }
  bool showVictorySeq() const override { return !isFieldDungeon; }
  bool showReadyStartEffect() const override { return !isFieldDungeon; }
  bool IsDungeon() const override { return isFieldDungeon; }
};

struct TutorialBattleParam : DungeonBattleParam {
  TYPE_CODE(1120)
  FIELDS(base<BattleParam>(this))  // doesn't serialize the fields of DungeonBattleParam
  bool showReadyStartEffect() const override { return false; }
};

struct ExpDungeonBattleParam : DungeonBattleParam {
  TYPE_CODE(553)
  int difficulty = 0;
  FIELDS(base<DungeonBattleParam>(this), difficulty)
};

struct DailyDungeonBattleParam : DungeonBattleParam {
  TYPE_CODE(556)
  int difficulty = 0;
  FIELDS(base<DungeonBattleParam>(this), difficulty)
};

struct DatingDungeonBattleParam : DungeonBattleParam {
  TYPE_CODE(1471)
  int difficulty = 0;
  FIELDS(base<DungeonBattleParam>(this), difficulty)
};

struct BossDungeonBattleParam : DungeonBattleParam {
  TYPE_CODE(562)
  int difficulty = 0;
  FIELDS(base<DungeonBattleParam>(this), difficulty)
};

struct ChaosDungeonBattleParam : DungeonBattleParam {
  TYPE_CODE(557)
  uint64_t masterId = 0;
  FIELDS(base<DungeonBattleParam>(this), masterId)
};

struct InfTowerBattleParam : DungeonBattleParam {
  TYPE_CODE(558)
  int stage = 0;
  FIELDS(base<DungeonBattleParam>(this), stage)
};

struct QuestDungeonBattleParam : DungeonBattleParam {
  TYPE_CODE(561)
  int questId = 0;
  FIELDS(base<DungeonBattleParam>(this), questId)
};

struct WorldBossBattleParam : DungeonBattleParam {
  TYPE_CODE(1308)
  int64_t battleStartTick = 0;
  FIELDS(base<DungeonBattleParam>(this), battleStartTick)
  int CurArea() const override { return 0; }
  bool showReadyStartEffect() const override { return true; }
  bool IsDungeon() const override { return false; }
};

struct GuildRaidBattleParam : DungeonBattleParam {
  TYPE_CODE(563)
  uint64_t guildId = 0;
  uint64_t raidId = 0;
  uint32_t limitTime = 0;  // Unix seconds
  FIELDS(base<DungeonBattleParam>(this), guildId, raidId, limitTime)
};

struct GuildExpDungeonBattleParam : DungeonBattleParam {
  TYPE_CODE(1352)
  uint64_t guildId = 0;
  uint64_t dungeonId = 0;
  uint32_t limitTime = 0;  // Unix seconds
  FIELDS(base<DungeonBattleParam>(this), guildId, dungeonId, limitTime)
};

// --- teams against each other; times are calendar ticks, not battle time

struct ArenaBattleParam : DungeonBattleParam {
  TYPE_CODE(559)
  Ref<ArenaOpponentInfo> redInfo, blueInfo;
  Ref<MonsterInfo> redMonster, blueMonster;
  FIELDS(base<DungeonBattleParam>(this), redInfo, blueInfo, redMonster, blueMonster)

  int getTeamFlag(uint64_t teamId) const;
  Ref<ArenaOpponentInfo> getInfo(uint64_t myTeamId, bool me) const;
  Ref<MonsterInfo> getMonster(uint64_t myTeamId, bool me) const;
};

struct CastleBattleTowerState : Record {
  ENUM(State, Empty, Building, Captured);

  uint64_t towerId = 0;
  State state{};
  int teamFlag = -1;  // of the guild that holds the tower; -1 if there is none
  float buildingRate = 0;
  uint32_t buildCompleteTime = 0;  // Unix seconds
  FIELDS(towerId, state, teamFlag, buildingRate, buildCompleteTime)

  uint32_t GetScore(uint32_t endTime) const;  // score earned until endTime, or until now if endTime is 0
};

// The team flag of a guild is its index in "guilds".
struct CastleBattleParam : BattleParam {
  TYPE_CODE(564)
  Text castleId;
  List<Ref<GuildSimpleInfo>> guilds;
  int64_t startTick = 0;
  int64_t limitTick = 0;
  List<Ref<CastleBattleTowerState>> towerStates;
  Dict<int, int> scores = empty;  // by team flag
  FIELDS(base<BattleParam>(this), castleId, guilds, startTick, limitTick, towerStates, scores)

  bool started() const;
  bool ended() const;
  int getTeamFlag(uint64_t guildId) const;
  Ref<CastleBattleTowerState> GetTowerState(uint64_t towerId) const;
  Dict<uint64_t, int> GetTowerCounts() const;  // both functions count by guild ID
  Dict<uint64_t, int> GetScoreCounts() const;
  // Copies the state of the siege, but not the ID, seed and field of the battle.
  void CopyFrom(const CastleBattleParam& other);
};

struct BattleTeamInfo : Record {
  uint64_t teamId = 0;
  OmitIfZero<uint64_t> guildId;
  Text guildName;
  OmitIfZero<uint64_t> guildMark;
  OmitIfZero<uint64_t> photoUid;
  int8_t gender = 0;
  int8_t nation = 0;
  FIELDS(teamId, guildId, guildName, guildMark, photoUid, gender, nation)

  static Ref<BattleTeamInfo> create(const TeamTable& team, const Ref<GuildJoinStateSchema>& guild);
};

struct GuildPvPBattleParam : BattleParam {
  TYPE_CODE(560)
  int64_t startTick = 0;
  int64_t limitTick = 0;
  int64_t extendedTick = 0;
  List<Ref<GuildSimpleInfo>> guilds;  // red, blue
  List<Ref<BattleTeamInfo>> redTeams;
  List<Ref<BattleTeamInfo>> blueTeams;
  int redScore = 0;
  int blueScore = 0;
  FIELDS(base<BattleParam>(this), startTick, limitTick, extendedTick, guilds, redTeams, blueTeams, redScore, blueScore)

  bool started() const;
  int getPlayerTeamFlag(uint64_t teamId) const override;
  int addScore(int teamFlag);  // returns the new score of that side
  Text GetGuildName(int teamFlag) const;
  uint64_t getTeamByTeamFlag(int teamFlag) const;
};

// The team flag of a player is that player's index in "members". RECORDS for these two types are in
// ShowDownMessages.cpp, which has the complete type of the result.
struct ShowDownSingleBattleParam : BattleParam {
  TYPE_CODE(1276)
  struct Member : Record {
    Ref<ShowDownSingleTeamSchema> showdown;
    Ref<ShowDownSingle_Result> result;  // null while still playing
    int killCount = 0;
    FIELDS(showdown, result, killCount)

    uint32_t GetPosition() const;  // 0 while still playing
  };

  int64_t startTick = 0;
  List<Ref<Member>> members = empty;
  FIELDS(base<BattleParam>(this), startTick, members)

  bool started() const;
  int getPlayerTeamFlag(uint64_t teamId) const override;
  Ref<Member> FindMember(uint64_t teamId) const;
  void AddKillCount(uint64_t killerId);
  void SetResult(const Ref<ShowDownSingle_Result>& result);
  int GetRemainTeamCount() const;
  uint32_t GetRewardPoint(uint32_t position) const;
};

struct GuildBattleFieldBattleParam : BattleParam {
  TYPE_CODE(1295)
  int64_t startTick = 0;
  int64_t endTick = 0;
  FIELDS(base<BattleParam>(this), startTick, endTick)

  bool started() const;
  bool ended() const;
};

}  // namespace KelvoBattleLib
