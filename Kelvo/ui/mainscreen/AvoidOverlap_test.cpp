/*
 * Plays the running game and checks the boxes, positions and visibility that panels and signs end
 * up with. The tests call enter(), let a window, menu, conversation or field take up room, bring
 * up a panel, and wait before they measure. The waits are needed because arrange() normally runs
 * only every 0.2 seconds, so half a second leaves time for about two placements. Panels that
 * AvoidOverlap hides stay active with alpha 0, which is why some tests look at the CanvasGroup or
 * ask whether a finger can reach a button.
 */
#include <set>

#include "engine/ui/Image.h"
#include "engine/ui/TestTexts.h"
#include "engine/view/Screen.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/tutorial/GameGuidePopUp.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"

namespace Kelvo {

TEST_F(PlayTest, ToastCoversNoButtonOfAWindow) {
  enter();
  BattleMenu::Open("NormalDungeonWindow");
  ASSERT_TRUE(wait([] { return seen("NormalDungeonWindow") && !seen("LoadingCanvas"); }));
  Toast::ShowMsg("You need a higher level for this dungeon, and a friend or two.");
  wait(after(0.5));
  auto toast = seen("Toast/Room/Root");
  ASSERT_TRUE(toast);
  auto box = boxOnScreen(*toast, toast->rect()->box());
  for (auto& button : pressable())
    EXPECT_FALSE(overlap(box, boxOnScreen(*button, button->rect()->box()))) << button->name;
}

// In portrait, this text is longer than a line.
TEST_F(PlayTest, LongToastCoversNoButtonOfTheMainScreen) {
  // Set before enter(), so that the main screen starts in portrait and isn't rotated while panels
  // are shown.
  screen = {720, 1280};
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  Toast::ShowMsg("You need a higher level for this dungeon, and a friend or two.");
  wait(after(0.5));
  auto boxOf = [](const Node& node) { return boxOnScreen(node, node.rect()->box()); };
  for (auto& button : pressable())
    EXPECT_FALSE(overlap(boxOf(*seen("Toast/Room/Root")), boxOf(*button))) << button->name;
}

// While a conversation plays, only panels in front of all windows still look for a place. The
// whole speech panel counts as occupied, not just the letters that have appeared so far.
TEST_F(PlayTest, ToastCoversNoConversation) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  MainUI::instance->playDialog({"camp_welcome"}, {}, true);
  ASSERT_TRUE(wait([] { return bool(seen("Dialog/wnd")); }));
  Toast::ShowMsg("You need a higher level for this dungeon, and a friend or two.");
  wait(after(0.5));
  auto boxOf = [](const char* name) { return boxOnScreen(*seen(name), seen(name)->rect()->box()); };
  EXPECT_FALSE(overlap(boxOf("Toast/Room/Root"), boxOf("Dialog/wnd")));
}

TEST_F(PlayTest, ButtonsOverHeadsAreHiddenWhereNoFingerReachesThem) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  wait(after(0.5));
  std::set<bool> kinds;
  for (auto& sign : findAll<OperateBtn>()) {
    auto& button = sign->operateBtn->node();
    if (!button.activeInScene()) continue;
    // showSigns() hides the whole child of a plate, so the alpha is in a CanvasGroup above the
    // button.
    bool isSeen = button.getAbove<CanvasGroup>()->alpha > 0;
    EXPECT_EQ(findable(button).has_value(), isSeen) << sign->node().parent()->parent()->name;
    kinds.insert(isSeen);
  }
  // The set holds at most true and false. With only one of them, the loop would have compared
  // buttons of a single kind and proved little.
  EXPECT_EQ(kinds.size(), 2) << "there must be buttons of both kinds";
}

