/*
 * Checks whom projectiles hit and when, where they are aimed and start, and how they are shared
 * between server and clients, restored and ended. The fixture builds a small battle with one skill
 * and one projectile row; a test edits these rows, adds a shooter and targets, and then runs the
 * skill in steps of a tenth of a second. Hits are recorded as text of the form "step:unit", so one
 * string holds both time and order. With speed 10 a projectile covers one unit of distance in each
 * step, which most expected values build on.
 */
#include "KelvoBattleLib/battle/skills/Projectile.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

namespace KelvoBattleLib {
namespace {

// Shooter at 0,0 with one skill that fires at once, and targets on a line.
class Projectiles : public WithBattle {
 protected:
  Projectiles() { renew(); }
  // Units keep the rows that they were created with, so each case needs new ones.
  void renew() {
    // Replaces the world, so the recorder has to be subscribed again for the new one.
    start(Authority::Server);
    subscription_ = world->events.addEventCallback(hits);
    put<LevelDifferReduceTable>("0,1,1,1,1\n");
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
    // Ids start over, so that the unit added first is 1, and the targets after it are 2, 3 and so
    // on.
    id_ = 0;
  }

  // Puts the current skill and row into new tables before it creates the unit. Tests therefore
  // edit both before they add the units that use them.
  Monster& add(int team, const Vector3& pos) {
    auto skills = make<SkillTable>();
    skills->Add(skill);
    put(skills);
    auto rows = make<ProjectileTable>();
    rows->Add(row);
    put(rows);
    skill->projectile->projectileData = row;
    auto info = infoOf("Crusader");
    info->Id = ++id_;
    info->skillInfos = {make<MonsterSkillInfo>()};
    info->skillInfos[0]->skillType = 1;
    info->skillInfos[0]->skillLevel = 1;
    return WithBattle::add(info, team, pos);
  }
  // Returns which unit is hit when, in tenths of a second: "5:2 " for the second unit after half a second.
  std::string shoot(Monster& shooter, const SkillTarget& target, int frames = 60) {
    // The 7 is the id of the run, which tests use again when they stop it.
    shooter.executeSkill(shooter.findSkill(1), target, 7);
    for (int i = 0; i < frames; ++i) {
      // Steps count from 0: a target 5 units away is reached at the end of the fifth step, which
      // is logged as 4.
      hits.frame = i;
      step();
    }
    // Each projectile has to be over within the frames given, 6 seconds by default.
    EXPECT_TRUE(shooter.skillMgr.getProjectiles().isEmpty());
    return std::exchange(hits.log, {});
  }

  Ref<SkillData> skill;
  Ref<ProjectileData> row;
  struct Hits : IWorldEventCallback {
    std::string log;
    int frame = 0;
    void onExecuteOperationProcToTarget(const OperationExecution&, Monster& target, const OperationResult&) override {
      log += std::to_string(frame) + ":" + std::to_string(target.getUid()) + " ";
    }
  } hits;

