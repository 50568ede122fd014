/*
 * Checks quests, chapters and scroll rewards from their text form up to the lookups that depend on
 * several tables. Most tests load a short text, compare it with its normalized form and then query
 * the table. The tests for linked quests also count log messages, because faulty rows are reported
 * without stopping the load. The daily quests need further tables, which their test adds step by
 * step, and the folder test replaces file access with strings.
 */
#include "KelvoBattleLib/tables/quests/QuestTable.h"

#include <gmock/gmock.h>

#include <map>

#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/quests/QuestScrollRewardTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

List<int> idsOf(const QuestTable::Quests& quests) { return quests.convertAll(&QuestData::id); }
// Turns a missing quest into 0, so that lookups can be compared as ids.
int idOf(Ptr<const QuestData> quest) { return quest ? quest->id : 0; }

TEST(QuestTable, ReadsQuestsWithTheirTasks) {
  // Lines that start with an empty cell or 0 continue the quest above. The line with just Wolf has
  // no task type and is dropped. The path has seven numbers, of which six fill two vectors and the
  // last is left out.
  auto table = loadTable<QuestTable>(
      "7,npcquest,2,first,gold;sword,,10;20,HuntMonster\n"
      ",,,,,,,huntmonster,Wolf;Bear,Icon/a/wolf,,woods,guard,hello,cave,,anna;ben,ore,1;2;3;4;5;6;7,lost\n"
      ",,,,,,,,Wolf\n"
      "0,,,,,,,Dialog,,,3,,,,,0.5\n"
      "8,,,,,,15\n"
      "0,,,,,,,Dialog\n"
      "9\n",
      "7,NpcQuest,2,first,gold;sword,0,10;20\n"
      ",,,,,,,HuntMonster,Wolf;Bear,Icon/a/wolf.png,1,woods,guard,hello,cave,1,anna;ben,ore,1;2;3;4;5;6,lost\n"
      ",,,,,,,Dialog,,,3,,,,,0.5,,,,\n"
      "8,Special,0,,,0,15;15\n"
      ",,,,,,,Dialog,,,1,,,,,1,,,,\n"
      "9,Special,0,,,0,0;0\n");
  auto quest = table->Get(7);
  // Three task lines follow quest 7, but one of them has no type.
  EXPECT_EQ(quest->tasks.size(), 2);
  EXPECT_TRUE(quest->getTask(0)->needProgress());
  EXPECT_FALSE(quest->getTask(1)->needProgress());
  // An index outside the list gives null on both sides.
  EXPECT_FALSE(quest->getTask(-1));
  EXPECT_FALSE(quest->getTask(2));

  // The levels lie at the edges of the ranges: 10 to 20 for quest 7, 15 alone for quest 8 and no
  // limit for quest 9.
  const struct {
    int id, level;
    bool offered;
  } cases[] = {{7, 9, false}, {7, 10, true},  {7, 20, true}, {7, 21, false},
               {8, 15, true}, {8, 16, false}, {9, 99, true}};
  for (auto& c : cases) EXPECT_EQ(table->Get(c.id)->checkLevel(c.level), c.offered) << c.id << ' ' << c.level;
}

TEST(QuestData, ConvertsTasksToActions) {
  using Task = QuestTaskType;
  using Action = QuestActionType;
  // The cases cover both ends of the range that is cast, and the tasks behind it whose numbers
  // differ from those of their actions.
  const std::pair<Task, Action> cases[] = {{Task::StrengthenItem, Action::None},
                                           {Task::WarpToField, Action::VisitNpc},
                                           {Task::HuntMonsterParty, Action::HuntMonster},
                                           {Task::CharacterLevelUp, Action::CharacterLevelUp},
                                           {Task::GuildBattle, Action::GuildBattle},
                                           {Task::ShowDownSingle, Action::ShowDownSingle},
                                           {Task::ItemIdentify, Action::ItemIdentify},
                                           {Task::BossDungeon, Action::BossDungeon},
                                           {Task::RegisterLicense, Action::RegisterLicense}};
  for (auto [task, action] : cases) EXPECT_EQ(QuestData::GetAction(task), action) << nameOf(task);
  EXPECT_EQ(QuestData::GetPartyAction(Task::HuntMonsterItemParty), Action::HuntMonsterParty);
  EXPECT_EQ(QuestData::GetPartyAction(Task::HuntMonster), Action::None);
}

