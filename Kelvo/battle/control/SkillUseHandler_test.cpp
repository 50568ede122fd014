/*
 * Checks which commands SkillUseHandler applies, sends and recognizes when they come back, and how
 * UseSkillBehaviour brings the hero into range before using a skill. The tests play the server
 * themselves: take() hands over the requests sent so far and removes them, and the tests then pass
 * a returned command to isEcho() or a reply to onSelected().
 */
#include "Kelvo/battle/control/SkillUseHandler.h"

#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/battle/control/UseSkillBehaviour.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "KelvoBattleLib/battle/path/PrecomputeMap.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"

namespace Kelvo {
namespace {

using Status = HeroBehaviour::Status;
// A walking hero doesn't count as idle with this, so a loop can wait until he has arrived.
constexpr Monster::Idle stands{.includeMoving = true};

TEST_F(HeroTest, CommandsAreAppliedAndSent) {
  enter("town");
  EXPECT_TRUE(handler->moveToTarget(*hero, SkillTarget(Vector3(5, 0, 0)), 1));
  auto sent = handler->take<NetMsg_CmdReq>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_TRUE(sent[0]->preExecute);
  // The command was only handed to the simulation; the hero starts to walk in this step.
  battle.step();
  EXPECT_TRUE(hero->isMovingToTarget());

  // The server sends it back once, possibly with another time and a path from another position.
  auto echo = CmdSerializer::deserialize(int(CmdTypes(sent[0]->type)), sent[0]->buf);
  echo->remainTick = 1000;
  echo.as<MoveToTargetCmd>()->path->paths.insert(0, Vector3(-1, 0, 0));
  EXPECT_TRUE(handler->isEcho(*echo));
  // isEcho() compares copies, so the received command keeps its own time.
  EXPECT_EQ(echo->remainTick, 1000);
  // The first match removed the command from the list.
  EXPECT_FALSE(handler->isEcho(*echo));

  // An operation isn't applied until the server sends it back.
  hero->stopAll();
  handler->operate(OperateType::Harvest, *hero, 7, 0, 0);
  sent = handler->take<NetMsg_CmdReq>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_FALSE(sent[0]->preExecute);
  EXPECT_FALSE(hero->HasCmd());
  echo = CmdSerializer::deserialize(int(CmdTypes(sent[0]->type)), sent[0]->buf);
  // It was never applied here, so it isn't an echo and the caller has to apply it.
  EXPECT_FALSE(handler->isEcho(*echo));
}

TEST_F(HeroTest, TestBattleNeedsNoServer) {
  asMutable(fields->Get("town")).type = BattleType::Test;
  enter("town");
  // True only if the command ends in exactly the given frame: it must still exist one frame
  // earlier.
  auto isDoneAfter = [&](int frames) {
    for (int i = 1; i < frames; ++i) battle.step(0.04f);
    bool early = !hero->HasCmd();
    battle.step(0.04f);
    return !early && !hero->HasCmd();
  };
  handler->stopMove(*hero);
  EXPECT_TRUE(isDoneAfter(1));
  handler->operate(OperateType::Harvest, *hero, 7, 0, 0);
  // The simulated delay is 0.1 seconds. Two frames make 0.08 and the third 0.12, so the command is
  // due in the third.
  EXPECT_TRUE(isDoneAfter(3));
  EXPECT_TRUE(handler->sent.empty());
}

TEST_F(HeroTest, PathToABlockedPositionEndsBesideIt) {
  enter("town", {0.5f, 0, 0.5f});
  auto grid = make<CollisionData>();
  grid->init(60, 60);
  // The goal at 10.5 is the middle of three blocked cells. The free positions 8.5 and 12.5 are
  // equally far from it, but the hero comes from 0.5 and must end at 8.5.
  for (float x : {9.5f, 10.5f, 11.5f}) {
    auto cell = battle.world->convertToGridPos({x, 0, 0.5f});
    grid->setData(cell.X, cell.Y, CollisionData::Blocked);
  }
  auto map = make<PrecomputeMap>(grid);
  map->CalculateMap();
  battle.world->setStaticCollisionData(grid);
  battle.world->setPathFinder(make<PathFinder>("town", map));
  auto path = SkillUseHandler::buildPath(*battle.world, hero->getPos(), SkillTarget(Vector3(10.5f, 0, 0.5f)));
  ASSERT_TRUE(path);
  EXPECT_NEAR(path->target().x, 8.5f, 0.6f);
}

TEST_F(HeroTest, ReplyCorrectsTheSkill) {
  skill(1).cooltime = 10;
  enter("town");
  auto& wolf = battle.add("Wolf", 1, {2, 0, 0});
  // Returns the total cooldown if one is running, otherwise 0. This shows its source: 10 comes
  // from the skill's own data, 20 from the reply.
  auto use = [&](bool success, float remain) {
    // Clears what the previous call left behind, as the skill couldn't start again otherwise.
    hero->stopAll();
    hero->setCooltime(1, 0, 0);
    EXPECT_TRUE(handler->useSkill(*hero, 5, 1, SkillTarget(&wolf)));
    battle.step();
    SelectSkill::Result reply;
    reply.success = success;
    reply.mp = 12;
    reply.cooltimeRemain = remain;
    reply.cooltimeTotal = 20;
    reply.reqMana = Amount::Point(3);
    handler->onSelected(reply);
    EXPECT_EQ(hero->getCurMp(), 12);
    auto waiting = hero->getCooldown(1);
    return waiting.remainTime > 0 ? waiting.totalTime : 0;
  };
  // After a success only the mana is taken from the reply; its cooldown and cost are ignored.
  EXPECT_FLOAT_EQ(use(true, 3), 10);
  EXPECT_FLOAT_EQ(hero->findSkill(1)->mpCost(), 0);
  EXPECT_TRUE(hero->findSkill(1)->isActivated());
  // A refusal stops the skill and replaces its cooldown and cost with those of the reply.
  EXPECT_FLOAT_EQ(use(false, 3), 20);
  EXPECT_FLOAT_EQ(hero->findSkill(1)->mpCost(), 3);
  EXPECT_FALSE(hero->findSkill(1)->isActivated());
  EXPECT_FLOAT_EQ(use(false, 0), 0);

  // A dead hero can't select a skill, so no request may be sent either.
  hero->setCurHp(0);
  handler->sent.clear();
  EXPECT_FALSE(handler->useSkill(*hero, 6, 1, SkillTarget(&wolf)));
  EXPECT_TRUE(handler->sent.empty());
}

TEST_F(HeroTest, SendsTheMainTarget) {
  enter("town");
  auto& wolf = battle.add("Wolf", 1, {2, 0, 0});
  handler->SetMainTarget(*hero, &wolf);
  EXPECT_EQ(hero->mainTarget(), &wolf);
  handler->SetMainTarget(*hero, nullptr);
  EXPECT_FALSE(hero->mainTarget());
  auto sent = handler->take<SetMainTarget>();
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[0]->targetUid, wolf.Id());
  EXPECT_EQ(sent[1]->targetUid, 0u);
}

// --- getting into range

struct ReachTest : HeroTest {
  ReachTest() {
    // Skill 1 gets a very short range for the last check of the first test; the other calls of
    // useOn() use skill 0 by default.
    skill(1).maxDist = 0.4f;
    enter("town");
    hero->refreshParameter();
  }
  // Returns the status of the next update, and whether the hero was sent walking.
  std::string step(UseSkillBehaviour& use) {
    auto status = use.update(*hero, *handler);
    // take() empties the list, so " walks" appears only if this very update sent a command.
    return format("{0}{1}", status, handler->take<NetMsg_CmdReq>().empty() ? "" : " walks");
  }
  Ref<UseSkillBehaviour> useOn(Monster& target, int type = 0) {
    return make<UseSkillBehaviour>(1, hero->findSkill(type), SkillTarget(&target));
  }
};

TEST_F(ReachTest, WalksIntoRangeAndUsesTheSkill) {
  auto& wolf = battle.add("Wolf", 1, {12, 0, 0});
  auto use = useOn(wolf);
  EXPECT_EQ(step(*use), "Processing walks");
  battle.step();
  EXPECT_EQ(step(*use), "Processing");
  wolf.setPos({13, 0, 0});
  // The target has moved by 1 from where the hero was sent, which doesn't need a new path yet. At
  // 13.5 it has moved by 1.5, and the hero is sent again.
  EXPECT_EQ(step(*use), "Processing");
  wolf.setPos({13.5f, 0, 0});
  EXPECT_EQ(step(*use), "Processing walks");
  for (int i = 0; i < 600 && !hero->isIdle(stands); ++i) battle.step(0.05f);
  // The distance is measured to the edge of the wolf, hence its radius is added.
  EXPECT_NEAR(distTo(wolf.getPos()), 4.5f + wolf.getRadius(), 0.2f);
  EXPECT_EQ(step(*use), "Completed");
  EXPECT_EQ(step(*useOn(wolf)), "Processing");  // still busy with the first skill
  wolf.setCurHp(0);
  // The hero is still busy, but a dead target fails at once instead of waiting.
  EXPECT_EQ(step(*useOn(wolf)), "Failed");

  // A very short range isn't reduced by the safety margin.
  auto& other = battle.add("Wolf", 1, hero->getPos() + Vector3(0.3f, 0, 0));
  // Ends the first skill, which would otherwise keep the result at "Processing".
  hero->stopAll();
  battle.step();
  EXPECT_EQ(step(*useOn(other, 1)), "Completed");
}

TEST_F(ReachTest, WaitsIfAnArrowInFlightWillKillTheTarget) {
  auto arrow = make<ProjectileData>();
  arrow->name = "arrow";
  // At this speed the arrow needs about 4 seconds to a target at distance 4, so it is still in the
  // air after 1 and after 2.5 seconds.
  arrow->_speed = 1;
  arrow->movePath->moveType = MovePath::MoveType::Direct;
  auto arrows = make<ProjectileTable>();
  arrows->Add(arrow);
  battle.put(arrows);
  auto& bow = skill(2);
  bow.isDefault = true;
  bow.oper0->timings = empty;  // only the arrow deals damage
  bow.projectile = make<SkillProjectileFireData>();
  bow.projectile->projectileName = "arrow";
  bow.projectile->timings = {0};
  bow.projectile->projectileData = arrow;
  enter("town");
  // Shoots an arrow, waits and returns what a new skill on the same target does meanwhile.
  // "Processing" means that it holds back because of the arrow.
  auto shootAt = [&](Monster& target, float hp, float seconds) {
    hero->stopAll();
    // An arrow from the previous call would otherwise count as well.
    hero->skillMgr.DestroyAllProjectiles();
    target.setCurHp(hp);
    hero->executeSkill(hero->findSkill(2), SkillTarget(&target), 7);
    battle.step(0.1f, int(seconds * 10));
    // Makes sure that the arrow is still flying, as the status would prove nothing without it.
    EXPECT_EQ(hero->skillMgr.getProjectiles().size(), 1);
    return step(*useOn(target));
  };
  auto& wolf = battle.add("Wolf", 1, {4, 0, 0});
  EXPECT_EQ(shootAt(wolf, 1, 1), "Processing");
  EXPECT_EQ(shootAt(wolf, 1, 2.5f), "Completed");  // the arrow may have missed
  // The arrow can't kill a target with that much health, so there is no reason to wait.
  EXPECT_EQ(shootAt(wolf, 1e9f, 1), "Completed");
  // The damage to players can't be predicted.
  EXPECT_EQ(shootAt(battle.add("Crusader", 1, {4, 0, 0}), 1, 1), "Completed");
}

}  // namespace
}  // namespace Kelvo
