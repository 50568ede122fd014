/*
 * Gives the kinds of fields their fixed answers, such as content type, riding and relations
 * between units, as overrides of FieldData, next to the members that their rows add. TeamFieldData
 * and VipDungeonData have no type code and serve as shared bases. Fields with special points keep
 * them in PointsOfType members, which onLoaded() fills from the NPC points after
 * FieldData::onLoaded() has run.
 */
#pragma once
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// The types of fields, with their additional members and their rules.
namespace KelvoBattleLib {

// The NPC points of one type. They are collected on first use and don't change afterwards.
class PointsOfType {
 public:
  using Points = List<Ref<const NpcPointData>>;
  explicit PointsOfType(NpcType type) : type_(type) {}
  const Points& in(const FieldData& field) const;

 private:
  const NpcType type_;
  // Lets several threads ask at the same time: one collects while the others wait. A once_flag
  // can't be copied, so a field with PointsOfType members can't be copied by default either.
  mutable std::once_flag picked_;
  // Mutable because in() is const but fills the list on its first call.
  mutable Points points_;
};

struct NormalDungeonData : FieldData {
  TYPE_CODE(702)
  int recommendedLevel = 0;
  // The members of FieldData come first, then those of this type; the other lists here keep this
  // order too.
  FIELDS(base<FieldData>(this), recommendedLevel)

  bool shouldShowAutoBattleWindow() const override { return true; }
  ContentType GetContentType() const override { return ContentType::Battle_NormalDungeon; }
};

struct ArenaFieldData : FieldData {
  TYPE_CODE(692)
  bool isVehicleRidable() const override { return false; }
  ContentType GetContentType() const override { return ContentType::Battle_Arena; }
};

struct BossDungeonData : FieldData {
  TYPE_CODE(693)
  ContentType contentType{};  // of this dungeon, whereas GetContentType() returns the common one
  DayOfWeek dayOfWeek{};
  List<int> limitLevels;  // one for each difficulty
  AchievementTaskType achievementType{};
  FIELDS(base<FieldData>(this), contentType, dayOfWeek, limitLevels, achievementType)

  ContentType GetContentType() const override { return ContentType::Battle_BossDungeon; }
};

struct ExpDungeonData : FieldData {
  TYPE_CODE(689)
  ContentType GetContentType() const override { return ContentType::Battle_ExpDungeon; }
};

// A floor of the tower.
struct InfTowerDungeonData : FieldData {
  TYPE_CODE(691)
  int idx = 0;  // index from 0, set by FieldTable::Add()
  int battlePowerRecommended = 0;
  int limitTime = 0;
  int recommendedLevel = 0;
  FIELDS(base<FieldData>(this), idx, battlePowerRecommended, limitTime, recommendedLevel)

  bool isVehicleRidable() const override { return false; }
  ContentType GetContentType() const override { return ContentType::Battle_InfTower; }
};

struct DailyDungeonData : FieldData {
  TYPE_CODE(688)
  DayOfWeek day{};
  FIELDS(base<FieldData>(this), day)

  bool isVehicleRidable() const override { return false; }
  ContentType GetContentType() const override { return ContentType::Battle_DailyDungeon; }
};

// Judges units by the rules of guild battle fields, so a Guard can be neutral here and two Red
// units aren't friends merely by their flag.
struct ResourceDungeonData : FieldData {
  TYPE_CODE(690)
  int difficulty = 0;
  JobType job{};
  FIELDS(base<FieldData>(this), difficulty, job)

  Relation getRelation(const Monster& m1, const Monster& m2) const override;
  ContentType GetContentType() const override { return ContentType::Battle_ResourceDungeon; }
};

struct WorldBossData : FieldData {
  TYPE_CODE(1309)
  static constexpr int MAX_PLAYABLE_USER_COUNT_DEFAULT = 30;
  static constexpr int BATTLE_DURATION = 1200;
  // The type has no stored members of its own, but fieldList() in the source file still has to
  // handle four retired ones.
  FIELDS_BY_HAND

  bool isVehicleRidable() const override { return false; }
  // A maxUser of 0 or less gives the default: 0 becomes 30, while 12 stays 12.
  int maxUserPerInstance() const override { return maxUser < 1 ? MAX_PLAYABLE_USER_COUNT_DEFAULT : maxUser; }
  ContentType GetContentType() const override { return ContentType::Battle_WorldBoss; }

