#pragma once
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

struct ChrData;
struct GuildJoinStateSchema;
struct ItemSchema;
struct MonsterSkillInfo;
struct PetSchema;
struct SkillBuffUnit;
struct TeamTable;
struct VehicleSchema;

ENUM(MonsterType, Monster, Pet, Gate, DropBox, CastleTower);

// Snapshot of a unit with all data that a battle needs. All abilities are calculated from it.
struct MonsterInfo : Record {
  MonsterInfo() = default;
  // Copies the data of a character and its guild. The caller adds skills, items, pet and vehicle.
  MonsterInfo(const TeamTable& team, const Ref<GuildJoinStateSchema>& guild);

  uint64_t Id = 0;
  uint64_t teamId = 0;  // 0 for monsters
  Text teamName;
  Text spawnInfoId;
  OmitIfZero<uint64_t> partyId;
  OmitIfZero<uint64_t> guildId;
  OmitIfZero<uint64_t> guildMark;
  Text guildName;
  RaceType raceType;
  BaseAbilityClassType classType{};  // None uses the class of the race
  MonsterRaceGroupType raceGroup{};
  int level = 0;
  List<Ref<MonsterSkillInfo>> skillInfos = empty;
  Bytes masteryLevels;  // by mastery type
  List<int> collections;
  List<int> families;
  List<Ref<ItemSchema>> items = empty;
  List<Ref<const SkillBuffUnit>> staticBufs;
  MonsterType monsterType{};
  Text petName;
  ChaoticDefinition::ChaoGrade chaoGrade{};
  Ref<PetSchema> selectedPet;
  Ref<VehicleSchema> selectedVehicle;
  FIELDS(Id, teamId, teamName, spawnInfoId, partyId, guildId, guildMark, guildName, raceType, classType, raceGroup,
         level, skillInfos, masteryLevels, collections, families, items, staticBufs, monsterType, petName, chaoGrade,
         selectedPet, selectedVehicle)

  Ptr<const ChrData> data() const;  // row of the race; cached by the first call
  bool isAI() const { return Uid::isAI(Id) || Uid::isBoss(Id); }
  int getSkillLevel(int skillType) const;  // 0 if the unit hasn't learned it
  void SetFamily(List<int> ids) { families = std::move(ids); }
  void addStaticBufs(const Ref<const SkillBuffUnit>& buff);
  void addStaticBufs(const List<Ref<const SkillBuffUnit>>& buffs);
  Ref<ItemSchema> getEquipItem(ItemSlotType slot) const;
  void addPreviewEquip(ItemType itemType);  // replaces the item in the same slot

 private:
  CachedData<Ptr<const ChrData>> data_;
};

}  // namespace KelvoBattleLib
