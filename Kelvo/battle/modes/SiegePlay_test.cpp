#include "engine/view/Screenshot.h"
#include "engine/view/Window.h"
#include "host/fields/Field.h"
#include "Kelvo/battle/widgets/CastleBattleUI.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

// The player's guild, Harbour, fights the Millers for a castle.
struct SiegePlay : PlayTest {
  void run(const std::function<void()>& action) {
    std::promise<void> done;
    server->loop.post([&] {
      action();
      done.set_value();
    });
    done.get_future().wait();
  }
  void skipTo(CastleInfo::Phase phase) {
    run([&] {
      while (server->guildBattles.siege().phase != phase) server->guildBattles.nextCastlePhase();
    });
  }
  void goToTheSiege() {
    enter();
    uint64_t harbour = 0;
    run([&] { harbour = server->guilds.find(Text("Harbour"))->id(); });
    GuildBasicWidget::Join(harbour, [] {});
    ASSERT_TRUE(wait([] { return bool(Session::instance->guildJoinState()); })) << lastLines();
    skipTo(CastleInfo::Phase::Battle);
    WindowManager::open<GuildWindow>();
    for (auto* button : {"Tab_Castles", "castles/Item_01", "Btn_ToTheSiege"}) press(button);
    ASSERT_TRUE(wait([this] { return isIn(castle); })) << lastLines(80);
  }
  void look(const char* name) {
    saveScreenshot(format("build/look/siege-{0}.png", name), 1280, 720);
    saveScreenshot(format("build/look/siege-{0}-portrait.png", name), 720, 1280);
  }
  const char* const castle = "forestkeep";
};

TEST_F(SiegePlay, Look) {
  Window window(engine, {.headless = true});
  goToTheSiege();
  wait([] { return !seen("LoadingCanvas"); });
  wait([] { return false; }, 3);
  look("waiting");
  rushes = true;
  wait([] { return false; }, 21);
  look("started");
  auto tower = WorldProxy::instance->findNpc("tower_0");
  tower->onClick();
  wait([] { return false; }, 12);
  look("building");
  wait([] { return false; }, 20);
  look("built");
  wait([] { return false; }, 60);
  look("fight");
  skipTo(CastleInfo::Phase::Result);
  wait([] { return false; }, 3);
  look("end");
  wait([] { return isIn("camp"); }, 20);
  wait([] { return false; }, 3);
  look("home");
  puts(lastLines(60).c_str());
}

}  // namespace
}  // namespace Kelvo