// In portrait, all three panels have to leave their own positions, and the same place is the nearest one for all.
TEST_F(PlayTest, PanelsOfADungeonDoNotCoverEachOther) {
  screen = {720, 1280};
  enter();
  auto goTo = [&](const char* field) {
    // The team's id is read here, when the lambda is created, and not on the server's loop.
    server->loop.call([&, id = Session::teamId()] { server->findTeam(id)->enterField(field); });
  };
  goTo("darkpass");
  ASSERT_TRUE(wait([] { return isIn("darkpass") && seen("vipHud/root"); })) << lastLines();
  EXPECT_GT(screenPlace(*seen("party/Dungeon")).y, screenPlace(*seen("tab_quest")).y)
      << "the panel must be above the quest tab";
  // Compares each panel with those named before it, so three names give three pairs. A missing
  // panel ends only this lambda and not the test, since ASSERT_TRUE returns from the function
  // around it.
  auto expectNoOverlap = [&](std::initializer_list<const char*> names) {
    wait(after(1));
    std::vector<Box> boxes;
    for (auto* name : names) {
      auto panel = seen(name);
      ASSERT_TRUE(panel) << name;
      auto box = boxOnScreen(*panel, panel->rect()->box());
      for (auto& other : boxes) EXPECT_FALSE(overlap(box, other)) << name << " overlaps a panel before it";
      boxes.push_back(box);
    }
  };
  expectNoOverlap({"vipHud/root", "wavePanel"});
  auto enemy = seen("vipHud")->get<MainTargetHud>()->target();
  MainUI::mainTargetHud()->Set(enemy, WorldProxy::instance->simul(), false);
  // The first two are checked again, because the new panel must find a place beside them.
  expectNoOverlap({"vipHud/root", "wavePanel", "mainTargetHud/root"});

  enemy->setPos({});  // as near as the hero will stand in the camp
  goTo("camp");
  ASSERT_TRUE(wait([] { return isIn("camp"); })) << lastLines();
  EXPECT_TRUE(wait([] { return !seen("mainTargetHud/root"); }, 3)) << "the target of the previous field must be hidden";
}

// During a conversation, panels can't look for a free place in the rotated screen.
TEST_F(PlayTest, WavePanelCoversNoMenuAfterRotationDuringAConversation) {
  enter();
  server->loop.call([&, id = Session::teamId()] { server->findTeam(id)->enterField("darkpass"); });
  ASSERT_TRUE(wait([] { return isIn("darkpass") && seen("wavePanel") && !seen("LoadingCanvas"); })) << lastLines();
  auto dialog = MainUI::instance->dialog;
  // Entering the field may start a conversation. The panel needs a place from before the next one,
  // since place() returns early for it while one is playing.
  ASSERT_TRUE(wait([&] { return !dialog->isPlaying(); }));
  wait(after(0.5));
  MainUI::instance->playDialog({"camp_welcome"}, {}, true);
  ASSERT_TRUE(wait([&] { return dialog->isPlaying(); }));
  auto isVisible = [] { return seen("wavePanel")->get<CanvasGroup>()->alpha > 0; };
  EXPECT_TRUE(isVisible());

  // arrange() notices the new size and clears placedArea_ of all panels. Without a place, a part
  // of the main screen stays hidden until the conversation ends.
  screen = {720, 1280};
  auto expectNoOverlap = [&] {
    auto boxOf = [](const char* name) { return boxOnScreen(*seen(name), seen(name)->rect()->box()); };
    // A hidden panel may lie over the menu, so an overlap counts only while the panel is visible.
    for (auto* name : {"tabMainMenu", "tabInventory"})
      EXPECT_FALSE(isVisible() && overlap(boxOf("wavePanel"), boxOf(name))) << name;
  };
  wait(after(0.5));
  expectNoOverlap();
  dialog->onSkip();
  EXPECT_TRUE(wait([&] { return !dialog->isPlaying() && isVisible(); }, 5));
  expectNoOverlap();
}

// Without a free place, the target must not return to its own position, which is above the menu in portrait.
TEST_F(PlayTest, TargetCoversNoButtonWhileTheMenuIsOpen) {
  screen = {720, 1280};
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  auto aimAt = [&](const Ref<Monster>& target) {
    MainUI::mainTargetHud()->Set(target, WorldProxy::instance->simul(), false);
    wait(after(0.5));
  };
  // Shown once while there is room, so that place() stores a free position in lastFree_. Without
  // that, the panel would fall back to offset 0, its own position.
  aimAt(MainUI::hero());  // any unit will do
  aimAt(nullptr);
  ASSERT_TRUE(wait([] { return !seen("mainTargetHud/root"); }));
  wait(after(0.5));
  press("tabMainMenu");
  auto& others = create("others", MainUI::instance->popupRoot.get()).add<Image>();
  others.bare = {1, 1, 1, 1};
  // On a canvas of 720 by 1280, the width exceeds 90% of the screen (648), but the height doesn't
  // (1152). So measure() blocks these squares instead of taking the image for a background.
  others.rect().setSize({700, 800});
  aimAt(MainUI::hero());
  auto boxOf = [](const char* name) { return boxOnScreen(*seen(name), seen(name)->rect()->box()); };
  for (auto* name : {"tabMainMenu", "tabInventory"})
    EXPECT_FALSE(overlap(boxOf("mainTargetHud/root"), boxOf(name))) << name;
}