 private:
  Subscription subscription_;
  uint64_t id_ = 0;
};

TEST_F(Projectiles, EachKindHitsTheRightUnitsInTime) {
  using namespace ProjectileDataExt;
  // Fills a new record and returns it, so that a case can set its extension in one expression.
  auto with = [](auto record, auto set) {
    set(*record);
    return record;
  };
  struct Case {
    const char* name;
    std::function<void(ProjectileData&)> make;
    const char* hits;
  };
  // Each case runs against enemies 2, 3 and 4 at a distance of 5, 6 and 7, aimed at 2. Where a
  // time lies inside a step, the hit comes at its end: a laser of 0.25 seconds hits in the third
  // step, logged as 2.
  const Case cases[] = {
      {"normal", [](auto&) {}, "4:2 "},
      {"marble", [](auto& row) { row.ext_ThrowMarble = make<ThrowMarble>(); }, "4:2 "},
      {"lightning", [&](auto& row) { row.ext_Lightning = with(make<Lightning>(), [](auto& e) { e.duration = 1; }); },
       "9:2 "},
      {"laser", [&](auto& row) { row.ext_Laser = with(make<Laser>(), [](auto& e) { e.duration = 0.25f; }); }, "2:2 "},
      {"storm", [&](auto& row) { row.ext_GhostStorm = with(make<GhostStorm>(), [](auto& e) { e.duration = 2; }); }, ""},
      {"dot",
       [&](auto& row) {
         row.ext_Dot = with(make<ProjectileDataExt::Dot>(), [](auto& e) {
           // The third interval ends together with the duration, and its hit at step 29 is still
           // expected.
           e.duration = 3;
           e.interval = 1;
           e.range = 0.5f;
         });
       },
       "9:2 9:3 19:2 19:3 29:2 29:3 "},
      {"bomb",
       [&](auto& row) {
         row.ext_TimeBomb = with(make<TimeBomb>(), [](auto& e) {
           e.dist = 0;
           // Counts from the arrival in step 4, which is included: ten steps of 0.1 end with step
           // 13.
           e.delay = 1;
           e.radius = 0.5f;
         });
       },
       "13:2 13:3 "},
      {"mine",
       [&](auto& row) {
         row.ext_Mine = with(make<Mine>(), [](auto& e) {
           // After step 12 it has lain for 0.9 seconds, after step 13 for 1, so it goes off in
           // step 13.
           e.delay = 0.95f;
           e.check_radius = 0.5f;
           e.explosion_radius = 1.5f;
         });
       },
       "13:2 13:3 13:4 "},
      {"chain",
       [&](auto& row) {
         row.ext_Chain = with(make<Chain>(), [](auto& e) {
           // The first target counts, so two bounces follow, each over 1 unit and thus 1 step.
           e.maxBounce = 3;
           e.bounceDistance = 2;
         });
       },
       "4:2 5:3 6:4 "},
      {"pierce",
       [&](auto& row) {
         row.ext_Pierce = with(make<Pierce>(), [](auto& e) {
           e.pierceDist = 9;
           // Used up by units 2 and 3, so 4 is spared although it lies within the 9 units.
           e.maxHitCount = 2;
         });
       },
       "4:2 5:3 "},
      {"curved", [&](auto& row) { row.ext_CurvedMissile = make<CurvedMissile>(); }, "4:2 "},
      {"dot of a skill with an area, which moves along",
       [&](auto& row) {
         skill->rangeType = MonsterSkillRangeType::MultiTargetInCircle;
         skill->applyAreaWidth = 0.6f;
         row.ext_Dot = with(make<ProjectileDataExt::Dot>(), [](auto& e) {
           e.duration = 0.7f;
           // Intervals end in steps 1, 3 and 5, with the projectile at 2, 4 and 5. The first is
           // too far from anyone, the second reaches unit 2, the third also 3.
           e.interval = 0.2f;
         });
       },
       "3:2 5:2 5:3 "},
      {"dot for friends",
       [&](auto& row) {
         // The shooter is the only one on its side, and it counts as its own friend.
         skill->applyType = MonsterSkillApplyType::Friend;
         row.ext_Dot = with(make<ProjectileDataExt::Dot>(), [](auto& e) {
           e.duration = e.interval = 1;
           e.range = 9;
         });
       },
       "9:1 "},
      {"bomb at a distance",
       [&](auto& row) {
         row.ext_TimeBomb = with(make<TimeBomb>(), [](auto& e) {
           // Flies past its target to 7, where it arrives in step 6 and finds only unit 4.
           e.dist = 7;
           e.delay = 0;
           e.radius = 0.2f;
         });
       },
       "6:4 "},
      {"bomb at a distance, with the area of its skill",
       [&](auto& row) {
         skill->rangeType = MonsterSkillRangeType::MultiTargetInCircle;
         skill->applyAreaWidth = 0.2f;
         // Without a radius in the row the bomb hands its position to the skill, whose own area
         // then has to find the unit.
         skill->projectile->hitToMulti = true;
         row.ext_TimeBomb = with(make<TimeBomb>(), [](auto& e) {
           e.dist = 7;
           e.delay = 0;
         });
       },
       "6:4 "},
      {"chain with an area",
       [&](auto& row) {
         row.ext_Chain = with(make<Chain>(), [](auto& e) {
           // Leaves no bounce, so unit 3 can only be hit through the radius.
           e.maxBounce = 1;
           e.dmgRadius = 0.6f;
         });
       },
       "4:2 4:3 "},
      // Only hits in a frame that takes no time.
      {"blood", [&](auto& row) { row.ext_BloodSucking = make<BloodSucking>(); }, ""},
      {"arrows",
       [&](auto& row) {
         row.ext_ArrowRain = with(make<ArrowRain>(), [](auto& e) {
           e.radius = e.minRadius = 0;
           e.arrowNum = 3;
           // One arrow in every 0.25 seconds, each landing 0.3 later: at 0.55, 0.8 and 1.05
           // seconds, in steps 5, 7 and 10.
           e.duration = 0.75f;
           e.arrowDmgDelay = 0.3f;
           e.arrowDmgRadius = 0.1f;
         });
       },
       "5:2 7:2 10:2 "},
      {"missiles",
       [&](auto& row) {
         row.ext_MultiMissile = with(make<MultiMissile>(), [](auto& e) {
           e.count = 2;
           // Two missiles at 0.25 and 0.5 seconds, each landing 0.2 later: at 0.45 and 0.7, in
           // steps 4 and 6.
           e.duration = 0.5f;
           e.arrowDelay = 0.2f;
         });
       },
       "4:2 6:2 "},
      {"sweep",
       [&](auto& row) {
         row.ext_Tarintus_Skill1 = with(make<Tarintus_Skill1>(), [](auto& e) {
           e.angle = 90;
           e.duration = 1.1f;
           // Reaches 5 and 6 but not 7. Both units stand in the middle of the arc, so they are hit
           // in the same step.
           e.maxdist = 6.1f;
         });
       },
       "5:2 5:3 "},
  };
  for (auto& c : cases) {
    renew();
    // Comes after renew(), since some cases also change the new skill, and before the units are
    // added.
    c.make(*row);
    auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
    add(1, {6, 0, 0});
    add(1, {7, 0, 0});
    EXPECT_EQ(shoot(shooter, SkillTarget(&target)), c.hits) << c.name;
  }
}

TEST_F(Projectiles, FlyAtTheirTimingsInEachRun) {
  for (bool createAtStart : {false, true}) {
    renew();
    skill->projectile->timings = {0, 0.3f};
    skill->projectile->createAtStart = createAtStart;
    auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
    // The second one is fired in step 2, which reaches 0.3 seconds, and moves during that whole
    // step, so it arrives in step 6. A second run has to give the same times.
    for (int run : {1, 2}) EXPECT_EQ(shoot(shooter, SkillTarget(&target)), "4:2 6:2 ") << createAtStart << run;
    shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);
    step();
    // After one step only the first timing has come. The second projectile exists already if both
    // are created at the start.
    EXPECT_EQ(shooter.skillMgr.getProjectiles().size(), createAtStart ? 2 : 1);
    shooter.skillMgr.StopAll();  // only what was fired flies on
    EXPECT_EQ(shooter.skillMgr.getProjectiles().size(), 1);
  }
}

TEST_F(Projectiles, AreAimedAsTheSkillSays) {
  struct Aims : IWorldEventCallback {
    std::string log;
    void onProjectileCreated(Projectile& projectile) override {
      auto pos = projectile.target().getPos(projectile.shooter().world());
      // Adding 0 turns a negative zero into a positive one, which would otherwise be written with
      // a minus sign.
      log += format("{0:F0},{1:F0} ", pos.x + 0.0f, pos.z + 0.0f);
    }
  } aims;
  const struct {
    const char* name;
    std::function<void(SkillData&, SkillProjectileFireData&)> edit;
    const char* aims;
    Vector3 target = {5, 0, 0};
  } cases[] = {
      {"at offsets from the shooter",
       [](auto& skill, auto&) { skill.rangePivotPosList = {Vec3{0, 0, 2}, Vec3{0, 0, -1}}; }, "2,0 -1,0 "},
      {"at angles",
       [](auto&, auto& fire) {
         // The shooter looks along x towards its target. Each angle gives a position 1 unit away,
         // and -90 degrees points to positive z.
         fire.angles = {-90, 0, 90};
         fire.fireToMulti = true;
       },
       "0,1 1,0 0,-1 "},
      {"at angles from its own direction",
       [](auto&, auto& fire) {
         // The target stands where the shooter is, so no direction follows from it, and the
         // shooter's own one along z is used.
         fire.angles = {0};
         fire.fireToMulti = true;
       },
       "0,1 ",
       {}},
      {"at angles from an offset",
       [](auto&, auto& fire) {
         fire.angles = {-90, 0, 90};
         fire.fireToMulti = true;
         // The aims are now 3 units away instead of 1, at the same angles.
         fire.fireOffset = Vec3{0, 0, 3};
       },
       "0,3 3,0 0,-3 "},
      {"one angle for each timing",
       [](auto&, auto& fire) {
         // Without fireToMulti the angles are not all used at once: each timing takes the one with
         // its own number.
         fire.angles = {0, 90};
         fire.timings = {0, 0.1f};
       },
       "1,0 0,-1 "},
      {"at all targets",
       [](auto& skill, auto& fire) {
         skill.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
         skill.applyAreaWidth = 2;
         fire.fireToMulti = true;
       },
       "5,0 6,0 "},
  };
  for (auto& c : cases) {
    renew();
    auto subscription = world->events.addEventCallback(aims);
    c.edit(*skill, *skill->projectile);
    auto &shooter = add(0, {}), &target = add(1, c.target);
    add(1, {6, 0, 0});
    shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);
    // Three steps are enough for the later timing at 0.1 seconds.
    step(0.1f, 3);
    EXPECT_EQ(std::exchange(aims.log, {}), c.aims) << c.name;
  }
}

