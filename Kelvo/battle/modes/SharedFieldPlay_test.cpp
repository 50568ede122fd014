/*
 * Plays whole visits to shared fields against a test server, by pressing the buttons that a player
 * would press. Each test signs in, enters from the window of the field, and changes the battle on
 * the server through inField where play would take too long. The waits then check that the client
 * follows, up to the return to the camp.
 */
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {
namespace {

// Fields that players of all guilds or servers share, from their window to the result and back.
struct SharedField : PlayTest {
  void enterFrom(const char* window, const char* button, const char* field) {
    rushes = true;
    BattleMenu::Open(window);
    press(format("{0}/{1}", window, button));
    ASSERT_TRUE(wait([=] { return isIn(field) && !seen("LoadingCanvas"); })) << lastLines(80);
  }
};

// The player loses the connection, and later dies, but can go on.
TEST_F(SharedField, GuildMembersCaptureTowers) {
  enter();
  // The hero must belong to a guild before the window of the guild's field is opened.
  inField([this](auto&, auto& hero) {
    server->guilds.add(*server->guilds.find(Text("Harbour")), hero.getUid(), GuildSchema::MemberType::Member);
  });
  enterFrom("GuildBattleFieldWindow", "Btn_Start", "towerfield");
  auto skylight = [] { return Session::getTeamInfo()->getPoint(RewardType::SkyLight); };
  // The first capture happens before the connection is lost and the second after it, which shows
  // that the hero can still act after signing in again.
  for (bool isFirst : {true, false}) {
    auto before = skylight();
    // A press is refused if the battle hasn't begun on the server yet, so try again.
    for (int tries = 0; tries < 3 && skylight() == before; ++tries) {
      press("operateBtn");
      wait([&, isLate = after(10)] { return skylight() > before || isLate(); });
    }
    EXPECT_EQ(skylight(), before + 5) << lastLines(80);
    if (!isFirst) break;
    rushes = false;  // signing in needs real time
    LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
    // The window must be seen first. The next wait alone would succeed at once, before the client
    // has noticed the loss.
    ASSERT_TRUE(wait([] { return bool(find<ReconnectWindow>()); }));
    ASSERT_TRUE(wait([] { return !find<ReconnectWindow>() && isIn("towerfield") && !seen("LoadingCanvas"); }));
    rushes = true;
  }
  inField([](auto& field, auto& hero) { field.kill(hero, hero); });
  EXPECT_TRUE(wait([] { return hero()->IsDead(); }));
  EXPECT_TRUE(wait([] { return !hero()->IsDead(); })) << lastLines(80);
  ASSERT_TRUE(wait([] { return bool(seen("GuildBattleFieldResultWindow")); })) << lastLines(80);
  press("Btn_Return");
  EXPECT_TRUE(wait([] { return isIn("camp") && seen("GuildBattleFieldWindow"); })) << lastLines(80);
}

TEST_F(SharedField, DeadHeroReturnsFromTheBorderFieldWhenItsTimeIsUp) {
  enter();
  enterFrom("GlobalFieldWindow", "Btn_Enter", "borderland");
  press("autoBattle");
  EXPECT_TRUE(wait([] { return bool(seen("ranking")); })) << lastLines(80);
  inField([](auto& field, auto& hero) { field.kill(hero, *field.simulation().world().findBoss()); });
  auto popUp = MainUI::popups.dungeonDie;
  EXPECT_TRUE(wait([&] { return popUp->isActive(); })) << lastLines(80);
  inField([](auto& field, auto&) {
    // Moves the end of the field's time to now, while the hero is still dead and the pop-up is
    // open.
    field.param().template as<GlobalFieldBattleParam>()->limitTimeUtc = TimeUtil::Now().utc();
  });
  ASSERT_TRUE(wait([] { return isIn("camp") && !seen("LoadingCanvas"); })) << lastLines(80);
  EXPECT_FALSE(hero()->IsDead() || popUp->isActive());
}

}  // namespace
}  // namespace Kelvo
