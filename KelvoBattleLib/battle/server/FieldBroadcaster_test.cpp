/*
 * Checks which messages a FieldBroadcaster sends, to whom, and with what content. The fixture
 * records each message with its exception and each hit as text; a test then sets up skills and
 * units, lets time pass with step() and looks at the newest message of a type. The records build
 * up during a test, so a test that needs a fresh start has to call clear().
 */
#include "KelvoBattleLib/battle/server/FieldBroadcaster.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

class Broadcasts : public WithSkills {
 protected:
  // Returns the last message of this type since the last call of clear(), or null.
  template <class M>
  Ref<M> last() const {
    // The search runs backwards and skips other types, so messages of those types that came later
    // don't matter.
    for (auto i = sent_.rbegin(); i != sent_.rend(); ++i)
      if (auto message = i->message.as<M>()) return message;
    return nullptr;
  }
  // Returns the character that doesn't get the last message.
  uint64_t except() const { return sent_.back().except; }
  void clear() {
    sent_.clear();
    hits.clear();
  }
  static Ref<MonsterShield> shield(float hp) { return make<MonsterShield>(ShieldType::All, hp); }

  std::string hits;  // "1>2:5 " if unit 1 has hit unit 2 for 5

 private:
  struct Sent {
    Ref<NetMsgResult> message;
    uint64_t except;
  };
  std::vector<Sent> sent_;
  // Declared last, so that the lists its callbacks write to exist before it and outlive it.
  FieldBroadcaster broadcaster_{
      *world, [this](const Ref<NetMsgResult>& message, uint64_t except) { sent_.push_back({message, except}); },
      [this](Monster& attacker, Monster& target, float damage) {
        hits += format("{0}>{1}:{2} ", attacker.getUid(), target.getUid(), damage);
      }};
};

// Clients have the same shields and subtract what they absorb.
TEST_F(Broadcasts, HitsContainTheDamageBeforeShields) {
  auto& row = skill(1);
  row.oper1 = make<SkillOperation>();
  // Two timings give two hits with the indices 0 and 1: the step of 0.1 reaches only the first,
  // the next one, to 0.4, also the second.
  row.oper1->timings = {0, 0.3f};
  row.oper1->damageOp = make<SkillDamageOpData>();
  row.oper1->damageOp->attrType = AttributeType::Physical;
  row.oper1->damageOp->dmgRate = 0.0001f;
  auto& sacrifice = skill(2);
  sacrifice.operSelf = make<SkillOperation>();
  sacrifice.operSelf->timings = {0};
  sacrifice.operSelf->selfDamageOp = row.oper1->damageOp;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  // Both get a shield of 2, as the second skill hits its own user.
  for (auto* unit : {&self, &target}) unit->addLegacyState({.uid = 1, .shield = shield(2)});
  float hp = target.getCurHp();
  self.executeSkill(self.findSkill(1), SkillTarget(&target), 7);
  step(0.1f);
  auto message = last<SkillOperExecuted>();
  ASSERT_TRUE(message);
  EXPECT_EQ(message->monsterUid, self.getUid());
  EXPECT_EQ(message->target, target.getUid());
  EXPECT_EQ(message->skillRunId, 7);
  EXPECT_EQ(message->operNum, 1);
  EXPECT_EQ(message->timingIdx, 0);
  float lost = hp - target.getCurHp();
  EXPECT_GT(lost, 0);
  // The message contains the 2 that the shield absorbed, but the hit only what the target lost.
  EXPECT_EQ(message->result->dmgInfo->dmg, lost + 2);
  EXPECT_EQ(hits, format("1>2:{0} ", lost));
  step(0.3f);
  EXPECT_EQ(last<SkillOperExecuted>()->timingIdx, 1);
  step(1);
  EXPECT_FALSE(last<SkillDeactivated>()->terminated);
  self.executeSkill(self.findSkill(1), SkillTarget(&target), 8);
  // Stopping the skill before its end is what sets terminated; the first use above ran out by
  // itself.
  self.stopAll();
  EXPECT_TRUE(last<SkillDeactivated>()->terminated);

  hp = self.getCurHp();
  self.executeSkill(self.findSkill(2), SkillTarget(&target), 9);
  step();
  // The first skill hit only the target, so the user's shield still absorbs its full 2.
  EXPECT_EQ(last<SkillOperExecuted>()->result->selfDmg->dmg, hp - self.getCurHp() + 2);
}

TEST_F(Broadcasts, DamageOverTimeCountsForItsCauser) {
  auto &self = hero(0), &target = hero(1);
  target.addLegacyState({.uid = 1, .shield = shield(2)});
  target.addDot(&self, make<Dot>(self.getUid(), 1, AttributeType::None, 5.f, 0.1f, 1));
  step(0.1f);
  ASSERT_TRUE(last<DotDamageNotify>());
  EXPECT_EQ(last<DotDamageNotify>()->attackerUid, self.getUid());
  EXPECT_EQ(last<DotDamageNotify>()->dmgInfo->dmg, 5);
  // The shield takes 2 of the 5: the message says 5, the hit 3.
  EXPECT_EQ(hits, "1>2:3 ");
}

