/*
 * Drives the pop-ups of a field, the return-to-town window and the channel list through the main
 * screen that MapTest sets up. The tests act as a player would, by taps, steps of the hero and
 * changes of field, and then check the widgets and the requests that reach the scripted server.
 * Requests are taken from the server as they are checked, so a test can also prove that none was
 * sent. Time passes only as the tests step frames, which lets them stop in the middle of a
 * countdown.
 */
#include "Kelvo/world/maps/FieldPopUps.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/maps/ChannelWidget.h"
#include "Kelvo/world/maps/MapTest.h"
#include "Kelvo/world/maps/ReturnToTownWindow.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct FieldPopUps : MapTest {
  // Returns the message of the toast on screen, or an empty string if there is none. It destroys
  // the toast, so the next call can't read the same message again.
  static std::string toast() {
    auto toast = engine::find<Toast>();
    auto text = toast && toast->tmp_msg ? toast->tmp_msg->text().str() : std::string();
    if (toast) destroyNow(toast->node());
    return text;
  }
};

TEST_F(FieldPopUps, ShowTheNameOfAMapOnce) {
  auto& banner = *ui().popups.enterField;
  // Two fields now share one map, so going from "town" to "road" must not show a name.
  asMutable(fields->Get("road")).map = "town";
  auto shows = [&](const char* field) {
    banner.Close();
    banner.Show(field);
    return banner.isActive();
  };
  // Makes the map of "lake" the last one, whatever was shown before, so the first "town" below
  // counts as a change.
  shows("lake");
  std::string shown;
  for (auto* field : {"town", "road", "lake", "town"}) {
    if (shows(field)) shown += std::string(field) + " ";
    // The name of a dungeon area must not count as a map. If it replaced the last map, "road"
    // would be shown after "town".
    banner.ShowDungeonAreaEnter(1);
  }
  EXPECT_EQ(shown, "town lake town ");
  menu().node().setActive(false);
  frame();
  EXPECT_FALSE(banner.isActive());
}

TEST_F(FieldPopUps, AnyActionOfTheHeroCancelsTheWarp) {
  auto& gate = *ui().popups.warpField;
  gate.Show("road", "gate", false, false);
  run(2);
  // 2 of the 5 seconds of closeDelay have passed, and 2 / 5 = 0.4.
  EXPECT_NEAR(gate.slider->value(), 0.4f, 0.05f);
  controller->moveDir({1, 0, 0}, frameLength);
  run(0.5f);
  EXPECT_FALSE(gate.isActive());
  // An empty direction ends the walk, which would otherwise cancel the next countdown too.
  controller->moveDir({}, frameLength);
  run(1);
  gate.Show("road", "gate", false, false);
  enterField("town");
  EXPECT_FALSE(gate.isActive());
  gate.Show("road", "gate", false, false);
  run(frameLength);  // AvoidOverlap needs a frame to place the pop-up
  tap(gate.Btn_Cancel->node());
  EXPECT_FALSE(gate.isActive());
  for (bool immediately : {false, true}) {
    gate.Show("road", "gate", false, immediately);
    EXPECT_EQ(gate.isActive(), !immediately);
    if (!immediately) {
      // Stops half a second before the end of the countdown; the further second below goes past
      // it.
      run(4.5f);
      EXPECT_TRUE(server.take<WarpToField>().empty());  // also none of the cancelled warps
      run(1);
    }
    auto warp = sent<WarpToField>();
    ASSERT_TRUE(warp);
    EXPECT_EQ(warp->fieldId, "road");
    EXPECT_FALSE(warp->useWarpPoint);
    EXPECT_FALSE(gate.isActive());
  }
}

TEST_F(FieldPopUps, GateWithinAFieldLeadsToAnotherGate) {
  // A local warp asks for a portal instead of a field, and without a countdown the request goes
  // out during Show().
  ui().popups.warpField->Show("town", "town_road", true, true);
  auto warp = sent<WarpToPortal>();
  ASSERT_TRUE(warp);
  EXPECT_EQ(warp->fieldId, "town");
  EXPECT_EQ(warp->portalId, "town_road");
}

