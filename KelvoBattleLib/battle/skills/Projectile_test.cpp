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
    id_ = 0;
  }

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
    shooter.executeSkill(shooter.findSkill(1), target, 7);
    for (int i = 0; i < frames; ++i) {
      hits.frame = i;
      step();
    }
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
  auto with = [](auto record, auto set) {
    set(*record);
    return record;
  };
  struct Case {
    const char* name;
    std::function<void(ProjectileData&)> make;
    const char* hits;
  };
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
           e.delay = 1;
           e.radius = 0.5f;
         });
       },
       "13:2 13:3 "},
      {"mine",
       [&](auto& row) {
         row.ext_Mine = with(make<Mine>(), [](auto& e) {
           e.delay = 0.95f;
           e.check_radius = 0.5f;
           e.explosion_radius = 1.5f;
         });
       },
       "13:2 13:3 13:4 "},
      {"chain",
       [&](auto& row) {
         row.ext_Chain = with(make<Chain>(), [](auto& e) {
           e.maxBounce = 3;
           e.bounceDistance = 2;
         });
       },
       "4:2 5:3 6:4 "},
      {"pierce",
       [&](auto& row) {
         row.ext_Pierce = with(make<Pierce>(), [](auto& e) {
           e.pierceDist = 9;
           e.maxHitCount = 2;
         });
       },
       "4:2 5:3 "},
      {"curved", [&](auto& row) { row.ext_CurvedMissile = make<CurvedMissile>(); }, "4:2 "},
      // Only hits in a frame that takes no time.
      {"blood", [&](auto& row) { row.ext_BloodSucking = make<BloodSucking>(); }, ""},
      {"arrows",
       [&](auto& row) {
         row.ext_ArrowRain = with(make<ArrowRain>(), [](auto& e) {
           e.radius = e.minRadius = 0;
           e.arrowNum = 3;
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
           e.maxdist = 6.1f;
         });
       },
       "5:2 5:3 "},
  };
  for (auto& c : cases) {
    renew();
    c.make(*row);
    auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
    add(1, {6, 0, 0});
    add(1, {7, 0, 0});
    EXPECT_EQ(shoot(shooter, SkillTarget(&target)), c.hits) << c.name;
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
  step(0.1f, 3);
  auto& flying = *shooter.skillMgr.getProjectiles()[0];
  auto bytes = flying.Write();
  auto copied = ProjectileTable::create(*row, shooter, *shooter.findSkill(1), *skill->projectile);
  EXPECT_TRUE(copied->Read(bytes));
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
  projectile->init(SkillTarget(&target), 7, 0, 0);
  world->removeEntity(shooter.getUid());
  EXPECT_THROW(projectile->Fire(), Error);
}

TEST_F(Projectiles, EndOnlyOnceIfTheirHitCancelsThem) {
  struct Ends : IWorldEventCallback {
    std::string log;
    void onProjectileDestroyed(Projectile& projectile, bool finished) override {
      log += std::to_string(projectile.timingNum()) + (finished ? "+ " : "- ");
    }
    void onExecuteOperationProcToTarget(const OperationExecution& execution, Monster&,
                                        const OperationResult&) override {
      if (execution.timingIdx == 1) execution.self.skillMgr.DestroyAllProjectiles();
    }
  } ends;
  skill->projectile->timings = {0, 0.2f, 0.3f};
  auto &shooter = add(0, {}), &target = add(1, {5, 0, 0});
  auto subscription = world->events.addEventCallback(ends);
  shoot(shooter, SkillTarget(&target));
  EXPECT_EQ(ends.log, "0+ 1- 2- ");
}

}  // namespace
}  // namespace KelvoBattleLib
