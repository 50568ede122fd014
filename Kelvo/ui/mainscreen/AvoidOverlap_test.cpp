#include "engine/ui/TestTexts.h"
#include "engine/view/Screen.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/tutorial/GameGuidePopUp.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {

TEST_F(PlayTest, ToastCoversNoButtonOfAWindow) {
  enter();
  BattleMenu::Open("NormalDungeonWindow");
  ASSERT_TRUE(wait([] { return seen("NormalDungeonWindow") && !seen("LoadingCanvas"); }));
  Toast::ShowMsg("You need a higher level for this dungeon, and a friend or two.");
  wait([] { return false; }, 0.5f);
  auto toast = seen("Toast/Room/Root");
  ASSERT_TRUE(toast);
  auto box = boxOnScreen(*toast, toast->rect()->box());
  for (auto& button : pressable()) {
    auto both = common(box, boxOnScreen(*button, button->rect()->box()));
    EXPECT_TRUE(both.width <= 0 || both.height <= 0) << button->name;
  }
}

// In portrait there is only one free place for both panels.
TEST_F(PlayTest, TargetHudDoesNotCoverTheProtectedUnit) {
  screen = {720, 1280};
  enter();
  auto goTo = [&](const char* field) {
    std::promise<void> sent;
    server->loop.post([&, id = Session::teamId()] {
      server->findTeam(id)->enterField(field);
      sent.set_value();
    });
    sent.get_future().wait();
  };
  goTo("darkpass");
  ASSERT_TRUE(wait([] { return isIn("darkpass") && seen("vipHud/root"); })) << lastLines();
  EXPECT_GT(screenPlace(*seen("party/Dungeon")).y, screenPlace(*seen("tab_quest")).y)
      << "the panel must be above the quest tab";
  auto plate = seen("vipHud/root");
  auto enemy = seen("vipHud")->get<MainTargetHud>()->target();
  MainUI::mainTargetHud()->Set(enemy, WorldProxy::instance->simul(), false);
  wait([] { return false; }, 1);
  auto target = seen("mainTargetHud/root");
  ASSERT_TRUE(target);
  auto both = common(boxOnScreen(*target, target->rect()->box()), boxOnScreen(*plate, plate->rect()->box()));
  EXPECT_TRUE(both.width <= 0 || both.height <= 0) << both.width << " by " << both.height;

  enemy->setPos({});  // as near as the hero will stand in the camp
  goTo("camp");
  ASSERT_TRUE(wait([] { return isIn("camp"); })) << lastLines();
  EXPECT_TRUE(wait([] { return !seen("mainTargetHud/root"); }, 3)) << "the target of the previous field must be hidden";
}

TEST_F(PlayTest, HintIsHiddenDuringAFight) {
  enter();
  GameGuideMgr::Instance->showGameGuide(GameGuideType::Party, false, true);
  auto isSeen = [] { return findable(*MainUI::popups.gameGuide->closeBtn).has_value(); };
  EXPECT_TRUE(wait(isSeen, 5));
  auto fights = [] { MainUI::hero()->SetMainTarget(MainUI::hero()->Id()); };
  EXPECT_TRUE(wait([&] { return fights(), !isSeen(); }, 5));
  EXPECT_FALSE(wait([&] { return fights(), isSeen(); }, 4));
  EXPECT_TRUE(wait([&] { return MainUI::hero()->SetMainTarget(nullptr), isSeen(); }));
}

}  // namespace Kelvo
