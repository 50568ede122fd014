/*
 * Runs real battles and checks what is drawn for their projectiles, by looking at the nodes below
 * ProjectileProxy::root(). The fixture holds one skill and one projectile row; a test changes
 * them, adds units, which puts both into the battle's tables, then shoots and advances frames. The
 * Clock steps the simulation within each frame, so disabling it leaves only the display running.
 * Tests with several cases call end() and begin() for each case, which replaces the world, its
 * display, the skill and the row.
 */
#include "Kelvo/battle/proxies/ProjectileProxy.h"

#include "engine/scene/Scene.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/MissileProxy.h"
#include "Kelvo/battle/proxies/ProjectileProxy_GhostStorm.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/effects/EffectsTest.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {
namespace {

using namespace ProjectileDataExt;

// A battle that runs without a server, and is displayed. The only skill of its units shoots the projectile in `row`.
struct ProjectileProxyTest : KelvoTest, IWorldEventCallback {
  // Steps the battle at the same point of the frame as the game does.
  struct Clock : Component {
    static constexpr auto frameOrder = FrameOrder::Simulation;
    // Has to be set before the first frame, since calling an empty std::function throws.
    std::function<void()> step;
    void onFrame() override { step(); }
  };

  ProjectileProxyTest() {
    battle.put<LevelDifferReduceTable>("0,1,1,1,1\n");
    begin();
    clock.step = [this] { battle.step(frameTime.delta); };
  }
  ~ProjectileProxyTest() override { end(); }

  // Makes a new skill and row as well, so a case has to change them after this call; changes to
  // the previous ones are lost.
  void begin() {
    simul = make<BattleSimulation>(make<FieldBattleParam>(), &battle.field,
                                   BattleWorld::Options{.authority = Authority::Server});
    battle.world = &simul->world();
    heard = battle.world->events.addEventCallback(*this);
    stage = create("stage");
    proxy = make<WorldProxy>(WorldProxy::Setup{.myTeamId = 900, .simul = simul, .parent = stage});
    proxy->init();
    skill = make<SkillData>();
    skill->raceType = RaceType("Crusader");
    skill->skillType = 1;
    skill->maxDist = 20;
    skill->postActionDelay = 0.1f;
    skill->projectile = make<SkillProjectileFireData>();
    skill->projectile->projectileName = "arrow";
    skill->projectile->timings = {0};
    skill->oper0 = make<SkillOperation>();
    skill->oper0->damageOp = make<SkillDamageOpData>();
    skill->oper0->damageOp->attrType = AttributeType::Physical;
    skill->oper0->damageOp->dmgRate = 0.0001f;
    row = make<ProjectileData>();
    row->name = "arrow";
    row->_speed = 10;
    row->movePath->moveType = MovePath::MoveType::Direct;
  }
  void end() {
    proxy->Release(false);
    proxy = nullptr;
    WorldProxy::instance = nullptr;
    destroyNow(*stage);
    // root() is shared by all tests, so projectiles left here would be found by drawn() and shot()
    // in the next case.
    for (auto* child : ProjectileProxy::root().children()) destroyNow(*child);
  }

  // Fills the tables with the current skill and row before the unit is added, and gives the unit
  // that skill by its type 1 and level 1. Ids go on counting after begin(), as lastId isn't reset.
  Monster& add(int team, const Vector3& pos) {
    auto skills = make<SkillTable>();
    skills->Add(skill);
    battle.put(skills);
    auto rows = make<ProjectileTable>();
    rows->Add(row);
    battle.put(rows);
    skill->projectile->projectileData = row;
    auto info = WithBattle::infoOf("Crusader");
    info->Id = ++lastId;
    info->skillInfos = {make<MonsterSkillInfo>()};
    info->skillInfos[0]->skillType = 1;
    info->skillInfos[0]->skillLevel = 1;
    return battle.add(info, team, pos);
  }
  void shoot(Monster& shooter, const SkillTarget& target) { shooter.executeSkill(shooter.findSkill(1), target, 7); }
  void run(float seconds, float each = 0.05f) {
    // Comparing with half a frame keeps rounding errors in `seconds` from adding or dropping a
    // frame: run(0.2f) gives 4 frames of 0.05 s, even if the remainder isn't exactly 0 at the end.
    for (; seconds > each / 2; seconds -= each) frame(each);
  }

