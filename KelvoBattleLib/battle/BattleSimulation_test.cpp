/*
 * Drives a battle with a fixed clock and checks, frame by frame, which commands run and how the
 * world and the clock move. The tests mostly compare the trace that frame() returns, where an
 * empty one means that the battle didn't run at all. The fixture sets the start tick one second
 * ahead, so tests that need a running battle first call frame(1) to reach it.
 */
#include "KelvoBattleLib/battle/BattleSimulation.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Runs a given function once its delay is over. It sets no monster uid, so it goes to the battle's
// own queue, and it has nothing to sync because these tests never serialize it.
struct TestCmd : Cmd {
  TestCmd(float seconds, std::function<void()> act) : act(std::move(act)) {
    remainTick = GameTime::secToTicks(seconds);
  }
  void sync(ISynchronizer&) override {}
  CmdTypes type() const override { return CmdTypes::UseSkill; }
  void apply(int64_t, BattleWorld&) override { act(); }
  std::string toText() const override { return "test"; }
  std::function<void()> act;
};

class Simulation : public WithBattle {
 protected:
  Simulation() {
    BattleSnapshot snapshot;
    snapshot.starttick = GameTime::getGameTick() + GameTime::secToTicks(1);
    battle->SetSnapshot(snapshot);
  }
  void cmd(float seconds, const char* name) {
    battle->addCmd(make<TestCmd>(seconds, [this, name] { done += name; }));
  }
  Ref<Monster> join(uint64_t uid) {
    auto info = infoOf("Crusader");
    info->Id = uid;
    auto unit = battle->world().createMonster(info, 0, {}, 0, nullptr);
    battle->world().addEntity(unit, {});
    return unit;
  }
  // Runs one frame after "seconds". Returns the names of the commands applied in it, and a dot for onAdvance.
  std::string frame(double seconds, float timeScale = 1) {
    done.clear();
    clock.pass(seconds);
    battle->update(timeScale);
    return done;
  }
  FixedClock clock;
  std::string done;
  // Declared after the clock and before its subscription: members are built in this order and
  // destroyed in reverse, so the subscription ends while the battle still exists.
  Ref<BattleSimulation> battle = make<BattleSimulation>(make<BattleParam>(), &field, BattleWorld::Options{});
  Subscription frames = battle->onAdvance.listen([this] { done += "."; });
};

TEST_F(Simulation, RunsFromItsStartTick) {
  auto early = make<BattleSimulation>(make<BattleParam>(), &field, BattleWorld::Options{});
  early->update(1);
  EXPECT_EQ(early->elapsedTicks(), -1);
  EXPECT_THROW(early->makeSnapshot(), Error);

  cmd(0, "a");
  EXPECT_EQ(frame(0.5), "");
  EXPECT_EQ(frame(2.5), "a.");
  EXPECT_EQ(battle->elapsedTicks(), GameTime::secToTicks(2));  // includes all the time since the start tick
}

TEST_F(Simulation, AppliesDueCommandsInOrder) {
  frame(1);
  // After 0.6 seconds b is due, and a and c have 0.4 left. Half speed turns the next 0.6 into 0.3,
  // which leaves 0.1, and the last 0.2 covers it. They then run in the order they were added.
  cmd(1, "a"), cmd(0.5f, "b"), cmd(1, "c");
  EXPECT_EQ(frame(0.6), "b.");
  EXPECT_EQ(frame(0.6, 0.5f), ".");
  EXPECT_EQ(frame(0.2), "ac.");
}

TEST_F(Simulation, DropsFailingCommandAndContinues) {
  frame(1);
  // Its time runs out in the same frame as the broken command, so its absence afterwards shows
  // that the world still advanced.
  join(7)->setSpawnKeepDuration(0.1f);
  battle->addCmd(make<TestCmd>(0.f, [] { throw Error("broken"); }));
  cmd(0, "a");
  LogLines log;
  EXPECT_EQ(frame(0.2), "a.");
  EXPECT_THAT(log.take(), ElementsAre(testing::AllOf(HasSubstr("broken"), HasSubstr("test"))));
  EXPECT_EQ(battle->world().getEntityCount(), 0);
  EXPECT_EQ(frame(0.2), ".");
}

