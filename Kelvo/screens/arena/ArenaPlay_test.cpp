/*
 * Plays two arena modes end to end, from the lobby's button through the battle to the result
 * window and back to the camp. The duel test drives a second client by hand, and its messages have
 * to follow the stages of the first player's screen: it enqueues once the search is shown, enters
 * the battle once the arena is loaded, and leaves after that. The showdown test has no second
 * client and relies on a repeating task in the server's loop to defeat the other players.
 */
#include "engine/ui/Label.h"
#include "host/fields/Contest.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/arena/ArenaWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleResultWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleWindow.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"

namespace Kelvo {
namespace {

struct ArenaPlay : PlayTest {
  // Kills all other players as soon as they are in the battle.
  void beatAll() {
    // The task looks the field up again on each run, so it can be started before the battle exists
    // and does nothing outside a Contest. The team's id is captured once, here in the test, and
    // not read from Session inside the server's loop.
    server->loop.every(0.2, [this, id = Session::teamId()] {
      auto* field = server->fieldOf(id);
      if (!field || !field->dungeon() || !dynamic_cast<host::Contest*>(field->dungeon())) return;
      for (auto other : field->players()) {
        auto* unit = field->hero(other);
        DamageInfo blow(AttributeType::System, 1e7f, false, false);
        // The player's own hero is spared, and a player whose hero doesn't exist yet is left for a
        // later run.
        if (other != id && unit && !unit->IsDead()) unit->takeDamage(field->hero(id), blow, {.byServer = true});
      }
    });
  }
};

TEST_F(ArenaPlay, DuelUpdatesRatingsAndHistory) {
  enter();
  TestPlayer bea(*server, "Bea");
  BattleMenu::Open("ArenaWindow");
  press("ArenaWindow/Btn_Fight");
  ASSERT_TRUE(wait([] { return bool(seen("searching")); }));
  bea.client->ask(ArenaQueue_Enqueue());
  ASSERT_TRUE(wait([] { return isIn("arena"); })) << lastLines(80);
  EXPECT_TRUE(seen("ArenaVSWindow"));
  bea.client->ask(EnterBattleState());
  ASSERT_TRUE(rush([] { return !seen("ArenaVSWindow"); })) << lastLines(80);
  bea.send(WarpToField());  // leaving a duel loses it
  // The duel moves both ratings by the same amount: the loser's 984 and the winner's 1016 below
  // add up to 2000.
  EXPECT_EQ(bea.client->next<Arena_EndBattle::Result>()->loserArenaTeam->rating, 984);
  bea.client->next<WarpToField::Result>();
  ASSERT_TRUE(rush([] { return bool(seen("ArenaResultWindow")); })) << lastLines(80);
  EXPECT_EQ(Session::getTeamInfo()->arena->rating, 1016);
  EXPECT_EQ(Session::getTeamInfo()->getPoint(RewardType::ArenaPoint), 20) << "the arena's shop takes these points";

  press("ArenaResultWindow/Btn_Return");
  ASSERT_TRUE(wait([] { return isIn("camp") && seen("ArenaWindow"); })) << lastLines(80);
  press("ArenaWindow/Btn_Duels");
  EXPECT_TRUE(wait([] { return seen("duels/won") && !seen("duels/lost"); })) << lastLines(80);
  press("duels/Btn_Fold");
  press("ArenaWindow/Btn_Rank");
  EXPECT_TRUE(wait([] { return bool(seen("ranks/Item_01")); })) << "both players have a rank now" << lastLines(80);
  auto fought = bea.client->ask(ArenaInfo_History())->histories;
  // An assertion and not an expectation, because the next line reads the first element. That entry
  // is the same duel from the loser's side, with the rating that Arena_EndBattle reported.
  ASSERT_EQ(fought.size(), 1);
  EXPECT_EQ(std::tuple(fought[0]->win, fought[0]->opponentName, fought[0]->scoreAfter), std::tuple(false, "Ann", 984));
}

TEST_F(ArenaPlay, WinnerOfAShowdownReachesANewTier) {
  server->loop.post([] { host::Contest::timeout = 2; });
  enter();
  BattleMenu::Open("ShowDownSingleWindow");
  press("ShowDownSingleWindow/Btn_Fight");
  ASSERT_TRUE(wait([] { return isIn("showdownsingle"); })) << lastLines(80);
  EXPECT_TRUE(seen("ShowDownSingleVSWindow"));
  beatAll();
  ASSERT_TRUE(rush([] { return bool(seen("ShowDownSingleResultWindow")); })) << lastLines(80);
  auto result = WindowManager::get<ShowDownSingleResultWindow>(false);
  EXPECT_EQ(result->rating->text(), "Season points: 1,000");
  EXPECT_EQ(result->tierName_after->text(), "Silver");
  press("ShowDownSingleResultWindow/Btn_Return");
  ASSERT_TRUE(wait([] { return isIn("camp") && seen("ShowDownSingleWindow"); })) << lastLines(80);
  auto lobby = WindowManager::get<ShowDownSingleWindow>(false);
  // The lobby may appear before its tier is up to date, so the text is waited for.
  EXPECT_TRUE(wait([&] { return lobby->stateWidget->tmp_tier->text() == "Silver"; }));
}

}  // namespace
}  // namespace Kelvo
