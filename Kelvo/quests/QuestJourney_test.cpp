#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"

namespace Kelvo {
namespace {

struct QuestJourney : PlayTest {
  static int storyAt() { return Session::getTeamInfo()->quest->mainQuestId(); }
  // The hero does it all, but that the player has read what people say.
  bool reaches(const std::function<bool()>& isSo) {
    return wait(
        [&] {
          auto& talk = *MainUI::instance->dialog;
          if (talk.isPlaying()) talk.onSkip();
          return isSo();
        },
        90);
  }
};

TEST_F(QuestJourney, OneTapSendsTheHeroToTalkToTravelAndToFight) {
  enter();
  QuestManager::instance->activateQuest(Session::getTeamInfo()->quest->mainQuest(), false);
  EXPECT_TRUE(reaches([] { return storyAt() == 102; })) << lastLines(80);
  EXPECT_TRUE(reaches([] { return isIn("forest"); })) << lastLines(80);
  EXPECT_TRUE(reaches([] { return hero() && hero()->isEnemy(hero()->mainTarget()); })) << lastLines(80);
  EXPECT_EQ(QuestManager::instance->activeQuest(), Session::getTeamInfo()->quest->mainQuest());
}

}  // namespace
}  // namespace Kelvo
