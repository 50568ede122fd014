/*
 * Checks how unlock rows are read and how they decide whether a content is open. The fixture sets
 * up a character of level 10 and a few quests, and its `state` helper turns a list of conditions
 * into a short text such as "locked Level". The tests then change the guild, the quests or the
 * level and compare the texts or numbers. Since the character is shared within a test, the order
 * of these changes matters.
 */
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"

#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(ContentsUnlockTable, ReadsThreeConditions) {
  // The unused condition between Level and HasGuild keeps its place, so the size is 3. The row
  // without an id is dropped, names are read regardless of case, and the icon gets its extension.
  auto table = loadTable<ContentsUnlockTable>("Pet,Level,5,,,HasGuild\n,Level,5\nguild,,,,,,,a/b,time,3,60,2,gold,5\n",
                                              "Pet,Level,5,None,,HasGuild,,,None,0,0,0,None,0\n"
                                              "Guild,None,,None,,None,,a/b.png,Time,3,60,2,Gold,5\n");
  EXPECT_EQ(table->Get(ContentType::Pet)->param.size(), 3);
  EXPECT_EQ(table->GetDefaultTicket(ContentType::Guild), 3);
  EXPECT_EQ(table->GetDefaultTicket(ContentType::Craft), 0);
}

// A character of level 10 without a guild or any quest, until a test adds them.
class ContentLocks : public WithTables {
 protected:
  ContentLocks() {
    // The daily quest has the highest id and chapter, so a test would notice if it were taken for
    // the main quest.
    put<QuestTable>("1010,Main,2\n1020,Main,3\n2000,Daily,9\n");
    info->team = make<TeamTable>();
    info->team->level = 10;
    info->quest = make<QuestTotalInfo>();
  }
  void work(int questId) {
    auto quest = make<QuestInfo>();
    quest->questId = questId;
    info->quest->quests.add(quest);
  }
  // Returns the state of a content with these conditions.
  std::string state(const std::string& conditions) {
    // The text starts at the first condition, and types and values alternate: "Level,10,HasGuild"
    // fills two of the three.
    auto table = put<ContentsUnlockTable>("Pet," + conditions + "\n");
    UnlockParamType type{};
    bool open = ContentsUnlockTable::checkState(*info, guild, table->Get(ContentType::Pet), type);
    return format("{0} {1}", open ? "open" : "locked", type);
  }

  // Initialized before the body of the constructor runs, although it is declared below it.
  Ref<TeamInfo> info = make<TeamInfo>();
  Ref<GuildJoinStateSchema> guild;
};

TEST_F(ContentLocks, ReportTheFirstConditionThatFails) {
  // Without quests both the main quest and its chapter are 0, so only conditions of 0 are met.
  // "Level,ten" and "Quest" have no readable number and stay locked.
  constexpr std::pair<const char*, const char*> strangers[] = {
      {"", "open None"},
      {"Level,10", "open Level"},
      {",,Level,10", "open Level"},
      {"Level,11,HasGuild", "locked Level"},
      {"Level,10,HasGuild", "locked HasGuild"},
      {"HasRaid", "locked HasGuild"},
      {"Maintenance", "locked Maintenance"},
      {"Level,10,UnderDevelop", "locked UnderDevelop"},
      {"Level,11,Maintenance", "locked Level"},
      {"QuestChapter,1", "locked QuestChapter"},
      {"QuestChapter,0,Quest,0", "open Quest"},
      {"Quest,1", "locked Quest"},
      {"AdultOnly", "locked AdultOnly"},
      {"Level,ten", "locked Level"},
      {"Quest", "locked Quest"},
      {"7,,Maintenance", "open 7"},  // an unknown type of condition ends the check
  };
  for (auto [conditions, expected] : strangers) EXPECT_EQ(state(conditions), expected) << conditions;

  guild = make<GuildJoinStateSchema>();
  // Having a join state isn't enough: an applicant is still treated as a stranger.
  guild->memberType.value = GuildSchema::MemberType::Waiting;
  EXPECT_EQ(state("HasRaid"), "locked HasGuild");
  guild->memberType.value = GuildSchema::MemberType::Member;
  info->isAdult = true;
  // Neither the daily quest 2000 nor the unknown 99999 becomes the main quest, despite their
  // higher ids.
  for (int quest : {2000, 1020, 1010, 99999}) work(quest);  // the last quest has no row
  EXPECT_EQ(info->quest->mainQuest()->questId, 1020);
  // The main quest is now 1020 in chapter 3, so the pairs test the last value that passes and the
  // first that fails.
  constexpr std::pair<const char*, const char*> members[] = {
      {"HasGuild,,AdultOnly,,HasRaid", "open HasRaid"},
      {"QuestChapter,3", "open QuestChapter"},
      {"QuestChapter,4", "locked QuestChapter"},
      {"Quest,1020", "open Quest"},
      {"Quest,1021", "locked Quest"},
  };
  for (auto [conditions, expected] : members) EXPECT_EQ(state(conditions), expected) << conditions;
  // Starts with another value to show that the call resets it.
  UnlockParamType type = UnlockParamType::Level;
  EXPECT_TRUE(ContentsUnlockTable::checkState(*info, guild, nullptr, type));
  EXPECT_EQ(type, UnlockParamType::None);
}