TEST_F(Projectiles, CanFollowTheirEnds) {
  const struct {
    bool start, target, dash;
    float z;  // halfway, after the shooter has moved to z = 4 and the target to z = 6
  } cases[] = {{false, false, false, 0}, {true, false, false, 2}, {false, true, false, 3}, {false, true, true, 3}};
  for (auto& c : cases) {
    renew();
    row->startRelative = c.start;
    row->targetRelative = c.target;
    row->dash = c.dash;
    auto &shooter = add(0, {}), &target = add(1, {9, 0, 0});
    shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);
    // The path of 9 units takes 0.9 seconds. This and the next short step end at 0.45, halfway, so
    // z is the mean of both ends: (4 + 0) / 2 = 2 or (0 + 6) / 2 = 3.
    step(0.44f);
    shooter.setPos({0, 0, 4});
    target.setPos({9, 0, 6});
    step(0.01f);
    EXPECT_NEAR(shooter.skillMgr.getProjectiles()[0]->getPos().z, c.z, 0.01f) << &c - cases;
    // A dash takes the shooter along, to about 4.5 by now; otherwise its x stays 0.
    EXPECT_EQ(shooter.getPos().x > 4, c.dash) << &c - cases;
  }
}

TEST_F(Projectiles, StartAtAPointOfTheirShooter) {
  skill->projectile->fireOffset = Vec3{0, 0, 1};
  skill->projectile->firePos = {"center"};
  auto &shooter = add(0, {2, 0, 0}), &target = add(1, {5, 0, 0});
  shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);  // turns it to the target
  step(0.0001f);
  auto start = shooter.skillMgr.getProjectiles()[0]->getStartPosition();
  // The offset of 1 points forward, which is along x after the turn: 2 + 1 = 3.
  EXPECT_NEAR(start.x, 3, 0.001f);
  EXPECT_GT(start.y, 0.1f);
}