  // The same for every world boss, whatever its row contains.
  int GetDuration() const { return BATTLE_DURATION; }  // in seconds
  Ref<const NpcPointData> StartArea() const;

  void onLoaded() override;

 private:
  // Set by onLoaded(); stays null if the field has no start area.
  Ref<const NpcPointData> startArea_;
};

struct ChaosDungeonData : FieldData {
  TYPE_CODE(703)
  ItemType ticketType{};
  int limitLevel = 0;
  int spawnCount = 0;
  int durationInSec = 0;
  FIELDS(base<FieldData>(this), ticketType, limitLevel, spawnCount, durationInSec)

  bool isVehicleRidable() const override { return false; }
  ContentType GetContentType() const override { return ContentType::Battle_ChaosDungeon; }
};

// Players can't leave it by the usual exit, and it counts as no content type.
struct TutorialDungeonData : FieldData {
  TYPE_CODE(1121)
  bool canExit() const override { return false; }
  ContentType GetContentType() const override { return ContentType::None; }
};

// A field in which only the team flag decides who is an enemy.
struct TeamFieldData : FieldData {
  // Applies to all types derived from this one, since none of them overrides it.
  bool isVehicleRidable() const override { return false; }
  Relation getRelation(const Monster& m1, const Monster& m2) const override;
};

struct ShowDownSingleData : TeamFieldData {
  TYPE_CODE(1277)
  ContentType GetContentType() const override { return ContentType::Battle_ShowDownSingle; }

  // The getters collect their points on the first call and return the same list from then on.
  // After onLoaded() they only read.
  const PointsOfType::Points& startAreas() const { return startAreas_.in(*this); }
  const PointsOfType::Points& dropBoxSpawnPoints() const { return dropBoxSpawnPoints_.in(*this); }
  const PointsOfType::Points& StormSpawnAreas() const { return stormSpawnAreas_.in(*this); }
  Ref<const NpcPointData> GetStormPosition() const;  // a random one

  // Must run when the NPC points are in place, because points that are added later don't get into
  // the lists.
  void onLoaded() override;

 private:
  // Shares its NPC type with the start areas of guild PvP and castle battles; there is no separate
  // type for this field.
  PointsOfType startAreas_{NpcType::CastleBattleStartArea};
  PointsOfType dropBoxSpawnPoints_{NpcType::DropBox};
  PointsOfType stormSpawnAreas_{NpcType::Storm};
};

// Not a TeamFieldData, because an equal flag alone doesn't settle the relation here: two Red units
// are compared without teams.
struct GuildBattleFieldData : FieldData {
  TYPE_CODE(1296)
  Relation getRelation(const Monster& m1, const Monster& m2) const override;
  ContentType GetContentType() const override { return ContentType::Battle_GuildBattleField; }
};

// Static, so that ResourceDungeonData can apply the same rules without deriving from
// GuildBattleFieldData.
struct GuildBattleFieldDataUtil {
  static Relation getRelation(const Monster& m1, const Monster& m2);
};

struct DatingDungeonData : FieldData {
  TYPE_CODE(1472)
  bool isVehicleRidable() const override { return false; }
  ContentType GetContentType() const override { return ContentType::Battle_DatingDungeon; }
};

struct GuildRaidData : FieldData {
  TYPE_CODE(696)
  bool isVehicleRidable() const override { return false; }
  // Guilds decide here and not team flags, as in GuildExpDungeonData.
  Relation getRelation(const Monster& m1, const Monster& m2) const override { return getRelationByGuild(m1, m2); }
  ContentType GetContentType() const override { return ContentType::Battle_GuildRaid; }

  // Taken from the spawn row of the boss; a default value if the boss or its row is missing.
  RaceType bossType() const;
};

struct GuildPvPData : TeamFieldData {
  TYPE_CODE(694)
  bool canExit() const override { return false; }
  bool canOpenWorldMap() const override { return false; }
  ContentType GetContentType() const override { return ContentType::Battle_GuildPvP; }

