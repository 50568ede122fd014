/*
 * Plays skills through in a small battle and checks what happens and when. The fixture turns world
 * events into words in a log, which tests empty with takeLog and compare with the words they
 * expect. Simulated time passes only through step, so a test controls which timing has come due.
 * Several tests run the same skill on a server and on a client, because a client only shows
 * effects until the results of the server arrive. The later parts cover operations, reactions and
 * the serialization of a running skill.
 */
#include "KelvoBattleLib/battle/skills/Skill.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/SkillModifier.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

using Ability = MonsterAbilityType;

// In the log, "on", "off", "cut", "trigger" and "untrigger" are followed by the skill type, but
// "show" and "apply" by the uid of the target. So "on1 show2 apply2 " is skill 1 striking unit 2.
// Comparing whole strings also checks the order and that nothing else happened.
class SkillRuns : public WithSkills {
 protected:
  SkillRuns() { listen(); }
  // Has to be called again after a test has started another world whose events it wants to log.
  // The old subscriptions go first, so that no event is logged twice.
  void listen() {
    auto& events = world->events;
    subscriptions_.clear();
    subscriptions_.push_back(events.onSkillActivated.listen(
        [this](Monster&, int type, const SkillTarget&, int) { log += "on" + std::to_string(type) + " "; }));
    subscriptions_.push_back(events.onSkillDeactivated.listen([this](Monster&, Skill& skill, int, bool terminated) {
      log += (terminated ? "cut" : "off") + std::to_string(skill.getSkillType()) + " ";
    }));
    subscriptions_.push_back(
        events.onPassiveTriggered.listen([this](Monster&, Skill& skill, const SkillTarget&, Monster*, bool state) {
          log += (state ? "trigger" : "untrigger") + std::to_string(skill.getSkillType()) + " ";
        }));
    effects_.log = &log;
    subscriptions_.push_back(events.addEventCallback(effects_));
  }

  // Empties the log as well, so each check sees only what happened since the one before. Some
  // tests call it just to drop earlier words.
  std::string takeLog() { return std::exchange(log, {}); }

  std::string log;

 private:
  // Separates the two halves of a hit: its effect becoming visible, and its result changing the
  // unit.
  struct Effects : IWorldEventCallback {
    std::string* log = nullptr;
    void onExecuteOperationEffectToTarget(const OperationExecution&, Monster& target) override {
      *log += "show" + std::to_string(target.getUid()) + " ";
    }
    void onExecuteOperationProcToTarget(const OperationExecution&, Monster& target, const OperationResult&) override {
      *log += "apply" + std::to_string(target.getUid()) + " ";
    }
  } effects_;
  // Declared after the log and the effects, so it is destroyed before them and no subscription
  // outlives what its callback writes to.
  std::vector<Subscription> subscriptions_;
};

// The hit is due 0.5 seconds after the start. Nothing but the start is logged after 0.3 seconds,
// the hit has come after 0.7, and after 1.7 the skill has ended.
TEST_F(SkillRuns, HitAtTheirTimingAndEndAfterwards) {
  harm(skill(1));
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  float full = target.getCurHp();
  self.executeSkill(self.findSkill(1), SkillTarget(&target), 7);
  EXPECT_TRUE(self.findSkill(1)->HasRun(7));
  step(0.1f, 3);
  EXPECT_EQ(takeLog(), "on1 ");
  step(0.1f, 4);
  EXPECT_EQ(takeLog(), "show2 apply2 ");
  EXPECT_LT(target.getCurHp(), full);
  step(0.1f, 10);
  EXPECT_EQ(takeLog(), "off1 ");
  EXPECT_FALSE(self.findSkill(1)->isActivated());
  // The run is still remembered after its end, although the skill is no longer active.
  EXPECT_TRUE(self.findSkill(1)->HasRun(7));
}

