/*
 * Tests how quest entries are added, sorted, completed and loaded, and how scrolls are counted.
 * The fixture fills the quest table with main, daily and special quests and starts with an empty
 * QuestTotalInfo. Most checks compare entries(), which writes each quest as "id/task:count", so
 * that order and counts are checked together.
 */
#include "KelvoBattleLib/model/progress/QuestRecords.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

// A count of -1 makes the row a completed daily quest instead of owned scrolls.
Ref<QuestScrollSchema> scroll(int type, int num) {
  auto scroll = make<QuestScrollSchema>(1, type);
  scroll->num = num;
  return scroll;
}

class Quests : public WithTables {
 protected:
  Quests() {
    std::string rows;
    // The second line of each main quest has no id and continues the quest above it. It holds the
    // only task, with a required count of 5.
    for (int id : {1010, 1015, 1020}) rows += format("{0},Main,1,,,{1}\n,,,,,,,HuntMonster,Wolf,,5\n", id, id - 5);
    put<QuestTable>(rows +
                    "10,Daily,1\n20,Daily,1\n"
                    "2010,Special,3\n2020,Special,3\n2030,Special,4\n");
  }
  static const QuestData& row(int id) { return *Data::row<QuestTable>(id); }
  List<std::string> entries() const {
    return info.quests.convertAll([](auto& q) { return format("{0}/{1}:{2}", q->questId, q->taskIdx, q->cur); });
  }

  QuestTotalInfo info;
};

TEST_F(Quests, UpdateTheirCountsFromTheServer) {
  // Added out of order to check the sorting. Quest 77 has no row, but setQuest() keeps it, and it
  // sorts behind the daily quests.
  for (int id : {20, 10, 1010, 77}) info.setQuest(make<QuestInfo>(id, 0, 1));
  // Task 0 of quest 10 is known, so only its count changes; task 1 of 1010 is new and gets an
  // entry of its own.
  info.setQuest(make<QuestInfo>(10, 0, 4));
  info.setQuest(make<QuestInfo>(1010, 1, 0));
  EXPECT_THAT(entries(), ElementsAre("1010/0:1", "1010/1:0", "10/0:4", "20/0:1", "77/0:1"));
  EXPECT_EQ(info.countDailyQuests(), 2);
  EXPECT_TRUE(info.HasDailyQuest());
  EXPECT_FALSE(info.HasSpecialQuest());
  // Task 0 comes first and is removed; the entry for task 1 remains.
  EXPECT_EQ(info.removeQuest(1010)->taskIdx, 0);
  EXPECT_EQ(info.findQuest(1010)->taskIdx, 1);
  EXPECT_FALSE(info.findQuest(1010, 0));
  EXPECT_FALSE(info.removeQuest(5));
}

TEST_F(Quests, AreClearedIfALaterOneIsActive) {
  EXPECT_FALSE(info.HasCleared(row(1010)));
  EXPECT_FALSE(info.mainQuest());
  EXPECT_TRUE(info.IsSpecialQuestAble(row(2010)));
  for (int id : {1010, 1020, 2020}) info.AddQuest(id, 0, 0);
  info.quests.add(make<QuestInfo>(9999, 0, 0));  // a quest without a row
  info.AddCompleted(20);
  // 9999 is the highest id, but without a row it has no category and can't be the main quest.
  EXPECT_EQ(info.mainQuest()->questId, 1020);
  // 1015 lies before the active 1020, and 2010 before 2020 in the same chapter. 2030 belongs to
  // chapter 4, where nothing is active. Of the daily quests only 20 was added as completed.
  for (auto [id, cleared] :
       {std::pair(1015, true), {1020, false}, {10, false}, {20, true}, {2010, true}, {2020, false}, {2030, false}})
    EXPECT_EQ(info.HasCleared(row(id)), cleared) << id;
  EXPECT_FALSE(info.IsSpecialQuestAble(row(2010)));
  EXPECT_TRUE(info.IsSpecialQuestAble(row(2030)));
  EXPECT_FALSE(info.IsSpecialQuestAble(row(10)));
}