TEST_F(ContentLocks, ReturnTheUnlockLevelsOfSkillSlots) {
  using enum ShortcutSlotIdx;
  // SkillSlot_01 has only unused conditions, which gives level 1. SkillSlot_02 has two levels, and
  // the first one, 3, applies. There is no row for SkillSlot_03, hence 999.
  auto table = put<ContentsUnlockTable>(
      "SkillSlot_01\nSkillSlot_02,HasGuild,,Level,3,Level,5\nSkillSlot_04,Level,20,HasGuild,,Quest,7\n"
      "Guild,Quest,soon,,,,,,Entrance\n");
  std::string levels;
  for (auto slot : {SkillSlotDefAttack, QuickSlot5, SkillSlot_1_0, SkillSlot_1_1, SkillSlot_1_2, SkillSlot_2_3})
    levels += format("{0} ", table->getSkillSlotUnlockLevel(slot));
  EXPECT_EQ(levels, "0 999 1 3 999 20 ");
  // This row uses all three conditions. The next one uses none, and Pet has no row.
  EXPECT_TRUE(table->isUnlockable(ContentType::SkillSlot_04));
  EXPECT_FALSE(table->isUnlockable(ContentType::SkillSlot_01));
  EXPECT_FALSE(table->isUnlockable(ContentType::Pet));
  EXPECT_TRUE(table->IsEntranceTicketType(ContentType::Guild));
  EXPECT_FALSE(table->IsEntranceTicketType(ContentType::SkillSlot_01));
  auto row = table->Get(ContentType::SkillSlot_02);
  // By position, this reaches the second level condition, which a search by type would miss. Index
  // 3 is past the end.
  EXPECT_EQ(row->getParamInt(2), 5);
  EXPECT_EQ(row->getParamInt(3), 0);
  EXPECT_EQ(row->getParamInt(UnlockParamType::Quest), 0);
  EXPECT_EQ(table->Get(ContentType::Guild)->getParamInt(UnlockParamType::Quest), 999);  // the condition isn't a number

  using Preset = std::pair<bool, UnlockParamType>;
  // The table has no row for the second preset yet.
  EXPECT_EQ(table->getSkillPresetUnlock(info), Preset(false, UnlockParamType::UnderDevelop));
  // Fetches the table again, since the row is in the one that `put` returns. Level 10 is just
  // enough here, and 9 below is not.
  table = put<ContentsUnlockTable>("SkillSlotPanel2,Level,10\n");
  EXPECT_EQ(table->getSkillPresetUnlock(info), Preset(true, UnlockParamType::Level));
  EXPECT_EQ(table->getSkillPresetUnlock(nullptr), Preset(false, UnlockParamType::UnderDevelop));
  info->team->level = 9;
  EXPECT_EQ(table->getSkillPresetUnlock(info), Preset(false, UnlockParamType::Level));
}

TEST(ContentTypeUtil, ConvertsChaptersAndContentLocks) {
  using namespace ContentTypeUtil;
  EXPECT_EQ(GetContentTypeByQuestChapter(29), ContentType::QuestChapter29);
  EXPECT_EQ(ConvertToContentLockType(ContentType::Extract), ContentLockType::Extract);
  // There is a lock named GuildUnion, but the content isn't mapped to it.
  EXPECT_EQ(ConvertToContentLockType(ContentType::GuildUnion), ContentLockType::None);
}

}  // namespace
}  // namespace KelvoBattleLib