TEST(QuestTable, LinksQuestsThatFollowEachOther) {
  // The task is written with its default values filled in, so the same text serves as input and as
  // expected output.
  std::string task = "\n,,,,,,,Dialog,,,1,,,,,1,,,,\n";
  // Ids are out of order on purpose: 110 is before 105 and 30 before 10, which separates table
  // order from id order. Quests 100 and 101 both follow 105, and 102 has no task.
  std::string csv = "110,Main,1,,,0,0;0" + task + "105,Main,1,,,0,0;0" + task + "100,Main,1,,,105,0;0" + task +
                    "101,Main,2,,,105,0;0" + task + "102,Main,2,,,100,0;0\n" + "30,Special,2,,,0,0;0" + task +
                    "10,Special,2,,,0,0;0" + task + "20,Special,2,,,30,0;0" + task + "3,Weekly,1,,,0,10;20" + task +
                    "2,Weekly,1,,,0,0;0" + task + "4,Scroll,1,,,0,0;0" + task;
  LogLines log;
  auto table = loadTable<QuestTable>(csv, csv);
  EXPECT_THAT(log.take(),
              ElementsAre("E preQuest is duplicated, this is not supported (preQuest:105", "E no task in quest 102"));
  // A second run must start from nothing. With the old links kept, the four quests that have a
  // predecessor would all be reported as duplicates, instead of the two messages expected here.
  table->OnPostLoadData(true);
  EXPECT_EQ(log.take().size(), 2);
  // Quests 110 and 105 both have no predecessor, and the later row wins.
  EXPECT_EQ(idOf(table->InitQuest_Main()), 105);
  // Quest 102 is linked although it has no task. Nothing follows it, so it gives 0.
  const std::pair<int, int> next[] = {{105, 100}, {100, 102}, {102, 0}, {30, 20}, {0, 0}};
  for (auto [quest, follower] : next) EXPECT_EQ(idOf(table->getNextQuest(quest)), follower) << quest;
  // A quest with the given id counts itself, as 105 does. Above 110 there is no main quest, so the
  // highest int is returned.
  const std::pair<int, int> available[] = {{103, 105}, {105, 105}, {106, 110}, {111, 2147483647}};
  for (auto [from, first] : available) EXPECT_EQ(table->GetNextAviliableMainQuest(from), first) << from;
  EXPECT_EQ(table->getSpecialQuestFirst(2), 10);
  EXPECT_EQ(table->getSpecialQuestFirst(1), 0);
  // The lists keep table order, so 3 is before 2.
  EXPECT_EQ(idsOf(table->InitQuests_Weekly()), (List{3, 2}));
  // Level 9 is just below the range of quest 3; quest 2 has no limit.
  EXPECT_EQ(table->getWeeklyQuests(9), List{2});
  EXPECT_EQ(idsOf(table->InitQuests_Scroll()), List{4});
  // Quest 101 is found by chapter although it couldn't be linked.
  EXPECT_EQ(idsOf(table->getQuestsByChapter(2, QuestCategory::Main)), (List{101, 102}));
  EXPECT_TRUE(table->HasQuestsByChapter(1, QuestCategory::Scroll));
  EXPECT_FALSE(table->HasQuestsByChapter(2, QuestCategory::Scroll));
}

struct DailyQuests : WithTables {};

