/*
 * Plays the tutorial in a running game: one test follows the first pages up to the first quest,
 * the others let a character with full bags read the pages that open on its screens. FirstSteps
 * supplies the long press. Lessons adds learn(), which reads pages until none appears for a while
 * and records in `rings` those that asked for a press.
 */
#include "engine/view/Screen.h"
#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/tutorial/TutorialMainWindow.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"

namespace Kelvo {
namespace {

struct FirstSteps : PlayTest {
  explicit FirstSteps(const host::HostOptions& options = {}) : PlayTest(options, false) {}
  // Waits until the control is seen, then keeps a finger on it for 0.7 seconds. The place is read
  // once, so a ring that pulses or moves afterwards doesn't shift the finger.
  void hold(std::string_view name) {
    ASSERT_TRUE(wait([&] { return bool(seen(name)); })) << name;
    auto place = screenPlace(*seen(name));
    input().fingerDown(0, place);
    // Game time, since it runs late on slow machines.
    wait([until = frameTime.game + 0.7] { return frameTime.game >= until; });
    input().fingerUp(0, place);
  }
};

TEST_F(FirstSteps, LeadThroughThePagesToTheFirstQuest) {
  enter();
  auto& tutorials = *TutorialMgr::Instance;
  for (auto* page : {"info_01", "info_01_1", "info_01_1.1", "info_01_2", "info_01_2.1"}) {
    ASSERT_TRUE(wait([&] { return bool(seen(page)); })) << page << lastLines();
    // The notice must stay back while a page is open; it is expected only after the loop.
    EXPECT_FALSE(NoticeDataManager::Instance->isShowFirstNotice());
    // A tap while the server's answer is pending has no effect, so try again.
    for (int tries = 0; tries < 20 && seen(page); ++tries) {
      // A name with a dot, such as info_01_1.1, belongs to a page that waits for its ring, and
      // both such pages here need a long press. The others go on with a tap on the background.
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

// A character that owns everything that the pages explain.
struct Lessons : FirstSteps {
  Lessons() : FirstSteps({.fullBags = true}) { settings().set("firstQuestAutoStarted", 1); }

  static std::string page() {
    auto window = find<TutorialMainWindow>();
    for (auto& element : window ? window->elementList : empty)
      for (auto& page : element->infoList)
        if (page->activeInScene()) return page->name;
    return "";
  }
  // Returns the control that the ring of the page marks on the explained screen.
  static Live<Node> controlBelow(Node& ring) {
    // The mark and the control carry the same tag, so the ring's parent, which is the mark itself,
    // must be left out.
    for (auto& magnet : findAll<TutorialInfoMagnet>())
      if (magnet->nameTag == ring.parent()->get<TutorialInfoMagnet>()->nameTag &&
          &magnet->node() != ring.parent().get())
        return magnet->node();
    return nullptr;
  }
  // Follows the instructions of all pages that are shown.
  void learn() {
    auto hasNext = [this] {
      // Ends as soon as a page is visible, and gives up after 3 seconds, since the next page may
      // open some time after the last one closed.
      wait([until = frameTime.game + 3] { return !page().empty() || frameTime.game >= until; });
      return !page().empty();
    };
    while (hasNext()) {
      auto now = page();
      if (auto ring = seen("ring")) {
        // The element notices a new canvas size in one frame and moves the mark in a later one,
        // hence several steps before the positions are compared.
        for (auto size : {Screen{720, 1280}, Screen{1280, 720}}) {
          screen = size;
          for (int i = 0; i < 5; ++i) engine.step(fingerFrame);
          auto control = controlBelow(*ring);
          ASSERT_TRUE(control) << now;
          EXPECT_LT(Vector2::Distance(screenPlace(*ring), screenPlace(*control)), 2) << now << " " << size.width;
        }
        rings.insert(now);
        ring->get<TutorialActionLinker>()->longPress ? hold("ring") : press("ring");
      } else {
        press("clickboard");
      }
      wait([&] { return page() != now; }, 5);
    }
  }
  std::set<std::string> rings;
};

TEST_F(Lessons, EachRingCoversTheControlOfItsPage) {
  enter();
  learn();
  press("tabInventory");
  learn();
  while (seen("StrengthenedWindow")) tap(middle);
  learn();
  EXPECT_EQ(rings, (std::set<std::string>{"info_01_1.1", "info_01_2.1", "info_08_1.1", "info_08_1.2", "info_09_1.1",
                                          "info_09_1.2", "info_09_2.1", "info_09_3.1", "info_11_1.1", "info_11_1.2",
                                          "info_11_1.3"}));
}

TEST_F(Lessons, ContinueAfterTheLastCompletedPage) {
  enter();
  learn();
  auto& tutorials = *TutorialMgr::Instance;
  // Passed by hand, as if the player had stopped after this page. The pages that follow it must
  // still come up when the tab is opened.
  tutorials.tutorialInfoPassed(TutorialInfoType::Info_08);
  ASSERT_TRUE(wait([&] { return tutorials.judgeTutorialPassed(TutorialInfoType::Info_08); }));
  press("tabInventory");
  learn();
  EXPECT_TRUE(rings.contains("info_08_1.2")) << "the details of the weapon must be open";
}

}  // namespace
}  // namespace Kelvo
