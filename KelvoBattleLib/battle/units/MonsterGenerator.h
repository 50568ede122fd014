#pragma once
#include "KelvoBattleLib/battle/units/MonsterInfo.h"

namespace KelvoBattleLib {

struct ISpawnInfoData;
struct NpcPointData;

// Creates the MonsterInfo of units without a server record, from design data. Returns null if the race has no row.
namespace MonsterGenerator {

struct Kind {
  RaceType raceType;
  int level = 1;           // below 1 counts as 1
  bool withSkill = false;  // with all skills of the race, at level 1
  BaseAbilityClassType classType{};
};
Ref<MonsterInfo> doGenerateMonster(uint64_t monsterUid, const Kind& kind);
Ref<MonsterInfo> doGenerateMonster(EntityIdFlag flag, const Kind& kind);

// If monsterUid is 0, the unit gets a new ID. If levelOverride is below 1, it has the level of the spawn.
Ref<MonsterInfo> generateSpawn(uint64_t teamId, uint64_t monsterUid, const ISpawnInfoData& spawn, int levelOverride);
Ref<MonsterInfo> generateNpc(const NpcPointData& npcPoint);  // null if there is no NPC at the point
Ref<MonsterInfo> generateAIForChrSelect(uint64_t teamId, RaceType raceType, int level, const List<ItemType>& equips);
Ref<MonsterInfo> generateAI(uint64_t teamId, const Kind& kind);  // also for summoned units
Ref<MonsterInfo> generatePC(uint64_t teamId, const Kind& kind);
Ref<MonsterInfo> generatePet(uint64_t teamId, const Text& teamName, const Ref<PetSchema>& pet);
Ref<MonsterInfo> generateVehicle(uint64_t teamId, const Text& teamName, const Ref<VehicleSchema>& vehicle);
Ref<MonsterInfo> generateGate(int level);

}  // namespace MonsterGenerator

namespace MonsterIdGenerator {
uint64_t create(bool isBoss, uint64_t preId);  // returns preId, or a new ID if it is 0
}

}  // namespace KelvoBattleLib
