/*
 * Assembles the state of a character and derives values from it. A server builds it from stored
 * rows, while a receiver starts with an empty object that sync fills. Most methods pass the call
 * on to one part, such as skillInfo or the team row. CreateHero is where the parts meet: it
 * gathers skills, masteries, collections, equipment, pet and vehicle into a MonsterInfo, from
 * which the battle power is computed as well.
 */
#include "KelvoBattleLib/model/TeamInfo.h"

#include <algorithm>

#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

// The references not listed here stay null until sync reads them. Id(), level() and others
// dereference the team row, so they can't be called before that.
TeamInfo::TeamInfo()
    : warehouse(make<WarehouseInfo>()),
      collection(make<CollectionInfo>()),
      craft(make<CraftInfo>()),
      fieldGuideInfo(make<FieldGuideInfo>()) {}

// Members are initialized in the order of their declaration. Id() and raceType read the team row,
// so team has to stay declared before the members that use it, and its row must not be null. A
// missing row for showDownSingle is replaced by a new one, whereas infTower, for example, stays
// null.
TeamInfo::TeamInfo(Stored records)
    : cash(records.cash),
      userPoints(records.userPoints),
      team(records.team),
      options(records.options),
      skillInfo(make<SkillInfo>(records.skills, records.masteries)),
      achievement(make<AchievementInfo<AchievementSchema>>(Id(), records.achievements)),
      dailymission(make<AchievementInfo<DailyMissionSchema>>(Id(), records.dailyMissions)),
      quest(records.quest),
      scrollQuest(records.scrollQuest),
      arena(records.arena),
      showDownSingle(records.showDownSingle ? records.showDownSingle : make<ShowDownSingleTeamSchema>(Id())),
      inventory(make<Inventory>(Id())),
      tempInventory(make<TempInventory>(Id())),
      warehouse(make<WarehouseInfo>()),
      infTower(records.infTower),
      worldBoss(records.worldBossPersonals),
      vehicleList(records.vehicleList),
      petList(records.petList),
      collection(make<CollectionInfo>(records.collections, records.collectings)),
      itemSkillBuffs(records.itemSkillBuffs),
      purchases(records.purchases),
      blockUserInfo(make<BlockUserInfo>(records.blockUsers)),
      shortcuts(records.shortcuts),
      craft(make<CraftInfo>(records.craftAvailables)),
      tickets(records.tickets),
      teamEvents(records.teamEvents),
      fieldGuideInfo(make<FieldGuideInfo>(records.fieldGuideInfos)),
      raceType(team->raceType),
      checkValidValue(records.checkValidValue) {
  // Items in the temporary inventory keep their expiration time.
  auto place = [&](auto& entry, auto addToBag) {
    // A row without table data ends up in neither inventory.
    if (!entry->data()) return;
    if (shouldBeAddedToTemp(*entry))
      tempInventory->add(entry);
    else
      addToBag();
  };
  // Items and materials are added by different methods, so place gets the call to make and runs it
  // if the entry doesn't belong in the temporary inventory.
  for (auto& item : records.items) place(item, [&] { inventory->addItem(item); });
  for (auto& material : records.materials) place(material, [&] { inventory->addMaterial(material); });
}

// Reads or writes through the same field list; the rest concerns reading. When it throws, the
// fields have already been overwritten, so the object shouldn't be used any more.
void TeamInfo::sync(ISynchronizer& s) {
  fieldList(s);
  if (!s.reading()) return;
  if (!team || !inventory || !cash || !userPoints) throw Error("the character has no row, inventory or balances");
  // The race isn't on the wire. Without this line, chrData would look up the wrong character after
  // reading.
  raceType = RaceType(team->raceType);
}

// --- derived values

uint64_t TeamInfo::Id() const { return team->Id; }
Text TeamInfo::Name() const { return team->teamName; }
int TeamInfo::level() const { return team->level; }
int8_t TeamInfo::getGender() const { return team->gender; }
float TeamInfo::expRate() const {
  auto& curve = Data::table<GameParameters>()->monsterExpTableId;
  return Data::table<LevelTable>()->GetExpRate(curve, team->exp, GradeType::None);
}
Ptr<const ChrData> TeamInfo::chrData() const { return Data::GetChrData(raceType); }
// Tests the lowest bit alone: a state of 3 counts as cleared, a state of 2 doesn't.
bool TeamInfo::tutorialSceneCleared() const { return team->tutorialState & 1; }
int TeamInfo::skillPresetIndex() const { return team->skillPresetNumber; }
int TeamInfo::fieldguideStartLevel() const { return team->GetFieldGuideStartLevel(); }

// --- skills, masteries and battle power

uint8_t TeamInfo::getSkillLevel(int skillType) const { return skillInfo->GetSkillLevel(skillType); }
void TeamInfo::setSkillLevel(int skillType, uint8_t level) { skillInfo->SetSkillLevel(skillType, level); }
void TeamInfo::resetSkillPoints() { skillInfo->ResetSkillPoints(); }
void TeamInfo::resetMastery() { skillInfo->ResetMastery(); }

// Each level gives one point: level 10 with 4 points used leaves 6. If more are used than the
// level grants, the result is 0.
int TeamInfo::getSkillPoint() const { return std::max(team->level - skillInfo->GetTotalUsedSkillPoints(), 0); }
// One point for every five full levels: level 14 gives 2, and with 1 used, 1 is left.
int TeamInfo::getMasteryPoint() const { return std::max(team->level / 5 - skillInfo->GetTotalUsedMasteryPoints(), 0); }

ChaoticDefinition::ChaoGrade TeamInfo::getChaoGrade() const {
  // The grade isn't stored but follows from the number of killed players, so it changes along with
  // that count.
  return ChaoticDefinition::GetCalcChaoStep(team->killedPlayerCount);
}
void TeamInfo::setInfTowerScore(int highScore) {
  if (!infTower) infTower = make<InfTowerSchema>(Id());  // the character has never entered the tower
  infTower->SetCleared(highScore);
}

Ref<AvatarGuildSchema> TeamInfo::getAvatar(const Ref<GuildJoinStateSchema>& guildJoinState) const {
  return make<AvatarGuildSchema>(*team, guildJoinState);
}

// guildJoinState may be null, as in getBattlePower.
Ref<MonsterInfo> TeamInfo::CreateHero(const Ref<GuildJoinStateSchema>& guildJoinState) {
  auto hero = make<MonsterInfo>(*team, guildJoinState);
  // This call receives the character's own shortcuts and sorts them, which is why CreateHero and
  // getBattlePower aren't const.
  hero->skillInfos = Data::table<SkillTable>()->BuildMonsterSkillInfos(chrData()->GetSkillId(), *skillInfo, shortcuts,
                                                                       skillPresetIndex());
  hero->masteryLevels = skillInfo->BuildMasteries();
  hero->collections = collection->GetCollected();
  hero->items = inventory->equips;
  // Doesn't fall back to the first pet or vehicle: without a valid selection, the hero has none.
  hero->selectedPet = getSelectedPet();
  hero->selectedVehicle = getSelectedVehicle();
  return hero;
}

// Builds a complete hero on each call, so the result reflects the current state but isn't cheap.
// Keep it if it is needed repeatedly.
int TeamInfo::getBattlePower() { return MonsterAbilityContext(CreateHero(nullptr)).getBattlePower(); }

}  // namespace KelvoBattleLib