// Skills run faster with a higher attack speed, and in slow motion while their unit is slowed.
TEST_F(SkillRuns, FollowTheSpeedOfTheirUnit) {
  harm(skill(1));
  parameters->slowStateRate = 0.5f;
  for (bool slow : {false, true})
    for (float speed : {1.f, 2.f}) {
      // Units of earlier rounds stay in the world and uids keep growing, so the checks below only
      // ask whether something happened and name no uid.
      auto &self = hero(0), &target = hero(1, {1, 0, 0});
      self.abilities().addMutableBuffDebuff(
          {make<SkillBuffUnit>(Ability::AttackSpeed, Amount::Point(speed - self.getActionSpeed()))});
      self.refreshParameter();
      if (slow) self.addLegacyState({.uid = 1, .type = MonsterStateType::Slow});
      for (int run : {1, 2}) {  // the second run is like the first
        takeLog();
        self.executeSkill(self.findSkill(1), SkillTarget(&target), run);
        // For example, a speed of 2 halves the delay to 0.25 seconds, and being slowed to half
        // speed doubles it back to 0.5. The steps below stop 0.01 before and 0.01 after this
        // moment.
        float due = 0.5f / speed * (slow ? 2 : 1);
        step(due - 0.01f);
        EXPECT_EQ(takeLog(), "on1 ") << slow << speed;
        step(0.02f);
        EXPECT_NE(takeLog(), "") << slow << speed;
        // Four seconds let the run come to its end before the next one starts.
        step(2, 2);
      }
    }
}

// The second use comes at 0.3 seconds. Had the first run gone on, it would have hit at 0.5, within
// the second round of the loop, but there only the new start is logged. Starting again also logs
// neither "cut1" nor "off1".
TEST_F(SkillRuns, StartAgainIfUsedWhileRunning) {
  harm(skill(1));
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  for (int run : {1, 2}) {
    takeLog();
    self.executeSkill(self.findSkill(1), SkillTarget(&target), run);
    step(0.1f, 3);
    EXPECT_EQ(takeLog(), "on1 ");
  }
  // The second run is now 0.6 seconds old, so its own hit at 0.5 has come.
  step(0.1f, 3);
  EXPECT_NE(takeLog(), "");
}

TEST_F(SkillRuns, OnClientsOnlyShowEffectsUntilTheServerSendsResults) {
  start(Authority::Client);
  listen();
  harm(skill(1));
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  takeLog();
  float full = target.getCurHp();
  self.skillMgr.activate(*self.findSkill(1), SkillTarget(&target), 7);
  step(0.1f, 7);
  // The timing has passed, so the effect is shown, but there is no "apply2" and the HP stay as
  // they were.
  EXPECT_EQ(takeLog(), "on1 show2 ");
  EXPECT_EQ(target.getCurHp(), full);

  auto result = make<OperationResult>();
  result->dmgInfo = make<DamageInfo>(AttributeType::Physical, 5.f, false, false);
  // The first number is the skill type and the last the run, which has to be the one activated
  // above.
  self.executeSkillOperationByServer({1, 0, 0, 7}, target, result);
  EXPECT_FLOAT_EQ(target.getCurHp(), full - 5);
  // If the result arrives before the timing, the effect is shown with it.
  self.skillMgr.activate(*self.findSkill(1), SkillTarget(&target), 8);
  // Drops the "on1 " of the second run, so that only what the early result causes is left to
  // check.
  takeLog();
  self.executeSkillOperationByServer({1, 0, 0, 8}, target, result);
  EXPECT_EQ(takeLog(), "show2 ");
}

TEST_F(SkillRuns, NeedManaAndWaitForTheirCooldown) {
  auto& row = skill(1);
  row.mana = Amount::Rate(0.5f);
  row.cooltime = 3;
  auto& self = hero(0);
  auto& own = *self.findSkill(1);
  EXPECT_FLOAT_EQ(own.mpCost(), self.getMaxMp() / 2);
  EXPECT_EQ(own.isReady(), Skill::Readiness::Ready);
  // The skill costs 0.5 of the maximum. The server refuses at 0.39 and accepts at 0.41, so its
  // limit is about four fifths of the cost.
  self.setCurMp(self.getMaxMp() * 0.39f);
  EXPECT_EQ(own.isReady(), Skill::Readiness::NoMana);
  self.setCurMp(self.getMaxMp() * 0.41f);  // enough for a server, which learns of a player's mana a little late
  EXPECT_EQ(own.isReady(), Skill::Readiness::Ready);
  self.setCurMp(self.getMaxMp());
  self.executeSkill(&own, SkillTarget(&self), 1);
  // The remaining half of the mana would still pay for another use, so it is the cooldown that
  // holds the skill back.
  EXPECT_EQ(own.isReady(), Skill::Readiness::CoolingDown);
  EXPECT_FLOAT_EQ(self.getCurMpRatio(), 0.5f);
  // The reduction is a share of the cost and not of the maximum mana: 0.5 less a fifth of it is
  // 0.4.
  self.abilities().addMutableBuffDebuff({make<SkillBuffUnit>(Ability::ReduceMPCost, Amount::Point(0.2f))});
  EXPECT_FLOAT_EQ(own.mpCost(), self.getMaxMp() * 0.4f);
}

