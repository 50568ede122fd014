/*
 * Checks the snapshot of a unit and the grades that depend on its kills. The fixture loads one
 * race row, from which the constructor test gets its race group, and the item test adds an item
 * table of its own. The remaining tests fill a MonsterInfo by hand.
 */
#include "KelvoBattleLib/battle/units/MonsterInfo.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace KelvoBattleLib {
namespace {

using enum ChaoticDefinition::ChaoGrade;

class Snapshot : public WithTables {
 protected:
  // The eighth column is the race group, expected as Elf below.
  Snapshot() { put<ChrTable>("Saint,TRUE,Saint,,,,,Elf\n"); }
};

TEST_F(Snapshot, HasAGuildOnlyForItsMembers) {
  TeamTable team;
  team.Id = 7;
  team.teamName = "Ada";
  team.raceType = "Saint";
  team.level = 12;
  // The lowest count of Step_2; with 10 kills the grade would still be Step_1.
  team.killedPlayerCount = 11;
  auto guild = make<GuildJoinStateSchema>();
  guild->guildId = 3;
  guild->mark = 4;
  guild->guildName = "Bees";
  using enum GuildSchema::MemberType;
  // The guild record stays the same apart from the rank, so the rank alone decides whether its
  // data is copied.
  for (auto [type, isMember] : {std::pair{Waiting, false}, {Member, true}, {Master, true}}) {
    guild->memberType = type;
    MonsterInfo info(team, guild);
    EXPECT_EQ(info.guildId, isMember ? 3u : 0u) << nameOf(type);
    EXPECT_EQ(info.guildMark, isMember ? 4u : 0u) << nameOf(type);
    EXPECT_EQ(info.guildName, isMember ? "Bees" : "") << nameOf(type);
  }
  MonsterInfo info(team, nullptr);
  EXPECT_EQ(info.Id, 7u);
  EXPECT_EQ(info.teamId, 7u);
  EXPECT_EQ(info.teamName, "Ada");
  EXPECT_EQ(info.guildName, "");
  EXPECT_EQ(info.raceGroup, MonsterRaceGroupType::Elf);
  EXPECT_EQ(info.level, 12);
  EXPECT_EQ(info.chaoGrade, Step_2);
}

TEST_F(Snapshot, PreviewReplacesTheItemInTheSameSlot) {
  // Links the number 90015 to the name under which the item table has its row.
  readItemTypes("name,number\ntest_bow,90015\n");
  put<ItemTable>("test_bow,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,Equip_Weapon\n");
  MonsterInfo info;
  // Fills two slots: the preview must replace the weapon and keep the body item, so the size stays
  // 2.
  for (auto slot : {ItemSlotType::Equip_Weapon, ItemSlotType::Equip_Body}) {
    info.items.add(make<ItemSchema>())->equipedSlot = slot;
  }
  info.addPreviewEquip(ItemType(90015));
  EXPECT_EQ(info.items.size(), 2);
  EXPECT_EQ(info.getEquipItem(ItemSlotType::Equip_Weapon)->type, 90015);
  EXPECT_FALSE(info.getEquipItem(ItemSlotType::Acc_Ring));
  // The exception comes before the old item is removed, which the size below confirms.
  EXPECT_THROW(info.addPreviewEquip(ItemType(90016)), Error);  // no such item
  EXPECT_EQ(info.items.size(), 2);
}

TEST_F(Snapshot, ReturnsSkillLevelsAndDetectsAI) {
  MonsterInfo info;
  auto skill = info.skillInfos.add(make<MonsterSkillInfo>());
  skill->skillType = 5;
  skill->skillLevel = 2;
  EXPECT_EQ(info.getSkillLevel(5), 2);
  EXPECT_EQ(info.getSkillLevel(6), 0);
  // The boss flag is enough for isAI, even without the AI flag.
  for (auto [flag, isAI] : {std::pair{EntityIdFlag::AI, true}, {EntityIdFlag::Boss, true}, {EntityIdFlag::PC, false}}) {
    info.Id = Uid::genMon(flag);
    EXPECT_EQ(info.isAI(), isAI);
  }
}

TEST(ChaoticDefinition, GradesDependOnKills) {
  // Many counts lie at the edge of a grade, such as 10 at the end of Step_1 and 11 at the start of
  // Step_2. Step_1 is the grade that is chaotic when aggressive but not otherwise.
  const struct {
    int kills;
    ChaoticDefinition::ChaoGrade grade;
    uint32_t release;
    int penalty;
    bool chaotic, whenAggressive;
  } cases[] = {{-1, None, 0, 0, false, false},         {0, None, 0, 0, false, false},
               {1, Step_1, 3600, 0, false, true},      {10, Step_1, 3600, 0, false, true},
               {11, Step_2, 7200, 0, true, true},      {31, Step_3, 14400, 0, true, true},
               {100, Step_4, 28800, 5030, true, true}, {101, Step_5, 57600, 10050, true, true}};
  for (auto& c : cases) {
    EXPECT_EQ(ChaoticDefinition::GetCalcChaoStep(c.kills), c.grade) << c.kills;
    EXPECT_EQ(ChaoticDefinition::GetCalcChaoReleaseTime(c.kills), c.release) << c.kills;
    int penalty = 0;
    // Checks count and ratio as one number: 50 and 30 give 5030. The sum stays 0 if the callback
    // isn't called.
    ChaoticDefinition::CalcChaoPenalty(c.kills, [&](int count, int ratio) { penalty += count * 100 + ratio; });
    EXPECT_EQ(penalty, c.penalty) << c.kills;
    MonsterInfo info;
    info.chaoGrade = c.grade;
    EXPECT_EQ(ChaoticDefinition::IsChaotic(info, false), c.chaotic) << c.kills;
    EXPECT_EQ(ChaoticDefinition::IsChaotic(info, true), c.whenAggressive) << c.kills;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