TEST_F(Projectiles, HitOnlyNearTheirShooter) {
  auto &shooter = add(0, {-9, 0, 0}), &near = add(1, {5, 0, 0}), &far = add(1, {9, 0, 0});
  // The distance is 14 units, or 1.4 seconds, which end with step 13. The other target is 18 away,
  // still within the maxDist of 20, yet no hit is expected.
  EXPECT_EQ(shoot(shooter, SkillTarget(&near)), "13:2 ");
  EXPECT_EQ(shoot(shooter, SkillTarget(&far)), "");
}

TEST_F(Projectiles, MinesWaitForAnEnemy) {
  row->ext_Mine = make<ProjectileDataExt::Mine>();
  row->ext_Mine->check_radius = row->ext_Mine->explosion_radius = 0.5f;
  row->ext_Mine->duration = 5;
  auto &shooter = add(0, {}), &enemy = add(1, {9, 0, 0});
  shooter.executeSkill(shooter.findSkill(1), SkillTarget(Vector3{5, 0, 0}), 7);
  step(0.1f, 30);
  EXPECT_EQ(hits.log, "");
  enemy.setPos({5, 0, 0});
  step();
  // The step is 0 because this test does not set hits.frame.
  EXPECT_EQ(hits.log, "0:2 ");
  EXPECT_TRUE(shooter.skillMgr.getProjectiles().isEmpty());
}