  const PointsOfType::Points& startAreas() const { return startAreas_.in(*this); }
  const PointsOfType::Points& flagSpawnPoints() const { return flagSpawnPoints_.in(*this); }
  const PointsOfType::Points& flagGoalAreas() const { return flagGoalAreas_.in(*this); }

  void onLoaded() override;

 private:
  PointsOfType startAreas_{NpcType::CastleBattleStartArea};
  PointsOfType flagSpawnPoints_{NpcType::FlagSpawnPoint};
  PointsOfType flagGoalAreas_{NpcType::FlagGoalArea};
};

struct CastleBattleData : TeamFieldData {
  TYPE_CODE(697)
  bool IsAvailable = false;
  // Names FieldData as the base although the type derives from TeamFieldData, which adds no stored
  // members.
  FIELDS(base<FieldData>(this), IsAvailable)
  float duration = 10'800;  // in seconds; not stored

  bool defaultMinimapEnabled() const override { return false; }
  bool petAvailable() const override { return false; }
  ContentType GetContentType() const override { return ContentType::Battle_Castle; }

  const PointsOfType::Points& towers() const { return towers_.in(*this); }
  const PointsOfType::Points& startAreas() const { return startAreas_.in(*this); }
  const PointsOfType::Points& gates() const { return gates_.in(*this); }
  // The index refers to towers(), so it follows the order of the NPC points in the field.
  int GetTowerIdx(uint64_t towerId) const;  // -1 if there is no such tower

  void onLoaded() override;

 private:
  PointsOfType towers_{NpcType::CastleBattleTowerPoint};
  PointsOfType startAreas_{NpcType::CastleBattleStartArea};
  PointsOfType gates_{NpcType::CastleBattleGate};
};

struct GuildExpDungeonData : FieldData {
  TYPE_CODE(1353)
  bool shouldShowAutoBattleWindow() const override { return true; }
  Relation getRelation(const Monster& m1, const Monster& m2) const override { return getRelationByGuild(m1, m2); }
  ContentType GetContentType() const override { return ContentType::Battle_GuildExpDungeon; }
};

struct GlobalFieldData : TeamFieldData {
  TYPE_CODE(1522)
  static constexpr int MAX_PLAYABLE_USER_COUNT_DEFAULT = 30;
  static constexpr int BATTLE_DURATION = 1200;

  int maxUserPerInstance() const override { return maxUser < 1 ? MAX_PLAYABLE_USER_COUNT_DEFAULT : maxUser; }
  bool IsGlobal() const override { return true; }
  // True for every kind of lock; the argument isn't looked at.
  bool CheckContentLock(ContentLockType) const override { return true; }
  ContentType GetContentType() const override { return ContentType::Battle_GlobalField; }
};

// --- quest dungeons, with units to protect or escort

struct VipDungeonData : FieldData {
  // Has no FIELDS here. Each derived type must list vipIds itself, or the ids would be neither
  // stored nor read and isVip() would find nobody.
  List<uint64_t> vipIds;

  bool isVip(uint64_t entityId) const override { return vipIds.contains(entityId); }
  bool isVehicleRidable() const override { return false; }
  ContentType GetContentType() const override { return ContentType::None; }
};

struct QuestDungeonData : VipDungeonData {
  TYPE_CODE(698)
  FIELDS(base<FieldData>(this), vipIds)
};

struct QuestDungeonEscortData : VipDungeonData {
  TYPE_CODE(700)
  FIELDS(base<FieldData>(this), vipIds)
};

struct QuestDungeonDefenseData : VipDungeonData {
  TYPE_CODE(701)
  float totalTime = 0;
  // vipIds comes last, after the type's own member, although it belongs to the base.
  // QuestDungeonSingleBossData does the same.
  FIELDS(base<FieldData>(this), totalTime, vipIds)
};

struct QuestDungeonSingleBossData : VipDungeonData {
  TYPE_CODE(699)
  uint64_t bossId = 0;
  float clearBossHpRate = 0;
  // The stored name differs from the member's name, so renaming the member doesn't affect stored
  // data as long as this string stays.
  FIELDS(base<FieldData>(this), bossId, named("bossClearHpRate", clearBossHpRate), vipIds)
};

}  // namespace KelvoBattleLib
