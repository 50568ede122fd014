/*
 * Tests the death pop-ups against a scripted server. The fixture signs in a player, replaces the
 * sound player and loads a pop-up from its template. The tests then move the time forward, count
 * the revival requests that reach the server, and push the server's notices or refusals back to
 * the client.
 */
#include "Kelvo/battle/widgets/DiePopUp.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

struct Loop : SfxHandle {
  // Stopping destroys the node, so sounds() can tell whether the loop is playing by looking for
  // this component.
  void Stop(bool) override { destroy(node()); }
};
struct Sounds : SilentPlayer {
  Live<SfxHandle> PlaySfx(const Text&, bool loops) override {
    return loops ? Live<SfxHandle>(create("loop").add<Loop>()) : nullptr;
  }
};

struct DiePopUpTest : ServerTest {
  static constexpr uint64_t me = 900;
  DiePopUpTest() {
    module<AssetLoader>();
    withTexts({{"diepopup", "time", "{0} seconds"}});
    tables.put(make<SettingsTable>());
    team = signIn(me);
    // Starts without crystals. The purchase test relies on this until it adds some.
    team->cash = make<CashSchema>();
    SoundPlayer::Instance = create("sounds").add<Sounds>();
  }
  template <class T>
  T& load() {
    auto path = format("Ui/PopUps/{0}.template", typeName<T>());
    auto made = AssetLoader::Instance->LoadUI<T>(ResourcePath(path), nullptr, false);
    // Left inactive, so that Show() is what opens the pop-up in each test.
    made->node().setActive(false);
    return *made;
  }
  void advanceTime(float seconds) {
    // Counts each frame as 0.1 seconds, so 1.5 seconds take about 15 frames.
    for (float passed = 0; passed < seconds; passed += 0.1f) frame();
  }
  // Returns the number of revival requests. Waits for `awaited` of them, and then for a moment, in case there are more.
  int asked(int awaited = 0) {
    int come = 0;
    // Taking removes the requests from the server, so the sum is kept in `come`, and the next call
    // of asked() counts only new ones.
    auto take = [&] { return (come += int(server.take<Revive>().size())) >= awaited; };
    wait(take);
    wait([] { return false; }, 0.1f);
    take();
    return come;
  }
  void riseUp(uint64_t uid) {
    auto push = make<Revive::StartNotify>();
    push->monsterUid = uid;
    bool heard = false;
    auto hearing = client.packets<Revive::StartNotify>().listen([&](auto&) { heard = true; });
    server.push(push);
    // Waits until the client has received the notice, so that the caller can check the pop-up's
    // state right away.
    EXPECT_TRUE(wait([&] { return heard; }));
  }
  void refuse() {
    server.on<Revive>([](const Revive& request) -> Ref<NetMsgResult> {
      auto error = make<KelvoBattleLib::ServerError>();
      // Ties the error to the request that it answers.
      error->reqPacketIdx = request.packetIdx;
      return error;
    });
  }
  static bool sounds() { return bool(find<Loop>()); }
  static void answer(Live<Button> MessageWindow::* button) {
    ((*MessageWindow::GetMessageWindow()).*button)->onClick.raise();
  }
  WithTables tables;
  Ref<TeamInfo> team;
};

TEST_F(DiePopUpTest, CountsDownRequestsTheRevivalAndCloses) {
  auto& popUp = load<DiePopUp>();
  popUp.Show();
  EXPECT_TRUE(sounds());
  EXPECT_EQ(popUp.formatter->labelTxt(), "5 seconds");
  // The label shows 5 during the first second and 4 during the next one, so 1.5 seconds is well
  // inside the 4.
  advanceTime(1.5f);
  EXPECT_EQ(popUp.formatter->labelTxt(), "4 seconds");
  EXPECT_EQ(asked(), 0);
  // Makes 5.5 seconds in total, just past the end of the countdown.
  advanceTime(4);
  EXPECT_EQ(asked(1), 1);
  // The revival of somebody else must leave the pop-up open.
  riseUp(7);
  EXPECT_TRUE(popUp.isActive());
  riseUp(me);
  EXPECT_FALSE(popUp.isActive());

  popUp.Show();  // another player revives the hero immediately
  riseUp(me);
  EXPECT_FALSE(popUp.isActive());
  frame();
  EXPECT_FALSE(sounds());
  // Longer than the whole countdown, to show that closing has stopped it.
  advanceTime(6);
  EXPECT_EQ(asked(), 0);
}

TEST_F(DiePopUpTest, ButtonRequestsTheRevivalOnceAndAgainAfterARefusal) {
  auto& popUp = load<DieHelpPopUp>();
  popUp.Show();
  popUp.OnRevive();
  popUp.OnRevive();
  // The countdown would have ended by now too, but the request must not be repeated.
  advanceTime(6);
  EXPECT_EQ(asked(1), 1);
  popUp.Close();

  refuse();
  popUp.Show();
  popUp.OnRevive();
  EXPECT_EQ(asked(1), 1);
  EXPECT_TRUE(popUp.isActive());
  // After the refusal, the button must work again.
  popUp.OnRevive();
  EXPECT_EQ(asked(1), 1);
}

TEST_F(DiePopUpTest, CrystalsBuyAnImmediateRevival) {
  auto& popUp = load<DieHelpPopUp>();
  popUp.Show();
  advanceTime(2);
  popUp.processImmediateRevive();
  // Outlasts the countdown, which must not request a free revival while the question is open.
  advanceTime(6);
  EXPECT_EQ(asked(), 0);  // waits for the player's answer
  answer(&MessageWindow::Btn_No);
  // Declining starts the countdown from the beginning, not from the 3 seconds that were left.
  EXPECT_EQ(popUp.formatter->labelTxt(), "5 seconds");

  popUp.processImmediateRevive();
  answer(&MessageWindow::Btn_Yes);  // the player has no crystals
  ASSERT_TRUE(MessageWindow::GetMessageWindow());
  answer(&MessageWindow::Btn_No);
  EXPECT_EQ(asked(), 0);

  team->cash->cash_free = 100;
  server.on<Revive>([](const Revive& request) {
    EXPECT_TRUE(request.crystalRevive);
    return make<Revive::Result>();
  });
  popUp.processImmediateRevive();
  answer(&MessageWindow::Btn_Yes);
  EXPECT_TRUE(CustomRaycaster::IsLocked()) << "a double tap must not press the buttons behind the question";
  EXPECT_EQ(asked(1), 1);
  // Lets a new countdown run out after the accepted purchase.
  popUp.SetRemainTime(1);
  advanceTime(2);
  EXPECT_EQ(asked(), 0);  // the revival has already been accepted
}

}  // namespace
}  // namespace Kelvo