// A chosen skill also waits for the delay after other skills, though a server is less strict. A reaction waits only for
// its own cooldown, but to the end.
TEST_F(SkillRuns, ChosenSkillsAlsoWaitForOthers) {
  skill(1), skill(2);
  skill(3, MonsterSkillTriggerType::OnDamaged);
  for (auto authority : {Authority::Server, Authority::Client}) {
    start(authority);
    auto& self = hero(0);
    // Pretends that one skill has "remain" seconds left of a cooldown of 10, and gives one sign
    // for each skill, "+" for ready. The cooldown is cleared again, so the calls do not affect
    // each other.
    auto readiness = [&](int type, float remain) {
      self.setCooltime(type, remain, 10);
      std::string ready;
      for (int i : {1, 2, 3}) ready += self.findSkill(i)->isReady() == Skill::Readiness::Ready ? "+" : "-";
      self.setCooltime(type, 0, 0);
      return ready;
    };
    bool server = authority == Authority::Server;
    // Skill 1 was used half a second ago. On the client, skill 2 has to wait as well, while on the
    // server only skill 1 does. The reaction is ready on both.
    EXPECT_EQ(readiness(1, 9.5f), server ? "-++" : "--+");
    // With 1.4 seconds left, the server already accepts skill 1 again, but the client does not.
    // The delay after other skills is long over, so skill 2 is ready on both.
    EXPECT_EQ(readiness(1, 1.4f), server ? "+++" : "-++");
    // Even the last tenth of a second counts for a reaction, on the server too, and it does not
    // hold back the chosen skills.
    EXPECT_EQ(readiness(3, 0.1f), "++-");
  }
}

// Includes units that are just being added to the world, and units that have just died.
TEST_F(SkillRuns, AffectUnitsUntilTheyLeaveTheWorld) {
  auto& row = skill(1, MonsterSkillTriggerType::OnBattleStarted);
  row.targetType = MonsterSkillTargetType::Self;
  // Without timings the operation takes effect as soon as the skill starts. That is why the state
  // can be checked right after the unit was created, without a step.
  row.oper0->timings = empty;
  row.oper0->abnormalStateOp = make<SkillAbnormalStateOpData>();
  row.oper0->abnormalStateOp->abnormalStateType2 = MonsterStateType::Berserker;
  row.oper0->abnormalStateOp->isGood = true;
  row.oper0->abnormalStateOp->successChance = 1;
  row.oper0->abnormalStateOp->keepTime = -1;
  harm(skill(2));
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  EXPECT_TRUE(self.checkState(MonsterStateType::Berserker));

  target.setCurHp(0);
  auto& blow = *self.findSkill(2);
  // Built by hand, so that the operation can be tried on the target without running the skill: run
  // 1, timing 0.
  OperationExecution execution{blow, *blow.getData().oper0, self, 1, 0, SkillTarget(&target)};
  takeLog();
  // A dead unit that is still in the world gets no result, but the effect is shown on it. Once it
  // has been removed, even that is left out.
  EXPECT_FALSE(blow.DoExecuteOperation(execution, OperationExecuteFlag::All, 0, target));
  EXPECT_EQ(takeLog(), "show2 ");
  world->removeEntity(target.getUid());
  EXPECT_FALSE(blow.DoExecuteOperation(execution, OperationExecuteFlag::All, 0, target));
  EXPECT_EQ(takeLog(), "");
}

// --- targets

