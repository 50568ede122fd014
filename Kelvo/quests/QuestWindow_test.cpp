/*
 * Tests the journal on a canvas with small tables of its own, by tapping tabs and rows and reading
 * back what the labels show. The fixture sets up chapters, rewards, quests and a team that has
 * accepted quest 2. Its helpers turn the visible rows and rewards into short strings, so that a
 * whole list is compared at once. Changes appear only after a frame, so each tap or Show(true) is
 * followed by frame() before anything is read.
 */
#include "Kelvo/quests/QuestWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Slider.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/quests/QuestChapters.h"
#include "Kelvo/quests/QuestDetailWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

struct JournalTest : ScreenTest {
  JournalTest() {
    tables.put<QuestChapterTable>("1,town\n2,road\n3,town\n4,lake\n9,town\n");
    tables.put<RewardTable>("few,,,,5,5\nmany,,,,70,70\n");
    // Each quest takes two rows: its own, with id, category, chapter and reward, then one for its
    // task. Chapter 4 has two daily quests with different rewards, so the tests can tell a change
    // of selection from a change of chapter.
    tables.put<QuestTable>(
        "1,Main,1,,few\n,,,,,,,VisitNpc\n2,Main,2,,few\n,,,,,,,VisitNpc\n11,Daily,3,,few\n,,,,,,,VisitNpc\n"
        "12,Daily,4,,few\n,,,,,,,VisitNpc\n13,Daily,4,,many\n,,,,,,,VisitNpc\n21,Special,9,,few\n,,,,,,,VisitNpc\n");
    team->quest = make<QuestTotalInfo>();
    // Quest 2 belongs to chapter 2, so the story has left chapter 1 behind. The tests for the
    // opening chapter and for the progress rely on this.
    team->quest->AddQuest(2, 0, 0);
  }
  void press(const Live<TabMenuGroupWidget>& tabs, int idx) {
    tap(tabs->node().getBelow<TabMenu>(false)[idx]->node());
    frame();
  }
  // Returns the ids of the listed quests, which stand in for their missing names.
  std::string listed() {
    std::string ids;
    for (auto& row : journal.questList->node().getBelow<QuestListItem>(false)) {
      auto title = row->tmp_title->text().str();
      // A title ending in "#12" yields "12". Without a '#', find() returns npos, and npos + 1
      // wraps around to 0, so the whole title is kept.
      ids += title.substr(title.find('#') + 1) + " ";
    }
    return ids;
  }
  std::string reward() {
    std::string amounts;
    for (auto& point : journal.detailWindow->rewardGrid->node().getBelow<RewardWidget_Point>(false))
      amounts += point->tmp_labelAmt->text().str() + " ";
    return amounts;
  }
  WithTables tables;
  // Member initialisers run before the constructor's body, so the window is loaded before the
  // tables are filled. It can use their rows only from Show() on.
  QuestWindow& journal = *AssetLoader::Instance->LoadUI<QuestWindow>(ResourcePath("ui/windows/QuestWindow.template"),
                                                                     canvas.node(), false);
};

TEST_F(JournalTest, TabsShowTheQuestsOfTheirChapter) {
  journal.Show(true);
  frame();
  EXPECT_EQ(listed(), "2 ") << "the journal must open at the current chapter of the story";
  press(journal.mainTabs, 1);
  EXPECT_EQ(listed(), "11 ");
  press(journal.chapters, 1);
  EXPECT_EQ(listed(), "12 13 ");
  // Main is shown in between to check that chapter 4, picked under Daily, survives both hiding the
  // window and another category.
  journal.Show(false);
  journal.param = QuestCategory::Main;
  journal.Show(true);
  frame();
  EXPECT_EQ(listed(), "2 ");
  journal.param = QuestCategory::Daily;
  journal.Show(true);
  frame();
  EXPECT_EQ(listed(), "12 13 ");
}

TEST_F(JournalTest, ShowsTheProgressOfTheStorysChapter) {
  // Returns -1 if the list has no chapter row, which can't be confused with a progress of 0.
  auto progress = [&] {
    auto chapters = journal.questList->node().getBelow<QuestListItem_Chapter>(false);
    return chapters.empty() ? -1 : chapters[0]->progress->value();
  };
  journal.Show(true);
  frame();
  EXPECT_EQ(progress(), 0);
  // Chapter 1 lies before the current quest, so it is complete and its progress is 1.
  press(journal.chapters, 0);
  EXPECT_EQ(progress(), 1);
  press(journal.mainTabs, 1);
  EXPECT_EQ(progress(), -1) << "daily quests have no progress";
}

TEST_F(JournalTest, ShowsTheRewardOfTheSelectedQuest) {
  journal.param = QuestCategory::Daily;
  journal.Show(true);
  frame();
  press(journal.chapters, 1);
  for (auto [row, expected] : {std::pair(0, "5 "), {1, "70 "}}) {
    tap(journal.questList->node().getBelow<QuestListItem>(false)[row]->node());
    frame();
    EXPECT_EQ(reward(), expected);
  }
  // Chapter 3 has only quest 11, so quest 13, selected in chapter 4, must not stay in the detail
  // view.
  press(journal.chapters, 0);
  EXPECT_TRUE(journal.detailWindow->noQuest->active()) << "the quest belongs to another chapter";
}

TEST_F(JournalTest, EventQuestsHaveATabWhileTheEventLasts) {
  auto& specials = module<SpecialInfoManager>();
  auto quest = make<EventRewardItemUnit>();
  quest->achievementTaskType = AchievementTaskType::SpecialQuest;
  // This is the chapter of quest 21, the only special quest in the tables.
  quest->condition = 9;
  auto festival = make<EventDataInfo>();
  festival->eventType = EventDataType::Achievement;
  festival->rewards = {quest};
  using Events = List<Ref<EventDataInfo>>;
  // The second round uses the same window after the event has ended. Its parameter is still
  // Special, but the fourth tab must go and the journal must fall back to quest 2 of the main
  // story.
  for (auto& [events, tabs, shown] : {std::tuple(Events{festival}, 4u, "21 "), {Events(empty), 3u, "2 "}}) {
    specials.updateAllspecialInfoList(events);
    journal.param = QuestCategory::Special;
    journal.Show(true);
    frame();
    EXPECT_EQ(journal.mainTabs->node().getBelow<TabMenu>(false).size(), tabs);
    EXPECT_EQ(listed(), shown);
  }
}

}  // namespace
}  // namespace Kelvo
