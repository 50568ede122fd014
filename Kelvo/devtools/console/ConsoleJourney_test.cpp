/*
 * Drives the console as a manager would, against a running client and server, and checks both
 * sides. Managers logs in, opens the console and offers pressAll, which walks the menu tree
 * through its groups and confirms the pads that rows open. One test expects the grants to arrive
 * equally in client and server, one expects a server without managers to refuse them, and one
 * types commands during a battle. Their answers arrive later, so the tests poll with wait before
 * they compare.
 */
#include <set>

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/devtools/console/ConsoleMenu.h"
#include "Kelvo/devtools/console/ItemCheatPad.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"

namespace Kelvo {
namespace {

struct Managers : PlayTest {
  // Marks the client's session as a manager's in both cases; areReal only decides what the server
  // thinks.
  explicit Managers(bool areReal = true) : PlayTest({.managers = areReal}) { Session::SetManager(true); }

  void begin() {
    enter();
    ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
    Console::Show(true);
    // Discards the lines logged while entering, so that a later take() returns those of the test
    // itself.
    log.take();
  }
  bool hasLogged(const Text& line) {
    return wait([&] { return find<Console>()->logs().contains(line); }, 10);
  }

  // Describes everything that a command may grant.
  static std::string stateOf(const TeamInfo& team) {
    // The text serves for comparison: equal strings mean equal levels, counts, points and quest
    // steps, and a failed check prints both.
    auto& row = *team.team;
    std::string state = format("level {0} {1}, mining {2}, pets {3}, mounts {4}, things {5} {6}, points", row.level,
                               row.exp, row.job_Mining, team.petList.size(), team.vehicleList.size(),
                               team.inventory->items.size(), team.inventory->stackables.size());
    for (auto& type : enumNames<RewardType>().entries()) state += format(" {0}", team.getPoint(RewardType(type.value)));
    for (auto& quest : team.quest->quests) state += format(", quest {0} {1}", quest->questId, quest->taskIdx);
    return state;
  }
  static std::string stateHere() { return stateOf(*Session::getTeamInfo()); }
  std::string stateThere() {
    // Runs on the server's loop, which owns the team read here. The id is captured before the
    // call, so it comes from the client's session.
    return server->loop.call([&, id = Session::teamId()] { return stateOf(*server->findTeam(id)->team); });
  }

  // Presses only the first rows of long lists.
  void pressAll(MenuGroup& group) {
    // A list of 20 rows is pressed completely, but one of 21 is cut to its first two.
    constexpr int maxRows = 20;
    // Needed before filtered(), because a group creates its rows in SetFilter and lists none until
    // then.
    group.SetFilter("");
    auto rows = group.filtered();
    if (rows.size() > maxRows) rows.resize(2);
    for (auto* row : rows) {
      if (row->name.view().starts_with("loaddata")) continue;  // the test has no such data
      if (row->group) {
        pressAll(*row->group);
        continue;
      }
      row->press();
      auto& console = *find<Console>();
      // Rows that need a number send nothing until the pad is confirmed, here with 3.
      if (console.numPad->node().active()) {
        console.numPad->SetValue(3);
        tap(console.numPad->Btn_Confirm->node());
      }
      if (console.itemCheatPad->node().active()) tap(console.itemCheatPad->Btn_Confirm->node());
    }
  }
};
// TEST_F constructs fixtures without arguments, so this variant needs a class of its own.
struct UnauthorizedManagers : Managers {
  UnauthorizedManagers() : Managers(false) {}
};

TEST_F(Managers, CanUseEveryRowOfTheMenu) {
  begin();
  auto before = stateHere();
  pressAll(*find<ConsoleMenu>()->current());
  // Sent last, so its answer shows that the rows' commands had their turn. It must also be the
  // sole unknown word, which proves that the menu's commands exist.
  Console::ExecCommand("server nosuchword");
  EXPECT_TRUE(hasLogged("unknown: nosuchword"));
  EXPECT_EQ(find<Console>()->logs().count([](auto& line) { return line.view().starts_with("unknown:"); }), 1);
  EXPECT_NE(stateHere(), before);
  EXPECT_EQ(stateHere(), stateThere());
  for (auto& line : log.take()) EXPECT_FALSE(line.starts_with("E ")) << line;
}

// The client considers itself a manager, but the server doesn't.
TEST_F(UnauthorizedManagers, AreRefusedEveryCommand) {
  begin();
  auto before = stateHere();
  // A set, since refusals repeat: comparing it with one element demands at least one error and no
  // other kind.
  std::set<std::string> answers;
  Text last;
  auto subscription = GameClient::Instance()->packets<ServerError>().listen([&](ServerError& error) {
    answers.insert(error.msg.str());
    last = error.packet;
  });
  pressAll(*find<ConsoleMenu>()->current());
  Console::ExecCommand("fieldguide reset");
  EXPECT_TRUE(wait([&] { return last == "CheatFieldGuideReset"; })) << last.str();
  EXPECT_EQ(answers, std::set<std::string>{"not_manager"});
  EXPECT_EQ(stateHere(), before);
  EXPECT_EQ(stateThere(), before);
  // The menu's time commands must not have shifted the clock either.
  EXPECT_EQ(TimeUtil::GetTickProvider()->GetTestTick(), 0);
}

TEST_F(Managers, CommandTheField) {
  begin();
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  ASSERT_TRUE(wait([] { return isIn("forest") && !seen("LoadingCanvas"); })) << lastLines(80);
  auto enemyCount = [] {
    return hero()->world().all<Monster>().count(
        [](auto& unit) { return hero()->isEnemy(unit.get()) && !unit->IsDead(); });
  };
  // Counts relative to the monsters already there: with 5 before, 3 spawned ones must give 8.
  int before = enemyCount();
  Console::ExecCommand("server pausebrain");
  Console::ExecCommand("spawn forest.MossWolf 3");
  EXPECT_TRUE(wait([&] { return enemyCount() == before + 3; }));
  Console::ExecCommand("kill allenemy");
  EXPECT_TRUE(wait([&] { return enemyCount() == 0; }));

  auto place = hero()->getPos();
  // The casts drop fractions: from x = 10.7 the target is 18, only 7.3 away. The check for more
  // than 6 leaves room for that.
  Console::ExecCommand(format("move {0} {1}", int(place.x) + 8, int(place.z)));
  EXPECT_TRUE(wait([&] { return Vector3::Distance(hero()->getPos(), place) > 6; }));

  // The same three commands run twice because they are switches: the first pass turns the effects
  // on, the second off again.
  for (bool on : {true, false}) {
    for (auto* line : {"kill dontkillme", "server nocooltime", "server nompuse"}) Console::ExecCommand(line);
    EXPECT_TRUE(wait([&] {
      return hero()->checkState(MonsterStateType::Immune) == on &&
             (hero()->abilities().getAbility(MonsterAbilityType::CooltimeReduce) > 1000) == on &&
             (hero()->abilities().getAbility(MonsterAbilityType::ReduceMPCost) >= 1) == on;
    })) << on;
  }
}

}  // namespace
}  // namespace Kelvo