TEST_F(SkillRuns, ChooseTheirTargets) {
  auto& circle = skill(1);
  circle.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
  circle.applyAreaWidth = 3;
  auto& self = hero(0);
  // These become units 2 to 5, as the user is unit 1.
  Monster* enemies[] = {&hero(1, {1, 0, 0}), &hero(1, {1, 0, 1}), &hero(1, {2, 0, 0}), &hero(1, {0, 0, 2})};
  auto& own = *self.findSkill(1);
  auto idsOf = [](const List<Ref<Monster>>& units) {
    std::string ids;
    for (auto& unit : units) ids += std::to_string(unit->getUid());
    return ids;
  };
  SkillTarget second(enemies[1]);
  // A maximum of 0 means no limit here, so all four enemies are found.
  EXPECT_EQ(idsOf(own.getSkillTargetMobs(self, second, {.maxTargets = 0})), "2345");
  EXPECT_EQ(idsOf(own.getSkillTargetMobs(self, second, {.maxTargets = 2})), "35");  // the main target is kept
  // An empty target gives an empty list, even though enemies stand close by.
  EXPECT_EQ(idsOf(own.getSkillTargetMobs(self, {}, {})), "");
  enemies[3]->addLegacyState({.type = MonsterStateType::Seal, .keepTime = 5});
  EXPECT_EQ(idsOf(own.getSkillTargetMobs(self, second, {})), "234");

  EXPECT_EQ(own.updateSkillTarget(self, enemies[0]).monsterUid, 2u);
  // An attack does not accept its own user as target, so nothing is chosen.
  EXPECT_TRUE(own.updateSkillTarget(self, &self).IsNone());
  EXPECT_EQ(own.findSkillTarget(self, 5, {}).type, SkillTargetInfo::Type::Monster);
}

// --- operations

TEST_F(SkillRuns, RemoveTheirBuffsEvenAfterAnError) {
  auto& row = skill(1);
  harm(row);
  // These buffs belong to the operation and may only count while it is carried out. A value of
  // 1000 makes it plain whether the attack was raised.
  row.oper0->operBuffUnits = {make<SkillBuffUnit>(Ability::PhysicalAttack, Amount::Point(1000))};
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  float attack = self.abilities().getAbility(Ability::PhysicalAttack);
  struct Broken : IWorldEventCallback {
    float seen = 0;
    void onExecuteOperationEffectToTarget(const OperationExecution& execution, Monster&) override {
      seen = execution.self.abilities().getAbility(Ability::PhysicalAttack);
      // Thrown in the middle of the operation, while the buffs are active. Without a removal that
      // also runs on errors, the unit would keep the 1000 points.
      throw Error("no screen");
    }
  } broken;
  // Declared after the callback object, so the subscription is gone before the object is.
  auto subscription = world->events.addEventCallback(broken);
  self.executeSkill(self.findSkill(1), SkillTarget(&target), 1);
  step(0.1f, 7);
  EXPECT_FLOAT_EQ(broken.seen, attack + 1000);
  EXPECT_FLOAT_EQ(self.abilities().getAbility(Ability::PhysicalAttack), attack);
  // The error did not leave step, so it is collected here as an expected one.
  takeErrors();
}