  // Counts only direct children of root() that are alive and have a Renderer below them, so a
  // projectile that shows nothing is left out.
  static std::vector<Node*> drawn() {
    std::vector<Node*> found;
    for (auto* child : ProjectileProxy::root().children())
      if (child->isAlive() && !child->getBelow<Renderer>(false).empty()) found.push_back(child);
    return found;
  }
  static ProjectileProxy& shot() {
    auto all = ProjectileProxy::root().getBelow<ProjectileProxy>(true);
    // Throwing ends the test with a clear message, where back() on an empty list would be
    // undefined behaviour.
    if (all.empty()) throw Error("nothing flies");
    return *all.back();
  }

  // Records the distance between a hit unit and the nearest projectile drawn.
  void onExecuteOperationProcToTarget(const OperationExecution&, Monster& target, const OperationResult&) override {
    // Stays at 99 if nothing is drawn at the moment of the hit, which then exceeds any `reach`
    // allowed.
    float nearest = 99;
    for (auto* node : drawn()) nearest = std::min(nearest, MathHelper::CalcDist2D(node->worldPos(), target.getPos()));
    // Keeps the worst hit of the case, so a single one far from its projectile is enough to fail
    // it.
    farthestHit = std::max(farthestHit, nearest);
    ++hits;
  }
  int hits = 0;
  float farthestHit = 0;

