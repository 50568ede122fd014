/*
 * Tests the main screen the way a player meets it: they press keys, tap buttons, let frames pass
 * and check what is open, visible or hit by a touch. MainUITest signs in and begins a field before
 * each test, and Letter is a queue entry whose progress the test controls. The tests at the end
 * build on MapTest instead, because they need a hero, a team or replies from a server. Many
 * results only show after frame(), since the queue, the back key and the layout are handled once
 * per frame.
 */
#include "Kelvo/ui/mainscreen/MainUI.h"

#include <set>

#include "engine/ui/Label.h"
#include "engine/ui/TestTexts.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/BossWarningPopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ContentsUnlockPresent.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/quests/QuestDungeonUIs.h"
#include "Kelvo/quests/QuestPopUp.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/quests/TutorialOverlayWindow.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"
#include "Kelvo/screens/items/gathering/HarvestResultPopUp.h"
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/screens/items/GetItemPopUp.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/screens/options/OptionWindow.h"
#include "Kelvo/screens/rewards/RewardPopUp.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Modal.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/maps/MapTest.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo {
namespace {

// A queue entry that writes its life into a string of the test: showing "late" adds "late ",
// hiding it adds "-late ". While `ready` is false it refuses to start, `torn` makes it fail with
// an exception, and `read` marks it as completed.
struct Letter : IPopupQueue {
  std::string name;
  std::string* story;
  bool ready = true, torn = false, read = false;
  Letter(std::string n, std::string& s) : name(std::move(n)), story(&s) {}
  bool show(MainUI&) override {
    // Throws before anything is written, so a failed letter leaves no trace in the story.
    if (torn) throw Error("torn");
    if (ready) *story += name + " ";
    return ready;
  }
  void hide(MainUI&) override {
    *story += "-" + name + " ";
    // Hiding also completes the letter, which lets a test see from `read` that the back key has
    // closed it.
    read = true;
  }
  bool isCompleted(MainUI&) override { return read; }
};

// Always asks to be equipped, whatever the hero wears, so that popUpGetItem() takes its path for
// equipment.
struct Wearable : GetItemInfo {
  using GetItemInfo::GetItemInfo;
  bool checkEquipNow() const override { return true; }
};

struct MainUITest : UiTest {
  // The order matters: the assets and texts must be there before the main screen is built from
  // them, and the player is signed in before the stage begins.
  MainUITest() {
    module<AssetLoader>();
    withTexts();
    module<MainUIModule>();
    signIn(7);
    field.id = "camp";
    field.type = BattleType::Field;
    ModuleManager::OnBattleStageInit(&field);
    frame();
  }
  MainUI& ui() { return *MainUI::instance; }
  MainMenuWindow& menu() { return *ui().mainMenuWindow(); }
  // Press and release get a frame each, because the key is read once per frame. Without the
  // release, the next call would not count as a new press.
  void back() {
    input().keyDown(Key::Back);
    frame();
    input().keyUp(Key::Back);
    frame();
  }
  FieldData field;
  std::string story;
};

// Opens five things with a tutorial on top and presses the key six times. The first press closes
// none of the five because of the tutorial. After that they go in the order message, letter, card,
// options, menu, which differs from the order in which they were opened.
TEST_F(MainUITest, BackKeyClosesOneThingAtATime) {
  auto options = [&] { return WindowManager::getOverlay<OptionWindow>(false); };
  ASSERT_TRUE(ui().isMainWndOpened());
  auto letter = make<Letter>("letter", story);
  ui().enqueue(letter);
  ui().showOptionWindow();
  ui().modal->Show(create("card", &ui().node()), ui().node(), {}, false);
  menu().ShowToggleMenu(*menu().mainMenu);
  MessageWindow::ShowOk("hello");
  auto& tutorials = module<TutorialMgr>();
  tutorials.ableCheckTutorialType();
  tutorials.ShowTutorial(menu().node(), TutorialInfoType::Info_01);
  frame();
  // Names what is still open, in a fixed order that says nothing about which of them is in front.
  auto open = [&] {
    std::string names;
    if (MessageWindow::isMessageWindowActive()) names += "message ";
    if (!letter->read) names += "letter ";
    if (options() && options()->isActive()) names += "options ";
    if (ui().modal->isModalActive()) names += "card ";
    if (menu().mainMenu->isActive()) names += "menu ";
    return names;
  };
  for (auto* left : {"message letter options card menu ", "letter options card menu ", "options card menu ",
                     "options menu ", "menu ", ""}) {
    back();
    EXPECT_EQ(open(), left);
    // Closes the tutorial after the first check, so that only the first press meets it.
    tutorials.closeTutorialWindow(0);
  }
  EXPECT_TRUE(ui().isMainWndOpened());
}

// The party panel lies on the menu below the option window. It was added first, but must wait
// until everything in front of it has gone.
TEST_F(MainUITest, BackKeyClosesAPanelBeforeTheWindowBelow) {
  std::string closed;
  auto addLayer = [&](const char* name, Node& parent) -> Node& {
    auto& panel = create(name, &parent);
    Layer::add(panel, ui(), [&, name](MainUI&) {
      closed += name;
      panel.setActive(false);
    });
    return panel;
  };
  addLayer("party ", menu().node());
  ui().showOptionWindow();
  auto& options = *WindowManager::getOverlay<OptionWindow>(false);
  addLayer("details ", options.node());
  addLayer("count ", options.node());
  // A panel that takes no input is skipped by the key, so "waiting " never appears in `closed`
  // although it was added last.
  addLayer("waiting ", options.node()).add<CanvasGroup>().input = false;
  // The third press adds no name, because it closes the option window itself, which isn't a layer.
  // Only the fourth reaches the party panel.
  for (auto* left : {"count ", "count details ", "count details ", "count details party "}) {
    back();
    EXPECT_EQ(closed, left);
  }
  EXPECT_FALSE(options.isActive());
}

// Checked in both directions, since the menu and the friends list are opened through different
// calls and each must close the other.
TEST_F(MainUITest, MenusAndListsReplaceEachOther) {
  menu().ShowToggleMenu(*menu().battleMenu);
  menu().tabSocial->node().get<Button>()->onClick.raise();
  EXPECT_FALSE(menu().battleMenu->isActive());
  EXPECT_TRUE(menu().socialWidget->isOpened());
  menu().ShowToggleMenu(*menu().battleMenu);
  EXPECT_FALSE(menu().socialWidget->isOpened());
}

TEST_F(MainUITest, FriendsUnfoldAtTheLowerLeftCornerOfTheirButton) {
  menu().tabSocial->node().get<Button>()->onClick.raise();
  auto& button = menu().tabSocial->node();
  // Converts the origin of the panel to coordinates of the button, so that the check doesn't
  // depend on where the button is on the screen.
  auto place = button.toLocal(menu().socialWidget->widgetPanel->toWorld({}));
  // The panel starts 11 units to the right of the left edge of the button. The tolerance allows
  // for rounding.
  EXPECT_NEAR(place.x, Rect::of(button).box().x + 11, 0.1f);
  EXPECT_NEAR(place.y, Rect::of(button).box().y, 0.1f);
}

// The overlay is shown directly here. The press must go past it and close the menu instead of
// being swallowed.
TEST_F(MainUITest, BackKeyDoesNotCloseATutorial) {
  auto& lesson = *WindowManager::getOverlay<TutorialOverlayWindow>(true);
  lesson.Show(true);
  menu().ShowToggleMenu(*menu().mainMenu);
  back();
  EXPECT_FALSE(menu().mainMenu->isActive());
  EXPECT_TRUE(lesson.isActive());
}

// The reward is open but covered, so the first press must go to the window that the player sees.
// The second one closes the reward, which by then is visible.
TEST_F(MainUITest, BackKeyIgnoresARewardHiddenBehindAWindow) {
  auto options = [&] { return WindowManager::getOverlay<OptionWindow>(false)->isActive(); };
  ui().showOptionWindow();
  ui().showRewardPopUp(make<RewardInfo>());
  // Long frames give the reward enough time to start behind the window.
  for (int i = 0; i < 10; ++i) frame(1);
  back();
  EXPECT_FALSE(options());
  ASSERT_TRUE(ui().popups.reward->isActive());
  back();
  EXPECT_FALSE(ui().popups.reward->isActive());
}

TEST_F(MainUITest, MenuBadgeSumsUpTheBadgesOfItsButtons) {
  using enum NotifierManager::NotifyType;
  struct Waiting : Notifier {
    int check() override { return 2; }
  };
  for (auto type : {Mission, Mail}) NotifierManager::registerNotifier(type, make<Waiting>());
  // Only Mail is announced, but Mission has to be counted as well: 2 + 2 gives the 4 expected
  // below.
  NotifierManager::Notify(Mail);
  EXPECT_EQ(menu().tabMainMenu->notifier->tmp_countLabel->text(), "4")
      << "the badge must be up to date before the menu is first opened";
}

TEST_F(MainUITest, PopUpsMoveToAFreePlace) {
  auto isFound = [](const Live<Button>& button) {  // whether a touch hits it
    auto hit = nodeAt(screenPlace(button->node()));
    return hit && hit->isBelow(button->node());
  };
  // The names of the menu buttons that a touch reaches at the moment. If a pop-up covers one of
  // them, its name is missing and the set differs from the one taken before.
  auto allFound = [&] {
    std::set<std::string> names;
    for (auto& button : menu().node().getBelow<Button>(false))
      if (isFound(button)) names.insert(button->node().name);
    return names;
  };
  auto& news = *ui().unlockPresent;
  for (auto size : {Vector2(720, 1280), Vector2(1280, 720)}) {
    screen = {int(size.x), int(size.y)};
    frame();
    auto before = allFound();
    // Without this, the comparison below could succeed with two empty sets and prove nothing.
    EXPECT_TRUE(before.contains("tabMainMenu"));
    news.Set({ContentType::SkillSlot_01});
    ui().popups.enterField->ShowDungeonAreaEnter(1);
    ui().popups.harvestResult->Show(true);
    frame();
    frame();
    EXPECT_EQ(allFound(), before) << size.x;
    EXPECT_TRUE(isFound(news.btn_close));
    // Swaps width and height, so that 720 x 1280 becomes 1280 x 720, and allows a single short
    // step for the pop-up to find its new place.
    screen = {int(size.y), int(size.x)};  // rotated while they are shown
    engine.step(0.02f);
    EXPECT_TRUE(isFound(news.btn_close)) << size.x;
    news.Close();
  }
  // The pop-ups make way for a menu that the player opens, and don't cover it later.
  screen = {1280, 720};
  ui().popups.quest->DoShow();
  frame();
  tap(menu().tabMainMenu->node());
  frame(0.3f);
  // Pop-ups live below popupRoot, so a hit there means that one of them lies over the button.
  auto isCovered = [&](auto& button) { return nodeAt(screenPlace(button->node()))->isBelow(*ui().popupRoot); };
  EXPECT_TRUE(std::ranges::none_of(menu().mainMenu->node().getBelow<Button>(false), isCovered));
  ui().popups.quest->Close();
  // Taken again, because an open menu changes which buttons can be reached.
  auto before = allFound();
  news.Set({ContentType::SkillSlot_01});
  ui().popups.harvestResult->Show(true);
  ui().popups.enterField->ShowDungeonAreaEnter(2);
  frame();
  frame();
  EXPECT_EQ(allFound(), before);
  news.Close();
  menu().CloseToggleMenu();
  // A window hides the pop-ups. Their remaining time continues after it has closed.
  news.Set({ContentType::SkillSlot_01});
  ui().showOptionWindow();
  // Twenty seconds behind the window must not use up the time of the pop-up. The same twenty
  // seconds after the window has closed are enough to end it, as the last lines check.
  for (int i = 0; i < 20; ++i) frame(1);
  EXPECT_FALSE(isFound(news.btn_close));
  back();
  frame();
  EXPECT_TRUE(isFound(news.btn_close));
  for (int i = 0; i < 20; ++i) frame(1);
  EXPECT_FALSE(news.isActive());
}

// A waiting room over the main screen leaves no free place.
TEST_F(MainUITest, PopUpsAreHiddenBehindAWaitingRoom) {
  screen = {1280, 720};
  frame();
  auto& news = *ui().unlockPresent;
  auto isFound = [](const Node& node) { return nodeAt(screenPlace(node))->isBelow(node); };
  ui().showDungeonWaitingRoom_Normal(1, "camp", true, false);
  news.Set({ContentType::SkillSlot_01, ContentType::Craft, ContentType::Collection});
  frame();
  frame();
  for (auto& button : WindowManager::get<DungeonWaitingRoom>(false)->node().getBelow<Button>(false))
    EXPECT_TRUE(isFound(button->node())) << button->node().name;
  EXPECT_FALSE(isFound(news.btn_close->node()));
  // The pop-up isn't set again: the one hidden behind the room must come back by itself once there
  // is space.
  menu().CloseDungeonWaitingRoom(true);
  frame();
  frame();
  EXPECT_TRUE(isFound(news.btn_close->node()));
}

TEST_F(MainUITest, QuestPopUpWithoutAFreePlaceCoversNoButton) {
  for (auto size : {Vector2(720, 1280), Vector2(1280, 720)}) {
    screen = {int(size.x), int(size.y)};
    frame();
    // Counts only buttons that lie under the quest pop-up. One that is hidden by something else,
    // or hit by nothing, adds 0.
    auto covered = [&] {
      int count = 0;
      for (auto& button : menu().node().getBelow<Button>(false)) {
        auto hit = nodeAt(screenPlace(button->node()));
        count += hit && hit->isBelow(ui().popups.quest->node());
      }
      return count;
    };
    ui().popups.quest->DoShow();
    frame();
    frame();
    EXPECT_EQ(covered(), 0) << size.x;
    ui().popups.quest->Close();
  }
}

TEST_F(MainUITest, ListOfNewItemsMovesAtMostOnce) {
  auto& list = Rect::of(ui().getItemPopupController->node());
  int moves = 0;
  auto place = list.anchoredPos();
  // Each item is followed by ten steps of 0.1, so that a list that slides to its place step by
  // step would be counted several times and fail.
  for (int i = 0; i < 4; ++i) {
    ui().popUpGetItem(make<GetItemInfo>(make<MaterialSchema>(0, ItemType(i + 1), 1)));
    for (int step = 0; step < 10; ++step) {
      frame(0.1f);
      // std::exchange() returns the previous position and stores the new one. A jump from 10 to 20
      // therefore counts once, and the next step compares 20 with 20.
      moves += std::exchange(place, list.anchoredPos()) != list.anchoredPos();
    }
  }
  EXPECT_LE(moves, 1);
}

// Brings up the timer, the display of the protected target and the target HUD one after another in
// landscape format, and lets the layout settle for four frames after each change before the boxes
// are compared.
TEST_F(MainUITest, TargetHudDoesNotCoverTheDungeonTimer) {
  screen = {1280, 720};
  frame();
  auto dungeon = AssetLoader::Instance->LoadUI<QuestDungeonDefenseUI>(
      ResourcePath("UI/DungeonUI/QuestDungeonDefenseUI"), menu().dungeonUIPivot, false);
  ASSERT_TRUE(dungeon);
  auto box = [](Node& node) { return boxOnScreen(node, node.rect()->box()); };
  for (int i = 0; i < 4; ++i) frame(0.3f);
  dungeon->vipHud->root->setActive(true);
  for (int i = 0; i < 4; ++i) frame(0.3f);
  menu().mainTargetHud->root->setActive(true);
  menu().mainTargetHud->bottom->setActive(true);
  for (int i = 0; i < 4; ++i) frame(0.3f);
  EXPECT_FALSE(overlap(box(dungeon->timer->node()), box(*menu().mainTargetHud->root)));
}

TEST_F(MainUITest, NothingIsLeftOfThePreviousField) {
  auto& room = create("room", &ui().node()).add<WidgetWindow>();
  // Held as Live because the node should be destroyed with the field; the handle is then null. The
  // room, the warning and the options are expected to survive and only to be inactive.
  Live<Node> dungeon = create("dungeon", menu().dungeonUIPivot.get());
  Live<DungeonResult> result = WindowManager::get<DungeonResult>(true);
  menu().ShowDungeonWaitingRoom(room);
  ui().showOptionWindow();
  ui().fieldBossWarning->Show(RaceType("MossWolf"));
  frame();
  // The same order as in a change of field: clear() ends the old stage before reset() begins the
  // next one, here with the same data.
  ui().clear();
  ui().reset(&field);
  frame();
  // Collecting names instead of checking one by one makes a failure tell which parts were left.
  std::string left;
  if (dungeon) left += "dungeon ";
  if (result) left += "result ";
  if (room.isActive()) left += "room ";
  if (ui().fieldBossWarning->isActive()) left += "warning ";
  if (WindowManager::getOverlay<OptionWindow>(false)->isActive()) left += "options ";
  EXPECT_EQ(left, "");
}

TEST_F(MainUITest, LockedFeatureTellsThePlayer) {
  auto craft = make<ContentsLockInfoScheme>();
  craft->contentLockType = ContentLockType::Craft;
  craft->lockSubInfo = "0";
  craft->lockType = ContentsLockInfoScheme::LockType::Lock;
  // The lock has to be known to the manager before the feature is opened, as it decides between
  // the window and the toast.
  module<ContentsLockManager>().updateLockInfo(craft);
  MenuWindow::openFeature(ContentType::Craft);
  EXPECT_TRUE(engine::find<Toast>());
}

TEST_F(MainUITest, InvitationsCloseWithTheField) {
  WindowManager::getOverlay<OptionWindow>(true);  // another overlay exists already
  auto window = MainUI::inviteWindow();
  window->Show(nullptr);
  ASSERT_TRUE(window->isActive());
  // No reset() follows, so clear() alone has to close the window.
  ui().clear();
  EXPECT_FALSE(window->isActive());
}

// A letter that throws is dropped and doesn't hold up the others. One that isn't ready blocks
// those behind it, so `last` has to wait although it could start.
TEST_F(MainUITest, PopUpsWaitForTheirTurn) {
  auto torn = make<Letter>("torn", story), late = make<Letter>("late", story), last = make<Letter>("last", story);
  torn->torn = true;
  late->ready = false;
  for (auto& letter : {torn, late, last}) ui().enqueue(letter);
  // Several frames, so that a letter that wrongly overtakes another has time to show up in the
  // story.
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_EQ(story, "");
  EXPECT_FALSE(ui().isIdle());
  late->ready = true;
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_EQ(story, "late ");
  late->read = true;
  frame();
  EXPECT_EQ(story, "late last ");
  // `late` completed by itself and was not hidden, so the story has no "-late ". `last` is still
  // open and is hidden by clearing the queue.
  ui().clearPopupQueue();
  frame();
  EXPECT_EQ(story, "late last -last ");
  EXPECT_TRUE(ui().isIdle());
}

TEST_F(MainUITest, ShowsAtMostTenNewItemsOnceTheScreenIsVisible) {
  menu().node().setActive(false);
  // Twelve items meet a limit of ten, so types 1 and 2 are replaced and 3 to 12 remain.
  for (int i = 0; i < 12; ++i) ui().popUpGetItem(make<GetItemInfo>(make<MaterialSchema>(0, ItemType(i + 1), 1)));
  frame();
  EXPECT_TRUE(ui().hasReservedGetItemPopup());
  menu().node().setActive(true);
  // The queue is full, so this one replaces type 3 and the number stays at ten. As the screen is
  // visible again, one item is shown right away and nine are left.
  ui().popUpGetItem(make<GetItemInfo>(make<MaterialSchema>(0, ItemType(99), 1)));
  int shown = 0;
  // Each turn is one frame of 0.5 and shows one item, so the number of turns equals the number of
  // items that were waiting.
  while (ui().hasReservedGetItemPopup()) {
    ++shown;
    frame(0.5f);
  }
  EXPECT_EQ(shown, 9);  // the first was shown at once
}

// No frame passes between adding and checking: equipment must not wait in the queue, even when
// several pieces arrive together.
TEST_F(MainUITest, OffersToEquipSeveralItemsAtOnce) {
  for (int i = 0; i < 3; ++i) ui().popUpGetItem(make<Wearable>(make<MaterialSchema>(0, ItemType(i + 1), 1)));
  EXPECT_FALSE(ui().hasReservedGetItemPopup());
}

TEST_F(MainUITest, BattleTypeDecidesWhichPartsAreVisible) {
  field.type = BattleType::TutorialDungeon;
  // Calling init() again with the changed type is enough to rearrange the menu; no new stage has
  // to begin.
  menu().init(&field);
  EXPECT_FALSE(menu().btnGrid->active());
  EXPECT_TRUE(menu().tabMainMenu->node().active());
  EXPECT_TRUE(menu().Btn_Store->node().active());
  field.type = BattleType::Arena;
  menu().init(&field);
  EXPECT_TRUE(menu().btnGrid->active());
  EXPECT_FALSE(menu().tabMainMenu->node().active());
  EXPECT_FALSE(menu().Btn_Store->node().active());
  // Leaving a dungeon and returning to town exclude each other, so exactly one of the two buttons
  // is visible for either type. Show() alone must pick up the changed type here, without init().
  for (auto type : {BattleType::ExpDungeon, BattleType::Field}) {
    field.type = type;
    menu().Show(true);
    EXPECT_EQ(menu().Btn_Exit->node().active(), type == BattleType::ExpDungeon);
    EXPECT_EQ(menu().Btn_ReturnToTown->node().active(), type == BattleType::Field);
  }
}

// While the room is open, another battle window is refused. Closing the room brings back the
// window that it replaced, not the one that was refused.
TEST_F(MainUITest, WaitingRoomReplacesTheBattleWindow) {
  auto window = [&](const char* name) -> WidgetWindow& {
    auto& made = create(name, &ui().node()).add<WidgetWindow>();
    made.showCloseBtn = false;
    return made;
  };
  auto &arena = window("arena"), &room = window("room"), &other = window("other");
  menu().ShowBattleWindow(arena);
  menu().ShowDungeonWaitingRoom(room);
  EXPECT_FALSE(arena.isActive());
  menu().ShowBattleWindow(other);
  EXPECT_FALSE(other.isActive());
  EXPECT_TRUE(menu().CloseDungeonWaitingRoom(true));
  EXPECT_TRUE(arena.isActive());

  menu().CloseBattleWindow(true);  // closed together with all other windows
  // The menu has no battle window left to remember, so the caller names the one to restore.
  // showDungeonWaitingRoom_Normal() uses the same argument.
  menu().ShowDungeonWaitingRoom(room, arena);
  EXPECT_TRUE(menu().CloseDungeonWaitingRoom(true));
  EXPECT_TRUE(arena.isActive());
}

TEST_F(MainUITest, CurrencyIsAnimatedWhenItChanges) {
  std::string shown;
  for (auto& item : ui().infoBar->items) shown += item->isActiveAndEnabled() ? item->node().name + " " : "";
  EXPECT_EQ(shown, "Gold Crystal ");
  auto& item = *ui().infoBar->items[0];
  // Lets a short moment pass and returns the scale of the label, where 1 is the size at rest. A
  // long frame could step over the whole animation.
  auto size = [&] {
    frame(0.02f);
    return item.tmp_label->node().scale().x;
  };
  // Refreshing without a change of the amount must not start the animation.
  item.Invalidate();
  EXPECT_EQ(size(), 1);
  Session::getTeamInfo()->setPoint(RewardType::Gold, 1500, 1500);
  item.Invalidate();
  EXPECT_EQ(item.tmp_label->text(), "1,500");
  EXPECT_GT(size(), 1);
}

using MainUIWithHero = MapTest;

// Switches automatic battle on with automatic skills off. Both choices have to be carried over,
// and the button has to show the mode.
TEST_F(MainUIWithHero, AutomaticBattleContinuesInTheNextField) {
  ui().heroController()->setAutoAction(HeroController::AutoActionType::Battle, false);
  enterField("road");
  // Asks for the controller again instead of keeping it, as another one may be in use after the
  // change of field.
  EXPECT_EQ(ui().heroController()->AutoAction(), HeroController::AutoActionType::Battle);
  EXPECT_FALSE(ui().heroController()->AutoActiveSkill());
  EXPECT_TRUE(MainUI::heroControlWidget()->autoBattle->selected());
}

TEST_F(MainUIWithHero, ButtonLeadsToTheItemsThatDidNotFitIntoTheBag) {
  // Both inventories start empty, which is why the button is hidden at first.
  team->inventory = make<Inventory>(team->Id());
  team->tempInventory = make<TempInventory>(team->Id());
  auto& button = menu().Btn_tempInven->node();
  menu().Invalidate();
  frame();
  EXPECT_FALSE(button.active());
  team->tempInventory->addMaterial(ItemType(3), 1);
  // Called by hand, because the item was put into the model directly and no message from a server
  // announces it.
  ui().OnTempInventoryActivated();
  frame();
  ASSERT_TRUE(button.active());
  tap(button);
  auto bag = WindowManager::get<CharacterWindow>(false);
  ASSERT_TRUE(bag);
  EXPECT_TRUE(bag->tempInventoryWidget->isActive());
}

TEST_F(MainUIWithHero, WindowOfADeletedCharacterClosesWithAToast) {
  server.on<GetDetailTeamInfo>([](auto& request) {
    auto error = make<ServerError>();
    // The error must carry the index of the request, so that it is matched with it and reaches its
    // error callback.
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  auto& window = *WindowManager::getOverlay<OtherChrInfoWindow>(true);
  window.Show(true);
  ASSERT_TRUE(window.isActive());
  // An id other than 0 is needed, since a failed search by name leaves the window open.
  ui().showOtherChrInfo(2);
  // The reply needs real time as well as engine time, so each step also sleeps for a millisecond.
  // The limit ends the test after some seconds if no toast appears.
  for (int i = 0; i < 5000 && !engine::find<Toast>(); ++i) {
    engine.step(0.001f);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  auto toast = engine::find<Toast>();
  ASSERT_TRUE(toast);
  EXPECT_EQ(toast->tmp_msg->text(), "<<toasts>>#chatting.notexistuser");
  EXPECT_FALSE(window.isActive());
}

}  // namespace
}  // namespace Kelvo