// On a server, operations take effect at once. A client only shows them until the result arrives.
TEST_F(SkillRuns, OperationsTakeEffectOnTheServerFirst) {
  // The same check is used three times: it has to hold on the server, fail on a client that has no
  // result yet, and hold there once the result has arrived.
  struct Case {
    const char* name;
    std::function<void(SkillOperation&)> give;
    std::function<bool(Monster&)> worked;
    float hp = 1, mp = 0.5f;  // of the unit at the start, as a share of the maximum
  };
  const Case cases[] = {
      {"self damage",
       [](auto& oper) {
         oper.selfDamageOp = make<SkillDamageOpData>();
         oper.selfDamageOp->attrType = AttributeType::Physical;
         oper.selfDamageOp->dmgRate = 0.01f;
       },
       [](Monster& unit) { return unit.getCurHp() < unit.getMaxHp(); }},
      {"heal",
       [](auto& oper) {
         oper.healOp = make<SkillHealOpData>();
         // The unit starts with 0.4 of its HP and gains 0.5, which makes 0.9 and passes the limit
         // of 0.85.
         oper.healOp->amount = Amount::Rate(0.5f);
       },
       [](Monster& unit) { return unit.getCurHp() > unit.getMaxHp() * 0.85f; }, 0.4f},
      {"damage over time",
       [](auto& oper) {
         oper.dotOp = make<SkillDotOpData>();
         oper.dotOp->attrType = AttributeType::Poison;
         // Six seconds with a count of 3 give the interval of 2 that is checked below.
         oper.dotOp->duration = 6;
         oper.dotOp->count = 3;
       },
       [](Monster& unit) { return unit.getDots().size() == 1 && unit.getDots()[0]->interval == 2; }},
      {"special effect",
       [](auto& oper) {
         oper.specialOp = make<SkillSpecialOpData>();
         oper.specialOp->type = SpecialEffectType::ConvertHpToMp;
         // HP fall from 1 to 0.8 and mana rises from 0.5 to 0.9, so each ends on the other side of
         // 0.85.
         oper.specialOp->args = {0.2f, 0.4f};
       },
       [](Monster& unit) {
         return unit.getCurHp() < unit.getMaxHp() * 0.85f && unit.getCurMp() > unit.getMaxMp() * 0.85f;
       }},
  };
  for (int type = 0; type < int(std::size(cases)); ++type) {
    auto& row = skill(type);
    row.targetType = MonsterSkillTargetType::Self;
    cases[type].give(*row.oper0);
  }
  struct Results : IWorldEventCallback {
    Ref<OperationResult> last;
    void onExecuteOperationProcToTarget(const OperationExecution&, Monster&, const OperationResult& result) override {
      // Makes a copy, because the result is only passed by reference and is handed to the client
      // long after this call.
      last = make<OperationResult>(result);
    }
  } results;
  for (int type = 0; type < int(std::size(cases)); ++type) {
    // Starts anew, brings the unit to the wanted HP and mana, and lets the skill run for 0.6
    // seconds, just past its timing.
    auto use = [&](Authority authority) -> Monster& {
      start(authority);
      auto& self = hero(0);
      self.setCurHp(self.getMaxHp() * cases[type].hp);
      self.setCurMp(self.getMaxMp() * cases[type].mp);
      self.skillMgr.activate(*self.findSkill(type), SkillTarget(&self), 1);
      auto subscription = world->events.addEventCallback(results);
      step(0.1f, 6);
      return self;
    };
    EXPECT_TRUE(cases[type].worked(use(Authority::Server))) << cases[type].name;
    // Also empties the field. The check after the client's run could otherwise not tell whether
    // the client applied a result of its own.
    auto result = std::exchange(results.last, nullptr);
    ASSERT_TRUE(result);
    auto& follower = use(Authority::Client);
    EXPECT_FALSE(results.last) << cases[type].name;
    EXPECT_FALSE(cases[type].worked(follower)) << cases[type].name;
    // Hands the result of the server to the client, with the skill type and run under which the
    // client has started the skill itself.
    follower.executeSkillOperationByServer({type, 0, 0, 1}, follower, result);
    EXPECT_TRUE(cases[type].worked(follower)) << cases[type].name;
  }
}

TEST_F(SkillRuns, OnlyServersSummonUnits) {
  auto& row = skill(1);
  row.rangePivotPosList = {Vec3{0, 0, 2}, Vec3{0, 0, -2}};
  row.oper0->summonOp = make<SkillSummonOpData>();
  auto& part = *row.oper0->summonOp;
  // The part before the semicolon belongs to the first position and the part after it to the
  // second. Of the two names in the first part, only the Wolf comes.
  part.raceType = "Wolf, Nobody;Crusader";
  part.level = Amount::Point(3);
  part.amount = 1;
  part.attackBuf = Amount::Rate(0.5f);
  for (auto authority : {Authority::Server, Authority::Client}) {
    start(authority);
    auto &self = hero(0), &foe = hero(1, {4, 0, 0});
    std::string came;
    auto subscription = world->events.onSummonMonster.listen(
        [&](const OperationExecution&, const Ref<MonsterInfo>& info, const Vector3& pos) {
          came += format("{0} {1} at {2},{3}; ", info->raceType.rtype(), info->level, pos.x, pos.z);
          EXPECT_NE(info->Id, self.Id());
          EXPECT_EQ(info->staticBufs.size(), 2);
        });
    self.skillMgr.activate(*self.findSkill(1), SkillTarget(&foe), 1);
    step(0.1f, 6);
    // The foe stands at (4, 0) and the offsets are 2 and -2 along z. The expected places lie
    // another 0.5 further on both axes: 4.5 and 2.5, then 4.5 and -1.5. The level of 3 shows only
    // on the Wolf, and a client summons nothing.
    EXPECT_EQ(came, authority == Authority::Server ? "Wolf 3 at 4.5,2.5; Crusader 1 at 4.5,-1.5; " : "");
    EXPECT_TRUE(self.getInfo().staticBufs.isEmpty());  // the summoned copy of the unit has its own data
  }
}

