#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/MainUI.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace Kelvo {
namespace {

struct Journey : PlayTest {
  static DieHelpPopUp& help() { return *MainUI::instance->popups.dieHelp; }
  // On the server's side, where its own thread does it.
  void kill() {
    auto kill = [this, id = Session::teamId(), field = WorldProxy::getFieldId(), done = false]() mutable {
      if (std::exchange(done, true)) return;
      DamageInfo blow(AttributeType::System, 99999, false, false);
      server->field(field).hero(id)->takeDamage(nullptr, blow, {.byServer = true});
    };
    server->loop.every(0.01, kill);
  }
};

TEST_F(Journey, DiesGetsUpAndTravels) {
  enter();
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  EXPECT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
  kill();
  EXPECT_TRUE(wait([] { return help().isActive(); })) << lastLines(80);
  EXPECT_TRUE(wait([] { return !help().isActive() && !hero()->IsDead(); }, 15)) << lastLines(80);
  kill();
  EXPECT_TRUE(wait([] { return help().isActive(); })) << lastLines(80);
  auto fallen = hero()->getPos();
  if (findAll<EventSystem>().empty()) create("events").add<EventSystem>();
  Session::getTeamInfo()->cash->cash_free = 100;
  press("btnImmediateRevive");
  press("Btn_Yes");
  EXPECT_TRUE(wait([] { return !help().isActive() && !hero()->IsDead(); })) << lastLines(80);
  EXPECT_LT(Vector3::Distance(hero()->getPos(), fallen), 3);
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("camp", false, {}, {}));
  EXPECT_TRUE(wait([] { return isIn("camp"); }, 20)) << lastLines(80);
}

TEST_F(Journey, WalksThroughTheGateThatIsTapped) {
  enter();
  WorldProxy::instance->findNpc("camp_forest")->onClick();
  EXPECT_TRUE(wait([] { return isIn("forest"); }, 30)) << lastLines(80);
}

}  // namespace
}  // namespace Kelvo
