/*
 * Builds MonsterInfo records for spawned monsters, NPCs, units flagged AI or PC, pets, vehicles
 * and gates from design tables. The public functions choose an ID or an ID flag and fill a Kind;
 * doGenerateMonster then looks up the race and creates the record. Afterwards they add what the
 * race can't tell, such as team, spawn, names or monster type. A failed lookup gives null, which
 * inTeam and the other helpers pass on, so callers have to test the result.
 */
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// Creates new records on each call, in the order in which the table returns the skills. The list
// stays empty if there is no skill table. GetSkillId supplies the key, so a race can share the
// skills of another one.
static List<Ref<MonsterSkillInfo>> skillsOf(const ChrData& chr) {
  List<Ref<MonsterSkillInfo>> infos = empty;
  auto table = Data::table<SkillTable>();
  if (!table) return infos;
  for (auto& skill : table->GetSkills(chr.GetSkillId())) {
    auto info = make<MonsterSkillInfo>();
    info->skillType = skill->skillType;
    info->skillLevel = 1;
    infos.add(info);
  }
  return infos;
}

// The other functions end in this overload. Team, names and monster type keep their defaults here,
// for the caller to set.
Ref<MonsterInfo> MonsterGenerator::doGenerateMonster(uint64_t monsterUid, const Kind& kind) {
  auto chr = Data::GetChrData(kind.raceType);
  if (!chr) {
    Logger::error("ChrData doesn't exist " + toText(kind.raceType));
    return nullptr;
  }
  auto info = make<MonsterInfo>();
  info->Id = monsterUid;
  info->raceType = kind.raceType;
  info->classType = kind.classType;
  info->raceGroup = chr->raceGroupType;
  // A level of 0 or -5 becomes 1, and 7 stays 7.
  info->level = std::max(kind.level, 1);
  if (kind.withSkill) info->skillInfos = skillsOf(*chr);
  return info;
}

// The ID is generated before the race is looked up, so this also happens for a race without a row.
Ref<MonsterInfo> MonsterGenerator::doGenerateMonster(EntityIdFlag flag, const Kind& kind) {
  return doGenerateMonster(Uid::genMon(flag), kind);
}

// Passes null through, so that callers can wrap a lookup that may have failed.
static Ref<MonsterInfo> inTeam(Ref<MonsterInfo> info, uint64_t teamId) {
  if (info) info->teamId = teamId;
  return info;
}

Ref<MonsterInfo> MonsterGenerator::generateSpawn(uint64_t teamId, uint64_t monsterUid, const ISpawnInfoData& spawn,
                                                 int levelOverride) {
  // An override of 3 replaces a spawn level of 7, while 0 or -1 keeps the 7.
  int level = levelOverride >= 1 ? levelOverride : spawn.level;
  // An ID of 99 stays 99, and 0 becomes a new ID with the AI flag. It never gets the boss flag,
  // because isBoss is false here.
  auto info = doGenerateMonster(MonsterIdGenerator::create(false, monsterUid),
                                {spawn.race, level, spawn.withSkill, spawn.clsType});
  if (info) info->spawnInfoId = spawn.GetSpawnInfoId();
  return inTeam(info, teamId);
}

// The type of the point also decides the flag in the ID: shop types get Shop, and the other types
// with a unit get AI.
Ref<MonsterInfo> MonsterGenerator::generateNpc(const NpcPointData& npcPoint) {
  switch (npcPoint.npcType) {
    case NpcType::Normal:
      return doGenerateMonster(EntityIdFlag::AI, {npcPoint.race});
    case NpcType::Operate:
      // A point to operate may have no race. This is tested first, because doGenerateMonster would
      // log a missing row as an error.
      return npcPoint.race.isAbsent() ? nullptr : doGenerateMonster(EntityIdFlag::AI, {npcPoint.race});
    case NpcType::WarpPointIn:
      // Ignores the race of the point, so the design data needs a row with this name.
      return doGenerateMonster(EntityIdFlag::AI, {RaceType("WarpPoint")});
    case NpcType::NpcShop:
    case NpcType::EventShop:
    case NpcType::Identify:
    case NpcType::Sell:
    case NpcType::FamilyShop:
      return doGenerateMonster(EntityIdFlag::Shop, {npcPoint.race});
    default:
      return nullptr;
  }
}

Ref<MonsterInfo> MonsterGenerator::generateAIForChrSelect(uint64_t teamId, RaceType raceType, int level,
                                                          const List<ItemType>& equips) {
  auto info = generateAI(teamId, {raceType, level});
  // Adds the items without comparing their slots, so two items for the same slot both stay in the
  // list.
  if (info) equips.forEach([&](ItemType equip) { info->items.add(ItemSchema::createTmp(equip)); });
  return info;
}

Ref<MonsterInfo> MonsterGenerator::generateAI(uint64_t teamId, const Kind& kind) {
  return inTeam(doGenerateMonster(EntityIdFlag::AI, kind), teamId);
}
Ref<MonsterInfo> MonsterGenerator::generatePC(uint64_t teamId, const Kind& kind) {
  return inTeam(doGenerateMonster(EntityIdFlag::PC, kind), teamId);
}

// --- pets, vehicles and gates

static Ref<MonsterInfo> generateOwned(uint64_t teamId, const Text& teamName, const IRebuyable& owned) {
  // Uses the ID of the owned record instead of a new one, and asks for the skills of the race.
  auto info = MonsterGenerator::doGenerateMonster(owned.Id, {RaceType(owned.type), owned.GetLevel(), true});
  if (!info) return info;
  info->teamName = teamName;
  // Vehicles get this type too, so monsterType doesn't tell them from pets.
  info->monsterType = MonsterType::Pet;
  return inTeam(info, teamId);
}

Ref<MonsterInfo> MonsterGenerator::generatePet(uint64_t teamId, const Text& teamName, const Ref<PetSchema>& pet) {
  if (!pet) {
    Logger::error("petInfo is null");
    return nullptr;
  }
  auto info = generateOwned(teamId, teamName, *pet);
  if (info) info->petName = pet->customName;
  return info;
}

Ref<MonsterInfo> MonsterGenerator::generateVehicle(uint64_t teamId, const Text& teamName,
                                                   const Ref<VehicleSchema>& vehicle) {
  if (vehicle) return generateOwned(teamId, teamName, *vehicle);
  Logger::error("vehicleInfo is null");
  return nullptr;
}

// Sets a team name but leaves teamId at 0.
Ref<MonsterInfo> MonsterGenerator::generateGate(int level) {
  auto info = doGenerateMonster(EntityIdFlag::AI, {RaceType("ED_N030"), level});
  if (!info) return info;
  info->teamName = "GATE";
  info->monsterType = MonsterType::Gate;
  return info;
}

uint64_t MonsterIdGenerator::create(bool isBoss, uint64_t preId) {
  if (preId != 0) return preId;
  // A boss carries both flags, so a check for AI units finds it as well.
  return Uid::genMon(isBoss ? EntityIdFlag::Boss | EntityIdFlag::AI : EntityIdFlag::AI);
}

}  // namespace KelvoBattleLib