TEST_F(PlayTest, PanelOfTheNextTargetReturnsToItsPlace) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  auto aimAt = [&](const Ref<Monster>& target) {
    MainUI::mainTargetHud()->Set(target, WorldProxy::instance->simul(), false);
    wait(after(0.5));
    auto panel = seen("mainTargetHud/root");
    return panel ? screenPlace(*panel) : Vector2();
  };
  auto home = aimAt(MainUI::hero());  // any unit will do
  aimAt(nullptr);
  auto& notice = create("notice", MainUI::instance->popupRoot.get()).add<Image>();
  // Without a sprite, an image counts as visible only if this colour has an alpha above 0.
  notice.bare = {1, 1, 1, 1};
  notice.rect().setSize({300, 100});
  PlainParts::pin(notice, {0.5f, 1}, {});
  EXPECT_NE(aimAt(MainUI::hero()), home);
  destroy(notice.node());
  // Once its own position is free, a part of the main screen moves back there if it can't be
  // pressed or has only just appeared.
  EXPECT_EQ(aimAt(MainUI::hero()), home);
}

// In portrait, there is no free place for the pop-up beside the menu.
TEST_F(PlayTest, QuestRewardDoesNotCoverTheOpenMenu) {
  screen = {720, 1280};
  enter();
  // An open menu sets isFightCovered from the start, so a panel that waits can't even cover the
  // fight and is shown only at cost 0.
  press("tabMainMenu");
  MainUI::instance->showQuestPopUp(make<QuestInfo>(1, 0, 0), MainUI::QuestPopUpType::ReceiveReward);
  ASSERT_TRUE(wait([] { return bool(seen("QuestPopUp/panel")); }));
  wait(after(0.5));
  auto boxOf = [](const char* name) { return boxOnScreen(*seen(name), seen(name)->rect()->box()); };
  EXPECT_FALSE(overlap(boxOf("QuestPopUp/panel"), boxOf("mainMenu")));
}

TEST_F(PlayTest, NamesOfUnitsAtOnePlaceDoNotOverlap) {
  enter();
  auto countNames = [] {
    return std::ranges::count_if(findAll<CombatantHud>(), [](auto& plate) {
      // A name without a CanvasGroup has not been hidden yet, so it counts as visible.
      auto group = plate->tmp_name->node().template get<CanvasGroup>();
      return plate->isActiveAndEnabled() && (!group || group->alpha > 0);
    });
  };
  // Several names must be visible first, or the count of 1 below could be reached without hiding
  // any.
  EXPECT_TRUE(wait([&] { return countNames() > 1; }));
  for (auto& plate : findAll<CombatantHud>()) plate->proxy->setPos(hero()->getPos());
  // showSigns() keeps the first name and hides each later one that overlaps a kept one. Of three
  // names at one place, one stays.
  EXPECT_TRUE(wait([&] { return countNames() == 1; })) << countNames();
}

TEST_F(PlayTest, HintIsHiddenDuringAFight) {
  enter();
  GameGuideMgr::Instance->showGameGuide(GameGuideType::Party, false, true);
  auto isSeen = [] { return findable(*MainUI::popups.gameGuide->closeBtn).has_value(); };
  // onEnable() sets calmAt_ one second ahead, so the hint must still be hidden after half a
  // second. The wait ends early if it appears, and the next check then fails.
  wait([&, soon = frameTime.sinceStart + 0.5] { return isSeen() || frameTime.sinceStart >= soon; });
  EXPECT_FALSE(isSeen()) << "the hero may be about to choose its next target";
  EXPECT_TRUE(wait(isSeen));
  // The hero targets itself, which is enough because isInFight() only asks whether there is a
  // target.
  auto fights = [] { MainUI::hero()->SetMainTarget(MainUI::hero()->Id()); };
  EXPECT_TRUE(wait([&] { return fights(), !isSeen(); }));
  // Four seconds are longer than the three seconds of calm, so the hint stays hidden only if
  // calmAt_ keeps moving on while there is a target.
  EXPECT_FALSE(wait([&] { return fights(), isSeen(); }, 4));
  // The hint returns about three seconds after a placement last found a target.
  EXPECT_TRUE(wait([&] { return MainUI::hero()->SetMainTarget(nullptr), isSeen(); }));
}

}  // namespace Kelvo