TEST_F(Projectiles, MissilesSpreadOverTheTargets) {
  skill->rangeType = MonsterSkillRangeType::MultiTargetInCircle;
  skill->applyAreaWidth = 9;
  row->ext_MultiMissile = make<ProjectileDataExt::MultiMissile>();
  row->ext_MultiMissile->duration = row->ext_MultiMissile->arrowDelay = 1;
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  add(1, {6, 0, 0});
  auto log = shoot(shooter, SkillTarget(&target));
  // Which missile goes to which unit is drawn at random, so only the units are checked, not the
  // order.
  for (const char* hit : {":2 ", ":3 "}) EXPECT_NE(log.find(hit), log.npos) << log;
}

// Clients create shared projectiles only from the server's data, and the others themselves. Neither does any damage.
TEST_F(Projectiles, OfClientsOnlyShowWhatTheServerDecides) {
  for (bool shared : {false, true}) {
    List<Bytes> states;
    auto begin = [&](Authority side) -> Monster& {
      renew();
      // Replaces the server's world from renew(), whose new rows are kept.
      start(side);
      if (shared) {
        skill->rangeType = MonsterSkillRangeType::MultiTargetInCircle;
        skill->applyAreaWidth = 2;
        skill->projectile->fireToMulti = true;
      }
      // An effect beside the damage, so that the end of the test can check that clients apply
      // neither.
      skill->oper0->abnormalStateOp = make<SkillAbnormalStateOpData>();
      skill->oper0->abnormalStateOp->abnormalStateType2 = MonsterStateType::Slow;
      skill->oper0->abnormalStateOp->successChance = skill->oper0->abnormalStateOp->keepTime = 9;
      auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
      add(1, {6, 0, 0});
      // Listens only until begin() returns, which is long enough for the projectiles created in
      // the first step.
      auto subscription = world->events.onProjectilesCreated.listen([&](Skill&, int, auto& created) {
        if (side == Authority::Server)
          for (auto& projectile : created) states.add(projectile->Write());
      });
      shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);
      step(0.01f);
      return shooter;
    };
    auto& original = begin(Authority::Server);
    // Shared projectiles travel with the state of their shooter. Others are left out, so the copy
    // has none.
    auto late = Entity::Read(Entity::Write(original), *world).as<Monster>();  // for a player who comes now
    EXPECT_EQ(late->skillMgr.getProjectiles().size(), shared ? 2 : 0);

    auto& shooter = begin(Authority::Client);
    auto& projectiles = shooter.skillMgr.getProjectiles();
    // A client waits for the server's data if the projectiles are shared, and creates its own at
    // once if not.
    EXPECT_EQ(projectiles.size(), shared ? 0 : 1);
    if (shared) shooter.skillMgr.createProjectiles(1, 0, states);
    step(0.1f, 2);
    ASSERT_EQ(projectiles.size(), shared ? 2 : 1);
    EXPECT_GT(projectiles[0]->getPos().x, 0.5f);
    step(0.1f, 8);
    EXPECT_TRUE(projectiles.isEmpty());
    for (uint64_t uid : {2, 3}) {
      EXPECT_EQ(world->findMonster(uid)->getCurHpRatio(), 1);
      EXPECT_FALSE(world->findMonster(uid)->checkState(MonsterStateType::Slow));
    }
  }
}

TEST_F(Projectiles, EndOnClientsWhenTheServerSaysSo) {
  start(Authority::Client);
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  auto& skills = shooter.skillMgr;
  // The arguments name the skill type 1, the timing 0 and the run 7 that is started below.
  const std::function<void()> ends[] = {[&] { skills.executeProjectileByServer(1, 0, 7); }, [&] { skills.Stop(1, 7); }};
  for (auto& end : ends) {
    shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);
    step();
    EXPECT_EQ(skills.getProjectiles().size(), 1);
    end();
    step();
    EXPECT_TRUE(skills.getProjectiles().isEmpty());
  }
}

