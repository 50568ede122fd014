/*
 * Runs a field without a server or connection and checks what its players hear. Each test joins
 * characters, moves the fixed clock in small steps, and then searches the messages that the field
 * handed to each player's function. One test follows a kill up to its reward and the arrival of
 * new entities; the other follows a hero's death, revival and recovery.
 */
#include "host/Field.h"

#include <gtest/gtest.h>

#include "host/Characters.h"
#include "host/World.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace host {
namespace {

// The hunting field, whose time a test moves.
struct HuntingField : testing::Test {
  static void SetUpTestSuite() { loadWorld("build/world", "data/shields.json"); }
  static void TearDownTestSuite() { Data::use(nullptr); }

  // Members are built before this body runs, so the seed governs random numbers drawn after the
  // field's creation.
  HuntingField() { MersenneTwister::instance().Initialize(1); }
  Ref<TeamInfo> join(const char* name, int level) {
    Account account;
    auto team = newCharacter(account, name, RaceType("Crusader"), {});
    team->team->level = level;
    // The function keeps the pointer, so a name has to outlive the field, as a string literal
    // does.
    field.enter(team, [this, name](auto& message) { heard[name].push_back(message); });
    return team;
  }
  // Moves the clock before each advance. With steps of 0.05 seconds, pass(1) gives the field about
  // 20 frames instead of one big jump.
  void pass(float seconds) {
    for (float step = 0.05f; seconds > 0; seconds -= step) {
      clock.pass(step);
      field.advance();
    }
  }
  template <class M>
  std::vector<Ref<M>> of(const char* name) {
    std::vector<Ref<M>> found;
    for (auto& message : heard[name])
      if (auto match = message.template as<M>()) found.push_back(match);
    return found;
  }
  Monster* wolfNear(Monster& hero) { return field.simulation().world().monsterList->getNearestEnemy(hero, 100, {}); }

  FixedClock clock;
  Field field{Data::row<FieldTable>("forest")};
  std::map<std::string, std::vector<Ref<NetMsgResult>>> heard;
};

TEST_F(HuntingField, AKillIsToldAndRewarded) {
  auto ann = join("Ann", 10);
  join("Ben", 10);
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  ASSERT_TRUE(wolf);
  auto wolfId = wolf->getUid();
  hero.setPos(wolf->getPos() + Vector3{1, 0, 0});
  auto gold = ann->getPoint(RewardType::Gold);
  for (int run = 1; run < 60 && !wolf->IsDead(); ++run) {
    hero.selectSkill(0, SkillTarget(wolf), run, {});
    pass(1);
  }
  ASSERT_TRUE(wolf->IsDead());
  float lost = 0;
  // Ben takes no part in the fight, so this shows that a bystander hears of enough damage to
  // explain the wolf's whole health.
  for (auto& hit : of<SkillOperExecuted>("Ben"))
    if (hit->target == wolfId && hit->result->dmgInfo) lost += hit->result->dmgInfo->realDmg;
  EXPECT_NEAR(lost, wolf->getMaxHp(), 1);
  ASSERT_EQ(of<MonsterDieNotify>("Ben").size(), 1u);
  EXPECT_EQ(of<MonsterDieNotify>("Ben")[0]->deadMonsterUid, wolfId);
  EXPECT_TRUE(of<RewardNotify>("Ben").empty());
  ASSERT_EQ(of<RewardNotify>("Ann").size(), 1u);
  EXPECT_GT(ann->getPoint(RewardType::Gold), gold);

  pass(6);
  EXPECT_FALSE(field.simulation().world().findMonster(wolfId));
  // Ben may have heard of other entities before, so only a larger number after 20 more seconds
  // proves new arrivals.
  auto born = of<AddEntities>("Ben").size();
  pass(20);
  EXPECT_GT(of<AddEntities>("Ben").size(), born);
}

TEST_F(HuntingField, MonstersFightBackAndTheDeadRise) {
  auto ann = join("Ann", 1);
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  auto home = wolf->getPos();
  hero.setPos(home + Vector3{2, 0, 0});
  hero.setCurHp(50);
  // The hero uses no skill and has 50 health left, so the loop waits up to 60 seconds for others
  // to kill him.
  for (int i = 0; i < 60 && !hero.IsDead(); ++i) pass(1);
  ASSERT_TRUE(hero.IsDead());
  field.revive(hero.getUid(), {0, 0, 12});
  pass(2);
  EXPECT_FALSE(hero.IsDead());
  EXPECT_EQ(of<Revive::EndNotify>("Ann").size(), 1u);
  pass(30);
  EXPECT_TRUE(hero.checkState(MonsterStateType::Peace));
  EXPECT_FALSE(of<PeaceRecoverNotify>("Ann").empty());
  EXPECT_LT(Vector3::Distance(wolf->getPos(), home), 8);
}

}  // namespace
}  // namespace host