TEST_F(DailyQuests, AreOfferedByLevel) {
  // Quest 1 is limited to levels 2 and 3, quest 3 is in another chapter, and quest 4 follows quest
  // 2, so it isn't a first quest.
  auto quests = put<QuestTable>("1,Daily,1,,,,2;3\n2,Daily,1\n3,Daily,2\n4,Daily,1,,,2\n");
  // The failed attempt must not count as the one-time build, or the call below would find no
  // quests.
  EXPECT_ANY_THROW(quests->InitQuests_Daily());  // the tables with the levels aren't loaded yet
  table<GameParameters>()->monsterExpTableId = "short";
  put<LevelTable>("short\n,1,5\n,2,5\n,3,5\n,4,5\n");
  // A level condition doesn't hide chapter 1, but UnderDevelop removes chapter 2 and with it quest
  // 3.
  put<ContentsUnlockTable>("QuestChapter01,Level,5\nQuestChapter02,,,UnderDevelop\n");
  std::string offered;
  for (auto [level, at] : quests->InitQuests_Daily()) offered += format("{0}:{1} ", level, join(idsOf(at), ","));
  // The level table ends at 4, so there are four entries, and quest 1 is just in the middle two.
  EXPECT_EQ(offered, "1:2 2:1,2 3:1,2 4:2 ");
}

TEST(QuestFiles, KeepTheFirstQuestOfAnId) {
  auto* loader = DataSet::GetLoader("QuestTable");
  // Id 2 is in two files, and the empty file between them must not stop the load.
  std::map<std::string, std::string> files{
      {"a.csv", "id\n1,Main\n2,Main\n"}, {"b.csv", ""}, {"c.csv", "id\n2,Daily\n3,Daily\n"}};
  DataProviders from;
  // A path that isn't in the map throws, so a request for an unexpected file fails the test.
  from.text = [&](auto, auto path) { return files.at(std::string(path)); };
  from.list = [&](auto, auto folder, auto extension) {
    EXPECT_EQ(folder, "QuestDatas");
    EXPECT_EQ(extension, ".csv");
    return std::vector<std::string>{"a.csv", "b.csv", "c.csv"};
  };
  LogLines log;
  auto table = loader->loadFromRawFiles(from, false).as<QuestTable>();
  EXPECT_THAT(log.take(), ElementsAre("E [QuestTable] Key is duplicated 2"));
  // The row from the first file stays.
  EXPECT_EQ(table->Get(2)->category, QuestCategory::Main);
  // Quest 3 shows that the rest of a file is still read after a duplicate.
  EXPECT_EQ(table->getIds(), (List{1, 2, 3}));
}

TEST(QuestChapterTable, FindsTheChaptersOfAField) {
  // The line without an id is dropped.
  auto table = loadTable<QuestChapterTable>("50000,woods,gold\n,woods\n50001,Woods\n3,woods\n",
                                            "50000,woods,gold\n50001,Woods,\n3,woods,\n");
  auto chapters = table->getChaptersByField("woods");
  // Woods differs in case and doesn't match, and the ids stay in table order.
  EXPECT_EQ(chapters.convertAll(&QuestChapterData::id), (List{50000, 3}));
  EXPECT_FALSE(chapters[0]->IsNpcQuestChapter());
  EXPECT_TRUE(table->Get(50001)->IsNpcQuestChapter());
  EXPECT_EQ(table->getChaptersByField("sea"), List<Ptr<const QuestChapterData>>(empty));
}

TEST(QuestScrollRewardTable, ReadsItemsWithTheirCounts) {
  // The item line before the first id belongs to no reward and is dropped. The empty item is kept
  // with zeros, not with the default counts of 1.
  auto table = loadTable<QuestScrollRewardTable>(",9,9,9\nscroll,8\n,0.5,1,3\n,,\n", "scroll\n,0.5,1,3\n,0,0,0\n");
  EXPECT_EQ(table->Get("scroll")->items[0]->max, 3);
}

}  // namespace
}  // namespace KelvoBattleLib
