/*
 * Presses the button over a fishing point and waits for the command this sends, checking that it
 * names that NPC and that the hero has walked up to it.
 */
#include "Kelvo/battle/hud/NpcHud.h"

#include "engine/ui/Control.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/world/TownTest.h"
#include "KelvoBattleLib/battle/Cmd.h"

namespace Kelvo {
namespace {

TEST_F(TownTest, OperateButtonAboveAnNpcMovesTheHeroThereToUseIt) {
  place(NpcType::FishingPoint, "pond", {15, 0, 0});
  open();
  npc("pond").hud()->operateBtn()->operateBtn->onClick.raise();
  Ref<OperateCmd> use;
  runUntil([&] {
    // Other commands may come through the handler first, so only an OperateCmd ends the wait.
    for (auto& request : handler->take<NetMsg_CmdReq>())
      if (auto cmd = CmdSerializer::deserialize(int(CmdTypes(request->type)), request->buf).as<OperateCmd>()) use = cmd;
    return bool(use);
  });
  ASSERT_TRUE(use);
  EXPECT_EQ(use->targetId, npc("pond").getUid());
  EXPECT_LT(distTo({15, 0, 0}), 5);
}

}  // namespace
}  // namespace Kelvo
