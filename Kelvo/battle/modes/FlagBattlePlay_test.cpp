/*
 * Plays whole flag battles through the real client windows against a server object that the tests
 * can reach directly. The fixture gives the player a guild and a level on the server, waits until
 * the client knows of them, and presses its way to a started room. From there the tests mix
 * actions of the client with changes made inside server->loop.call, and wait until the client
 * shows the effect. One test wins by carrying the flag home; the other loses in extra time to a
 * second player, across a lost connection.
 */
#include "engine/view/Renderer.h"
#include "host/fields/FlagBattle.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/modes/TeamBattlePlay.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/ModeObjectHuds.h"
#include "Kelvo/battle/proxies/ModeObjectModels.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

using Rank = GuildSchema::MemberType;

// The player's guild, Harbour, fights for the flag.
struct FlagBattlePlay : TeamBattlePlay {
  // The search time is shared by all rooms, so the destructor sets it to 10 again. That also
  // undoes the 60 which one test sets in its body.
  FlagBattlePlay() { host::Rooms::searchTime = 1; }
  ~FlagBattlePlay() override { host::Rooms::searchTime = 10; }

  // Changes only the server's records. The client learns of the level and the guild later, so
  // callers that depend on them have to wait, as openRoom does.
  void join(uint64_t teamId, const char* guild) {
    server->loop.call([&] {
      server->findTeam(teamId)->team->team->level = 20;
      server->guilds.add(*server->guilds.find(Text(guild)), teamId, Rank::Member);
    });
  }
  void openRoom() {
    enter();
    join(Session::teamId(), "Harbour");
    ASSERT_TRUE(wait([] { return Session::guildJoinState() && hero()->Level() == 20; })) << lastLines();
    WindowManager::open<GuildWindow>();
    // The order is the path through the windows: each press leads to the place where the next
    // button is found.
    for (auto* button : {"Tab_Season", "Btn_Fight", "GuildPvPWindow/Btn_OpenARoom", "DungeonWaitingRoom/Btn_Start"})
      press(button);
  }

  static GuildPvPBattleParam& param() { return *WorldProxy::instance->simul()->param().as<GuildPvPBattleParam>(); }
  static const GuildPvPData& places() { return *Data::table<FieldTable>()->guildPvPs.first(); }
  bool waitForStart() {
    // Stays on after the wait, so a test that needs real time later has to switch it off itself.
    rushes = true;
    return wait([] { return bool(seen("notices/start")); });
  }
  void end() {
    // The id is captured by value when the lambda is made, so Session is read by the test and not
    // inside the server's loop. The cast requires that the player is in a flag battle.
    server->loop.call(
        [&, id = Session::teamId()] { static_cast<host::FlagBattle&>(*server->fieldOf(id)->dungeon()).endNow(); });
  }
};

TEST_F(FlagBattlePlay, CarryingTheFlagHomeWins) {
  openRoom();
  ASSERT_TRUE(wait([] { return isIn("bannerfield"); })) << lastLines(80);
  killEnemies();
  ASSERT_TRUE(waitForStart());
  EXPECT_TRUE(hasEnemyOnMinimap());
  for (auto& goal : findAll<GoalAreaModel>()) {
    // The side follows from the place: a goal at a negative x belongs to Red, any other to Blue.
    int side = goal->node().worldPos().x < 0 ? MonsterTeamFlagType::Red : MonsterTeamFlagType::Blue;
    auto colour = goal->node().child(0).get<MeshRenderer>()->ownMaterial()->get<Colour>(Material::mainColour);
    EXPECT_EQ(colour.g, MonsterTeamFlagType::getColor(side).g) << "the colour of its side";
  }
  walkTo(places().flagSpawnPoints().first()->pos, 4);
  tap(find<FlagHud>()->operateBtn()->operateBtn->node());
  // The walk home begins only when the client's hero holds the flag, so that the score below comes
  // from carrying it.
  ASSERT_TRUE(wait([] { return hero()->checkState(MonsterStateType::FlagHolder); })) << lastLines();
  // Goal areas are indexed by side. The first one belongs to side 0, whose score is redScore.
  walkTo(places().flagGoalAreas().first()->pos, 1);
  EXPECT_TRUE(wait([] { return param().redScore == 1; })) << lastLines();
  end();
  EXPECT_TRUE(wait([] { return seen("win") && !seen("lose") && !seen("draw"); })) << lastLines();
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << lastLines();
}

