#pragma once
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct ItemSchema;
struct MonsterSkillInfo;
struct PetSchema;
struct SkillBuffUnit;
struct VehicleSchema;

ENUM(MonsterType, Monster, Pet, Gate, DropBox, CastleTower);

// All that a battle needs to know of one fighter; every ability is computed from it.
struct MonsterInfo : Record {
  uint64_t Id = 0;
  uint64_t teamId = 0;  // 0 for monsters
  Text teamName;
  Text spawnInfoId;
  IfSet<uint64_t> partyId;
  IfSet<uint64_t> guildId;
  IfSet<uint64_t> guildMark;
  Text guildName;
  RaceType raceType;
  BaseAbilityClassType classType{};  // None leaves it to the character row
  MonsterRaceGroupType raceGroup{};
  int level = 0;
  List<Ref<MonsterSkillInfo>> skillInfos = empty;
  Bytes masteryLevels;  // by mastery type
  List<int> collections;
  List<int> families;
  List<Ref<ItemSchema>> items = empty;
  List<Ref<SkillBuffUnit>> staticBufs;
  MonsterType monsterType{};
  Text petName;
  ChaoticDefinition::ChaoGrade chaoGrade{};
  Ref<PetSchema> selectedPet;
  Ref<VehicleSchema> selectedVehicle;
  FIELDS(Id, teamId, teamName, spawnInfoId, partyId, guildId, guildMark, guildName, raceType, classType, raceGroup,
         level, skillInfos, masteryLevels, collections, families, items, staticBufs, monsterType, petName, chaoGrade,
         selectedPet, selectedVehicle)
};

}  // namespace KelvoBattleLib