TEST_F(FieldPopUps, ReturnToTownCostsPoints) {
  auto parameters = make<GameParameters>();
  parameters->townIds = {"town", "lake"};
  battle.put(parameters);
  auto open = [&](int points) {
    // The points are set before the window opens, so its rows are built with them.
    team->team->warppoint = points;
    auto window = WindowManager::open<ReturnToTownWindow>();
    frame(fingerFrame);
    return window;
  };
  auto window = open(1);
  auto& rows = window->grid->Objs();
  EXPECT_EQ(rows[1]->get<ReturnToTownItem>()->tmp_cost->text(), "<<getpointtexts>>#warppoint");
  // The first row is the field that the hero is already in, so the tap brings only a message and
  // no warp.
  tap(*rows[0]);
  EXPECT_EQ(toast(), "<<toasts>>#returntotown.samefield");
  // One point doesn't pay for the second row, but two do, as the second half of the test shows.
  EXPECT_FALSE(rows[1]->get<ButtonHandler>()->interactable());
  window->Close();
  open(2);
  EXPECT_TRUE(rows[1]->get<ButtonHandler>()->interactable());
  tap(*rows[1]);
  auto warp = sent<WarpToField>();
  ASSERT_TRUE(warp);
  EXPECT_EQ(warp->fieldId, "lake");
  EXPECT_TRUE(warp->useWarpPoint);
}

TEST_F(FieldPopUps, ChannelsShowHowCrowdedTheyAre) {
  EXPECT_EQ(ChannelWidget::GetChannelText(0), "CH.1");
  auto& row = create("row").add<ChannelItem>();
  // With a limit of 100 users the state changes at each third: 33 is still good, 34 to 66 are
  // normal, and 67 is bad.
  for (auto [users, state] : {std::pair(33, "good"), {34, "normal"}, {66, "normal"}, {67, "bad"}, {99, "bad"}}) {
    row.Set(100, 1, users, {});
    EXPECT_EQ(row.GetStateText(),
              format("<color=#<<channel_state_color>>#{0}><<channel_state_text>>#{0}</color>", state));
  }
  row.Set(100, 1, 100, {});
  EXPECT_EQ(row.GetStateText(), "");
  EXPECT_TRUE(row.FilterPolicy());
}

TEST_F(FieldPopUps, ChannelCanBeChangedEveryThirtySeconds) {
  server.on<FieldChannelInfo>([](auto&) {
    auto reply = make<FieldChannelInfo::Result>();
    reply->channelUserCounts = {3, 60, 5};
    return reply;
  });
  server.on<ChangeFieldChannel>([](auto& request) {
    auto reply = make<ChangeFieldChannel::Result>();
    reply->channelNumber = request.newChannelNumber;
    return reply;
  });
  auto& channel = *menu().channelWidget;
  // Opens the list, taps a row and returns the channel that is shown afterwards, or -2 if the list
  // was never requested.
  auto choose = [&](int row) {
    tap(channel.channelOpen->node());
    if (!sent<FieldChannelInfo>()) return -2;
    // The reply arrives in real time while the game advances only by run(), so the loop needs both
    // the step and the sleep. It gives up after 500 tries.
    for (int i = 0; i < 500 && !channel.IsOpened(); ++i)
      run(0.01f), std::this_thread::sleep_for(std::chrono::milliseconds(1));
    run(0.1f);
    tap(*channel.smartGrid->Objs()[row]);
    // A toast means that the choice was refused on the spot. Waiting for a request would then only
    // use up all the tries of sent().
    auto change = toast().empty() ? sent<ChangeFieldChannel>() : nullptr;
    for (int i = 0; i < 500 && change && channel.IsOpened(); ++i)
      run(0.01f), std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // A refused choice leaves the list open, and the next call has to start with a closed one.
    channel.OnCloseChannelChange();
    return channel.ChannelNumber();
  };
  menu().setChannelNumber(2);
  EXPECT_EQ(channel.channelNumber->text(), "CH.3");
  EXPECT_EQ(choose(1), 2);  // the channel is full
  EXPECT_EQ(choose(0), 0);
  EXPECT_EQ(choose(2), 0);  // during the cooldown
  TimeUtil::TestTickProvider clock;
  // Moves the test clock past the cooldown without waiting, so the choice that was just refused is
  // now accepted.
  clock.AddTestTick(300'000'000);
  EXPECT_EQ(choose(2), 2);
  menu().setChannelNumber(-1);
  EXPECT_FALSE(channel.channelNumber->node().active());
}

}  // namespace
}  // namespace Kelvo
