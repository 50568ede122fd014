/*
 * Checks units in a small battle world: their HP and info, owners and pets, relations, targeting,
 * party following, help ranges and passive skills. Tests create units with add() and addPet(),
 * drive them through direct calls or step(), and compare what they report. Passive skills have a
 * fixture of their own, whose rows put an easily seen state on their target. The last test needs
 * no world and looks up team flags by number.
 */
#include "KelvoBattleLib/battle/units/Monster.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"

namespace KelvoBattleLib {
namespace {

using enum Relation;

class Units : public WithBattle {};

// A change of info alters the maximum at once, while current HP moves just when it would exceed
// the new maximum.
TEST_F(Units, StartWithFullHpAndKeepItWhenTheirInfoChanges) {
  auto& hero = add("Crusader", 0, {1, 0, 2});
  float hp = hero.getMaxHp(), mp = hero.getMaxMp();
  EXPECT_EQ(hero.getCurHp(), hp);
  EXPECT_EQ(hero.getCurMp(), mp);
  EXPECT_EQ(mp, std::floor(mp));
  EXPECT_EQ(hero.getMoveSpeed(), hero.abilities().getAbility(MonsterAbilityType::MoveSpeed));

  auto withHp = [&](float more) {
    auto info = infoOf("Crusader");
    // The new info takes over the ID, so that it still describes the same unit.
    info->Id = hero.Id();
    info->addStaticBufs(make<SkillBuffUnit>(MonsterAbilityType::MaxHp, Amount::Point(more)));
    return info;
  };
  hero.resetInfo(withHp(1000));
  EXPECT_FLOAT_EQ(hero.getMaxHp(), hp + 1000);
  EXPECT_EQ(hero.getCurHp(), hp);
  // This info starts again from the base record, so the maximum becomes hp - 1000 rather than
  // returning to hp. Current HP was still hp and is cut to the new maximum.
  hero.resetInfo(withHp(-1000));
  EXPECT_FLOAT_EQ(hero.getMaxHp(), hp - 1000);
  EXPECT_EQ(hero.getCurHp(), hero.getMaxHp());

  hero.setCurHp(7);
  // The copy takes its HP of 7 from the given unit, but its rotation from the argument.
  auto copy = world->createMonster(hero, {3, 0, 4}, 90);
  EXPECT_EQ(copy->getCurHp(), 7);
  EXPECT_EQ(copy->getRot(), 90);
}

TEST_F(Units, CannotBeCreatedForAnUnknownRace) { EXPECT_THROW(add("Ghost"), Error); }

TEST_F(Units, PetsHaveGuildAndPartyOfTheirOwner) {
  auto owning = infoOf("Crusader");
  owning->Id = 100;
  owning->guildId = 5;
  owning->partyId = 6;
  auto& owner = add(owning, 0);
  auto summoned = infoOf("Wolf");
  summoned->Id = 90;
  add(summoned, 0, {}, &owner);
  // Having an owner isn't enough to be a pet: the wolf belongs to unit 100 too but isn't found.
  EXPECT_EQ(world->findMyPet(100), nullptr);
  auto& pet = addPet(owner);
  EXPECT_EQ(world->findMyPet(100), &pet);
  EXPECT_EQ(pet.getGuildId(), 5u);
  EXPECT_EQ(pet.getPartyId(), 6u);
  EXPECT_FALSE(pet.isPlayer());
  world->removeEntity(100);
  // The guild is read through the owner, so it falls to 0 once the owner has gone.
  EXPECT_EQ(pet.owner(), nullptr);
  EXPECT_EQ(pet.getGuildId(), 0u);
  EXPECT_FALSE(pet.isPlayer());  // its owner's ID is still set
}

// The hero's skills are controlled on both sides and its movement by the client. The server
// controls both for the wolf, and a client controls neither.
TEST_F(Units, AreControlledByEitherClientOrServer) {
  for (auto side : {Authority::Server, Authority::Client}) {
    bool server = side == Authority::Server;
    start(side);
    auto &hero = add("Crusader"), &wolf = add("Wolf");
    EXPECT_TRUE(hero.controlOwner_Skill());
    EXPECT_EQ(wolf.controlOwner_Skill(), server);
    EXPECT_EQ(hero.controlOwner_Move(), !server);
    EXPECT_EQ(wolf.controlOwner_Move(), server);
  }
}

TEST_F(Units, RelationsDependOnTheFieldAndOnCharm) {
  auto &hero = add("Crusader"), &wolf = add("Wolf", 1), &pet = addPet(wolf);
  EXPECT_EQ(hero.getRelation(&wolf), Enemy);
  EXPECT_EQ(hero.getRelation(&hero), Friend);
  // Relations aren't symmetric: the hero sees an enemy's pet as neutral, but the pet sees the hero
  // as an enemy.
  EXPECT_EQ(hero.getRelation(&pet), Neutral);
  EXPECT_EQ(pet.getRelation(&hero), Enemy);
  EXPECT_EQ(hero.getRelation(nullptr), Neutral);

  auto fellow = infoOf("Crusader");
  fellow->Id = 100;
  fellow->partyId = 5;
  hero.info()->partyId = 5;
  auto &other = add(fellow, 0), &stranger = add("Crusader");
  EXPECT_EQ(hero.getRelation(&other), Friend);
  // Charm swaps friend and enemy in the eyes of the charmed unit. Neutral units stay neutral, the
  // unit stays its own friend, and the wolf's view of it doesn't change.
  hero.addLegacyState({.uid = 1, .type = MonsterStateType::Charm});
  EXPECT_EQ(hero.getRelation(&other), Enemy);
  EXPECT_EQ(hero.getRelation(&wolf), Friend);
  EXPECT_EQ(hero.getRelation(&stranger), Neutral);
  EXPECT_EQ(hero.getRelation(&hero), Friend);
  EXPECT_EQ(wolf.getRelation(&hero), Enemy);
}

TEST_F(Units, ClearTheirLinksWhenRemoved) {
  auto& hero = add("Crusader");
  auto link = hero.getLink();
  // The target looks its unit up in the world on request, so it gives the new position after
  // setPos() and null after the removal.
  SkillTarget target(&hero);
  step(0.1f, 3);
  hero.setSpawnKeepDuration(0.2f);
  step();
  EXPECT_EQ(target.getMonster(*world), &hero);
  hero.setPos({3, 0, 4});
  EXPECT_EQ(target.getPos(*world), (Vector3{3, 0, 4}));
  // Longer than the duration of 0.2 set above, so the unit leaves the world by itself.
  step(0.3f);
  EXPECT_EQ(world->getEntityCount(), 0);
  EXPECT_EQ(link->get(), nullptr);
  EXPECT_EQ(target.getMonster(*world), nullptr);
  world = nullptr;
  EXPECT_THROW(hero.world(), Error);
}

TEST_F(Units, LoseTheirDelaysButNotTheirWoundsAfterABattle) {
  auto &hero = add("Crusader", 0, {1, 0, 2}), &pet = addPet(hero);
  hero.setCurHp(7);
  hero.setActionDelay(3);
  world->onBattleEnd();
  EXPECT_EQ(hero.getActionDelay(), 0);
  EXPECT_EQ(hero.getCurHp(), 7);
  hero.onAreaPrepared();
  EXPECT_EQ(hero.getPos(), (Vector3{1, 0, 2}));
  world->removeEntity(pet.getUid());
}

TEST_F(Units, LimitTheNumberOfTheirAttackers) {
  auto& hero = add("Crusader");
  int attackers = 0;
  // The sum is compared before an attacker is added: 0, 30, 60 and 90 let another one in, and 120
  // doesn't.
  for (; hero.canBeSetTarget(); ++attackers) hero.onSetTarget();
  EXPECT_EQ(attackers, 4);  // 30 points per attacker, up to 100
  // The sum falls with time: from 120 it is still too high after one second and low enough after
  // two.
  step(1);
  EXPECT_FALSE(hero.canBeSetTarget());
  step(1);
  EXPECT_TRUE(hero.canBeSetTarget());
  // Far more attackers than the limit admits, to show that a boss dungeon doesn't apply it.
  for (int i = 0; i < 99; ++i) hero.onSetTarget();
  field.type = BattleType::BossDungeon;
  EXPECT_TRUE(hero.canBeSetTarget());
}

TEST_F(Units, TargetTheirFirstAttacker) {
  auto &wolf = add("Wolf", 1), &first = add("Crusader"), &second = add("Crusader");
  // Damage from a pet makes neither the pet nor its owner the main target.
  wolf.aggro().AddAggro(wolf, addPet(first), AggroType::DamageTaken);
  EXPECT_EQ(wolf.mainTarget(), nullptr);
  for (auto* attacker : {&first, &second}) wolf.aggro().AddAggro(wolf, *attacker, AggroType::DamageTaken);
  EXPECT_EQ(wolf.mainTarget(), &first);
  // The second attacker was passed over while the first lived. It takes over with the next aggro
  // after the first has died.
  first.setCurHp(0);
  wolf.aggro().AddAggro(wolf, second, AggroType::DamageTaken);
  EXPECT_EQ(wolf.mainTarget(), &second);
  wolf.aggro().Clear(wolf);
  EXPECT_EQ(wolf.mainTarget(), nullptr);
}

TEST_F(Units, CountTheBuffsOfItemSets) {
  auto& hero = add("Crusader");
  hero.EquipInfoBuffCheck();
  EXPECT_EQ(hero.hasState().buff, 0);
  put<ItemSetBuffTable>("None,MaxHp,1\n");  // applies to units without items
  hero.EquipInfoBuffCheck();
  EXPECT_EQ(hero.hasState().buff, 1);
}

// Brain that does nothing by itself: it notes the leader it is told to follow and reports a help
// range that tests can set.
struct Companion : IBrain {
  void think(float) override {}
  void onAreaPrepared() override {}
  void onDead(Monster*) override {}
  float getHelpRange() const override { return helpRange; }
  void setPartyFollow(Monster* target) override { leader = target; }
  void stopPartyFollow() override { leader = nullptr; }
  bool isPartyFollowing() const override { return leader; }
  Monster* leader = nullptr;
  // If negative, the unit uses the range from its info instead.
  float helpRange = -1;
};

TEST_F(Units, FollowTheirPartyUntilTheyMoveThemselves) {
  auto &hero = add("Crusader"), &leader = add("Crusader"), &wolf = add("Wolf", 1);
  hero.setBrain(std::make_unique<Companion>());
  auto& brain = static_cast<Companion&>(*hero.getBrain());
  auto attack = [&] {
    DamageInfo damage(AttributeType::System, 1, false, false);
    hero.takeDamage(&wolf, damage, {.doReaction = true, .byServer = true});
  };
  NavPath path;
  path.setCustomPath({9, 0, 0});
  // The unit has to be on its way first, since following a leader must end this movement.
  hero.selectMoveToTarget(SkillTarget(path.target()), 0, &path);
  hero.setPartyFollow(&leader);
  EXPECT_EQ(brain.leader, &leader);
  EXPECT_FALSE(hero.isMovingToTarget());

  // While it follows, attacks don't count for states that answer them.
  auto oper = make<SkillOperation>();
  oper->abnormalStateOp = make<SkillAbnormalStateOpData>();
  oper->abnormalStateOp->eventType = MonsterStateEventType::OnBeAttacked;
  // One counted attack ends this state, so its presence tells whether an attack was counted.
  oper->abnormalStateOp->eventCount = 1;
  AbnormalStateInfo guard;
  guard.skillOperation = oper.get();
  guard.keepTime = 9;
  hero.states.addSkillState(guard);
  attack();
  EXPECT_EQ(hero.states.getAllState().size(), 1);
  // A move of its own makes the unit leave its leader, and the next attack then uses up the one
  // event.
  hero.setMoveDir(0);
  EXPECT_EQ(brain.leader, nullptr);
  attack();
  EXPECT_TRUE(hero.states.getAllState().isEmpty());
}

TEST_F(Units, HelpEachOtherWithinARange) {
  auto &hero = add("Crusader"), &wolf = add("Wolf", 1);
  asMutable(wolf.getInfo().data()).helpRange = 7;
  EXPECT_EQ(wolf.getHelpRange(), 0);  // without a brain
  for (auto* unit : {&hero, &wolf}) unit->setBrain(std::make_unique<Companion>());
  EXPECT_EQ(hero.getHelpRange(), 0);
  EXPECT_EQ(wolf.getHelpRange(), 7);
  static_cast<Companion&>(*wolf.getBrain()).helpRange = 2;
  EXPECT_EQ(wolf.getHelpRange(), 2);
}

class PassiveSkills : public WithSkills {
 protected:
  // Row of a skill that starts with the battle. A chance of 1 leaves nothing to luck, and a time
  // of -1 doesn't run out, so the state ends just for the reason under test. Tests may still
  // change the returned row before they add units.
  SkillData& passive(int type) {
    auto& row = skill(type, MonsterSkillTriggerType::OnBattleStarted);
    row.targetType = MonsterSkillTargetType::Self;
    row.oper0->timings = empty;
    row.oper0->abnormalStateOp = make<SkillAbnormalStateOpData>();
    row.oper0->abnormalStateOp->abnormalStateType2 = MonsterStateType::Berserker;
    row.oper0->abnormalStateOp->isGood = true;
    row.oper0->abnormalStateOp->successChance = 1;
    row.oper0->abnormalStateOp->keepTime = -1;
    return row;
  }
  static bool works(const Monster& unit) { return unit.checkState(MonsterStateType::Berserker); }
};

TEST_F(PassiveSkills, WorkAgainAfterDeathUntilTheyAreUnlearned) {
  passive(1);
  auto& self = hero(0);
  EXPECT_TRUE(works(self));
  self.dead({}, nullptr);
  EXPECT_FALSE(works(self));
  self.doRevive(1, 1);
  EXPECT_TRUE(works(self));
  // A clone with the same skills keeps the state, and one without skills ends it. Cloning leaves
  // the info that the unit is using untouched.
  auto info = clone(self.info());
  self.resetInfo(info);
  EXPECT_TRUE(works(self));
  info = clone(info);
  info->skillInfos = empty;
  self.resetInfo(info);
  EXPECT_FALSE(works(self));
}

TEST_F(PassiveSkills, OfPetsHelpTheirOwnerWhileThePetIsThere) {
  passive(1).targetType = MonsterSkillTargetType::Owner;
  auto& owner = hero(0);
  EXPECT_FALSE(works(owner));
  // The pet is built from the owner's info, so both have the skill. The owner has no owner itself,
  // which is why its own skill gives it nothing.
  auto info = clone(owner.info());
  info->Id = 50;
  info->monsterType = MonsterType::Pet;
  auto& pet = add(info, 0, {}, &owner);
  EXPECT_TRUE(works(owner));
  EXPECT_FALSE(works(pet));
  // The state on the owner ends with the pet that brought it.
  world->removeEntity(50);
  EXPECT_FALSE(works(owner));
}

// Teams 0 and 1 are enemies of each other, as are 2 and 3. Other numbers, such as 5, -1 and 999,
// give the observer flag, enemy 7 and the default colour.
TEST(TeamFlags, ComeInPairs) {
  const struct {
    int team, enemy;
    const char* name;
    Colour colour;
  } cases[] = {
      {0, 1, "red", {1, 0.8f, 0}},      {1, 0, "blue", {0.6f, 1, 0.2f}}, {2, 3, "black", {0, 0.8f, 1}},
      {3, 2, "white", {1, 0.2f, 0.8f}}, {5, 7, "observer", {}},          {-1, 7, "observer", {}},
      {999, 7, "observer", {}},
  };
  for (auto& c : cases) {
    EXPECT_EQ(MonsterTeamFlagType::getEnemy(c.team), c.enemy) << c.team;
    EXPECT_EQ(MonsterTeamFlagType::getTeamFlagName(c.team), c.name) << c.team;
    EXPECT_EQ(MonsterTeamFlagType::getColor(c.team), c.colour) << c.team;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
