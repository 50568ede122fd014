/*
 * Plays the tower and a world boss fight from the menu to the result window and back to the camp.
 * `press` and `wait` drive the client, while code that reads or changes the server's state runs in
 * `server->loop`. Each test starts the fight as a repeated task on that loop, waits for the result
 * window, and then compares the items on client and server with the counts taken before.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/tower/InfTowerWindow.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

constexpr auto jewelBox = ItemType(20111);

struct TowerPlay : PlayTest {
  // The hero kills all monsters while `goesOn` returns true. Afterwards he dies if `dies` is set.
  using Progress = std::function<bool(const TeamInfo&)>;
  void fight(Progress goesOn, bool dies = false) {
    // The task outlives this call, so it copies what it needs, and the team id is read here rather
    // than in the server loop. `over` is a shared pointer because the captures of this lambda are
    // const, yet the flag must persist from one run to the next.
    server->loop.every(0.2, [=, this, id = Session::teamId(), over = std::make_shared<bool>()] {
      auto* field = server->fieldOf(id);
      // Until the team is in a dungeon a run does nothing, so the fight may be started early.
      if (*over || !field || !field->dungeon()) return;
      DamageInfo blow(AttributeType::System, 99999, false, false);
      auto* hero = field->hero(id);
      *over = !goesOn(*field->team(id));
      // The hero is struck at most once, as `over` ends all later runs.
      if (*over && dies) hero->takeDamage(nullptr, blow, {.byServer = true});
      if (*over) return;
      // Units with a team id are spared, so the blows hit only those that belong to no team.
      for (auto& unit : field->simulation().world().all<Monster>())
        if (!unit->teamId() && !unit->IsDead()) unit->takeDamage(hero, blow, {.byServer = true});
    });
  }
  static int64_t count(ItemType type) { return Session::getTeamInfo()->inventory->countMaterial(type); }
  // The session's team id is captured before the switch to the server loop. The other captures can
  // be references because the call hands back the result before this method returns.
  int64_t countOnServer(ItemType type) {
    return server->loop.call(
        [&, id = Session::teamId()] { return server->findTeam(id)->team->inventory->countMaterial(type); });
  }
};

TEST_F(TowerPlay, KeepsClearedFloorsWhenTheHeroDies) {
  server->loop.call([] {  // the tower is closed at the end of a week
    // With less than 3600 seconds left in the week, the clock moves on by an hour, which leads
    // into the next week.
    if (TimeUtil::GetRemainUSec(TimeUtil::getNextGameWeekUSec()) < 3600)
      TimeUtil::GetTickProvider()->AddTestTick(ticksPerHour);
  });
  enter();
  auto stones = count(ItemType::StrengthenStone_Weapon_01);
  BattleMenu::Open("InfTowerWindow");
  press("InfTowerWindow/Btn_Start");
  ASSERT_TRUE(wait([] { return isIn("tower"); })) << lastLines(80);
  // The condition turns false once 3 floors are cleared. The hero then dies on his way through
  // floor 4, and the three floors and their three stones must still count.
  fight([](auto& team) { return team.infTower->GetCleared() < 3; }, true);
  ASSERT_TRUE(rush([] { return bool(seen("InfTowerDungeonResultWindow")); })) << lastLines(80);
  EXPECT_TRUE(hero()->IsDead()) << "no health for the next floor";
  EXPECT_EQ(count(ItemType::StrengthenStone_Weapon_01), stones + 3);
  EXPECT_EQ(countOnServer(ItemType::StrengthenStone_Weapon_01), stones + 3);

  press("Btn_Return");
  ASSERT_TRUE(wait([] { return isIn("camp") && seen("InfTowerWindow"); })) << lastLines(80);
  auto window = WindowManager::get<InfTowerWindow>(false);
  EXPECT_EQ(window->highScore_thisweek->text(), "Best this week: 3");
  EXPECT_EQ(window->title->text(), "You are on floor 4");
}

TEST_F(TowerPlay, TwoPlayersBeatABossAndRollForItsJewels) {
  enter();
  TestPlayer bea(*server, "Bea");
  auto stones = count(ItemType::StrengthenStone_Weapon_01), boxes = count(jewelBox);
  BattleMenu::Open("WorldBossWindow");
  press("WorldBossWindow/Btn_Enter");
  ASSERT_TRUE(wait([] { return isIn("thornwood"); })) << lastLines(80);
  WorldBoss_Enter wish;
  wish.dungeonId = "thornwood";
  EXPECT_EQ(bea.client->ask(wish)->resultCode, WorldBoss_Enter::ResultCode::Success);
  EXPECT_TRUE(wait([] { return bool(seen("bossTargetHud")); })) << "the client must show the boss";
  bea.client->ask(EnterBattleState());
  // The fight must not start before the other player is in this client's world, or the boss could
  // fall without her.
  ASSERT_TRUE(wait([&] { return WorldProxy::instance && WorldProxy::instance->findPlayerByTeamId(bea.id); }))
      << lastLines(80);

  // This condition never ends the fight, so the blows go on as long as the team is in a dungeon.
  fight([](auto&) { return true; });
  press("dice/Btn_Roll");
  DiceRollReq roll;
  roll.diceId = bea.client->next<DiceStartNotify>()->diceId;
  bea.send(roll);
  auto winner = bea.client->next<DiceResultNotify>()->teamId;
  // Either player may win the roll, so the checks below must hold for both results.
  EXPECT_TRUE(winner == bea.id || winner == Session::teamId());
  ASSERT_TRUE(rush([] { return bool(seen("WorldBossResultWindow")); })) << lastLines(80);
  EXPECT_TRUE(seen("WorldBossResultWindow/boss")->get<Image>()->sprite());
  for (auto type : {ItemType::StrengthenStone_Weapon_01, jewelBox}) EXPECT_EQ(count(type), countOnServer(type));
  EXPECT_EQ(count(ItemType::StrengthenStone_Weapon_01), stones + 3);
  // The comparison adds 1 if this player won the roll and 0 if the other did. The stones above
  // rise by 3 in both cases.
  EXPECT_EQ(count(jewelBox), boxes + (winner != bea.id));
  press("Btn_Return");
  EXPECT_TRUE(wait([] { return isIn("camp") && seen("WorldBossWindow"); })) << lastLines(80);
}

}  // namespace
}  // namespace Kelvo