// The other player scores in extra time, while the hero is dead.
TEST_F(FlagBattlePlay, AnotherPlayersGuildWinsInExtraTime) {
  // Replaces the fixture's 1, because Bea still has to join her guild and create her room after
  // the hero's room has been opened.
  host::Rooms::searchTime = 60;
  openRoom();
  TestPlayer bea(*server, "Bea");
  join(bea.id, "Millers");
  DungeonRoomCreate room;
  room.dungeonId = "bannerfield";
  bea.client->ask(room);
  bea.send(DungeonRoomStart());
  bea.client->next<DungeonRoomStart::WillBeStartedNotify>();
  bea.send(DungeonRoomReady());
  ASSERT_TRUE(wait([] { return isIn("bannerfield"); })) << lastLines(80);
  // Skips the battle states of other fields, and asks to enter only after the one for bannerfield
  // has arrived.
  while (bea.client->next<BattleStateNotifyToClient::Result>()->fieldId != "bannerfield") {
  }
  bea.client->ask(EnterBattleState());
  ASSERT_TRUE(wait([&] { return bool(WorldProxy::instance->findPlayerByTeamId(bea.id)); })) << lastLines();
  ASSERT_TRUE(waitForStart());

  OperateCmd work;
  work.monsterUid = bea.id;
  work.operateType = int(OperateType::CaptureFlag);
  // Sets the scene on the server: Bea stands at the flag and the hero is dead. The call also fills
  // in work.targetId, so the command can only be serialized after it.
  server->loop.call([&] {
    auto& field = *server->fieldOf(bea.id);
    field.hero(bea.id)->setPos(places().flagSpawnPoints().first()->pos);
    for (auto& flag : field.simulation().world().all<Flag>()) work.targetId = flag->getUid();
    field.kill(*field.hero(Session::teamId()), *field.hero(bea.id));
  });
  NetMsg_CmdReq request;
  request.type = work.type();
  request.buf = CmdSerializer::serialize(work);
  bea.client->ask(request);
  // Looks up the world on each call instead of keeping it, since the same check is used again
  // after the reconnection has replaced the world.
  auto isCarried = [&] {
    auto combatant = WorldProxy::instance->findCombatant(bea.id);
    return combatant && combatant->monster()->checkState(MonsterStateType::FlagHolder);
  };
  EXPECT_TRUE(wait(isCarried)) << lastLines();

  // Ends the regular time. The client is informed when it returns.
  server->loop.call(
      [&] { server->fieldOf(bea.id)->param().as<GuildPvPBattleParam>()->limitTick = TimeUtil::GetCurrentTick(); });
  rushes = false;  // signing in needs real time
  // The hero is in bannerfield before the disconnection too, so isIn alone would be true at once.
  // Only a different world shows that the client has entered again.
  auto world = WorldProxy::instance;
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  ASSERT_TRUE(wait([&] { return isIn("bannerfield") && WorldProxy::instance != world; })) << lastLines(80);
  EXPECT_TRUE(param().started());
  EXPECT_TRUE(wait(isCarried)) << "a returning player must see who has the flag";
  rushes = true;
  // Neither side has scored when limitTick is moved to the present, so the battle goes on in extra
  // time instead of ending.
  EXPECT_TRUE(wait([] { return bool(seen("extended")); })) << lastLines();
  server->loop.call([&] {
    auto* unit = server->fieldOf(bea.id)->hero(bea.id);
    unit->setPos(places().flagGoalAreas()[unit->teamFlag]->pos);
  });
  EXPECT_TRUE(wait([] { return seen("lose") && !seen("win") && !seen("draw"); })) << lastLines();
  // Ends when the hero has either left or been revived. The next line then tells which of the two
  // came first.
  EXPECT_TRUE(wait([] { return !isIn("bannerfield") || !hero()->IsDead(); })) << lastLines();
  EXPECT_TRUE(isIn("bannerfield")) << "must be revived before the return";
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << lastLines();
}

}  // namespace
}  // namespace Kelvo