TEST_F(Projectiles, SpreadByTheirAngles) {
  skill->projectile->angles = {-30, 0, 30};
  skill->projectile->fireToMulti = true;
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);
  step(0.01f);
  ASSERT_EQ(shooter.skillMgr.getProjectiles().size(), 3);
  EXPECT_NEAR(shooter.skillMgr.getProjectiles()[0]->target().pos.magnitude(), 1, 0.001f);
  EXPECT_EQ(shooter.skillMgr.getProjectiles()[2]->fireAngle(), 30);
  shooter.skillMgr.DestroyAllProjectiles();
  EXPECT_TRUE(shooter.skillMgr.getProjectiles().isEmpty());

  // If an angle is missing, the skill still ends.
  skill->projectile->fireToMulti = false;
  // One angle for two timings, so the second timing has none.
  skill->projectile->angles = {0};
  skill->projectile->timings = {0, 0.1f};
  auto& careless = add(0, {1, 0, 0});
  shoot(careless, SkillTarget(&target));
  EXPECT_FALSE(careless.findSkill(1)->isActivated());
}

TEST_F(Projectiles, AreRestoredFromTheirState) {
  row->ext_Chain = make<ProjectileDataExt::Chain>();
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  add(1, {6, 0, 0});
  shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 7);
  // Three of the five units are covered by now, so the state is taken in the middle of a flight.
  step(0.1f, 3);
  auto& flying = *shooter.skillMgr.getProjectiles()[0];
  auto bytes = flying.Write();
  // Gets neither init() nor Fire(), so whatever it knows about the flight has to come from Read().
  auto copied = ProjectileTable::create(*row, shooter, *shooter.findSkill(1), *skill->projectile);
  EXPECT_TRUE(copied->Read(bytes));
  // Equal bytes show that each value in sync() was restored, including the targets of the chain.
  EXPECT_EQ(copied->Write(), bytes);
  EXPECT_EQ(copied->getPos(), flying.getPos());
  bytes.resize(5);
  EXPECT_FALSE(copied->Read(bytes));
  shooter.skillMgr.createProjectiles(1, 0, {bytes, flying.Write()});  // the truncated state is skipped
  EXPECT_EQ(shooter.skillMgr.getProjectiles().size(), 2);
}

TEST_F(Projectiles, ThrowIfTheirShooterHasLeft) {
  row->ext_Pierce = make<ProjectileDataExt::Pierce>();
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  auto projectile = ProjectileTable::create(*row, shooter, *shooter.findSkill(1), *skill->projectile);
  // Still works, as the shooter is there. The projectile is held by this test, so it outlasts the
  // shooter.
  projectile->init(SkillTarget(&target), 7, 0, 0);
  world->removeEntity(shooter.getUid());
  // Pierce asks for shooter() when it sets up its path, and that throws once the unit is gone.
  EXPECT_THROW(projectile->Fire(), Error);
}

TEST_F(Projectiles, EndOnlyOnceEvenIfTheyAreCancelled) {
  struct Ends : IWorldEventCallback {
    std::string log;
    void onProjectileDestroyed(Projectile& projectile, bool finished) override {
      log += std::to_string(projectile.timingNum()) + (finished ? "+ " : "- ");
    }
    void onExecuteOperationProcToTarget(const OperationExecution& execution, Monster&,
                                        const OperationResult&) override {
      // Cancels everything in the middle of the hit by the second projectile, while that one is
      // still being advanced and the third is on its way.
      if (execution.timingIdx == 1) execution.self.skillMgr.DestroyAllProjectiles();
    }
  } ends;
  skill->projectile->timings = {0, 0.2f, 0.3f};
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  auto subscription = world->events.addEventCallback(ends);
  shoot(shooter, SkillTarget(&target));
  // The first has arrived before. The second counts as cancelled although it was hitting, and it
  // is not reported again as finished afterwards.
  EXPECT_EQ(std::exchange(ends.log, {}), "0+ 1- 2- ");

  shooter.executeSkill(shooter.findSkill(1), SkillTarget(&target), 8);
  step();
  world->removeEntity(shooter.getUid());
  // Only the first timing has been fired after one step. Its projectile ends with the shooter and
  // counts as unfinished.
  EXPECT_EQ(ends.log, "0- ");
}

}  // namespace
}  // namespace KelvoBattleLib