TEST_F(Broadcasts, StatesAreCompleteAndRemovedTogether) {
  auto& unit = hero(0);
  for (uint64_t id : {4, 5})
    unit.addLegacyState({.uid = id,
                         .type = MonsterStateType::Slow,
                         .isGood = true,
                         .units = {make<SkillBuffUnit>(MonsterAbilityType::MaxHp, Amount::Point(9))},
                         .keepTime = 3,
                         .shield = shield(2)});
  auto added = last<LegacyStateAdded>();
  EXPECT_EQ(added->stateUid, 5u);
  EXPECT_EQ(added->type, MonsterStateType::Slow);
  EXPECT_TRUE(added->isGood);
  EXPECT_EQ(added->units.size(), 1);
  EXPECT_EQ(added->keepTime, 3);
  EXPECT_EQ(added->shield->hp, 2);
  // Removal by type ends both states at once, hence one message with both ids.
  unit.states.removeState(MonsterStateType::Slow);
  EXPECT_EQ(last<StateRemoved>()->stateIds, (List<uint64_t>{4, 5}));
}

// Players move their own units. Their client is ahead of the server, so it isn't told to stop.
TEST_F(Broadcasts, OnlyMonstersAreMovedByTheServer) {
  auto& player = hero(0);
  // The team id differs from the uid, so the check below shows that the exception is taken from
  // the team.
  player.info()->teamId = 70;
  for (auto* unit : {&player, &add("Wolf", 1)}) {
    bool isPlayer = unit == &player;
    // Without this, the wolf's round could find messages from the player's.
    clear();
    NavPath path;
    path.paths = {{1, 0, 0}, {4, 0, 0}};
    unit->selectMoveToTarget(SkillTarget(path.target()), 0.5f, &path);
    auto go = last<MoveToTarget::Notify>();
    EXPECT_EQ(bool(go), !isPlayer);
    if (go) {
      EXPECT_EQ(go->path->paths, path.paths);
      EXPECT_EQ(go->moveToDist, 0.5f);
      EXPECT_EQ(go->target.pos, path.target());
    }
    unit->stopMove({2, 0, 0});
    // The stop is sent in both rounds; only the exception differs.
    EXPECT_EQ(last<StopMove>()->pos, Vec3(2, 0, 0));
    EXPECT_EQ(except(), isPlayer ? 70u : 0u);
  }
}

TEST_F(Broadcasts, ClientsGetOnlyTheProjectilesThatTheyCannotCreate) {
  auto arrow = make<ProjectileData>();
  arrow->name = "arrow";
  auto rows = make<ProjectileTable>();
  rows->Add(arrow);
  put(rows);
  for (int type : {1, 2}) {
    auto& row = skill(type);
    row.projectile = make<SkillProjectileFireData>();
    row.projectile->projectileName = "arrow";
    row.projectile->projectileData = arrow;
    row.projectile->timings = {0};
    row.projectile->angles = {0, 30};
    row.projectile->fireToMulti = type == 2;
  }
  auto &self = hero(0), &target = hero(1, {5, 0, 0});
  // The order matters: nothing is cleared between the rounds, so after type 2 a message would be
  // found for type 1 as well.
  for (int type : {1, 2}) {
    self.executeSkill(self.findSkill(type), SkillTarget(&target), type);
    step(0.01f);
    auto created = last<ProjectileCreateNotify>();
    ASSERT_EQ(bool(created), type == 2);
    // The two angles give two projectiles, which share one message.
    if (created) EXPECT_EQ(created->projSyncDatas.size(), 2);
  }
  step(0.1f, 10);
  EXPECT_FALSE(last<ProjectileExecuted>());
}

TEST_F(Broadcasts, MinesExplodeOnlyWhenTheServerSaysSo) {
  auto mine = make<ProjectileData>();
  mine->name = "mine";
  mine->ext_Mine = make<ProjectileDataExt::Mine>();
  auto rows = make<ProjectileTable>();
  rows->Add(mine);
  put(rows);
  auto& row = skill(1);
  harm(row);
  // Without timings of its own, the harm can come only from the mine.
  row.oper0->timings = empty;
  row.projectile = make<SkillProjectileFireData>();
  row.projectile->projectileName = "mine";
  row.projectile->projectileData = mine;
  row.projectile->timings = {0};
  auto &self = hero(0), &target = hero(1, {5, 0, 0});
  self.executeSkill(self.findSkill(1), SkillTarget(&target), 7);
  // Nine steps of 0.1 are too few for the mine, eighteen are enough.
  step(0.1f, 9);
  EXPECT_FALSE(last<ProjectileExecuted>());
  step(0.1f, 9);
  ASSERT_TRUE(last<ProjectileExecuted>());
  EXPECT_EQ(last<ProjectileExecuted>()->skillRunId, 7);
}

TEST_F(Broadcasts, NewUnitsDifferFromThoseThatComeIntoView) {
  for (bool spawned : {false, true}) {
    auto unit = world->createMonster(infoOf("Wolf"), 0, {}, 0, nullptr);
    world->addEntity(unit, {.spawned = spawned});
    // In the second round last() finds the newer of both messages, so no clear() is needed.
    ASSERT_TRUE(last<AddEntities>());
    EXPECT_EQ(last<AddEntities>()->spawned, spawned);
    EXPECT_EQ(last<AddEntities>()->monSnapshots.size(), 1);
  }
}

}  // namespace
}  // namespace KelvoBattleLib