TEST_F(SkillRuns, CanSummonOneUnitForEachTarget) {
  for (int type : {1, 2}) {
    auto& row = skill(type);
    row.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
    row.applyAreaWidth = 3;
    row.oper0->summonOp = make<SkillSummonOpData>();
    row.oper0->summonOp->raceType = "Wolf";
    row.oper0->summonOp->amount = 1;
    // Both skills have two enemies in their circle, but only the second skill summons for each of
    // them. The type is therefore also the expected number.
    row.oper0->summonOp->summonToMulti = type == 2;
  }
  int count = 0;
  auto subscription = world->events.onSummonMonster.listen(
      [&](const OperationExecution&, const Ref<MonsterInfo>& info, const Vector3&) {
        ++count;
        EXPECT_EQ(info->staticBufs.size(), 1);
      });
  auto &self = hero(0), &foe = hero(1, {4, 0, 0});
  hero(1, {5, 0, 0});
  // Reaches the summoned unit as a static buff, which is the single one counted above.
  self.abilities().addMutableBuffDebuff({make<SkillBuffUnit>(Ability::IncreaseSummonHp, Amount::Point(0.5f))});
  for (int type : {1, 2}) {
    count = 0;
    self.skillMgr.activate(*self.findSkill(type), SkillTarget(&foe), 1);
    step(0.1f, 6);
    EXPECT_EQ(count, type);
  }
}

TEST_F(SkillRuns, LastingReactionsFireNoProjectiles) {
  auto& row = skill(1, MonsterSkillTriggerType::HpTriggerOnOff);
  row.projectile = make<SkillProjectileFireData>();
  row.projectile->projectileName = "arrow";
  // Due at the very start, so a projectile that was going to be fired would exist after the three
  // frames below.
  row.projectile->timings = {0};
  auto arrow = make<ProjectileData>();
  arrow->name = "arrow";
  row.projectile->projectileData = arrow;
  auto& self = hero(0);
  self.skillMgr.executePassive(*self.findSkill(1), SkillTarget(&self), 5, &self);
  step(0.1f, 3);
  EXPECT_TRUE(self.skillMgr.getProjectiles().isEmpty());
}

TEST_F(SkillRuns, PushPullAndDash) {
  struct Case {
    MonsterWarpType type;
    MonsterWarpTargetType moved;
    float dist, selfX, targetX;
  };
  using enum MonsterWarpType;
  constexpr auto self = MonsterWarpTargetType::Self, other = MonsterWarpTargetType::Target;
  // Set before units are created, since half of the cases move the target by force and both units
  // have to be allowed to be moved.
  asMutable(table<ChrTable>()->Get(RaceType("Crusader"))).isPushable = true;
  // The target starts at x = 3 and the user at 0. Push adds the distance: 3 + 2 = 5. For Pull it
  // is the distance that remains, so 1 brings the target to x = 1, while 4 changes nothing because
  // it is already closer. The dashes move the user, forwards to 2 or backwards to -3.
  const Case cases[] = {{Push, other, 2, 0, 5}, {Pull, other, 1, 0, 1},     {Pull, other, 4, 0, 3},
                        {Dash, self, 2, 2, 3},  {BackDash, self, 3, -3, 3}, {Teleport, other, 1, 0, 1.5f}};
  for (int i = 0; i < int(std::size(cases)); ++i) {
    auto& row = skill(i);
    row.oper0->timings = {0.01f};
    row.oper0->warpOp = make<SkillWarpOpData>();
    row.oper0->warpOp->warpType = cases[i].type;
    row.oper0->warpOp->targetType = cases[i].moved;
    row.oper0->warpOp->dist = cases[i].dist;
    row.oper0->warpOp->duration = 0.1f;
    row.oper0->warpOp->speed = 100;
  }
  for (int i = 0; i < int(std::size(cases)); ++i) {
    // Each case needs both units back at their places, as the expected positions count from 0 and
    // 3.
    start(Authority::Server);
    auto &hitter = hero(0), &target = hero(1, {3, 0, 0});
    hitter.skillMgr.activate(*hitter.findSkill(i), SkillTarget(&target), 1);
    step(0.1f, 10);
    EXPECT_NEAR(hitter.getPos().x, cases[i].selfX, 0.01f) << i;
    EXPECT_NEAR(target.getPos().x, cases[i].targetX, 0.01f) << i;
  }
}

