/*
 * Implements the rules of the field types that are too long for the header: who is friend or
 * enemy, which NPC points have a special role, and what is prepared after loading. The onLoaded()
 * functions run the one of FieldData first and then call the getters of their points, so that the
 * lists are collected at load time and not in the middle of a battle.
 */
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace KelvoBattleLib {

// Names the types that declare FIELDS or FIELDS_BY_HAND themselves. The others in the type table
// below store nothing beyond FieldData.
RECORDS(NormalDungeonData, BossDungeonData, InfTowerDungeonData, DailyDungeonData, ResourceDungeonData, WorldBossData,
        ChaosDungeonData, CastleBattleData, QuestDungeonData, QuestDungeonEscortData, QuestDungeonDefenseData,
        QuestDungeonSingleBossData)

TYPE_TABLE(fieldRows, FieldData, NormalDungeonData, ArenaFieldData, BossDungeonData, ExpDungeonData,
           InfTowerDungeonData, DailyDungeonData, ResourceDungeonData, WorldBossData, ChaosDungeonData,
           TutorialDungeonData, ShowDownSingleData, GuildBattleFieldData, DatingDungeonData, GuildRaidData,
           GuildPvPData, CastleBattleData, GuildExpDungeonData, GlobalFieldData, QuestDungeonData,
           QuestDungeonEscortData, QuestDungeonDefenseData, QuestDungeonSingleBossData)

// --- relations between units

Relation TeamFieldData::getRelation(const Monster& m1, const Monster& m2) const {
  return m1.teamFlag == m2.teamFlag ? Relation::Friend : Relation::Enemy;
}

Relation ResourceDungeonData::getRelation(const Monster& m1, const Monster& m2) const {
  return GuildBattleFieldDataUtil::getRelation(m1, m2);
}
Relation GuildBattleFieldData::getRelation(const Monster& m1, const Monster& m2) const {
  return GuildBattleFieldDataUtil::getRelation(m1, m2);
}

// The test for the same unit must come first, because a Red unit compared with itself would
// otherwise be judged without teams. Units with different flags are enemies, except that a Guard
// and a unit of another team stay neutral as long as neither is chaotic.
Relation GuildBattleFieldDataUtil::getRelation(const Monster& m1, const Monster& m2) {
  if (&m1 == &m2) return Relation::Friend;
  if (m1.teamFlag != m2.teamFlag) {
    bool withGuard = m1.teamFlag == MonsterTeamFlagType::Guard || m2.teamFlag == MonsterTeamFlagType::Guard;
    if (!withGuard || ChaoticDefinition::IsChaotic(m1, false) || ChaoticDefinition::IsChaotic(m2, false))
      return Relation::Enemy;
    return Relation::Neutral;
  }
  // Sharing the Red flag doesn't make two units friends; they are judged as if there were no
  // teams. Any other shared flag does.
  return m1.teamFlag != MonsterTeamFlagType::Red ? Relation::Friend : FieldData::getRelationWithoutTeams(m1, m2);
}

// --- special points

const PointsOfType::Points& PointsOfType::in(const FieldData& field) const {
  // The field of the first call decides the content for good, so an object must be used with one
  // field only. If collecting throws, std::call_once lets a later call try again, and clearing the
  // list first keeps points from being added twice.
  std::call_once(picked_, [&] {
    points_ = empty;
    for (auto& npc : field.npcs)
      if (npc->npcType == type_) points_.add(npc);
  });
  return points_;
}

void ShowDownSingleData::onLoaded() {
  FieldData::onLoaded();
  // Called only to fill the lists; the results aren't needed here.
  startAreas(), dropBoxSpawnPoints(), StormSpawnAreas();
}
Ref<const NpcPointData> ShowDownSingleData::GetStormPosition() const {
  return Pick(StormSpawnAreas(), MersenneTwister::instance());
}

void GuildPvPData::onLoaded() {
  FieldData::onLoaded();
  startAreas(), flagSpawnPoints(), flagGoalAreas();
}

void CastleBattleData::onLoaded() {
  FieldData::onLoaded();
  towers(), startAreas(), gates();
}
int CastleBattleData::GetTowerIdx(uint64_t towerId) const {
  int i = towers().size() - 1;  // searches from the end: if two towers have the same id, the last one counts
  while (i >= 0 && towers()[i]->uid() != towerId) --i;
  // Without a match, or without any towers, i ends at -1.
  return i;
}

void WorldBossData::onLoaded() {
  FieldData::onLoaded();
  startArea_ = StartArea();
}
Ref<const NpcPointData> WorldBossData::StartArea() const {
  // Null until onLoaded() has stored the point, and afterwards if the field has none; then each
  // call searches again.
  if (startArea_) return startArea_;
  auto* point = npcs.find([](auto& npc) { return npc->npcType == NpcType::WorldBossStartArea; });
  return point ? *point : nullptr;
}

void WorldBossData::fieldList(ISynchronizer& s) {
  FieldData::sync(s);
  int readyTimeMinutes = 0, openTime24Hours = 0, playTimeMinutes = 0, minPlayableLevel = 0;  // no longer used
  // The local variables hold the places of these members in the stored form: they are written as
  // 0, and what is read is discarded.
  SYNC(s, readyTimeMinutes, openTime24Hours, playTimeMinutes, minPlayableLevel);
}

RaceType GuildRaidData::bossType() const {
  auto boss = getBoss();
  auto info = boss ? boss->spawnInfoData() : nullptr;
  // A raid without a boss, or whose boss has no spawn row, gets a default RaceType.
  return info ? info->race : RaceType();
}

}  // namespace KelvoBattleLib