TEST_F(Simulation, PauseStopsTimeButNotCommands) {
  frame(1);
  auto unit = join(7);
  unit->setSpawnKeepDuration(1);
  EXPECT_EQ(battle->pause(-1), -1);
  cmd(0, "a"), cmd(0.1f, "b");
  // A paused frame passes no time: a has no delay left and runs, but the 0.1 of b stays.
  EXPECT_EQ(frame(2), "a.");
  EXPECT_TRUE(battle->isPaused());
  battle->resume();
  EXPECT_EQ(frame(0.25), "b.");
  // 1 - 0.25, so the 2 paused seconds aren't made up.
  EXPECT_EQ(unit->getSpawnKeepDuration(), 0.75f);

  int64_t until = battle->pause(GameTime::secToTicks(1));
  EXPECT_EQ(until, GameTime::getGameTick() + GameTime::secToTicks(1));
  frame(0.9);
  EXPECT_TRUE(battle->isPaused());
  frame(0.1);
  EXPECT_FALSE(battle->isPaused());
  // 0.25 from before the second pause plus the 0.1 of the last frame, which ended just as the
  // pause did.
  EXPECT_EQ(battle->elapsedTicks(), GameTime::secToTicks(0.35f));
}

TEST_F(Simulation, SnapshotKeepsPendingCommands) {
  auto unit = join(7);
  auto reset = [](uint64_t uid, int64_t tick) {
    auto cmd = make<ResetPosCmd>();
    cmd->monsterUid = uid;
    cmd->remainTick = tick;
    return cmd;
  };
  battle->addCmd(reset(7, 1));  // queued in the unit, so not part of the snapshot
  // No unit 8 exists, so this command waits in the battle's queue and is saved.
  battle->addCmd(reset(8, 2));
  battle->addCmd(make<UsePotionCmd>());
  EXPECT_TRUE(unit->HasCmd());
  battle->pauseUntil(123);
  auto snapshot = battle->makeSnapshot();
  EXPECT_EQ(snapshot->timeScale, 1);
  snapshot->cmds.insert(0, make<CmdSnapshot>(int(CmdTypes::Revive), Bytes()));        // a type that only servers have
  snapshot->cmds.insert(0, make<CmdSnapshot>(int(CmdTypes::ResetPos), Bytes{1, 2}));  // truncated

  LogLines log;
  auto late = make<BattleSimulation>(make<BattleParam>(), &field, BattleWorld::Options{});
  late->SetSnapshot(*snapshot);
  // Only the truncated command logs an error; the type that gives no command is skipped silently.
  EXPECT_EQ(log.take().size(), 1u);
  auto again = late->makeSnapshot();
  EXPECT_EQ(again->starttick, snapshot->starttick);
  EXPECT_EQ(again->pauseUntil, 123);
  ASSERT_EQ(again->cmds.size(), 2);
  for (int i : {0, 1}) {
    // The two inserted commands are gone, so index 0 here was index 2 there.
    EXPECT_EQ(again->cmds[i]->type, snapshot->cmds[i + 2]->type);
    EXPECT_EQ(again->cmds[i]->buf, snapshot->cmds[i + 2]->buf);
  }
}

TEST_F(Simulation, AddsEntitiesFromSnapshotsOnce) {
  auto unit = join(7);
  auto snapshot = EntitySnapshot(Entity::Write(*unit));
  std::string added;
  auto subscription = battle->world().events.onEntityAdded.listen(
      [&](Entity&, const EntitySpawn& spawn) { added += spawn.spawned ? "spawned " : "seen "; });
  LogLines log;
  battle->addEntity(snapshot, true);  // it is there already
  EXPECT_EQ(added, "");
  EXPECT_EQ(log.take().size(), 1u);
  for (bool spawned : {true, false}) {
    battle->removeEntity(7);
    battle->addEntity(snapshot, spawned);
  }
  EXPECT_EQ(added, "spawned seen ");
  battle->removeEntity(7);
  battle->filterAddEntity = [](Entity& entity) { return entity.getUid() == 7; };
  battle->addEntity(snapshot, true);
  EXPECT_EQ(battle->world().getEntityCount(), 0);
}

TEST_F(Simulation, KeepsWinnerAndStopsWhenDestroyed) {
  frame(1);
  battle->setResult(1);
  EXPECT_TRUE(battle->isGameOver());
  battle->end();
  EXPECT_EQ(battle->winTeamFlag(), 1);
  cmd(0, "a");
  battle->addCmd(make<TestCmd>(0.f, [this] { battle->destroy(); }));
  cmd(0, "b");
  // destroy() cleared b, yet onAdvance still closes the frame. The next frame finds no clock and
  // does nothing.
  EXPECT_EQ(frame(0.1), "a.");
  EXPECT_EQ(frame(0.1), "");
  battle->end();
}

}  // namespace
}  // namespace KelvoBattleLib