  WithBattle battle;
  Clock& clock = create("clock").add<Clock>();
  Ref<BattleSimulation> simul;
  Ref<WorldProxy> proxy;
  Live<Node> stage;
  Subscription heard;
  Ref<SkillData> skill;
  Ref<ProjectileData> row;
  uint64_t lastId = 0;
};

TEST_F(ProjectileProxyTest, IsDrawnWhereItHits) {
  struct Case {
    const char* name;
    std::function<void(ProjectileData&)> make;
    // At speed 10 and 0.05 s per frame a projectile moves 0.5 units per step, so 0.6 leaves a
    // small margin.
    float reach = 0.6f;  // largest distance allowed: one step of the flight, or the radius
    // False where nobody may be hit. farthestHit then stays 0, and only the hit count and the
    // cleanup are really tested.
    bool hits = true;
  };
  const Case cases[] = {
      {"straight", [](auto&) {}},
      {"curved", [](auto& row) { row.movePath->moveType = MovePath::MoveType::Curved, row.movePath->midHeight = 2; }},
      {"lightning", [](auto& row) { (row.ext_Lightning = make<Lightning>())->duration = 1; }},
      {"laser", [](auto& row) { (row.ext_Laser = make<Laser>())->duration = 0.5f; }, 1},
      {"back again", [](auto& row) { row.ext_BloodSucking = make<BloodSucking>(), row.shareMove = true; }, 1, false},
      {"chain",
       [](auto& row) {
         auto& chain = *(row.ext_Chain = make<Chain>());
         chain.maxBounce = 3;
       }},
      {"pierce", [](auto& row) { (row.ext_Pierce = make<Pierce>())->pierceDist = 9; }},
      {"mine",
       [](auto& row) {
         auto& mine = *(row.ext_Mine = make<Mine>());
         mine.check_radius = mine.explosion_radius = 0.5f;
         row.movePath->moveType = MovePath::MoveType::Curved;
         row.movePath->midHeight = 2;
       }},
      {"bomb", [](auto& row) { (row.ext_TimeBomb = make<TimeBomb>())->dist = 0; }},
      {"dot", [](auto& row) { (row.ext_Dot = make<ProjectileDataExt::Dot>())->range = 0.5f; }},
      {"wild", [](auto& row) { row.ext_CurvedMissile = make<CurvedMissile>(); }, 0.8f},
      {"missiles",
       [](auto& row) {
         auto& missiles = *(row.ext_MultiMissile = make<MultiMissile>());
         missiles.missilePath = make<MovePath>();
         missiles.missilePath->moveType = MovePath::MoveType::AngleCurved;
         missiles.missilePath->midRatio = 0.5f;
         missiles.missilePath->midHeight = 2;
         missiles.arrowDelay = 1;
         missiles.count = 3;
       }},
      {"rain",
       [](auto& row) {
         auto& rain = *(row.ext_ArrowRain = make<ArrowRain>());
         rain.radius = 2;
         rain.arrowFrom = Vec3(0, 6, 0);
       },
       3},
  };
  for (auto& c : cases) {
    end();
    begin();
    c.make(*row);
    auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
    // Stands 2 units behind the target, where chains and piercing projectiles can hit it too, so
    // those hits are measured as well.
    add(1, {7, 0, 0});
    hits = 0;
    farthestHit = 0;
    shoot(shooter, SkillTarget(&target));
    // A straight flight over 5 units takes 0.5 s. The remaining time is for bounces, delays and
    // effects that last, which must have ended before drawn() is checked.
    run(8);
    EXPECT_EQ(hits > 0, c.hits) << c.name;
    EXPECT_LT(farthestHit, c.reach) << c.name;
    // The mine is exempt from the cleanup check. The std::string makes this a comparison of texts
    // instead of pointers.
    if (c.name != std::string("mine")) EXPECT_EQ(drawn().size(), 0) << c.name;
  }
}

// Shoots three times in a row, each time after the previous effect has gone, so that one pooled
// instance can serve all the shots.
TEST_F(ProjectileProxyTest, ReturnsItsEffectsToThePool) {
  const char *proxyFile = "assets/data/effectdata/_projectile/arrow#proxy.effect",
             *endless = R"({"components": [{"class": "Particles"}, {"class": "ParticleRenderer"}]})";
  EffectsTest::Bundles archives;
  archives.archive = pack({{"assets/data/effect/glow.template", endless},
                           {proxyFile, R"({"eff": "effect/glow.template", "shouldBeDestroyed": true})"}});
  auto paths = make<EffectPathTable>();
  paths->Add("effectdata/_projectile", proxyFile);
  EffectTable::instance->init(archives, paths);
  module<AssetLoader>();
  module<BattleResourcePool>();
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  for (int i = 0; i < 3; ++i) {
    shoot(shooter, SkillTarget(&target));
    // After 0.2 s at speed 10 the arrow has covered about 2 of the 5 units, so its effect must
    // still be below it.
    run(0.2f);
    EXPECT_TRUE(shot().node().findBelow("glow.template"));
    run(3);
    EXPECT_TRUE(drawn().empty());
  }
  int made = 0;
  // An instance that waits in the pool is expected among the scene roots. A count of 0 would mean
  // that it was destroyed, and more than 1 that a shot made a new one instead of reusing it.
  for (auto* root : sceneRoots()) made += root->name == "glow.template";
  EXPECT_EQ(made, 1);
}

TEST_F(ProjectileProxyTest, LeavesNothingBehindWhenTheBattleEnds) {
  for (auto kind : {ProjectileKind::Normal, ProjectileKind::MultiMissile, ProjectileKind::ArrowRain}) {
    end();
    begin();
    if (kind == ProjectileKind::MultiMissile) row->ext_MultiMissile = make<MultiMissile>();
    if (kind == ProjectileKind::MultiMissile) row->ext_MultiMissile->missilePath = make<MovePath>();
    if (kind == ProjectileKind::ArrowRain) row->ext_ArrowRain = make<ArrowRain>();
    auto& target = add(1, {9, 0, 0});
    // Each shot has a shooter of its own. They stand in 8 places, z 0 to 7, with 5 units in each.
    for (int i = 0; i < 40; ++i) shoot(add(0, {0, 0, float(i % 8)}), SkillTarget(&target));
    // The target is 9 units away, a flight of about 0.9 s at speed 10, so the battle ends while
    // the projectiles are still on their way.
    run(0.7f);
    // At least one per shooter; the kinds with sub-effects may draw more.
    EXPECT_GE(drawn().size(), 40) << toText(kind);
    proxy->onBattleEnd(0, true);
    for (float time = 0; time < 1.1f; time += 0.1f) frame();  // arrows that are already falling still land
    EXPECT_EQ(drawn().size(), 0) << toText(kind);
  }
}

TEST_F(ProjectileProxyTest, StaysWithItsShooterAndFollowsItsTarget) {
  struct Case {
    bool startRelative, targetRelative, shareMove;
  };
  for (auto& c : {Case{false, false, false}, {true, false, false}, {false, true, false}, {true, true, true}}) {
    end();
    begin();
    row->startRelative = c.startRelative;
    row->targetRelative = c.targetRelative;
    row->shareMove = c.shareMove;
    row->_speed = 4;
    // The projectile is made when the skill starts but fired 0.5 s later. That leaves a time in
    // which it is attached to the shooter, checked after 0.1 s.
    skill->projectile->createAtStart = true;
    skill->projectile->timings = {0.5f};
    // "bottom" adds nothing to the offset, so the arrow is exactly at the origin of the model and
    // can be compared without a tolerance.
    skill->projectile->firePos = {"bottom"};
    auto &shooter = add(0, {}), &target = add(1, {8, 0, 0});
    shoot(shooter, SkillTarget(&target));
    run(0.1f);
    auto& arrow = shot();
    ASSERT_FALSE(arrow.projectile()->fired());
    auto& body = shooter.getProxy<Combatant>()->character()->model;
    if (!c.shareMove) {
      // Only the figure is moved, not the simulated unit. Calling onFrame() directly updates the
      // arrow without a simulation step in between.
      body->setWorldPos({0, 0, 2});
      arrow.onFrame();
      EXPECT_EQ(arrow.node().worldPos(), Vector3(0, 0, 2));
    }
    // Now 0.7 s have passed, 0.2 s since the shot. At speed 4 the arrow has flown less than 1 of 8
    // units, so the path is still in use when its ends are moved.
    run(0.6f);
    ASSERT_TRUE(arrow.projectile()->fired());
    auto from = arrow.getPathPos(0), to = arrow.getPathPos(1);
    // The unit and its figure are both moved, so the check holds whichever of them the start
    // follows.
    shooter.setPos({0, 0, -3});
    body->setWorldPos({0, 0, -3});
    target.setPos({8, 0, 3});
    EXPECT_EQ(arrow.getPathPos(0) != from, c.startRelative);
    EXPECT_EQ(arrow.getPathPos(1) != to, c.targetRelative);
    // When the target is removed, its last position is kept instead of the origin.
    to = arrow.getPathPos(1);
    battle.world->removeEntity(target.getUid());
    EXPECT_EQ(arrow.getPathPos(1), to);
  }
}

// The dash covers 6 units at speed 10 in 0.6 s. After 0.4 s the figure must be under way, and
// after 1.4 s it must stand exactly on the target.
TEST_F(ProjectileProxyTest, TakesItsShooterAlongInADash) {
  row->dash = row->onGround = true;
  auto &shooter = add(0, {}), &target = add(1, {6, 0, 0});
  auto& figure = *shooter.getProxy<Combatant>();
  shoot(shooter, SkillTarget(&target));
  run(0.4f);
  EXPECT_GT(figure.getPos().x, 1);
  run(1);
  EXPECT_EQ(figure.getPos(), target.getPos());
}

TEST_F(ProjectileProxyTest, StartsAtTheGivenPointOfTheBody) {
  auto& figure = *add(0, {3, 0, 0}).getProxy<Combatant>();
  auto& body = *figure.character();
  auto& bone = create("Quiver", body.model.get());
  // Bones are found regardless of case, as "quiver" below has to find this one. The expected point
  // is its position plus the offset of 1 along x.
  bone.setPos({0, 1, -0.5f});
  float middle = body.bodyCenter().y;
  const std::pair<const char*, Vector3> cases[] = {
      {"", {1, 0.5f, 0}},        {"center", {1, middle, 0}}, {"Center", {1, middle, 0}},  {"bottom", {1, 0, 0}},
      {"TOP", body.topEffPos()}, {"quiver", {1, 1, -0.5f}},  {"nowhere", {1, middle, 0}},
  };
  for (auto& [name, offset] : cases) {
    auto place = make<ProjectileProxyPos>(figure, name, Vector3{1, 0, 0});
    // With a hand bone an empty name starts there, and the expected 0.5 above the ground doesn't
    // apply.
    if (!*name && figure.rightHandBone()) continue;
    // The offsets are local to the body, so they are rotated with it before the comparison.
    EXPECT_LT((place->getPosition() - body.model->worldPos() - body.model->worldRot() * offset).magnitude(), 0.01f)
        << name;
  }
}

TEST_F(ProjectileProxyTest, MovesBetweenTheStepsOfTheSimulation) {
  row->movePath->moveType = MovePath::MoveType::Curved;
  row->movePath->midRatio = 0.5f;
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  shoot(shooter, SkillTarget(&target));
  frame(0.05f);
  // From here on the simulation stands still, and any movement comes from the display's own
  // estimate.
  clock.setEnabled(false);
  frame(0.01f);
  auto x = [] { return shot().node().worldPos().x; };
  float first = x();
  frame(0.1f);
  // 0.1 s at speed 10 is 1 unit.
  EXPECT_NEAR(x() - first, 1, 0.1f);
  frameTime.timeScale = 0;
  frame(0.1f);
  EXPECT_NEAR(x() - first, 1, 0.1f);
  frameTime.timeScale = 1;
  frame(0.5f);
  EXPECT_GT(x(), 5.5f);  // beyond the target, until the next step of the simulation
  auto arrow = Live<ProjectileProxy>(shot());
  clock.setEnabled(true);
  frame(0.05f);
  // The display goes back to the simulation's progress, which is only two steps of 0.05 s, about 1
  // unit.
  EXPECT_LT(x(), 2);
  arrow->destroy(true);
  EXPECT_FALSE(arrow);

  // A projectile without a duration arrives at once.
  end();
  begin();
  row->_speed = 0;
  row->ext_Dot = make<ProjectileDataExt::Dot>();
  shoot(add(0, {}), SkillTarget(&add(1, {5, 0, 0})));
  frame(0.05f);
  frame(0.05f);
  EXPECT_NEAR(x(), 5, 0.01f);
}

TEST_F(ProjectileProxyTest, MissilesFollowTheirTarget) {
  auto& missiles = *(row->ext_MultiMissile = make<MultiMissile>());
  missiles.missilePath = make<MovePath>();
  missiles.missilePath->moveType = MovePath::MoveType::Direct;
  missiles.count = 1;
  missiles.duration = 0.1f;
  missiles.arrowDelay = 1;
  auto &shooter = add(0, {}), &target = add(1, {6, 0, 0});
  shoot(shooter, SkillTarget(&target));
  while (ProjectileProxy::root().getBelow<MissileProxy>(true).empty()) frame(0.05f);
  auto missile = ProjectileProxy::root().getBelow<MissileProxy>(true).front();
  auto from = missile->node().worldPos();
  EXPECT_EQ(missile->currentPos(), from);
  frame(0.5f);
  // Half of the arrowDelay of 1 s has passed, so on a direct path the missile is midway between
  // its start and x = 6.
  EXPECT_NEAR(missile->node().worldPos().x, (from.x + 6) / 2, 0.3f);
  // Moves only the figure, which shows that the missile's path ends at what is displayed and not
  // at the simulated position.
  target.getProxy<Combatant>()->character()->model->setWorldPos({6, 0, 4});
  EXPECT_NEAR(missile->getPathPos(1).z, 4, 0.01f);
  EXPECT_EQ(missile->starterId(), shooter.getUid());
  // Ending the projectile must also end the missiles it has sent out, at the latest in the next
  // frame.
  shot().destroy(false);
  frame();
  EXPECT_FALSE(missile);
}

TEST_F(ProjectileProxyTest, GhostsSurroundTheTargetAndAttack) {
  auto& storm = *(row->ext_GhostStorm = make<GhostStorm>());
  storm.ghostNum = 4;
  storm.radius = 2;
  row->movePath->moveType = MovePath::MoveType::FixedAtTarget;
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  shoot(shooter, SkillTarget(&target));
  run(0.1f);
  // The cast to a reference throws if the row led to another class of projectile.
  auto& drawn = dynamic_cast<ProjectileProxy_GhostStorm&>(shot());
  ASSERT_EQ(drawn.ghosts().size(), 4);
  for (auto& ghost : drawn.ghosts()) EXPECT_NEAR(MathHelper::CalcDist2D(ghost->position(), target.getPos()), 2, 0.01f);
  auto busy = [&] {
    std::string all;
    for (auto& ghost : drawn.ghosts()) all += ghost->attacking() ? "x" : "-";
    return all;
  };
  target.setPos({5, 0, 1.5f});
  // The nearest ghost is chosen by the simulated position, but the ghost turns towards the figure,
  // so both are moved.
  target.getProxy<Combatant>()->setPos(target.getPos());
  drawn.onEvent("attack", SkillTarget(&target));
  // Ghost 0 is at (5, 0, 2), only 0.5 from the target. Ghosts 1 and 3 are about 2.5 away and ghost
  // 2 is 3.5 away.
  EXPECT_EQ(busy(), "x---");
  drawn.onEvent("attack", SkillTarget(&target));
  // Ghost 0 is still the nearest but busy, so the attack goes to the next one.
  EXPECT_EQ(busy(), "xx--");
  run(1.2f);
  EXPECT_EQ(busy(), "----");
}

}  // namespace
}  // namespace Kelvo
