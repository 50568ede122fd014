/*
 * Creates characters with TeamGenerator and follows them into use: the records become a TeamInfo,
 * which is sent as bytes, rewarded and turned into a hero in a battle. Further tests change the
 * start parameters and check which records disappear, or add costumes. The expected numbers come
 * from the tables, so a change to those can break a test while the code is unchanged.
 */
#include "KelvoBattleLib/model/TeamGenerator.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/TeamParameter.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

// Uses the game's own tables.
class NewCharacter : public WithBattle {
 protected:
  // The order matters: the folder has to be known before Data::init loads the tables, and the
  // battle needs the loaded tables. The path is relative to the working directory, so the tests
  // have to run where data/table exists.
  NewCharacter() {
    FileSystemDataProvider::addAssetBundleFolder(tableBundle, std::filesystem::absolute("data/table").string());
    Data::init();
    start(Authority::Server);
  }
  static TeamGenerator::Team generate(int level = 1) {
    return TeamGenerator::generateInitialTeam(7, "Ann", RaceType("Crusader"), level);
  }
  static Ref<TeamInfo> character(const TeamGenerator::Team& made) {
    auto info = make<TeamInfo>(TeamInfo::Stored{.cash = make<CashSchema>(),
                                                .userPoints = make<UserPointsSchema>(),
                                                .team = made.team,
                                                .items = made.items,
                                                .materials = made.materials,
                                                .shortcuts = made.shortcuts});
    // Stored takes rows of skills, not a SkillInfo, so the constructor has made an empty one that
    // is replaced here.
    info->skillInfo = made.skillInfo;
    return info;
  }
  // Writes each shortcut as slot:value, as in "0:9 auto", so a whole list can be compared at once.
  static std::vector<std::string> slots(const TeamGenerator::Team& made) {
    std::vector<std::string> list;
    for (auto& shortcut : made.shortcuts)
      list.push_back(format("{0}:{1}{2}", shortcut->slot(), shortcut->value, shortcut->autouse ? " auto" : ""));
    return list;
  }
};

TEST_F(NewCharacter, CanFightRightAfterCreation) {
  auto sent = character(generate());
  auto info = make<TeamInfo>();
  // Sends the character through its serialized form, so the rest of the test works with what a
  // client would receive.
  fromBytes(toBytes(*sent), *info);
  EXPECT_EQ(info->inventory->equips.size(), 4);
  int power = info->getBattlePower();
  EXPECT_GT(power, 0);

  auto reward = make<RewardInfo>();
  // Exactly the exp that level 1 requires, so one reward leads to level 2.
  reward->exp->gainExp = Data::table<LevelTable>()->GetReqExp("monsterV2", 1, GradeType::None);
  // Takes the type of a worn item, which is certain to exist in the tables.
  reward->items = {ItemSchema::createTmp(info->inventory->equips[0]->itemType())};
  ASSERT_EQ(info->checkApplyReward(reward, false), ApplyRewardResult::Success);
  info->applyReward(reward);
  EXPECT_EQ(info->level(), 2);
  EXPECT_GT(info->getBattlePower(), power);

  auto guild = make<GuildJoinStateSchema>(7);
  guild->guildId = 9;
  guild->memberType = GuildSchema::MemberType::Member;
  auto hero = info->CreateHero(guild);
  EXPECT_EQ(hero->guildId, 9u);
  // The skill's shortcut is the last one, after the potions, and its value is the skill type.
  EXPECT_EQ(hero->getSkillLevel(info->shortcuts.last()->value), 1);
  auto& unit = add(hero, 1);
  step(0.1f, 10);
  EXPECT_EQ(unit.getCurHp(), unit.getMaxHp());
  // The world knows the hero by the id of its character.
  EXPECT_TRUE(world->findMonster(7));
}

// The inventory may change during a battle, and between two snapshots of the hero that are compared.
TEST_F(NewCharacter, KeepsTheItemsEquippedAtTheStartOfABattle) {
  auto info = character(generate());
  // CreateHero has to copy the list of equipped items. With a shared list, unequipping the weapon
  // would disarm the hero too.
  auto before = info->CreateHero(nullptr);
  info->inventory->unequip(ItemSlotType::Equip_Weapon);
  EXPECT_EQ(before->items.size(), 4);
  // Checks the other direction: emptying the hero's list must leave the inventory with its 3
  // items.
  before->items.clear();
  EXPECT_EQ(info->inventory->equips.size(), 3);
}

TEST_F(NewCharacter, StartsWithItsLevelPotionsAndOneSkill) {
  // Changes the loaded table itself, which the calls of generate below then read.
  auto& start = asMutable(Data::table<TeamParameter>());
  start.hpPotionNum = 30;
  start.mpPotionNum = 20;
  // Level 0 isn't valid and has to become level 1 with no exp.
  auto made = generate(0);
  EXPECT_EQ(made.team->level, 1);
  EXPECT_EQ(made.team->exp, 0);
  EXPECT_EQ(made.team->raceType, "Crusader");
  EXPECT_EQ(made.team->savedFieldId, "camp");
  // Slots 0 and 1 hold the potion types 9 and 12, and slot 100 is the first skill slot, with skill
  // 2.
  EXPECT_THAT(slots(made), ElementsAre("0:9 auto", "1:12", "100:2"));
  EXPECT_EQ(made.skillInfo->GetSkillLevel(2), 1);
  // The order is that of creation: health potions, mana potions, strengthening material, option
  // material.
  EXPECT_THAT(made.materials.convertAll(&MaterialSchema::num), ElementsAre(30, 20, 1, 1));
  auto levels = Data::table<LevelTable>();
  // A character of level 5 has completed four levels.
  EXPECT_EQ(generate(5).team->exp, levels->GetTotalExp("monsterV2", 4, GradeType::None));

  // Each of the next four changes concerns one record: no health potion, no strengthening
  // material, a skill that opens too late, and an equipment type that doesn't exist.
  start.hpPotionType = ItemType::None;
  start.initStrengthenItemCount = 0;
  asMutable(Data::row<SkillTreeTable>("Crusader.2")).reqLevel = 2;
  asMutable(Data::row<MonsterInitialEquipTable>(RaceType("Crusader"))).list.add(ItemType(987654));
  made = generate();
  // The mana potion has moved from slot 1 to slot 0, and the skill's shortcut is gone.
  EXPECT_THAT(slots(made), ElementsAre("0:12"));
  EXPECT_EQ(made.skillInfo->GetTotalSkillLevel(), 0);
  // Mana potions and the option material remain.
  EXPECT_EQ(made.materials.size(), 2);
  EXPECT_EQ(made.items.size(), 4);
}

TEST_F(NewCharacter, StartsWithCostumesThatExpire) {
  // Stops the time, so that the expiration can be compared exactly.
  FixedClock clock;
  List<Ref<ItemSchema>> items;
  auto boots = generate().items[1]->itemType();
  // The unknown type in the middle is dropped, while the repeated boots are kept, which leaves two
  // items.
  TeamGenerator::generateInitialCostumes(7, items, {boots, ItemType(987654), boots}, 30);
  ASSERT_EQ(items.size(), 2);
  for (auto& item : items) {
    EXPECT_EQ(item->periodEndTime, TimeUtil::GetCurrentUSec() + 30 * 86400);
    // The sum is 124. As the values have to be equal, an additional flag would fail the test as
    // well.
    EXPECT_EQ(item->flag, 8 + 4 + 16 + 64 + 32);
    EXPECT_TRUE(item->equiped());
  }
}

}  // namespace
}  // namespace KelvoBattleLib
