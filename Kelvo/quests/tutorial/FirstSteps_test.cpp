#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"

namespace Kelvo {
namespace {

struct FirstSteps : PlayTest {
  FirstSteps() : PlayTest({}, false) {}
  void hold(std::string_view name) {
    ASSERT_TRUE(wait([&] { return bool(seen(name)); })) << name;
    auto place = screenPlace(*seen(name));
    input().fingerDown(0, place);
    wait([until = frameTime.game + 0.7] { return frameTime.game >= until; });  // a slow machine's game is late
    input().fingerUp(0, place);
  }
};

TEST_F(FirstSteps, LeadThroughThePagesIntoTheFirstQuest) {
  enter();
  auto& tutorials = *TutorialMgr::Instance;
  for (auto* page : {"info_01", "info_01_1", "info_01_1.1", "info_01_2", "info_01_2.1"}) {
    ASSERT_TRUE(wait([&] { return bool(seen(page)); })) << page << lastLines();
    EXPECT_FALSE(NoticeDataManager::Instance->isShowFirstNotice());
    // Whoever taps while an answer is awaited has to tap again.
    for (int tries = 0; tries < 3 && seen(page); ++tries) {
      if (std::string_view(page).find('.') == std::string_view::npos)
        press("clickboard");
      else
        hold("ring");
      wait([&] { return !seen(page); }, 3);
    }
  }
  EXPECT_TRUE(wait([&] { return !tutorials.isShowTutorial(); }));
  EXPECT_TRUE(NoticeDataManager::Instance->isShowFirstNotice());
  auto story = [] { return Session::getTeamInfo()->quest->mainQuest(); };
  EXPECT_TRUE(wait([&] { return story() && QuestManager::instance->activeQuest() == story(); })) << lastLines();
  EXPECT_TRUE(wait([&] { return tutorials.judgeTutorialPassed(TutorialInfoType::Info_01_2); }));
  press("GameGuidePopUp/close");
}

}  // namespace
}  // namespace Kelvo
