#pragma once
#include "KelvoBattleLib/battle/units/MonsterInfo.h"

namespace KelvoBattleLib {

struct ISpawnInfoData;
struct NpcPointData;

// Makes the snapshots of units that no server record describes, from design data. None for a race without a row.
namespace MonsterGenerator {

struct Kind {
  RaceType raceType;
  int level = 1;           // below 1 it counts as 1
  bool withSkill = false;  // all that its race has, at level 1
  BaseAbilityClassType classType{};
};
Ref<MonsterInfo> doGenerateMonster(uint64_t monsterUid, const Kind& kind);
Ref<MonsterInfo> doGenerateMonster(EntityIdFlag flag, const Kind& kind);

// Without an id it gets a new one, and without another level that of the spawn.
Ref<MonsterInfo> generateSpawn(uint64_t teamId, uint64_t monsterUid, const ISpawnInfoData& spawn, int levelOverride);
Ref<MonsterInfo> generateNpc(const NpcPointData& npcPoint);  // none for a point where nobody stands
Ref<MonsterInfo> generateAIForChrSelect(uint64_t teamId, RaceType raceType, int level, const List<ItemType>& equips);
Ref<MonsterInfo> generateAI(uint64_t teamId, const Kind& kind);  // summons, too
Ref<MonsterInfo> generatePC(uint64_t teamId, const Kind& kind);
Ref<MonsterInfo> generatePet(uint64_t teamId, const Text& teamName, const Ref<PetSchema>& pet);
Ref<MonsterInfo> generateVehicle(uint64_t teamId, const Text& teamName, const Ref<VehicleSchema>& vehicle);
Ref<MonsterInfo> generateGate(int level);

}  // namespace MonsterGenerator

namespace MonsterIdGenerator {
uint64_t create(bool isBoss, uint64_t preId);  // the one that it has already, or a new one
}

}  // namespace KelvoBattleLib