TEST_F(SkillRuns, AddStatesUnlessTheTargetIsImmune) {
  auto& row = skill(1);
  row.oper0->abnormalStateOp = make<SkillAbnormalStateOpData>();
  auto& state = *row.oper0->abnormalStateOp;
  state.abnormalStateType2 = MonsterStateType::Stun;
  state.successChance = 1;
  state.keepTime = 2;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  OperationExecution execution{*self.findSkill(1),  *self.findSkill(1)->getData().oper0, self, 1, 0,
                               SkillTarget(&target)};
  // Only calculates, so the target does not really get the state, and the call can be repeated
  // under new conditions. The result itself has to exist each time, even if it holds no state.
  auto calculate = [&] {
    return self.findSkill(1)->DoExecuteOperation(execution, OperationExecuteFlag::CalcOper, 0, target)->abnormalState;
  };
  ASSERT_TRUE(calculate());
  EXPECT_FLOAT_EQ(calculate()->keepTime, 2);
  // With a success chance of 1 the state is otherwise certain, so a missing state can only come
  // from this immunity.
  target.abilities().addMutableBuffDebuff({make<SkillBuffUnit>(Ability::ImmuneToAbnormalState, Amount::Point(1))});
  EXPECT_FALSE(calculate());
}

// --- reactions

TEST_F(SkillRuns, TriggersReactToDamageAndHp) {
  using enum MonsterSkillTriggerType;
  skill(1, HpTrigger).triggerSubInfo = {0, 0.5f};
  skill(2, HpTriggerOnOff).triggerSubInfo = {0.2f, 0.5f};
  skill(3, EveryDamage).triggerSubInfo = {2};
  skill(4, StrongDamage).triggerSubInfo = {0.2f};
  skill(5, DropHpRapidly).triggerSubInfo = {1, 0.3f};
  auto &self = hero(0), &foe = hero(1, {9, 0, 9});
  float hp = self.getMaxHp();
  // Deals a share of the maximum HP, so the shares can be compared directly with the entries of
  // the triggers above.
  auto hurt = [&](float share, bool dot = false) {
    DamageInfo damage(AttributeType::System, hp * share, dot, false);
    self.takeDamage(&foe, damage, {.byServer = true});
  };
  step();
  EXPECT_EQ(takeLog(), "");
  hurt(0.1f);
  hurt(0.05f, true);
  // HP are at 0.85. The direct hit was the first of two for skill 3 and too weak for skill 4, and
  // damage over time is not counted by skill 3.
  EXPECT_EQ(takeLog(), "");
  hurt(0.2f);
  // The second direct hit completes the count of skill 3, and 0.2 is just enough for skill 4. Both
  // react within the damage itself, without a step.
  EXPECT_EQ(takeLog(), "trigger3 trigger4 ");
  step();
  // Skill 5 sums in the next frame: 0.1 + 0.05 + 0.2 = 0.35, above its 0.3. Here damage over time
  // does count.
  EXPECT_EQ(takeLog(), "trigger5 ");
  hurt(0.2f);
  step();
  // HP fall from 0.65 to 0.45, into the ranges of skills 1 and 2, which notice it in the next
  // frame. Skill 5 stays silent, because its history was cleared and 0.2 is too little, and skill
  // 3 has counted only one new hit.
  EXPECT_EQ(takeLog(), "trigger4 trigger1 trigger2 ");
}

