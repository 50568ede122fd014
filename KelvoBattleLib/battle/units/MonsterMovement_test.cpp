/*
 * Runs a wolf through walking, warping, operating, riding and queued commands, frame by frame, and
 * checks its position and the order of its events. The fixture listens to the world and adds a
 * word to a log for each event; takeLog returns the text and empties it, so a comparison covers
 * what happened since the previous call. Several tests stop or redirect the unit from inside a
 * callback, because there one action ends while another begins. Commands are queued with addCmd
 * and applied by the following steps.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {
namespace {

// With moveOrNot a walking unit still counts as idle, with andStands it doesn't.
constexpr Monster::Idle moveOrNot{}, andStands{.includeMoving = true};

class Movement : public WithBattle {
 protected:
  Movement() {
    // The fifth column is the speed of 3 that the riding tests expect.
    put<VehicleTable>("horse,,,,3\n");
    auto& events = world->events;
    listening_.push_back(events.onMonsterMoveStarted.listen([this](auto&) { log_ += "go "; }));
    listening_.push_back(events.onMonsterStop.listen([this](auto&, auto&) { log_ += "stop "; }));
    listening_.push_back(events.onArrivedToNpc.listen([this](auto&, auto& npc) { log_ += format("at {0} ", npc); }));
    listening_.push_back(events.onMonsterRide.listen([this](auto&, auto& on) { log_ += format("ride [{0}] ", on); }));
    // Logs whether the event came with a target, so an operation on a unit gives "Search True".
    listening_.push_back(events.onOperateStarted.listen([this](auto type, auto&, auto* target, float, int, int) {
      log_ += format("{0} {1} ", type, target != nullptr);
    }));
    listening_.push_back(events.onOperateEnded.listen(
        [this](auto, auto&, auto*, bool finished) { log_ += finished ? "finished " : "broken "; }));
  }
  // Returns the events since the last call.
  std::string takeLog() { return std::exchange(log_, {}); }

  Monster& unit = add("Wolf", 0, {0.5f, 0, 0.5f});
  // Has to stand after unit, because members are initialized in the order of their declaration.
  const float speed = unit.getMoveSpeed();

 private:
  std::string log_;
  std::vector<Subscription> listening_;
};

TEST_F(Movement, FollowsThePad) {
  // Stores just the wish, so the unit still counts as standing until the next step. Index 4 leads
  // to the right.
  unit.setMoveDir(4);
  EXPECT_TRUE(unit.isIdle(andStands));
  step(0.5f);
  EXPECT_EQ(unit.getPos(), (Vector3{0.5f + speed * 0.5f, 0, 0.5f}));
  EXPECT_EQ(unit.getDirection(), Vector3::right);
  EXPECT_EQ(unit.getMoveDir(), 4);
  EXPECT_TRUE(unit.isIdle(moveOrNot));
  EXPECT_FALSE(unit.isIdle(andStands));
  block({unit.getPos()});  // a wall at its position
  unit.setMoveDir(-1);
  step();
  EXPECT_TRUE(world->isMovable(unit.getPos()));
  EXPECT_EQ(unit.getMoveDir(), -1);
  // Walking by pad raises no start event, unlike walking along a path.
  EXPECT_EQ(takeLog(), "stop ");

  auto& rooted = add("Shadow");  // its row has no speed
  rooted.setMoveDir(0);
  step();
  EXPECT_EQ(rooted.getPos(), Vector3::zero);
  EXPECT_FALSE(rooted.isMovingByPad());
}

// For example, when a gate closes there.
TEST_F(Movement, NeverEndsInsideAWall) {
  NavPath path;
  path.setCustomPath({5.5f, 0, 0.5f});
  // The second pass begins where the first one ended, and tests the same with a path instead of
  // the pad.
  for (bool byPad : {true, false}) {
    if (byPad)
      unit.setMoveDir(4);
    else
      unit.selectMoveToTarget(SkillTarget(path.target()), 0, &path);
    step();
    // Closes the cell in which the unit is walking, so stopAll has to bring it to a free one.
    block({unit.getPos()});
    unit.stopAll();
    EXPECT_TRUE(world->isMovable(unit.getPos())) << byPad;
  }
}

TEST_F(Movement, StopsAtWallsOrSlidesAlongThem) {
  // Closes the cells at +x, at +z and on the diagonal between them. Diagonally the unit gets 0.5
  // far, to about 0.854 on both axes, which is still its own cell; another 0.5 would lead to 1.207
  // in a closed one.
  block({{1.5f, 0, 0.5f}, {0.5f, 0, 1.5f}, {1.5f, 0, 1.5f}});
  const float diagonal = MathHelper::Sqrt(0.5f);
  const struct {
    Vector3 dir;
    float dist;
    Vector3 end;
  } cases[] = {
      {{-1, 0, 0}, 1.2f, {-0.7f, 0, 0.5f}},
      {{0, 0, 1}, 3, {0.5f, 0, 0.5f}},
      {{diagonal, 0, diagonal}, 3, {0.5f + 0.5f * diagonal, 0, 0.5f + 0.5f * diagonal}},
      {{1, 0, 0}, 0, {0.5f, 0, 0.5f}},
  };
  for (auto& c : cases) EXPECT_EQ(MoveByPadAction::move(c.dist, {0.5f, 0, 0.5f}, c.dir, *world), c.end) << &c - cases;
}

TEST_F(Movement, FollowsAPathAroundAWallOnFootAndRiding) {
  // The wall lies across the straight line to the target, so the path has to lead around it.
  block({{-0.5f, 0, 1.5f}, {0.5f, 0, 1.5f}, {1.5f, 0, 1.5f}});
  const Vector3 target{0.5f, 0, 4.5f};
  auto path = NavPath::buildPath(*world, unit.getPos(), target);
  unit.selectMoveToTarget(SkillTarget(target), 0, path.get());
  int frames = 0;
  for (; unit.isMovingToTarget() && frames < 200; ++frames) {
    // The delay holds the unit in frames 5 and 6. It must then go on by itself, and mounting in
    // frame 10 must not end the walk either.
    if (frames == 5) unit.setMoveDelay(0.25f);
    if (frames == 10) unit.rideOn("horse");
    auto before = unit.getPos();
    step();
    EXPECT_TRUE(world->isMovable(unit.getPos())) << frames;
    EXPECT_EQ(unit.getPos() == before, frames == 5 || frames == 6) << frames;
  }
  EXPECT_LT(frames, 200);
  EXPECT_EQ(unit.getPos(), target);
  // There is a single start and a single stop, so neither the delay nor the horse restarts the
  // move.
  EXPECT_EQ(takeLog(), "go ride [horse] stop ");
}

// The path begins in the middle of the unit's cell, so the first frame leads back there and out again.
TEST_F(Movement, GoesOnAfterAFrameThatEndsWhereItBegan) {
  block({{2.5f, 0, -0.5f}});
  const Vector3 middle{0.5f, 0, 0.5f}, target{1.5f, 0, -3.5f};
  // Half the way of a 0.1 second frame. The first frame uses one half to reach the middle and the
  // other to come back, so the position doesn't change although the unit walked.
  unit.setPos(middle + (target - middle).GetNormalized() * (speed * 0.1f / 2));
  auto path = NavPath::buildPath(*world, unit.getPos(), target);
  // Makes sure that the path really begins in the middle, as the case wouldn't arise otherwise.
  EXPECT_EQ(path->paths[0], middle);
  unit.selectMoveToTarget(SkillTarget(target), 0, path.get());
  step(0.1f, 50);
  EXPECT_EQ(unit.getPos(), target);
}

TEST_F(Movement, ReportsAnArrivalOnlyOnce) {
  SkillTargetInfo npc(Vector3{0.5f, 0, 2.5f});
  npc.type = SkillTargetInfo::Type::Npc;
  npc.npcId = "smith";
  NavPath path;
  path.setCustomPath(npc.pos);
  unit.selectMoveToTarget(SkillTarget(npc), 1, &path);
  // Goes on long after the arrival, so a second report would show up in the log.
  step(0.1f, 50);
  EXPECT_EQ(takeLog(), "go stop at smith ");
  EXPECT_LT(unit.moveToTarget().getRemainDist(), 1);

  path.setCustomPath({5, 0, 5});
  // The distance of -1 is stored as 0, as the next check shows.
  unit.selectMoveToTarget(SkillTarget(npc), -1, &path);
  EXPECT_EQ(unit.moveToTarget().getMoveToDist(), 0);
  step();
  // The move ends with a stop but without an arrival, as the unit hasn't reached the NPC.
  unit.setMoveDir(0);  // the pad has priority over the path
  step();
  EXPECT_EQ(takeLog(), "go stop ");
  unit.stopAll();
  takeLog();
  // Without a path the move still starts, but the first frame reports neither a stop nor an
  // arrival.
  unit.selectMoveToTarget(SkillTarget(npc), 0, nullptr);
  step();
  EXPECT_EQ(takeLog(), "go ");
}

TEST_F(Movement, CallbackOfAnArrivalCanStartTheNextMove) {
  auto walkTo = [&](const char* id, const Vector3& pos) {
    SkillTargetInfo npc(pos);
    npc.type = SkillTargetInfo::Type::Npc;
    npc.npcId = id;
    // The path lives only until the lambda returns, so the action must not keep this pointer.
    NavPath path;
    path.setCustomPath(pos);
    unit.selectMoveToTarget(SkillTarget(npc), 1, &path);
  };
  // Starts the second walk while the first one is still reporting its end. The end of the first
  // must not stop the second.
  auto subscription = world->events.onArrivedToNpc.listen([&](auto&, auto& npc) {
    if (npc == "smith") walkTo("baker", {0.5f, 0, 8.5f});
  });
  walkTo("smith", {0.5f, 0, 2.5f});
  // Leaves the loop in the frame in which the callback changes the target, so the log shows what
  // this one frame did.
  for (int i = 0; i < 50 && unit.moveToTarget().getTarget().npcId == "smith"; ++i) step();
  EXPECT_EQ(takeLog(), "go stop at smith go ");
  // The unit stopped about 1 before z 2.5, so about 7 remain to z 8.5. A small value would belong
  // to the old target.
  EXPECT_GT(unit.moveToTarget().getRemainDist(), 5);
  step(0.1f, 100);
  EXPECT_EQ(takeLog(), "stop at baker ");
  EXPECT_LT(unit.moveToTarget().getRemainDist(), 1);
}

TEST_F(Movement, CallbackOfAnOperationCanStopTheUnit) {
  // Calls stopAll again while the outer stopAll is ending the operation.
  auto subscription = world->events.onOperateEnded.listen([](auto, Monster& body, auto*, bool) { body.stopAll(); });
  unit.operate(OperateType::Search, 0, 3, 0, 0);
  step();
  takeLog();
  unit.stopAll();
  // The first stop comes from the outer call, which then breaks the operation; the callback adds
  // the second. The operation is reported as broken just once, although both calls stop it.
  EXPECT_EQ(takeLog(), "stop broken stop ");  // the unit doesn't keep walking either
  EXPECT_TRUE(unit.isIdle(moveOrNot));
}

TEST_F(Movement, ForcedMovementEndsInsideTheWorld) {
  // Covers both ways of warping: 0 sets the position at once, and 0.5 moves the unit over several
  // frames. The target at x 50 lies outside the world.
  for (float duration : {0.f, 0.5f}) {
    WarpInfo warp;
    warp.type = MonsterWarpType::Dash;
    warp.warpPos = {50, 0, 0.5f};
    warp.duration = duration;
    unit.warpTo(warp);
    step(0.1f, 10);
    EXPECT_TRUE(world->isMovable(unit.getPos())) << duration;
  }
}

TEST_F(Movement, MovingCancelsAnOperation) {
  auto& chest = add("Wolf", 1, {4.5f, 0, 0.5f});
  // The unit is mounted in the first pass only, because the operation makes it dismount.
  unit.rideOn("horse");
  for (bool stays : {true, false}) {
    takeLog();
    unit.operate(OperateType::Search, chest.getUid(), 3, 0, 0);
    EXPECT_EQ(takeLog(), stays ? "ride [] Search True stop " : "Search True stop ");
    // The chest stands to the right, so starting the operation has turned the unit towards it.
    EXPECT_EQ(unit.getDirection(), Vector3::right);
    EXPECT_TRUE(unit.IsOperating(OperateType::Search));
    EXPECT_FALSE(unit.IsOperating(OperateType::Mine) || unit.canMove() || unit.isIdle(moveOrNot));
    step(1);
    // One of three seconds has passed.
    EXPECT_FLOAT_EQ(unit.getOperateActionRate(), 1 / 3.0f);
    if (!stays) unit.setMoveDir(0);
    // Two more seconds complete the three, unless the pad has broken the operation before.
    step(1, 2);
    EXPECT_EQ(takeLog(), stays ? "finished " : "broken ");
    EXPECT_EQ(unit.getOperateActionRate(), 0);
  }
}

TEST_F(Movement, OperationsDependOnTheirPlace) {
  // The ninth column names the kind of work. It decides the type at Operate points, while the last
  // two cases depend on the type of the point.
  put<ResourceTable>("herb,,,,,,,,harvest\nchest,,,,,,,,search\nore,,,,,,,,mine\nfish,,,,,,,,fishing\n");
  const struct {
    NpcType place;
    const char* resource;
    OperateType type;
  } cases[] = {{NpcType::Operate, "herb", OperateType::Harvest},
               {NpcType::Operate, "chest", OperateType::Search},
               {NpcType::Operate, "ore", OperateType::Mine},
               {NpcType::Operate, "fish", OperateType::Fishing},
               {NpcType::FishingPoint, "", OperateType::Fishing},
               {NpcType::CastleBattleTowerPoint, "", OperateType::BuildTower}};
  for (auto& c : cases) {
    NpcPointData point;
    point.npcType = c.place;
    point.resourceId = c.resource;
    EXPECT_EQ(operateTypeAt(point), c.type) << nameOf(c.type);
  }
}

TEST_F(Movement, WarpsMoveAndTurnTheUnit) {
  auto warp = [&](MonsterWarpType type, Vector3 to, float duration, float speed) {
    // Puts the unit back to the start, so the distances below don't depend on the previous warp.
    unit.stopMove({0.5f, 0, 0.5f});
    WarpInfo info;
    info.type = type;
    info.warpPos = to;
    info.duration = duration;
    info.speed = speed;
    unit.warpTo(info);
  };
  warp(MonsterWarpType::Teleport, {99, 0, 0.5f}, 0, 0);
  EXPECT_EQ(unit.getPos(), (Vector3{9.5f, 0, 0.5f}));  // the last cell of the grid
  EXPECT_EQ(unit.getDirection(), Vector3::right);
  EXPECT_TRUE(unit.isIdle(moveOrNot));

  warp(MonsterWarpType::Push, {2.5f, 0, 0.5f}, 0.5f, 0);
  // The unit is pushed to the right and so looks to the left.
  EXPECT_EQ(unit.getDirection(), Vector3::left);
  step(0.25f);
  // Half of the 0.5 seconds gives half of the way: from 0.5 to 1.5 on the way to 2.5.
  EXPECT_EQ(unit.getPos(), (Vector3{1.5f, 0, 0.5f}));
  step(0.25f);
  EXPECT_EQ(unit.getPos(), (Vector3{2.5f, 0, 0.5f}));
  EXPECT_TRUE(unit.isIdle(moveOrNot));

  // The high speed brings the unit to its target early, but the warp stays active for its full
  // duration.
  warp(MonsterWarpType::Dash, {2.5f, 0, 0.5f}, 0.5f, 1000);
  step(0.25f);
  EXPECT_EQ(unit.getPos(), (Vector3{2.5f, 0, 0.5f}));
  EXPECT_FALSE(unit.isIdle(moveOrNot));
  step(0.25f);

  // A callback stops the unit after its first step, which has to end the warp.
  warp(MonsterWarpType::Dash, {2.5f, 0, 0.5f}, 1, 0);
  unit.sectionIdx = 0;
  bool moved = false;
  auto subscription = world->events.onEntityPosChanged.listen([&](Entity&) {
    // Stops the unit at the first change only, as stopAll sets the position itself and could lead
    // back here.
    if (!std::exchange(moved, true)) unit.stopAll();
  });
  step(0.25f, 3);
  EXPECT_TRUE(moved);
  // A quarter of one second covers a quarter of the 2 units, from 0.5 to 1. The two later steps
  // add nothing, so the warp has ended.
  EXPECT_EQ(unit.getPos(), (Vector3{1, 0, 0.5f}));
  EXPECT_TRUE(unit.isIdle(moveOrNot));
}

TEST_F(Movement, RetreatsToAPosition) {
  unit.retreat({0.5f, 0, 1.5f});
  // A retreat isn't ordinary walking, so the unit isn't idle even if moving is allowed.
  EXPECT_FALSE(unit.isIdle(moveOrNot));
  step(0.1f, 30);
  EXPECT_EQ(unit.getPos(), (Vector3{0.5f, 0, 1.5f}));
  EXPECT_EQ(takeLog(), "go stop ");
  unit.retreat({0.5f, 0, 5.5f});
  step();
  unit.stopAll();
  // stopAll reports a stop itself, and ending the retreat reports another.
  EXPECT_EQ(takeLog(), "go stop stop ");
  EXPECT_TRUE(unit.isIdle(andStands));
}

TEST_F(Movement, VehiclesChangeTheSpeed) {
  const struct {
    Text on;
    const char* expected;
    float speed;
  } cases[] = {
      {Text(), "", speed},         {"", "ride [] ", speed},       {"horse", "ride [horse] ", 3}, {"horse", "", 3},
      {Text(), "ride [] ", speed}, {"horse", "ride [horse] ", 3}, {"cow", "ride [cow] ", speed}};
  // The cases build on each other, as the vehicle of one is still there in the next. Thus the
  // second horse raises no event, and the unknown cow replaces the horse, is reported and leaves
  // the unit on foot.
  for (auto& c : cases) {
    unit.rideOn(c.on);
    EXPECT_EQ(takeLog(), c.expected) << &c - cases;
    EXPECT_EQ(unit.getMoveSpeed(), c.speed) << &c - cases;
    // Works because the wolf's own speed isn't 3.
    EXPECT_EQ(unit.isRiding(), c.speed == 3) << &c - cases;
  }
  // Adds half to the speed of a vehicle: 3 * 1.5 = 4.5.
  unit.abilities().addMutableBuffDebuff(
      {make<SkillBuffUnit>(MonsterAbilityType::VehicleAbilityIncrease, Amount::Point(0.5f))});
  unit.rideOn("horse");
  EXPECT_EQ(unit.getMoveSpeed(), 4.5f);
}

TEST_F(Movement, DamageThrowsRidersOff) {
  unit.rideOn("horse");
  DamageInfo damage(AttributeType::System, 1, false, false);
  unit.takeDamage(nullptr, damage, {.byServer = true});
  EXPECT_FALSE(unit.isRiding());
}

TEST_F(Movement, MeasuresTheDistanceToTargets) {
  const struct {
    float dist, max;
    bool isIn;
    float remain;
  } cases[] = {{3, 4, true, 0},      {3, 3, false, 0},         {3, 1, false, 2},
               {0.005f, 0, true, 0}, {0.02f, 0, false, 0.01f}, {99, -1, true, 0}};
  for (auto& c : cases) {
    // The height of 7 must not change the result, since only the distance on the ground counts.
    auto near = Monster::isTargetPosInDist({}, {c.dist, 7, 0}, c.max);
    EXPECT_EQ(near.isIn, c.isIn) << c.dist << ' ' << c.max;
    EXPECT_FLOAT_EQ(near.remainDist, c.remain) << c.dist << ' ' << c.max;
  }
  auto& other = add("Wolf", 1, {5, 0, 0});
  // The centres are 5 apart and the limit is 1, which leaves 4. The radius of the target shortens
  // this further.
  EXPECT_FLOAT_EQ(unit.isTargetInDist({}, SkillTarget(&other), 1).remainDist, 4 - other.getRadius());
  EXPECT_TRUE(Monster::isTargetInDist({}, &other, -1));
  other.setCurHp(0);
  // There is no need to approach a dead target, so it counts as in reach at a distance of 5.
  EXPECT_TRUE(unit.isTargetInDist({}, SkillTarget(&other), 1));
  EXPECT_TRUE(Monster::isTargetInDist({}, nullptr, 1));
}

TEST_F(Movement, FindsAPositionInsideTheWorld) {
  unit.setPos({9.5f, 0, 0.5f});
  // The direction is 2 long but gets normalized, so the length alone counts: 9.5 - 3 = 6.5.
  EXPECT_EQ(unit.getTargetPosTo({-2, 0, 0}, 3), (Vector3{6.5f, 0, 0.5f}));
  // The third attempt, rotated by 100 degrees.
  EXPECT_LT(Vector3::Distance(unit.getTargetPosTo({2, 0, 0}, 5), {8.632f, 0, -4.424f}), 0.01f);
  // Even a length far beyond the grid must give a position inside the world.
  EXPECT_TRUE(world->isValidPosInWorld(unit.getTargetPosTo({1, 0, 0}, 100)));
}

// A command that runs a function, so the tests can see when and in which order commands are
// applied.
struct Doing : Cmd {
  std::function<void()> act;
  CmdTypes type() const override { return CmdTypes::Operate; }
  void apply(int64_t, BattleWorld&) override { act(); }
  std::string toText() const override { return "doing"; }
};

TEST_F(Movement, AppliesCommandsWhenTheyAreDue) {
  std::string done;
  auto queue = [&](float seconds, std::function<void()> act) {
    auto cmd = make<Doing>();
    cmd->remainTick = GameTime::secToTicks(seconds);
    cmd->act = std::move(act);
    unit.addCmd(cmd);
  };
  auto says = [&](const char* word) { return [&done, word] { done += word; }; };
  LogLines log;
  queue(0, says("a"));
  // The exception must end up as one line in the log and not keep the later commands from running.
  queue(0, [] { throw Error("no"); });
  // Isn't due yet and must not hold back the command queued after it.
  queue(0.25f, says("late"));
  queue(0, says("b"));
  step();
  EXPECT_EQ(done, "ab");
  EXPECT_EQ(log.take().size(), 1u);
  step(0.1f, 2);
  EXPECT_EQ(done, "ablate");

  queue(0, says("c"));
  // stopAll empties the queue while it is being worked through, so the command behind it must not
  // run.
  queue(0, [&] { unit.stopAll(); });
  queue(0, says("never"));
  step();
  EXPECT_EQ(done, "ablatec");
  queue(0, says("never"));
  // A dead unit drops its commands without applying them.
  unit.setCurHp(0);
  step();
  EXPECT_FALSE(unit.HasCmd());
  EXPECT_EQ(done, "ablatec");
}

TEST_F(Movement, FollowsTheCommandsOfPlayers) {
  // Makes the command due at once and runs one step, so the checks after it see its effect.
  auto command = [&](auto cmd) {
    cmd->remainTick = 0;
    cmd->monsterUid = unit.getUid();
    unit.addCmd(cmd);
    step();
  };
  auto move = make<MoveToTargetCmd>();
  move->target = SkillTarget(Vector3{5, 0, 0.5f});
  move->path = make<NavPath>();
  move->path->setCustomPath(move->target.pos);
  move->dist = 1.5f;
  command(move);
  EXPECT_TRUE(unit.isMovingToTarget());
  EXPECT_EQ(unit.moveToTarget().getMoveToDist(), 1.5f);
  auto reset = make<ResetPosCmd>();
  reset->pos = {2, 0, 2};
  // Arrives while the unit is still walking, and has to end this walk as well as set the position.
  command(reset);
  EXPECT_EQ(unit.getPos(), reset->pos);
  EXPECT_FALSE(unit.isMovingToTarget());
  auto operate = make<OperateCmd>();
  operate->operateType = int(OperateType::Mine);
  operate->duration = 5;
  operate->questId = 70;
  operate->taskIdx = 2;
  std::string quest;
  // Notes quest and task in this order, so swapped arguments would give 2.70.
  auto subscription = world->events.onOperateStarted.listen(
      [&](auto, auto&, auto*, float, int id, int task) { quest = format("{0}.{1}", id, task); });
  command(operate);
  EXPECT_EQ(quest, "70.2");
  EXPECT_TRUE(unit.IsOperating(OperateType::Mine));
  auto warp = make<WarpToTargetCmd>();
  warp->target = {5.5f, 0, 0.5f};
  // The mining of 5 seconds is still running, so the unit is idle afterwards only if the warp has
  // ended it.
  command(warp);
  EXPECT_EQ(unit.getPos(), warp->target);
  EXPECT_TRUE(unit.isIdle(andStands));
}

}  // namespace
}  // namespace KelvoBattleLib
