#include "host/Quests.h"

#include <gtest/gtest.h>

#include "host/Characters.h"
#include "host/Goals.h"
#include "host/World.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace host {
namespace {

TEST(Quests, FinishedStoryGoesOnWhenAChapterIsAdded) {
  loadWorld("build/world", "data/shields.json");
  auto hero = newCharacter({}, "Ann", RaceType("Crusader"), empty, 7);
  auto goOn = [&] {
    hero->quest->quests.clear();
    continueStory(*hero);
    return hero->quest->mainQuestId();
  };
  EXPECT_EQ(goOn(), 0) << "no chapter is finished";
  Goals::setProgress(*hero, AchievementTaskType::QuestMainChapter, 2);
  int next = goOn();
  ASSERT_TRUE(hero->quest->mainQuest());
  EXPECT_EQ(hero->quest->mainQuest()->data()->chapter, 3);
  continueStory(*hero);
  EXPECT_EQ(hero->quest->mainQuestId(), next);
  Goals::setProgress(*hero, AchievementTaskType::QuestMainChapter, 1000);
  EXPECT_EQ(goOn(), 0) << "there is no further chapter";
}

TEST(Quests, CompletedDailyQuestsAreRemembered) {
  constexpr int patrol = 501;
  loadWorld("build/world", "data/shields.json");
  auto hero = newCharacter({}, "Ann", RaceType("Crusader"), empty, 7);
  hero->quest->setQuestList({make<QuestInfo>(patrol, 0, 0)});
  while (advanceQuests(*hero, [](auto&, auto&) { return true; })) continue;
  EXPECT_TRUE(hero->quest->completeds.has(patrol));
}

}  // namespace
}  // namespace host