TEST_F(SkillRuns, LastingReactionEndsOnlyWhenStopped) {
  for (int type : {1, 2}) {
    auto& row = skill(type, MonsterSkillTriggerType::HpTriggerOnOff);
    row.oper0->timings = empty;
    // The comparison becomes a number: one second for skill 2 and none for skill 1.
    row.cooltime = type == 2;
  }
  auto& self = hero(0);
  takeLog();
  self.skillMgr.executePassive(*self.findSkill(2), SkillTarget(&self), 5, &self);
  EXPECT_FALSE(self.findSkill(2)->isActivated());  // with a cooldown, a reaction only acts at once
  self.skillMgr.executePassive(*self.findSkill(1), SkillTarget(&self), 5, &self);
  EXPECT_TRUE(self.findSkill(1)->isActivated());
  // Without entries the range of the trigger ends below full HP, so the trigger may ask for an
  // end, but raising that event does not stop the skill by itself.
  step(1, 5);
  EXPECT_TRUE(self.findSkill(1)->isActivated());
  self.skillMgr.StopAll();  // stops only chosen skills
  EXPECT_TRUE(self.findSkill(1)->isActivated());
  // Names the skill type and the run that was given to executePassive above.
  self.skillMgr.Stop(1, 5);
  EXPECT_FALSE(self.findSkill(1)->isActivated());
}

TEST_F(SkillRuns, ReactionsDependOnTriggerAndChance) {
  // A chance of 0 rules the reaction out, so it neither starts nor appears in the log.
  skill(1, MonsterSkillTriggerType::OnEvade).useChance = 0;
  skill(2, MonsterSkillTriggerType::OnDamaged).cooltime = 5;
  auto &self = hero(0), &foe = hero(1, {1, 0, 0});
  takeLog();
  EXPECT_FALSE(self.skillMgr.selectAndExecuteReactionSkill(MonsterSkillTriggerType::OnEvade, &foe, {}));
  EXPECT_TRUE(self.skillMgr.selectAndExecuteReactionSkill(MonsterSkillTriggerType::OnDamaged, &foe, {}));
  // The reaction just before has begun the cooldown of 5 seconds and no time has passed since.
  EXPECT_FALSE(self.skillMgr.selectAndExecuteReactionSkill(MonsterSkillTriggerType::OnDamaged, &foe, {}));
  EXPECT_EQ(takeLog(), "trigger2 ");
}

TEST_F(SkillRuns, AreSerializedWithTheirUnit) {
  harm(skill(1)).attrType = AttributeType::Physical;
  skill(2, MonsterSkillTriggerType::EveryDamage).triggerSubInfo = {3};
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  self.executeSkill(self.findSkill(1), SkillTarget(&target), 7);
  step(0.1f, 3);
  // Returns the words that this hit caused, together with any left from before. The first call
  // below therefore also drops the start of skill 1.
  auto hurt = [&](Monster& unit) {
    DamageInfo damage(AttributeType::System, 1, false, false);
    unit.takeDamage(&target, damage, {.byServer = true});
    return takeLog();
  };
  // Counts as the first of the three hits that skill 2 needs. The copy has to take over this count
  // along with the skill that is still running.
  hurt(self);
  auto bytes = Entity::Write(self);
  auto copied = Entity::Read(bytes, *world).as<Monster>();
  // The second hit for the copy, so nothing happens yet. Had the count been lost, the next hit
  // would not trigger either.
  EXPECT_EQ(hurt(*copied), "");
  EXPECT_EQ(hurt(*copied), "trigger2 ");  // also counts the damage before
  EXPECT_EQ(copied->findSkill(1)->SkillRunId(), 7);
  // The copy goes on from the same moment of the run, 0.3 seconds after its start, so the hit at
  // 0.5 is still ahead of it.
  EXPECT_FLOAT_EQ(copied->findSkill(1)->ElapsedTime(), self.findSkill(1)->ElapsedTime());
}

}  // namespace
}  // namespace KelvoBattleLib
