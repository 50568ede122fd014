/*
 * Plays two-player dungeons from the waiting room to the battle, with the player acting through
 * the real windows and Bea through bare messages. Both tests first bring the player to a room that
 * he leads alone, once by inheriting it and once by using a ticket. Then goTogether, which relies
 * on that state, fills the room and starts the dungeon. What follows differs: one test fights for
 * the reward, the other drops the connection and comes back.
 */
#include "engine/ui/Label.h"
#include "host/fields/Field.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct RoomPlay : PlayTest {
  static Live<DungeonWaitingRoom> room() { return WindowManager::get<DungeonWaitingRoom>(false); }
  // The room is checked for null first, because a wait may poll this before the window exists.
  static bool hasMembers(const char* count) { return room() && room()->isActive() && room()->userNum->text() == count; }

  // The player invites Bea to his room, and both enter the dungeon.
  void goTogether(TestPlayer& bea, const Text& field) {
    room()->onInvite(bea.id);
    auto call = bea.client->next<DungeonRoomInvite::Notify>();
    EXPECT_EQ(call->dungeonId, field);
    // Bea answers with the ids she was sent, so this also proves that the invitation leads to the
    // right room.
    DungeonQueue_Enqueue come;
    come.dungeonId = call->dungeonId;
    come.roomId = call->roomId;
    EXPECT_EQ(bea.client->ask(come)->result, DungeonQueue_Enqueue::ResultCode::Success);
    ASSERT_TRUE(wait([] { return hasMembers("2"); })) << lastLines();

    press("DungeonWaitingRoom/Btn_Start");
    EXPECT_NE(bea.client->next<DungeonRoomStart::WillBeStartedNotify>()->battleId, 0);
    // The player's room window sends this by itself when the notice arrives, but Bea has no
    // window.
    bea.send(DungeonRoomReady());
    ASSERT_TRUE(wait([&] { return isIn(field.str().c_str()); })) << lastLines(80);
    EXPECT_EQ(bea.client->next<BattleStateNotifyToClient::Result>()->fieldId, field);
    bea.client->ask(EnterBattleState());
    EXPECT_TRUE(wait([&] { return WorldProxy::instance && WorldProxy::instance->findPlayerByTeamId(bea.id); }));
    // The room is closed by now, yet its two members must live on as a dungeon party.
    EXPECT_FALSE(DungeonWaitingRoom::Active);
    EXPECT_TRUE(wait([] { return PartyManager::instance->GetMembers(PartyType::Dungeon).size() == 2; }));
  }
};

// The player joins Bea's room, becomes its leader, and invites her back. Then both win the dungeon.
TEST_F(RoomPlay, PlayersMeetInARoomAndWinTheDungeon) {
  enter();
  TestPlayer bea(*server, "Bea");
  onBothSides([](TeamInfo& team) { team.team->level = 30; });
  server->loop.call([&] { server->findTeam(bea.id)->team->team->level = 30; });
  // The dungeon on offer changes with the day of the week, so its id can't be a constant.
  auto today = Data::table<FieldTable>()->GetBossDungeonOfDayOfWeek(TimeUtil::getSecsOfDay().second);

  DungeonRoomCreate wish;
  wish.dungeonId = today->id;
  wish.difficulty = 1;
  auto made = bea.client->ask(wish);
  ASSERT_EQ(made->result, DungeonQueue_Enqueue::ResultCode::Success);
  BattleMenu::Open("BossDungeonWindow");
  press("BossDungeonWindow/Item_01");
  press("BossDungeonWindow/Btn_FindPlayers");
  // A count of 2 shows that he joined Bea's room; a new room of his own would read 1.
  ASSERT_TRUE(wait([] { return hasMembers("2"); })) << lastLines();
  EXPECT_FALSE(room()->isMaster());

  bea.client->ask(DungeonQueue_Dequeue());
  ASSERT_TRUE(wait([] { return hasMembers("1") && room()->isMaster(); })) << lastLines();
  goTogether(bea, today->id);

  auto gold = [] { return Session::getTeamInfo()->getPoint(RewardType::Gold); };
  auto before = gold();
  // The id is captured here because the lambda runs on the server's loop. Field, hero or enemy may
  // be missing at that moment; then nothing happens and the next poll tries again.
  auto killNext = [this, id = Session::teamId()] {
    auto* field = server->fieldOf(id);
    auto* unit = field ? field->hero(id) : nullptr;
    auto* enemy = unit ? field->simulation().world().monsterList->getNearestEnemy(*unit, 100, {}) : nullptr;
    if (enemy) field->kill(*enemy, *unit);
  };
  rushes = true;
  // The condition also drives the fight: each poll posts one more kill until the gold changes.
  auto isRewarded = [&] {
    server->loop.post(killNext);
    return gold() != before;
  };
  EXPECT_TRUE(wait(isRewarded)) << lastLines();
  EXPECT_EQ(gold() - before, 300) << "the reward depends on the difficulty";
}

TEST_F(RoomPlay, TicketOpensARoomForTwo) {
  enter();
  TestPlayer bea(*server, "Bea");
  constexpr auto ticket = ItemType::Ticket_Chaos1;
  onBothSides([](TeamInfo& team) { team.inventory->addMaterial(ticket, 2); });
  press("tabInventory");
  CharacterWindow::instance()->showMaterialDetail(Session::getTeamInfo()->inventory->findMaterial(ticket));
  press("Btn_Use");
  ASSERT_TRUE(wait([] { return hasMembers("1") && room()->isMaster(); })) << lastLines();
  goTogether(bea, "chaoscave");
  onBothSides([](TeamInfo& team) { EXPECT_EQ(team.inventory->countMaterial(ticket), 1); });

  // The old world is remembered because isIn alone could still be true before the disconnection
  // takes effect.
  auto world = WorldProxy::instance;
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  ASSERT_TRUE(wait([&] { return isIn("chaoscave") && WorldProxy::instance != world; })) << lastLines(80);
  EXPECT_EQ(Session::getTeamInfo()->inventory->countMaterial(ticket), 1) << "reconnecting must not cost another ticket";
}

}  // namespace
}  // namespace Kelvo
