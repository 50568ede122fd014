/*
 * Plays a siege from joining the guild to the new owner of the castle, with a real client and a
 * test server. Phases don't run their normal length: the tests move the server on with skipTo and
 * wait until the client shows the change. State of the server is read and changed inside its loop,
 * while the helpers for sides, towers and scores look at the client's own simulation. So a passed
 * wait also proves that the news has reached the client.
 */
#include "engine/ui/Label.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/modes/TeamBattlePlay.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace Kelvo {
namespace {

// The player's guild, Harbour, fights the Millers for a castle.
struct SiegePlay : TeamBattlePlay {
  void skipTo(CastleInfo::Phase phase) {
    // Steps through the phases one by one instead of setting the last, so the server does the work
    // of each. Nothing happens if the phase has been reached already.
    server->loop.call([&] {
      while (server->guildBattles.siege().phase != phase) server->guildBattles.nextCastlePhase();
    });
  }
  void goToTheSiege() {
    enter();
    uint64_t harbour = 0;
    server->loop.call([&] { harbour = server->guilds.find(Text("Harbour"))->id(); });
    // The callback is empty because the wait below watches the session, which shows when the guild
    // has arrived at the client.
    GuildBasicWidget::Join(harbour, [] {});
    ASSERT_TRUE(wait([] { return bool(Session::guildJoinState()); })) << lastLines();
    skipTo(CastleInfo::Phase::Battle);
    WindowManager::open<GuildWindow>();
    for (auto* button : {"Tab_Castles", "castles/Item_01", "Btn_ToTheSiege"}) press(button);
    ASSERT_TRUE(wait([] { return isIn(castle) && !seen("LoadingCanvas"); })) << lastLines(80);
  }
  static Ref<CastleBattleParam> param() { return WorldProxy::instance->simul()->param().as<CastleBattleParam>(); }
  // The position of a guild in the list is also its team flag, which towersOf relies on.
  static int sideOf(const char* guild) {
    return param()->guilds.indexIf([&](auto& one) { return one->name == guild; });
  }
  static int towersOf(const char* guild) {
    auto side = sideOf(guild);
    return param()->towerStates.count([&](auto& tower) {
      return tower->state == CastleBattleTowerState::State::Captured && tower->teamFlag == side;
    });
  }
  // A tie isn't a lead: with 5 points each, neither guild leads.
  static bool leads(const char* guild) {
    auto scores = param()->GetScoreCounts();
    int own = scores[param()->guilds[sideOf(guild)]->id];
    return !param()->guilds.any([&](auto& one) { return one->name != guild && scores[one->id] >= own; });
  }
  static constexpr const char* castle = "forestkeep";
};

TEST_F(SiegePlay, TowersAndKillsConquerTheCastle) {
  goToTheSiege();
  rushes = true;
  ASSERT_TRUE(wait([] { return bool(seen("siege")); })) << lastLines();
  EXPECT_TRUE(hasEnemyOnMinimap());
  auto& field = dynamic_cast<const CastleBattleData&>(*hero()->world().fieldData());
  killEnemies();
  // The hero has to stand near the tower before its button can be pressed.
  walkTo(field.towers().first()->pos, 2);
  press("[NpcHud][North tower]/operateBtn");
  EXPECT_TRUE(wait([] { return towersOf("Harbour") > 0; })) << lastLines();
  // The lead must be there before the phase is skipped, as the result is decided from then on.
  EXPECT_TRUE(wait([] { return leads("Harbour"); })) << lastLines();
  skipTo(CastleInfo::Phase::Result);
  EXPECT_TRUE(wait([] { return isIn("camp") && seen("GuildWindow"); })) << lastLines();
  press("Tab_Castles");
  EXPECT_TRUE(wait([] { return DataStore::instance->getMyGuild()->isCastleOwner(); }));
}

// Another player builds towers for the Millers.
TEST_F(SiegePlay, GuildWithoutTowersLosesTheCastle) {
  goToTheSiege();
  TestPlayer bea(*server, "Bea");
  server->loop.call(
      [&] { server->guilds.add(*server->guilds.find(Text("Millers")), bea.id, GuildSchema::MemberType::Member); });
  CastleBattle_Enter come;
  come.castleId = castle;
  bea.client->ask(come);
  // Sent after the request for the castle, since Bea has no client scene that would do it for her.
  bea.client->ask(EnterBattleState());
  ASSERT_TRUE(wait([&] { return bool(WorldProxy::instance->findPlayerByTeamId(bea.id)); })) << lastLines();
  auto nameOf = [](uint64_t id) { return WorldProxy::instance->findPlayerByTeamId(id)->hud()->tmp_name->text(); };
  EXPECT_EQ(nameOf(bea.id), "<color=#FFCC00>Bea</color>") << "the colour of her side";
  rushes = true;
  ASSERT_TRUE(wait([] { return bool(seen("siege")); })) << lastLines();

  // Bea has no screen to press on, so her command is built by hand. The tower's uid is known only
  // on the server; it is filled in there before the command is serialized.
  OperateCmd work;
  work.monsterUid = bea.id;
  work.operateType = int(OperateType::BuildTower);
  server->loop.call([&] {
    auto& field = *server->fieldOf(bea.id);
    auto tower = static_cast<const CastleBattleData&>(field.data()).towers().last();
    // Puts her at the tower, so that she needn't walk there.
    field.hero(bea.id)->setPos(tower->pos);
    work.targetId = tower->uid();
  });
  NetMsg_CmdReq request;
  request.type = work.type();
  request.buf = CmdSerializer::serialize(work);
  bea.client->ask(request);
  EXPECT_TRUE(wait([] { return towersOf("Millers") > 0; })) << lastLines();
  // The id is read here, outside the server's loop, because it belongs to the client's session.
  server->loop.call([this, id = Session::teamId()] {
    auto& field = *server->fieldOf(id);
    field.kill(*field.hero(id), *field.hero(id));
  });
  auto isAsked = [] { return MainUI::popups.die && MainUI::popups.die->node().activeInScene(); };
  EXPECT_TRUE(wait(isAsked)) << lastLines();
  skipTo(CastleInfo::Phase::Result);
  // Ends at whichever comes first, the departure or the revival. The check after it then tells
  // them apart: the hero must be alive, with the pop-up closed, while still in the castle.
  EXPECT_TRUE(wait([&] { return !isIn(castle) || (!hero()->IsDead() && !isAsked()); })) << lastLines();
  EXPECT_TRUE(isIn(castle)) << "must be revived before the return";
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << lastLines();
  server->loop.call([this] { EXPECT_EQ(server->guilds.find(Text("Millers"))->castle, castle); });
}

}  // namespace
}  // namespace Kelvo
