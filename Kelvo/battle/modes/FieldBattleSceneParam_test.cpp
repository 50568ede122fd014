/*
 * Tests travelling and the hero's death in open fields. The travel tests call the functions
 * against a scripted server and turn the request that was sent into a short text. The death tests
 * build a small field by hand, show the main screen before a battle begins, and then move the time
 * just short of a delay and past it.
 */
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/modes/GlobalFieldBattleSceneParam.h"
#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace Kelvo {
namespace {

using Ways = FieldBattleSceneParam;

struct FieldTravelTest : ServerTest {
  void close(const char* fieldId) {
    auto info = make<ContentsLockInfoScheme>();
    info->contentLockType = ContentLockType::Map;
    info->lockSubInfo = fieldId;
    info->lockType = ContentsLockInfoScheme::LockType::Lock;
    module<ContentsLockManager>().updateLockInfo(info);
  }
  // Joins field and portal with a space and adds a word for each flag that is set. A paid warp to
  // the pier reads "lake pier paid", and a return to the previous field, with both ids empty,
  // leaves just the space.
  std::string asked() {
    auto request = sent<WarpToField>();
    if (!request) return "nothing";
    return format("{0} {1}{2}{3}", request->fieldId, request->portalId, request->questWarp ? " quest" : "",
                  request->useWarpPoint ? " paid" : "");
  }
};

TEST_F(FieldTravelTest, TravellingSendsARequest) {
  int arrived = 0;
  // All four calls pass this callback, and each replaces the one before. Running the stored one
  // therefore counts to 1 and not to 4, while sending alone counts nothing.
  auto count = [&] { ++arrived; };
  EXPECT_TRUE(Ways::GoBackToField(count));
  EXPECT_EQ(asked(), " ");
  EXPECT_TRUE(Ways::GoToBattle("lake", true, "pier", count));
  EXPECT_EQ(asked(), "lake pier paid");
  EXPECT_TRUE(Ways::WarpToBattle("lake", false, "smith", count));
  EXPECT_EQ(asked(), "lake smith quest");
  EXPECT_TRUE(Ways::GoToLocalWarp("lake", "pier", count));
  EXPECT_EQ(sent<WarpToPortal>()->portalId, "pier");
  EXPECT_EQ(arrived, 0);
  UnifiedSceneManager::postLoadCallback();
  EXPECT_EQ(arrived, 1);
  // The callback refers to a local variable, so it must not outlive the test.
  UnifiedSceneManager::postLoadCallback = {};
}

TEST_F(FieldTravelTest, ClosedFieldIsRefusedOrReplacedByATown) {
  close("lake");
  // The expected town comes from the manager itself, so the test doesn't depend on which one it
  // picks.
  auto town = ContentsLockManager::Instance->getSafeField("lake");
  EXPECT_FALSE(Ways::GoToBattle("lake", false, {}, {}));
  EXPECT_FALSE(Ways::GoToLocalWarp("lake", "pier", {}));
  EXPECT_TRUE(Ways::WarpToBattle("lake", false, "smith", {}));
  EXPECT_EQ(asked(), format("{0} smith quest", town));
}

TEST_F(FieldTravelTest, HeroLeavesAFieldThatIsClosed) {
  module<AssetLoader>();
  module<MainUIModule>();
  FieldData lake;
  lake.id = "lake";
  // Makes the lake the current field. This must come before it is closed, as the hero only has to
  // leave the field he is in.
  ModuleManager::OnBattleStageInit(&lake);
  close("beach");
  close("lake");
  EXPECT_EQ(asked(), "camp ");
}

TEST_F(FieldTravelTest, RefusalRunsTheCallback) {
  server.on<WarpToField>([](const WarpToField& request) -> Ref<NetMsgResult> {
    auto error = make<KelvoBattleLib::ServerError>();
    // The client finds the waiting request by this index, and without it the error would reach no
    // callback.
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  bool refused = false;
  // The result is true although the server refuses: the request was sent, and the refusal comes
  // later, hence the wait.
  EXPECT_TRUE(Ways::GoToBattle("lake", false, {}, {}, [&] { refused = true; }));
  EXPECT_TRUE(wait([&] { return refused; }));
}

// --- the hero's death

struct HeroDeathTest : ModeTest {
  // The field is filled in before the main screen is shown, as the screen is built for it.
  HeroDeathTest() {
    field->id = "camp";
    field->type = BattleType::Field;
    field->sizex = field->sizez = 20;
    showMainScreen();
  }
  // Accepts either pop-up, so that the tests of the open and the global field can share it.
  static bool isTold() {
    auto& popUps = MainUI::popups;
    return popUps.dieHelp->isActive() || popUps.dungeonDie->isActive();
  }
};

TEST_F(HeroDeathTest, ShowsThePopUpAfterThreeSecondsUnlessRevived) {
  begin<FieldBattleSceneParam>(make<FieldBattleParam>());
  enter(me);
  enter(7);
  // The death of another player must not tell the hero anything, however long one waits.
  dies(7);
  advanceTime(4);
  EXPECT_FALSE(isTold());
  MessageWindow::ShowOk("a question");
  dies(me);
  // After 2.5 seconds the open question is still there, and after 3.5 the pop-up has replaced it.
  advanceTime(2.5f);
  EXPECT_FALSE(isTold());
  EXPECT_TRUE(MessageWindow::isMessageWindowActive());
  advanceTime(1);
  EXPECT_TRUE(isTold());
  EXPECT_FALSE(MessageWindow::isMessageWindowActive());

  MainUI::popups.dieHelp->Close();
  dies(me);
  // Death and revival are one second apart. Four seconds after the death the pop-up would be due,
  // so its absence shows that the revival has called it off.
  advanceTime(1);
  revives(me);
  advanceTime(3);
  EXPECT_FALSE(isTold());
}

TEST_F(HeroDeathTest, PopUpsOfThePreviousFieldAreClosed) {
  auto& popUps = MainUI::popups;
  popUps.dieHelp->Show();
  popUps.warpField->Show("lake", {}, false, false);
  popUps.readyStart->Show(nullptr, 0);
  MainUI::instance->reset(field.get());
  advanceTime(1);
  EXPECT_FALSE(isTold() || popUps.warpField->isActive() || popUps.readyStart->node().active());
  popUps.readyStart->Show(nullptr, 0);  // the next battle shows it again
  EXPECT_TRUE(popUps.readyStart->node().active());
}

TEST_F(HeroDeathTest, ResultWindowOpensAfterTheBattle) {
  auto& rules = begin<FieldBattleSceneParam>(make<FieldBattleParam>());
  enter(me);
  bool opened = false;
  rules.showResult<DungeonResult>(true, [&](DungeonResult&) { opened = true; });
  // After 5 seconds it is too early for the window, and after 5 + 4 = 9 it must be open.
  advanceTime(5);
  EXPECT_FALSE(opened);
  advanceTime(4);
  EXPECT_TRUE(opened);
}

TEST_F(HeroDeathTest, GlobalFieldIsWonByAllPlayers) {
  auto before = std::exchange(field, make<GlobalFieldData>());  // the main screen still uses the old one
  field->id = "isle";
  field->type = BattleType::GlobalField;
  field->sizex = field->sizez = 20;
  auto param = make<GlobalFieldBattleParam>();
  auto& rules = begin<GlobalFieldBattleSceneParam>(param);
  auto ui = rules.getUI();
  ASSERT_TRUE(ui);
  auto timer = ui->node().getBelow<BattleTimer>(true).at(0);
  enter(me);
  dies(me);
  advanceTime(3.5f);
  EXPECT_TRUE(isTold());
  prepare(0);
  EXPECT_TRUE(timer->node().active());
  // The result is sent without any values, and the battle still ends as a victory with flag 0. The
  // timer disappears at once, but the end of the battle is checked five seconds later.
  controller->OnMsg(make<GlobalField_Result>());
  EXPECT_FALSE(timer->node().active());
  advanceTime(5);
  EXPECT_TRUE(rules.simul()->isGameOver());
  EXPECT_EQ(rules.simul()->winTeamFlag(), 0);
}

}  // namespace
}  // namespace Kelvo