TEST_F(Quests, AreCompletedByTheCountOfTheirTask) {
  QuestInfo quest(1010, 0, 4);
  EXPECT_FALSE(quest.completed());
  quest.setPreCompletedQuest();
  EXPECT_EQ(quest.cur, 5);
  EXPECT_TRUE(quest.completed());
  // Quest 1010 has no second task, so it is completed although the count starts again at 0.
  EXPECT_TRUE(QuestInfo(quest, 1).completed());
}

// The client creates such a quest from the tasks of a battle area.
TEST_F(Quests, CanHaveARowThatIsNotInTheTable) {
  auto made = make<QuestData>();
  made->id = QuestInfo::customTaskQuestId;
  made->category = QuestCategory::BattleStage;
  made->tasks = {make<QuestTask>(), make<QuestTask>()};
  info.setQuest(make<QuestInfo>(made));
  auto quest = info.findQuest(QuestInfo::customTaskQuestId);
  EXPECT_EQ(quest->task(), made->tasks[0].get());
  EXPECT_EQ(QuestInfo(*quest, 1).task(), made->tasks[1].get());
  EXPECT_EQ(quest->category(), QuestCategory::BattleStage);
  // The made row no longer matches the id, so the category now comes from row 10 of the table.
  quest->questId = 10;
  EXPECT_EQ(quest->category(), QuestCategory::Daily);
}

TEST_F(Quests, AreLoadedFromStoredRows) {
  QuestSchema schema(1);
  schema.mainQuestId = 1015;
  schema.mainQuestTask = 1;
  schema.mainQuestCur = 2;
  // Quest 77 has no row and is dropped, as is the empty slot 1. Only the quest of slot 2 is
  // loaded.
  schema.daily[0].id = 77;
  schema.daily[2] = {20, 1, 3, 0};
  List<Ref<QuestScrollSchema>> scrolls = {scroll(500, 2), scroll(10, -1), scroll(600, 4)};
  info = QuestTotalInfo(schema, scrolls);
  EXPECT_THAT(entries(), ElementsAre("1015/1:2", "20/1:3"));
  EXPECT_EQ(info.completeds, Set<int>{10});
  // The row with -1 went to completeds and is left out here, so each scroll row ends up in one of
  // the two records.
  EXPECT_EQ(ScrollQuestInfo(1, scrolls).list, (List<Ref<QuestScrollSchema>>{scrolls[0], scrolls[2]}));
  schema.Clear();
  EXPECT_EQ(toBytes(schema), toBytes(QuestSchema(1)));

  // Quest 6 refers to quest 5 in its sixth column, while quest 5 leaves it empty; the first main
  // quest is therefore 5.
  put<QuestTable>("5,Main,1\n6,Main,1,,,5\n");
  info.initQuest();
  EXPECT_THAT(entries(), ElementsAre("5/0:0"));
  // A table without main quests still empties the list, so quest 5 doesn't survive.
  put<QuestTable>("10,Daily,1\n");
  info.initQuest();
  EXPECT_TRUE(info.quests.isEmpty());
}

TEST(ScrollQuestInfo, CountsScrolls) {
  ScrollQuestInfo scrolls(1, {});
  scrolls.Add(7, 2);
  scrolls.Add(7, 3);
  EXPECT_EQ(scrolls.list.size(), 1);
  EXPECT_EQ(scrolls.list[0]->teamId, 1u);
  scrolls.Reduce(7, 1);
  // No scroll of type 8 is owned, so this changes nothing; type 7 stays at 2 + 3 - 1 = 4.
  scrolls.Reduce(8, 1);
  EXPECT_EQ(scrolls.GetCount(7), 4);
  scrolls.Reduce(7, 4);
  EXPECT_TRUE(scrolls.list.isEmpty());
}

}  // namespace
}  // namespace KelvoBattleLib
