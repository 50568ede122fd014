/*
 * Plays the quests of a new character directly on its records, without a server or a client. A
 * test that accepts every task drives quests to their end, and single deeds check the mapping from
 * goals to tasks. The numbers of quests and goals have to match the loaded world.
 */
#include "host/Quests.h"

#include <gtest/gtest.h>

#include "host/Characters.h"
#include "host/Goals.h"
#include "host/World.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace host {
namespace {

TEST(Quests, FinishedStoryGoesOnWhenAChapterIsAdded) {
  loadWorld("build/world", "data/shields.json");
  auto hero = newCharacter({}, "Ann", RaceType("Crusader"), empty, 7);
  auto goOn = [&] {
    // A running main quest would make continueStory() return at once, so it has to go first.
    hero->quest->quests.clear();
    continueStory(*hero);
    return hero->quest->mainQuestId();
  };
  EXPECT_EQ(goOn(), 0) << "no chapter is finished";
  Goals::setProgress(*hero, AchievementTaskType::QuestMainChapter, 2);
  int next = goOn();
  ASSERT_TRUE(hero->quest->mainQuest());
  EXPECT_EQ(hero->quest->mainQuest()->data()->chapter, 3);
  // A second call while the chapter is running must leave its quest alone.
  continueStory(*hero);
  EXPECT_EQ(hero->quest->mainQuestId(), next);
  Goals::setProgress(*hero, AchievementTaskType::QuestMainChapter, 1000);
  EXPECT_EQ(goOn(), 0) << "there is no further chapter";
}

TEST(Quests, FinishedChaptersCountForAGoal) {
  constexpr int chapters = 6;
  loadWorld("build/world", "data/shields.json");
  auto hero = newCharacter({}, "Ann", RaceType("Crusader"), empty, 7);
  for (int chapter = 1; chapter <= 2; ++chapter) {
    // The loop ends when the first quest of the next chapter takes over, so the world needs a
    // third chapter. Until then the goal still shows the chapter before.
    while (hero->quest->mainQuest()->data()->chapter == chapter) {
      EXPECT_EQ(hero->achievement->getProgress(chapters), chapter - 1);
      advanceQuests(*hero, [](auto&, auto&) { return true; });
    }
    EXPECT_EQ(hero->achievement->getProgress(chapters), chapter);
  }
}

TEST(Quests, CompletedDailyQuestsAreRemembered) {
  // The quest and the goal as numbered in the loaded tables.
  constexpr int patrol = 501, dailyQuests = 7;
  loadWorld("build/world", "data/shields.json");
  auto hero = newCharacter({}, "Ann", RaceType("Crusader"), empty, 7);
  hero->quest->setQuestList({make<QuestInfo>(patrol, 0, 0)});
  while (advanceQuests(*hero, [](auto&, auto&) { return true; })) continue;
  EXPECT_TRUE(hero->quest->completeds.has(patrol));
  EXPECT_EQ(hero->achievement->getProgress(dailyQuests), 1);
}

TEST(Quests, SomeDailyQuestsAskForDeeds) {
  loadWorld("build/world", "data/shields.json");
  auto hero = newCharacter({}, "Ann", RaceType("Crusader"), empty, 7);
  using enum AchievementTaskType;
  for (auto [quest, deed] : {std::pair(522, ItemStrengthenCount),
                             {523, ArenaCount},
                             {524, InfTowerPlayed},
                             {525, CostumeGet},
                             {526, ShowDownSingleCount},
                             {527, ChaosDungeonWin},
                             {528, BossDungeon}}) {
    hero->quest->setQuestList({make<QuestInfo>(quest, 0, 0)});
    // No task asks for this deed, so the result is null and the quest stays where it was.
    EXPECT_FALSE(advanceQuests(*hero, CraftAny));
    ASSERT_TRUE(advanceQuests(*hero, deed)) << quest;
    // One deed was enough to complete the task, and the quest now waits at the one that gives the
    // reward.
    EXPECT_EQ(hero->quest->quests[0]->task()->type, QuestTaskType::Reward);
  }
}

}  // namespace
}  // namespace host
