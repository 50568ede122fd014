/*
 * Builds the records of a new character in memory, from the start parameters and the item and
 * skill tables. generateInitialTeam fills one Team with the help of the functions above it;
 * generateInitialCostumes works separately and appends to a list that the caller passes in.
 * Entries that the tables don't know are left out instead of failing, so a character may start
 * with fewer records.
 */
#include "KelvoBattleLib/model/TeamGenerator.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/TeamParameter.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

namespace {

Ref<TeamTable> newRow(uint64_t teamId, const Text& teamName, RaceType chr, int level) {
  auto start = Data::table<TeamParameter>();
  auto row = make<TeamTable>();
  row->Id = teamId;
  row->teamName = teamName;
  row->raceType = chr.rtype();
  // A level below 1 is raised to 1, and its exp keeps the default.
  row->level = std::max(level, 1);
  if (level >= 1) {
    auto& curve = Data::table<GameParameters>()->monsterExpTableId;
    // The 0.f stands for no progress within the level, so the character begins exactly at its
    // start. Level 5 thus gets the total exp of the four levels before it.
    row->exp = Data::table<LevelTable>()->GetTotalExp(curve, level, 0.f, GradeType::None);
  }
  row->warppoint = start->initialWarpPoint;
  row->gold = start->initialGold;
  row->arenapoint = start->initialArenaPoint;
  row->skylight = start->initialSkylight;
  row->savedFieldId = start->initialFieldId;
  return row;
}

// Returns an equipped item, or null for an unknown type.
Ref<ItemSchema> newEquip(uint64_t teamId, ItemType type) {
  auto data = Data::GetItemData(type);
  if (!data) return nullptr;
  auto item = make<ItemSchema>(Uid::genUnique(), teamId);
  item->type = int(type);
  // The item counts as worn from the start, without a separate step to equip it.
  item->equipedSlot = data->slot;
  return item;
}

// Returns the skill that a new character starts with.
Ptr<const SkillData> firstSkill(RaceType chr) {
  auto tree = Data::table<SkillTreeTable>();
  return Data::table<SkillTable>()->GetSkills(Data::GetChrData(chr)->GetSkillId()).getIf([&](auto& skill) {
    // The tree is searched just for default skills. A skill that is missing from the race's tree,
    // or opens at a higher level, doesn't qualify, so the result may be null.
    auto place = skill->isDefaultSkill ? tree->GetSkill(chr, skill->skillType) : nullptr;
    return place && place->reqLevel == 1;
  });
}

}  // namespace

// Adds the shortcuts in the order health potion, mana potion, skill. No quests are created; that
// list stays empty.
TeamGenerator::Team TeamGenerator::generateInitialTeam(uint64_t teamId, const Text& teamName, RaceType chr, int level) {
  Team made{.team = newRow(teamId, teamName, chr, level), .skillInfo = make<SkillInfo>()};
  auto addMaterial = [&](ItemType type, int count) {
    // The result tells whether the material was added, so that no shortcut is made for a potion
    // the character doesn't have.
    if (type == ItemType::None || count < 1) return false;
    made.materials.add(make<MaterialSchema>(teamId, type, count));
    return true;
  };
  auto addShortcut = [&](ShortcutSlotIdx slot, int value, bool autouse) {
    auto& shortcut = made.shortcuts.add(make<ShortcutSchema>(teamId, int(slot)));
    shortcut->value = value;
    shortcut->autouse = autouse;
  };

  auto start = Data::table<TeamParameter>();
  bool hasHpPotion = addMaterial(start->hpPotionType, start->hpPotionNum);
  if (hasHpPotion) addShortcut(ShortcutSlotIdx::QuickSlot0, int(start->hpPotionType), true);
  // Moves up to the first quick slot if there is no health potion, so no gap is left. Unlike the
  // health potion, it isn't used automatically.
  if (addMaterial(start->mpPotionType, start->mpPotionNum))
    addShortcut(hasHpPotion ? ShortcutSlotIdx::QuickSlot1 : ShortcutSlotIdx::QuickSlot0, int(start->mpPotionType),
                false);
  // These materials get no shortcut, so the results are ignored.
  addMaterial(start->initStrengthenItemType, start->initStrengthenItemCount);
  addMaterial(start->getInitOptionItemType(chr), start->initOptionItemCount);

  for (auto type : Data::table<MonsterInitialEquipTable>()->getItems(chr))
    if (auto item = newEquip(teamId, type)) made.items.add(item);

  // Level and shortcut belong together: without a starting skill, both are left out.
  if (auto skill = firstSkill(chr)) {
    made.skillInfo->SetSkillLevel(skill->skillType, 1);
    addShortcut(ShortcutSlotIdx::SkillSlot_1_StartIdx, skill->skillType, false);
  }
  return made;
}

void TeamGenerator::generateInitialCostumes(uint64_t teamId, List<Ref<ItemSchema>>& items,
                                            const List<ItemType>& initialCostumes, int initialCostumeDays) {
  // Computed once, so that all costumes expire together. The time counts seconds: 30 days add 30 *
  // 86,400 = 2,592,000.
  auto end = TimeUtil::GetCurrentUSec() + TimeUtil::DayToUSec(initialCostumeDays);
  for (auto type : initialCostumes) {
    auto costume = newEquip(teamId, type);
    // Unknown types are skipped. A type listed twice gives two costumes, each with its own id.
    if (!costume) continue;
    costume->periodEndTime = end;
    for (auto flag :
         {ItemFlag::InitialCostume, ItemFlag::Belong, ItemFlag::NoSell, ItemFlag::NoImprint, ItemFlag::NoTrade})
      costume->SetFlag(flag);
    items.add(costume);
  }
}

}  // namespace KelvoBattleLib
