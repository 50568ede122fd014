/*
 * Plays the warp offer through against a scripted server on the same machine. A walk within the
 * town shows the popup without a warp, a walk to the lake offers one at the table's cost, and the
 * request is sent only when the team has enough points.
 */
#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/TownTest.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace Kelvo {
namespace {

TEST_F(TownTest, PlayerMayWarpForPointsOnTheWayToAnotherField) {
  ScriptedServer server;
  GameClient::Instance()->Connect(false, "127.0.0.1:" + std::to_string(server.port));
  open();
  auto& offer = *MainUI::instance->alertAutoMove;
  auto& warp = offer.Btn_warpToField->node();
  auto walkTo = [&](const char* fieldId) {
    controller->moveTo(fieldId, {10, 0, 10}, 1, false, {});
    // Longer than the popup's showDelay of one second, so the root has had time to appear.
    run(1.5f);
    return offer.root->active();
  };
  EXPECT_TRUE(walkTo("town"));
  EXPECT_FALSE(warp.active()) << "the hero is already there";
  EXPECT_TRUE(walkTo("lake"));
  int cost = fields->getWarpCost(*fields->Get("town"), *fields->Get("lake"));
  EXPECT_EQ(offer.tmp_warpToFieldCost->text(), std::to_string(cost));

  team->team->warppoint = cost - 1;
  tap(warp);
  EXPECT_TRUE(MessageWindow::isMessageWindowActive()) << "the player must be told that points are missing";
  MessageWindow::CloseWnd();
  run(0.1f);
  team->team->warppoint = cost;
  tap(warp);
  std::vector<Ref<WarpToField>> sent;
  // The request travels over a real connection, so frames alternate with short real sleeps until
  // it arrives, for at most 2000 rounds.
  for (int i = 0; i < 2000 && sent.empty(); ++i) {
    engine.step(fingerFrame);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    sent = server.take<WarpToField>();
  }
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0]->fieldId, "lake");
  EXPECT_TRUE(sent[0]->useWarpPoint);

  controller->Behave(nullptr);
  run(0.1f);
  EXPECT_FALSE(offer.root->active());
}

}  // namespace
}  // namespace Kelvo
