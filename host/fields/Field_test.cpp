/*
 * Plays short scenes in a hunting field and in dungeons, and compares the messages and records
 * that result. A test lets heroes join, causes something by a skill, a direct kill or a reported
 * hit, and advances the clock in small frames where the field has to react. The messages of all
 * heroes who joined are collected by name, so a test can check who was told and who wasn't. Time
 * and random numbers are under the test's control. The world tables are loaded once for all tests
 * and shared by them, so a test that changes a row must restore it.
 */
#include "host/fields/Field.h"

#include <gtest/gtest.h>

#include <set>

#include "host/Announcements.h"
#include "host/BagChecks.h"
#include "host/Characters.h"
#include "host/fields/Dungeon.h"
#include "host/fields/Gathering.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Goals.h"
#include "host/LuckyHours.h"
#include "host/World.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/HarvestTables.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {
namespace {

// A hunting field with a clock that the tests advance.
struct HuntingField : testing::Test {
  static void SetUpTestSuite() { loadWorld("build/world", "data/shields.json"); }
  static void TearDownTestSuite() { Data::use(nullptr); }

  // Both generators belong to the whole process. Without a new seed, the loot and damage in a test
  // would depend on the tests that ran before it.
  HuntingField() {
    MersenneTwister::instance().Initialize(1);
    Reward::randomStatic().Initialize(1);
  }
  // The level is set before entering, so the hero starts with it and no level-up is reported.
  // Messages are filed by name: two characters of the same name would share one list.
  Ref<TeamInfo> join(const char* name, int level, const char* race = "Crusader") {
    Account account;
    auto team = newCharacter(account, name, RaceType(race), {});
    team->team->level = level;
    field.enter(team, [this, name](auto& message, auto&) { received[name].push_back(message); });
    return team;
  }
  void pass(float seconds) { pass(field, seconds); }
  // Small frames let units walk, strike and react in between. Tests that only need time to go by
  // call `clock.pass` instead, which the field then sees as one long frame.
  void pass(Field& place, float seconds) {
    for (float step = 0.05f; seconds > 0; seconds -= step) {
      clock.pass(step);
      place.advance();
    }
  }
  // Keeps the order of arrival and covers the whole test so far, unless the test has cleared the
  // list. So `back()` is the latest message, and a count includes those of earlier steps.
  template <class M>
  std::vector<Ref<M>> of(const char* name) {
    std::vector<Ref<M>> found;
    for (auto& message : received[name])
      if (auto match = message.template as<M>()) found.push_back(match);
    return found;
  }
  // Returns a living monster of this race.
  static Monster& findMonster(Field& field, const char* race) {
    auto& world = field.simulation().world();
    // Takes the first match in the world's order. After a kill, the next call finds another one,
    // until all are dead and the field needs time to bring new ones.
    for (int i = 0; i < world.getEntityCount(); ++i)
      if (auto unit = world.getEntity(i).as<Monster>();
          unit && !unit->IsDead() && unit->getInfo().raceType == RaceType(race))
        return *unit;
    throw Error(std::string("there is no ") + race);
  }
  // The race isn't checked: this is the nearest enemy within a distance of 100, or null if there
  // is none.
  Monster* wolfNear(Monster& hero) { return field.simulation().world().monsterList->getNearestEnemy(hero, 100, {}); }

  // Declared before `field`, so it exists when the field starts and until the field is gone.
  FixedClock clock;
  Field field{Data::row<FieldTable>("forest")};
  std::map<std::string, std::vector<Ref<NetMsgResult>>> received;
};

TEST_F(HuntingField, ExistsForEveryLevel) {
  int maxLevel = Data::table<LevelTable>()->GetMaxLevel(Data::table<GameParameters>()->monsterExpTableId);
  // EXPECT doesn't end the test, so one run lists each level that has no hunting place.
  for (int level = 1; level <= maxLevel; ++level)
    EXPECT_TRUE(Data::table<FieldTable>()->FindSpawnPointForAutoBattleField(level).field) << level;
}

// Ann fights with a real skill while Ben stands by. He must be told about the hits and the death,
// as his client shows them, but the reward is hers alone.
TEST_F(HuntingField, ReportsAndRewardsAKill) {
  auto ann = join("Ann", 10), ben = join("Ben", 10);
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  ASSERT_TRUE(wolf);
  // The body is removed later in this test, after which `wolf` must not be used. The id still
  // works then.
  auto wolfId = wolf->getUid();
  hero.setPos(wolf->getPos() + Vector3{1, 0, 0});
  auto gold = ann->getPoint(RewardType::Gold);
  // Ends after 59 seconds at the latest, so a hero who never hits makes the test fail rather than
  // hang.
  for (int run = 1; run < 60 && !wolf->IsDead(); ++run) {
    hero.selectSkill(0, SkillTarget(wolf), run, {});
    pass(1);
  }
  ASSERT_TRUE(wolf->IsDead());
  float lost = 0;
  // The losses that Ben was told of must add up to the wolf's full health, or his client would
  // show a different health than the server. Hits without damage have no `dmgInfo`.
  for (auto& hit : of<SkillOperExecuted>("Ben"))
    if (hit->target == wolfId && hit->result->dmgInfo) lost += hit->result->dmgInfo->realDmg;
  EXPECT_NEAR(lost, wolf->getMaxHp(), 1);
  ASSERT_EQ(of<MonsterDieNotify>("Ben").size(), 1u);
  EXPECT_EQ(of<MonsterDieNotify>("Ben")[0]->deadMonsterUid, wolfId);
  EXPECT_TRUE(of<RewardNotify>("Ben").empty());
  ASSERT_EQ(of<RewardNotify>("Ann").size(), 1u);
  EXPECT_GT(ann->getPoint(RewardType::Gold), gold);
  EXPECT_EQ(ann->achievement->getProgress(1), 1);
  auto news = Goals::takeNews();
  EXPECT_FALSE(news[ann->Id()].empty());
  // Asks with `contains`, since `[]` would add an empty entry for Ben.
  EXPECT_FALSE(news.contains(field.team(ben->Id())->Id()));

  // A body stays for less than 6 seconds. The count of births is taken after that, so a higher
  // count later can only come from new arrivals.
  pass(6);
  EXPECT_FALSE(field.simulation().world().findMonster(wolfId));
  auto born = of<AddEntities>("Ben").size();
  pass(20);
  EXPECT_GT(of<AddEntities>("Ben").size(), born);
}

TEST_F(HuntingField, PartiesAndBuffsRaiseExperience) {
  auto ann = join("Ann", 1), ben = join("Ben", 1);
  auto& hero = *field.hero(ann->Id());
  // Tired heroes get no bonus for being rested, which leaves the plain 12 points per wolf as the
  // base for all sums below.
  ann->team->battleFatigue = Data::table<GameParameters>()->fatigueMax;
  auto gainOf = [&](int wolves) {
    int64_t sum = 0;
    for (int i = 0; i < wolves; ++i) {
      field.kill(findMonster(field, "MossWolf"), hero);
      sum += of<RewardNotify>("Ann").back()->reward->exp->gainExp;
    }
    return sum;
  };
  EXPECT_EQ(gainOf(3), 36);
  for (auto& team : {ann, ben}) field.setParty(team->Id(), 7);
  EXPECT_EQ(hero.getInfo().partyId, 7u) << "skills recognise allies by their party";
  // 3 * 12 * 1.03 is 37.08. If each kill dropped its fraction of 12.36, the sum would stay at 36.
  EXPECT_EQ(gainOf(3), 37) << "two members gain 3% more";
  hero.abilities().addStaticBuffDebuff(MonsterAbilityType::ExpBonus, 0.5f, Amount::Type::POINT);
  hero.abilities().recalcAbilities();
  // The bonuses are added before they are applied: 12 * (1 + 0.03 + 0.5) is 18.36.
  EXPECT_EQ(gainOf(1), 18) << "a buff of 50% adds to that";
  pass(20);  // until new wolves have come
  hero.abilities().addStaticBuffDebuff(MonsterAbilityType::ExpBonusFieldOnly, 0.5f, Amount::Type::POINT);
  hero.abilities().recalcAbilities();
  // 12 * (1 + 0.03 + 0.5 + 0.5) is 24.36. If the bonuses were multiplied with each other, it would
  // be more than 27.
  EXPECT_EQ(gainOf(1), 24);
  // The kind of lucky hour depends on the clock, so the loop below skips ahead hour by hour until
  // the one for experience comes. The field isn't advanced meanwhile.
  field.hasLuckyHours = true;
  while (LuckyHours::current() != HotTimeType::Exp) clock.pass(3600);
  // 12 * 2.23 is 26.76, which this kill rounds up.
  EXPECT_EQ(gainOf(1), 27) << "a lucky hour adds 20%";
  ann->team->battleFatigue = 0;
  EXPECT_GT(gainOf(1), 27) << "a rested hero gains more";
}

TEST_F(HuntingField, LuckyHeroesFindMore) {
  auto ann = join("Ann", 1);
  auto& hero = *field.hero(ann->Id());
  // Each round uses the seeds 0 to 19 again, so the rounds differ by the bonus and not by luck.
  // The pause before each kill gives the field time to replace the last wolf.
  auto findsOf = [&] {
    int sum = 0;
    for (int i = 0; i < 20; ++i) {
      pass(20);
      Reward::randomStatic().Initialize(uint32_t(i));
      field.kill(findMonster(field, "MossWolf"), hero);
      auto& found = *of<RewardNotify>("Ann").back()->reward;
      // Counts entries, not amounts: a stack of three pelts is one find.
      sum += found.items.size() + found.materials.size();
    }
    return sum;
  };
  int usual = findsOf();
  field.hasLuckyHours = true;
  while (LuckyHours::current() != HotTimeType::FieldDrop) clock.pass(3600);
  int lucky = findsOf();
  EXPECT_GT(lucky, usual);
  hero.abilities().addStaticBuffDebuff(MonsterAbilityType::FieldDropBonus, 0.5f, Amount::Type::POINT);
  hero.abilities().recalcAbilities();
  EXPECT_GT(findsOf(), lucky);
}

TEST_F(HuntingField, PartiesShareTheExperienceOfBosses) {
  auto ann = join("Ann", 5), ben = join("Ben", 5), cem = join("Cem", 5), eve = join("Eve", 5);
  for (auto& team : {ann, ben, cem}) field.setParty(team->Id(), 7);
  auto& boss = findMonster(field, "OldThorn");
  // Cem takes part in the fight, which leaves Ben as the member who hasn't touched the boss. What
  // Ben receives can therefore only be his share as a member of the party.
  field.onHit(*field.hero(cem->Id()), boss, 50);
  auto before = ben->team->exp;
  field.kill(boss, *field.hero(ann->Id()));
  auto own = of<RewardNotify>("Ann").back()->reward->exp->gainExp;
  ASSERT_EQ(of<RewardNotify>("Ben").size(), 1u);
  auto share = of<RewardNotify>("Ben")[0];
  EXPECT_EQ(share->partyMemberUid, ann->Id()) << "the party list shows who has earned it";
  // A share is half of the killer's own gain, rounded down.
  EXPECT_EQ(share->reward->exp->gainExp, own / 2);
  EXPECT_NE(ben->team->exp, before);
  EXPECT_TRUE(of<RewardNotify>("Eve").empty());
}

TEST_F(HuntingField, BossesGiveAPartOfALevel) {
  Field hollow(Data::row<FieldTable>("hollow2"));
  auto ann = join("Ann", 39);
  ann->team->battleFatigue = Data::table<GameParameters>()->fatigueMax;
  // Ann is now in both fields, with the same records and the same message list. Each field has its
  // own hero for her.
  hollow.enter(ann, [this](auto& message, auto&) { received["Ann"].push_back(message); });
  hollow.kill(findMonster(hollow, "HollowKing"), *hollow.hero(ann->Id()));
  // The last part depends on the killer's level: 3%, taken at level 39. The other two are fixed.
  EXPECT_EQ(of<RewardNotify>("Ann").back()->reward->exp->gainExp, 1200 + 7000 + Reward::relativeExp(39, 0.03f));
}

TEST_F(HuntingField, MixedGroupsGainMoreExperienceInTheChaosDungeon) {
  Field cave(Data::row<FieldTable>("chaoscave"));
  auto enter = [&](const char* name, const char* race) {
    auto team = join(name, 10, race);
    team->team->battleFatigue = Data::table<GameParameters>()->fatigueMax;
    cave.enter(team, [this, name](auto& message, auto&) { received[name].push_back(message); });
    return team;
  };
  auto ann = enter("Ann", "Crusader");
  pass(cave, 5);
  // Until the dungeon is told that the players are ready, it has no monsters. The pause after it
  // covers the countdown.
  cave.dungeon()->onReady();
  pass(cave, 5);
  auto gain = [&] {
    cave.kill(findMonster(cave, "CaveBat"), *cave.hero(ann->Id()));
    return of<RewardNotify>("Ann").back()->reward->exp->gainExp;
  };
  EXPECT_EQ(gain(), 80);
  enter("Ben", "Crusader");
  enter("Cora", "Archer");
  // These two bonuses are multiplied, unlike those in the forest: 80 * 1.25 * 1.1 is 110, while
  // adding them would give 108.
  EXPECT_EQ(gain(), 110) << "25% more for three players, and 10% for two classes";
}

TEST_F(HuntingField, NobodyLearnsFromFightsOfMuchHigherPlayers) {
  auto ann = join("Ann", 1), ben = join("Ben", 1);
  ann->team->battleFatigue = Data::table<GameParameters>()->fatigueMax;
  auto &novice = *field.hero(ann->Id()), &helper = *field.hero(ben->Id());
  // Both hits count the same, so the killing blow decides who has done most of the work. If that
  // is the helper, Ann's gain shrinks with the distance between their levels.
  auto gainWith = [&](int level, Monster& killer) {
    ben->team->level = level;
    auto& wolf = findMonster(field, "MossWolf");
    field.onHit(novice, wolf, 1);
    field.onHit(helper, wolf, 1);
    field.kill(wolf, killer);
    auto exp = of<RewardNotify>("Ann").back()->reward->exp;
    // A reward without experience has no `exp` at all, which counts as 0 here.
    return exp ? exp->gainExp : 0;
  };
  // Ann is at level 1. A helper 10 levels above her costs nothing, 15 levels halve the gain, and
  // 59 leave none.
  EXPECT_EQ(gainWith(11, helper), 12);
  EXPECT_EQ(gainWith(16, helper), 6);
  EXPECT_EQ(gainWith(60, helper), 0);
  EXPECT_EQ(gainWith(60, novice), 12) << "Ann has done most of the work";
}

TEST_F(HuntingField, FightingTiresAndAPauseRefreshes) {
  auto ann = join("Ann", 10);
  auto& hero = *field.hero(ann->Id());
  // A reference to the record itself, so it shows each change by the field.
  auto& fatigue = ann->team->battleFatigue;
  fatigue = 100;
  pass(2);
  // A player who has just come counts as rested, so recovery starts at once: 15 points per second,
  // from 100 to 70.
  EXPECT_NEAR(fatigue, 70, 2);
  auto& wolf = *wolfNear(hero);
  // Reporting a hit is enough to count as fighting. From here fatigue rises by one point per
  // second, from 70 to 75.
  field.onHit(hero, wolf, 1);
  pass(5);
  EXPECT_NEAR(fatigue, 75, 2);
  auto news = of<FatigueNotify>("Ann");
  // A message is due when the direction changes: one as the recovery starts and one as the fight
  // does. Between them, the speed in the message lets the client count on.
  ASSERT_EQ(news.size(), 2u) << "the client continues the values itself";
  EXPECT_LT(news[0]->battleFatigueSpeed, 0);
  EXPECT_GT(news[1]->battleFatigueSpeed, 0);
  // A jump that the client can't foresee, from 75 to 25, so the next frames must report the value
  // again.
  field.reduceFatigue(ann->Id(), 50);
  pass(0.1f);
  EXPECT_NEAR(of<FatigueNotify>("Ann").back()->battleFatigue, 25, 2);
}

TEST_F(HuntingField, ReportsADuelToBothPlayers) {
  auto ann = join("Ann", 10), ben = join("Ben", 10);
  // Cat has no part in the duel and shows that bystanders aren't told.
  join("Cat", 10);
  field.kill(*field.hero(ben->Id()), *field.hero(ann->Id()));
  for (auto* name : {"Ann", "Ben"}) {
    auto news = of<PvpStateNotify>(name);
    ASSERT_EQ(news.size(), 1u) << name;
    EXPECT_EQ(news[0]->killer->teamName, "Ann");
    EXPECT_EQ(news[0]->victim->teamName, "Ben");
  }
  EXPECT_TRUE(of<PvpStateNotify>("Cat").empty());
}

TEST_F(HuntingField, MarksPlayerKillersForAnHour) {
  auto ann = join("Ann", 10), ben = join("Ben", 10);
  auto grade = [&] { return field.hero(ann->Id())->getInfo().chaoGrade; };
  field.kill(*field.hero(ben->Id()), *field.hero(ann->Id()));
  // The field needs a frame to put the mark on the hero and to show it to the others.
  pass(0.1f);
  EXPECT_EQ(grade(), ChaoticDefinition::ChaoGrade::Step_1);
  EXPECT_EQ(of<RefreshInfo>("Ben").size(), 1u);
  // Jumps over the hour in one step. The frames after it notice that the mark has run out.
  clock.pass(3600);
  pass(0.1f);
  EXPECT_EQ(grade(), ChaoticDefinition::ChaoGrade::None);

  auto cem = join("Cem", 10);
  field.hero(ann->Id())->addLegacyState({.type = MonsterStateType::Charm, .keepTime = 2});
  field.kill(*field.hero(cem->Id()), *field.hero(ann->Id()));
  // Zero shows two things: the end of the hour has cleared the first kill too, and the one under
  // the charm wasn't added.
  EXPECT_EQ(ann->team->killedPlayerCount, 0) << "a monster has charmed the killer";

  Field hall(Data::row<FieldTable>("duelhall"));
  for (auto& team : {ann, ben}) hall.enter(team, [](auto&...) {});
  hall.kill(*hall.hero(ben->Id()), *hall.hero(ann->Id()));
  EXPECT_EQ(ann->team->killedPlayerCount, 0) << "fights are allowed there";
}

TEST_F(HuntingField, BossCountsForGoalsAndRespawns) {
  constexpr int goal = 2;
  auto ann = join("Ann", 10), ben = join("Ben", 10), eve = join("Eve", 10);
  pass(0.1f);
  auto* boss = field.simulation().world().findBoss();
  ASSERT_TRUE(boss);
  EXPECT_EQ(field.spawner().nextBossAt(), 0);
  // Clients announce a boss by its mark, unless it is old.
  auto marks = [&] {
    auto& world = field.simulation().world();
    std::vector<uint32_t> spawnTimes;
    for (int i = 0; i < world.getEntityCount(); ++i)
      if (auto mark = world.getEntity(i).as<BossMark>()) spawnTimes.push_back(mark->spawnTime);
    return spawnTimes;
  };
  // 0 marks a boss who has been there since the field started, so clients don't announce it.
  EXPECT_EQ(marks(), std::vector{0u});
  // Ann is credited with 60% of the boss's health. Ben lands the last blow, and still she must
  // rank first.
  for (int hits = 0; hits < 2; ++hits) field.onHit(*field.hero(ann->Id()), *boss, 0.3f * boss->getMaxHp());
  DamageInfo blow(AttributeType::System, 1e9f, false, false);
  boss->takeDamage(field.hero(ben->Id()), blow, {.byServer = true});
  for (auto& team : {ann, ben}) EXPECT_EQ(team->achievement->getProgress(goal), 1);
  EXPECT_EQ(takeAnnouncements().back().as<FieldBossKilledNotify>()->killer->teamName, "Ann") << "has done the most";
  auto stones = [](auto& team) { return team->inventory->countMaterial(ItemType::StrengthenStone_01); };
  EXPECT_EQ(stones(ann), 4);
  // 70% of 4 stones are 2.8, rounded to 3.
  EXPECT_EQ(stones(ben), 3) << "the second rank gets 70%";
  EXPECT_TRUE(of<RewardNotify>("Eve").empty()) << "has only watched";
  EXPECT_GT(field.spawner().nextBossAt(), 0);
  pass(0.1f);
  EXPECT_TRUE(marks().empty());
  field.spawner().respawnBosses();
  pass(0.1f);
  // A boss who returns carries the present time instead of 0, so clients do announce it. The test
  // forces the return rather than wait for `nextBossAt`.
  EXPECT_EQ(marks(), std::vector{uint32_t(TimeUtil::GetCurrentUSec())});
}

TEST_F(HuntingField, MonstersDoNotAllAttackAPlayerAtOnce) {
  auto ann = join("Ann", 60);
  auto& hero = *field.hero(ann->Id());
  auto& wolf = *field.spawner().spawnOf(findMonster(field, "MossWolf"));
  // Places six more wolves exactly where the hero stands, so distance keeps none of them from
  // attacking.
  for (int i = 0; i < 6; ++i) {
    auto point = make<SpawnPointData>();
    point->pos = Vec3(hero.getPos());
    field.spawner().spawnOnce(wolf, -1, point);
  }
  auto countAttackers = [&] {
    auto& world = field.simulation().world();
    int count = 0;
    for (int i = 0; i < world.getEntityCount(); ++i)
      if (auto unit = world.getEntity(i).as<Monster>()) count += unit->mainTarget() == &hero;
    return count;
  };
  pass(0.1f);
  // Four may attack at first, and the rest join within seconds. Other monsters nearby can join as
  // well, so the later check sets only a lower limit.
  EXPECT_EQ(countAttackers(), 4);
  pass(6);
  EXPECT_GE(countAttackers(), 6);
}

TEST_F(HuntingField, LastKillCompletesTheQuestAndStartsTheNext) {
  auto ann = join("Ann", 10);
  // Quest 2 at its first task, with 4 of 5 wolves done, so the next kill completes it.
  ann->quest->setQuestList({make<QuestInfo>(2, 0, 4)});
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  wolf->setCurHp(1);
  hero.setPos(wolf->getPos() + Vector3{1, 0, 0});
  for (int run = 1; run < 60 && !wolf->IsDead(); ++run) {
    hero.selectSkill(0, SkillTarget(wolf), run, {});
    pass(1);
  }
  auto news = of<UpdateQuestNotify>("Ann");
  // The end of one quest and the start of the next must come in one message. The finished quest is
  // reported with its full count, although it has already left the player's list.
  ASSERT_EQ(news.size(), 1u);
  std::string progress;
  for (auto& quest : news[0]->quests) progress += format("{0}-{1}:{2} ", quest->questId, quest->taskIdx, quest->cur);
  EXPECT_EQ(progress, "2-0:5 3-0:0 ");
  EXPECT_EQ(news[0]->rewards.size(), 1);
  EXPECT_EQ(ann->quest->mainQuestId(), 3);
  EXPECT_EQ(ann->quest->quests.size(), 1);

  auto isVisit = [](const QuestInfo&, const QuestTask& task) { return task.type == QuestTaskType::VisitNpc; };
  // The new quest begins with a visit. Once that is done, the same test must fit nothing more, or
  // one visit could complete several tasks.
  EXPECT_TRUE(field.advanceQuests(ann->Id(), isVisit));
  EXPECT_FALSE(field.advanceQuests(ann->Id(), isVisit)) << "a visit must not advance the next task";
}

TEST_F(HuntingField, QuestsCountOnlyTheirMonstersInTheirField) {
  auto ann = join("Ann", 10);
  ann->quest->setQuestList({make<QuestInfo>(2, 0, 0)});
  Field deepForest(Data::row<FieldTable>("forest2"));
  deepForest.enter(ann, [](auto&...) {});
  auto hunt = [&](Field& place, const char* race) {
    place.kill(findMonster(place, race), *place.hero(ann->Id()));
    return ann->quest->quests[0]->cur;
  };
  // Right monster, wrong field. The next line has the right field but the wrong monster, and only
  // the last one has both.
  EXPECT_EQ(hunt(deepForest, "MossWolf"), 0);
  EXPECT_EQ(hunt(field, "Thornling"), 0);
  EXPECT_EQ(hunt(field, "MossWolf"), 1);
}

TEST_F(HuntingField, PartyQuestsCountOnlyInAParty) {
  constexpr int together = 529;
  Field ridge(Data::row<FieldTable>("ridge"));
  auto ann = newCharacter(Account(), "Ann", RaceType("Crusader"), {});
  ann->quest->setQuestList({make<QuestInfo>(together, 0, 0)});
  ridge.enter(ann, [](auto&...) {});
  // 0 means no party. The first kill must leave the count at 0, and the same kill in party 7
  // raises it to 1.
  for (int party : {0, 7}) {
    ridge.setParty(ann->Id(), uint64_t(party));
    ridge.kill(findMonster(ridge, "DustScorpion"), *ridge.hero(ann->Id()));
    EXPECT_EQ(ann->quest->quests[0]->cur, party ? 1 : 0);
  }
}

TEST_F(HuntingField, SomeHuntedMonstersHaveNothingUseful) {
  constexpr int stings = 503, many = 1000;
  Field ridge(Data::row<FieldTable>("ridge"));
  auto ann = newCharacter(Account(), "Ann", RaceType("Crusader"), {});
  // Starts at -1000, so the quest can't be completed during the hunt, which would end the
  // counting.
  auto quest = ann->quest->quests.add(make<QuestInfo>(stings, 0, -many));
  int failures = 0;
  ridge.enter(ann, [&](auto& news, auto&) { failures += news->typeCode() == QuestCollectItemFailedNotify::Code; });
  auto& world = ridge.simulation().world();
  for (int run = 0; run < 10; ++run) {
    for (int i = 0; i < world.getEntityCount(); ++i) {
      auto* unit = dynamic_cast<Monster*>(world.getEntity(i).get());
      if (unit && !unit->IsDead() && unit->getInfo().raceType == RaceType("DustScorpion"))
        ridge.kill(*unit, *ridge.hero(ann->Id()));
    }
    // One long frame of a minute brings the scorpions back for the next of the ten rounds.
    clock.pass(60);
    ridge.advance();
  }
  EXPECT_GT(failures, 0);
  // `cur` is the number of successes minus 1000, so this holds exactly if there were more
  // successes than failures.
  EXPECT_GT(quest->cur, failures - many) << "most have something";
}

TEST_F(HuntingField, ReportsALevelUpToAllPlayers) {
  constexpr int levelGoal = 3;
  auto team = join("Ann", 1);
  join("Ben", 1);
  field.hero(team->Id())->setCurMp(0);
  // Changes only the record. The field has to notice by itself that the hero is behind, raise the
  // level and tell all players.
  team->team->level = 5;
  pass(0.2f);
  for (auto* name : {"Ann", "Ben"}) ASSERT_EQ(of<MonsterLevelUpNotify>(name).size(), 1u) << name;
  EXPECT_EQ(of<MonsterLevelUpNotify>("Ben")[0]->level, 5);
  // This goal stores the level reached, not the number of level-ups.
  EXPECT_EQ(team->achievement->getProgress(levelGoal), 5);
  auto& hero = *field.hero(team->Id());
  EXPECT_EQ(hero.Level(), 5);
  EXPECT_EQ(hero.getCurHp(), hero.getMaxHp());
  EXPECT_EQ(hero.getCurMp(), hero.getMaxMp());
}

TEST_F(HuntingField, RestRestoresMana) {
  auto& hero = *field.hero(join("Ann", 10)->Id());
  hero.setCurMp(0);
  pass(30);
  EXPECT_GT(hero.getCurMp(), 0);
}

TEST_F(HuntingField, OnePunchKillsAnyMonster) {
  auto& hero = *field.hero(join("Ann", 10)->Id());
  auto* wolf = wolfNear(hero);
  hero.addLegacyState({.uid = 7, .type = MonsterStateType::OnePunch, .isGood = true});
  field.onHit(hero, *wolf, 1);
  // The hit only marks the wolf. It dies in the next frame, so without this it would still live.
  pass(0.1f);
  EXPECT_TRUE(wolf->IsDead());
}

TEST_F(HuntingField, MonstersChaseHeroesWhoHitThemFromAfar) {
  auto ann = join("Ann", 10);
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  // Tries all four sides and keeps the last one where a hero can stand. At a distance of 9, the
  // wolf doesn't notice her, which the test makes sure of before the hit.
  for (auto side : {Vector3{9, 0, 0}, {-9, 0, 0}, {0, 0, 9}, {0, 0, -9}})
    if (hero.world().isMovable(wolf->getPos() + side)) hero.setPos(wolf->getPos() + side);
  pass(0.1f);
  ASSERT_FALSE(wolf->mainTarget()) << "she is out of its sight";
  field.onHit(hero, *wolf, 1);
  pass(1);
  EXPECT_EQ(wolf->mainTarget(), &hero);
}

TEST_F(HuntingField, MonstersFightBackAndHeroesRevive) {
  auto ann = join("Ann", 1);
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  auto home = wolf->getPos();
  hero.setPos(home + Vector3{2, 0, 0});
  hero.setCurHp(50);
  for (int i = 0; i < 60 && !hero.IsDead(); ++i) pass(1);
  ASSERT_TRUE(hero.IsDead());
  // The second tap comes while the revival is still running and must not start another one.
  for (int taps = 0; taps < 2; ++taps) field.revive(hero.getUid(), {0, 0, 12});
  EXPECT_EQ(of<Revive::StartNotify>("Ann").size(), 1u);
  pass(2);
  EXPECT_FALSE(hero.IsDead());
  EXPECT_EQ(of<Revive::EndNotify>("Ann").size(), 1u);
  pass(30);
  // After half a minute without a fight, the hero is at peace and recovers. The next hit must end
  // that at once, without waiting for a frame.
  EXPECT_TRUE(hero.checkState(MonsterStateType::Peace));
  EXPECT_FALSE(of<PeaceRecoverNotify>("Ann").empty());
  EXPECT_LT(Vector3::Distance(wolf->getPos(), home), 8);
  field.onHit(*wolf, hero, 1);
  EXPECT_FALSE(hero.checkState(MonsterStateType::Peace));
}

// Otherwise, disconnecting would heal the hero and save the way back.
TEST_F(HuntingField, DeadHeroReturnsRevivedAfterLeaving) {
  auto ann = join("Ann", 1);
  auto middle = field.data().getCenterPos().pos;
  auto place = middle + Vector3{6, 0, 0};
  // The first run leaves while dead, the second after asking for a revival that hasn't finished.
  // Each run fetches the hero anew, as leaving removes the unit.
  for (bool isRising : {false, true}) {
    auto& hero = *field.hero(ann->Id());
    hero.setPos(place);
    field.kill(hero, *wolfNear(hero));
    ASSERT_TRUE(hero.IsDead());
    if (isRising) field.revive(ann->Id(), place);
    field.leave(ann->Id());
    field.enter(ann, [](auto&...) {});
    auto& back = *field.hero(ann->Id());
    EXPECT_FALSE(back.IsDead());
    EXPECT_FLOAT_EQ(back.getCurHpRatio(), 0.5f);
    // Who was already rising returns to the place chosen for it. Who was just dead returns to the
    // middle of the field.
    EXPECT_LT(Vector3::Distance(back.getPos(), isRising ? place : middle), 0.1f) << isRising;
  }
}

TEST_F(HuntingField, HeroContinuesWhereThePlayerHasLeft) {
  auto ann = join("Ann", 10);
  auto place = field.data().getCenterPos().pos + Vector3{6, 0, 1};
  auto& hero = *field.hero(ann->Id());
  hero.setPos(place);
  hero.setCurHp(40);
  hero.setCurMp(30);
  field.leave(ann->Id());
  field.enter(ann, [](auto&...) {});
  auto& back = *field.hero(ann->Id());
  EXPECT_LT(Vector3::Distance(back.getPos(), place), 0.1f);
  // No frame runs between leaving and returning, so regeneration can't change the values and they
  // must match exactly.
  EXPECT_EQ(std::pair(back.getCurHp(), back.getCurMp()), std::pair(40.f, 30.f));
}

TEST_F(HuntingField, HeroIsNeverPlacedInAnObstacle) {
  auto team = join("Ann", 5);
  auto& world = field.simulation().world();
  // Must come before the records are changed, since leaving writes the hero's position into them.
  field.leave(team->Id());
  // Walks from the origin along the x axis to the first place that is blocked. The origin itself
  // doesn't count.
  Vector3 rock;
  while (world.isMovable(rock) || rock == Vector3()) rock.x += 1;
  team->team->savedFieldPosX = rock.x;
  team->team->savedFieldPosZ = rock.z;
  field.enter(team, [](auto&, auto&) {});
  EXPECT_TRUE(world.isMovable(field.hero(team->Id())->getPos()));
}

TEST_F(HuntingField, SoupsLastBeyondTheField) {
  constexpr int soup = 5, minutes = 10, slot = 1;
  auto ann = join("Ann", 10);
  auto& row = *Data::row<ItemSkillTable>(soup);
  field.hero(ann->Id())->states.addItemSkillState(1, row, row.duration);
  auto hp = field.hero(ann->Id())->getMaxHp();
  field.hero(ann->Id())->setCurHp(hp);
  // The soup's time runs on while the player is away and no hero exists.
  auto comeBackAfter = [&](float seconds) {
    field.leave(ann->Id());
    clock.pass(seconds);
    field.enter(ann, [](auto&...) {});
    return field.hero(ann->Id())->states.getItemSkillState(slot);
  };
  auto* state = comeBackAfter(60);
  ASSERT_TRUE(state);
  // One of the ten minutes is over, so about 540 seconds remain. The second absence adds ten more,
  // which is past the end.
  EXPECT_NEAR(state->KeepTime(), (minutes - 1) * 60, 2);
  // The soup must be back before the health is restored, or the lower maximum would cut it off.
  EXPECT_EQ(field.hero(ann->Id())->getCurHp(), hp) << "the soup raises the maximum";
  EXPECT_FALSE(comeBackAfter(minutes * 60));
}

TEST_F(HuntingField, HeroesStartADungeonSideBySide) {
  Field lair(Data::row<FieldTable>("lair_friday"));
  std::vector<uint64_t> party;
  for (auto* name : {"Ann", "Ben", "Cora", "Dirk"}) {
    party.push_back(join(name, 20)->Id());
    lair.enter(field.team(party.back()), [](auto&...) {});
  }
  auto expectRoom = [&] {
    // Compares each pair once.
    for (auto one : party)
      for (auto other : party)
        if (one < other) EXPECT_GT(Vector3::Distance(lair.hero(one)->getPos(), lair.hero(other)->getPos()), 1);
  };
  expectRoom();
  auto start = lair.hero(party[0])->getPos();
  // Puts all of them on one spot. Within the 5 seconds below, the dungeon must separate them by
  // itself.
  for (auto id : party) lair.hero(id)->setPos(start);
  for (int i = 0; i < 100; ++i) {
    clock.pass(0.05f);
    lair.advance();
  }
  expectRoom();
}

TEST_F(HuntingField, MonstersAppearWhenTheirAreaStarts) {
  Field lair(Data::row<FieldTable>("lair_friday"));
  auto ann = join("Ann", 20);
  lair.enter(ann, [](auto&...) {});
  auto& hero = *lair.hero(ann->Id());
  auto findEnemy = [&] { return lair.simulation().world().monsterList->getNearestEnemy(hero, 100, {}); };
  // An area starts in three steps: nothing appears until the players are ready, then the monsters
  // stand still during the countdown, and after 3 seconds the fight runs. Killing all of them
  // starts the same course for the next area.
  auto startArea = [&] {
    pass(lair, 5);
    EXPECT_FALSE(findEnemy()) << "the heroes are still being moved to the area";
    lair.dungeon()->onReady();
    pass(lair, 0.1f);
    EXPECT_TRUE(findEnemy());
    EXPECT_TRUE(lair.simulation().isPaused()) << "monsters mustn't act during the countdown";
    pass(lair, 3);
    EXPECT_FALSE(lair.simulation().isPaused());
  };
  startArea();
  while (auto* guard = findEnemy()) {
    DamageInfo blow(AttributeType::System, guard->getCurHp() + 1, false, false);
    guard->takeDamage(&hero, blow, {.byServer = true});
  }
  startArea();
}

TEST_F(HuntingField, WalkersGetPastCorners) {
  auto ann = join("Ann", 1);
  auto& hero = *field.hero(ann->Id());
  using Way = std::pair<Vector3, Vector3>;
  // Both ways lead around a corner, where a walker who cuts it would get stuck. Ten seconds are
  // enough to arrive only if the hero keeps moving.
  for (auto& [from, to] : {Way({-18, 0, 3}, {-17, 0, -1}), Way({-4.5f, 0, -3}, {-4, 0, 8})}) {
    hero.stopMove(from);
    hero.selectMoveToTarget(SkillTarget(to), 0, NavPath::buildPath(hero.world(), from, to).get());
    pass(10);
    EXPECT_LT(Vector3::Distance(hero.getPos(), to), 0.1f) << toText(hero.getPos());
  }
}

TEST_F(HuntingField, ReturningPlayerMayStillRoll) {
  Field lair(Data::row<FieldTable>("lair_friday"));
  auto ann = join("Ann", 20);
  // Clears the list first, so the result shows just what this return has brought. The frame is
  // included since a roll may be sent again on entering or in the first frame after it.
  auto comeIn = [&] {
    received["Ann"].clear();
    lair.enter(ann, [this](auto& message, auto&) { received["Ann"].push_back(message); });
    lair.advance();
    return of<DiceStartNotify>("Ann");
  };
  EXPECT_TRUE(comeIn().empty());
  auto& dice = lair.dungeon()->dice();
  dice.offer(make<RewardInfo>());
  auto id = of<DiceStartNotify>("Ann").at(0)->diceId;
  lair.holdForReconnect(ann->Id(), [] {});
  auto open = comeIn();
  ASSERT_EQ(open.size(), 1u);
  EXPECT_EQ(open[0]->diceId, id);
  dice.roll(ann->Id(), id);
  lair.holdForReconnect(ann->Id(), [] {});
  EXPECT_TRUE(comeIn().empty()) << "a player must not roll twice";

  lair.holdForReconnect(ann->Id(), [] {});
  lair.enter(ann, [this](auto& message, auto&) { received["Ann"].push_back(message); });
  // The loot comes after the player has entered but before the first frame. Both the offer and the
  // repetition for returning players could report it, and together they must do so once.
  lair.dungeon()->offerLoot(*Data::row<SpawnInfoTable>("lair_monday.HollowKing"));
  lair.advance();
  EXPECT_EQ(of<DiceStartNotify>("Ann").size(), 1u) << "the roll must be sent only once";
}

TEST_F(HuntingField, HighestRollOfThoseWhoStayWinsTheLoot) {
  auto ann = join("Ann", 20), ben = join("Ben", 20);
  for (bool bestLeaves : {false, true}) {
    SCOPED_TRACE(bestLeaves);
    // Both players write into this one list, so each message to everyone appears twice.
    received["lair"].clear();
    Field lair(Data::row<FieldTable>("lair_friday"));
    for (auto& team : {ann, ben}) {
      team->team->gold = 0;
      lair.enter(team, [this](auto& message, auto&) { received["lair"].push_back(message); });
    }
    auto loot = make<RewardInfo>();
    loot->points->Add(RewardType::Gold, 7);
    auto& dice = lair.dungeon()->dice();
    dice.offer(loot);
    // Ann's second roll must be ignored: two rolls, each seen by two players, make 4 messages.
    for (auto& team : {ann, ben, ann}) dice.roll(team->Id(), of<DiceStartNotify>("lair").at(0)->diceId);
    auto rolls = of<DiceRollReq::Result>("lair");
    EXPECT_EQ(rolls.size(), 4u) << "each player rolls once, and both see it";
    auto best = *std::ranges::max_element(rolls, {}, [](auto& roll) { return roll->diceVal; });
    auto& winner = best->teamName == ann->Name() ? ann : ben;
    if (bestLeaves) lair.leave(winner->Id());
    clock.pass(2);
    lair.advance();
    // The best roll wins 7 gold if its owner stays. If the owner leaves before the decision, the
    // other player gets the 7 and the owner nothing.
    for (auto& team : {ann, ben}) EXPECT_EQ(team->team->gold, (team == winner) == bestLeaves ? 0 : 7);
  }
}

TEST_F(HuntingField, HeroWaitsAMinuteForADisconnectedPlayer) {
  auto ann = join("Ann", 10);
  field.holdForReconnect(ann->Id(), [] {});
  pass(58);
  ASSERT_TRUE(field.hero(ann->Id()));
  field.enter(ann, [](auto&...) {});
  // 58 and 3 seconds are more than a minute, so the hero would be gone if the return hadn't
  // cancelled the deadline.
  pass(3);
  EXPECT_TRUE(field.hero(ann->Id())) << "the player has returned in time";
  field.holdForReconnect(ann->Id(), [] {});
  pass(61);
  EXPECT_FALSE(field.hero(ann->Id()));
}

TEST_F(HuntingField, DisconnectedHeroStopsWalking) {
  auto ann = join("Ann", 1);
  join("Ben", 1);
  auto& hero = *field.hero(ann->Id());
  hero.setMoveDir(4);
  pass(0.5f);
  field.holdForReconnect(ann->Id(), [] {});
  // Taken after the disconnection, with no frame in between, so any further step would show. Ben
  // must be told of the stop, or his client would let her walk on.
  auto place = hero.getPos();
  pass(1);
  EXPECT_EQ(hero.getPos(), place);
  EXPECT_FALSE(of<StopMove>("Ben").empty());
}

TEST_F(HuntingField, MonstersLeaveWallsAtOnce) {
  auto& hero = *field.hero(join("Ann", 1)->Id());
  auto* wolf = wolfNear(hero);
  auto& world = field.simulation().world();
  Vector3 wall{-29, 0, -29};
  ASSERT_FALSE(world.isMovable(wall));
  wolf->setPos(wall);
  pass(0.2f);
  EXPECT_TRUE(world.isMovable(wolf->getPos()));
}

TEST_F(HuntingField, ReportsAMonsterThatRecoversAtHome) {
  auto ann = join("Ann", 1);
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  wolf->setCurHp(1);
  wolf->setPos({-18, 0, 17});
  // Far from home and almost dead, the wolf chases the hero until it gives up, walks back and
  // heals.
  wolf->SetMainTarget(&hero);
  pass(60);
  auto news = of<PeaceRecoverNotify>("Ann");
  auto isIts = [&](auto& one) { return one->monsterUid == wolf->getUid() && one->hp == wolf->getMaxHp(); };
  // Its full health must be reported exactly once.
  EXPECT_EQ(std::ranges::count_if(news, isIts), 1);
  EXPECT_LT(of<SetMainTarget::Result>("Ann").size(), 10u);  // not in each frame on the way
}

TEST_F(HuntingField, SummonedMonstersFightAndDie) {
  auto ann = join("Ann", 1);
  auto& hero = *field.hero(ann->Id());
  auto& world = field.simulation().world();
  SkillOperation call;
  call.summonOp = make<SkillSummonOpData>();
  call.summonOp->keepTime = -1;
  auto race = wolfNear(hero)->getInfo().raceType;
  auto info = MonsterGenerator::generateAI(ann->Id(), {.raceType = race, .level = 1, .withSkill = true});
  ASSERT_TRUE(info);
  OperationExecution execution{*hero.findSkill(0), call, hero, 1, 0, SkillTarget(&hero)};
  // Raises the event that a summoning skill would cause, so the field's reaction is tested without
  // such a skill.
  world.events.onSummonMonster.raise(execution, info, hero.getPos());
  auto* wolf = world.findMonster(info->Id);
  ASSERT_TRUE(wolf);
  EXPECT_TRUE(wolf->getBrain());
  auto goal = hero.getPos() + Vector3{3, 0, 0};
  wolf->selectMoveToTarget(SkillTarget(goal), 0, NavPath::buildPath(world, wolf->getPos(), goal).get());
  auto moves = of<MoveToTarget::Notify>("Ann");
  ASSERT_FALSE(moves.empty());
  EXPECT_EQ(moves.back()->monsterUid, info->Id);
  DamageInfo damage(AttributeType::System, 1e9f, false, false);
  // There is no attacker, so the field must also handle a death without a killer.
  wolf->takeDamage(nullptr, damage, {.byServer = true});
  ASSERT_EQ(of<MonsterDieNotify>("Ann").size(), 1u);
  EXPECT_EQ(of<MonsterDieNotify>("Ann")[0]->deadMonsterUid, info->Id);
  pass(6);
  EXPECT_FALSE(world.findMonster(info->Id));
}

// If the server reported the end of the arrow, the client would remove it before it shows the hit.
TEST_F(HuntingField, LeavesTheFlightOfArrowsToClients) {
  auto ann = join("Ann", 10, "Archer");
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  hero.setPos(wolf->getPos() + Vector3{2, 0, 0});
  hero.selectSkill(0, SkillTarget(wolf), 1, {});
  pass(2);
  // The hits themselves must still arrive, as the clients don't work out the damage.
  EXPECT_TRUE(
      std::ranges::any_of(of<SkillOperExecuted>("Ann"), [&](auto& hit) { return hit->monsterUid == hero.getUid(); }));
  EXPECT_TRUE(of<ProjectileExecuted>("Ann").empty());
}

// Clients also subtract the damage from the shield. If the server had done so already, they would show "No damage".
TEST_F(HuntingField, ReportsTheDamageThatAShieldAbsorbs) {
  auto ann = join("Ann", 10);
  auto& hero = *field.hero(ann->Id());
  auto* wolf = wolfNear(hero);
  hero.setPos(wolf->getPos() + Vector3{1, 0, 0});
  // The shield is large enough to outlast five hits. The test keeps a reference to it, so `hp`
  // shows what the hits have left.
  auto shield = make<MonsterShield>(ShieldType::All, 1e6f);
  wolf->addLegacyState({.uid = 7, .isGood = true, .shield = shield});
  for (int run = 1; run <= 5; ++run) {
    hero.selectSkill(0, SkillTarget(wolf), run, {});
    pass(1);
  }
  float reported = 0;
  for (auto& hit : of<SkillOperExecuted>("Ann"))
    if (auto damage = hit->result->dmgInfo; damage && hit->target == wolf->getUid()) reported += damage->dmg;
  EXPECT_GT(reported, 0);
  // `dmg` is the damage before the shield takes its part, so its sum must equal what the shield
  // has lost.
  EXPECT_EQ(reported, 1e6f - shield->hp);
}

TEST_F(HuntingField, ReportsTheEndOfAStun) {
  auto ann = join("Ann", 1);
  auto& hero = *field.hero(ann->Id());
  AbnormalStateInfo stun;
  stun.uid = 7;
  stun.skillData = Data::table<SkillTable>()->GetSkillByLevel(RaceType("Crusader"), 2, 1);
  stun.skillOperation = stun.skillData->getOper(0);
  stun.keepTime = 2;
  hero.states.addSkillState(stun);
  // The stun lasts 2 seconds: at 1.5 nothing may be reported yet, and at 2.5 its end must have
  // been.
  pass(1.5f);
  EXPECT_TRUE(of<StateRemoved>("Ann").empty());
  pass(1);
  ASSERT_FALSE(of<StateRemoved>("Ann").empty());
  EXPECT_EQ(of<StateRemoved>("Ann")[0]->stateIds, List<uint64_t>{7});
}

TEST_F(HuntingField, ItemsThatDoNotFitGoToTheTemporaryInventory) {
  auto ann = join("Ann", 1);
  int room = ann->getTotalInventoryCount(), taken = room - ann->getEmptyInventoryCount();
  // With 50 slots of which 3 are taken, the items 3 to 49 fill the bag, and 50 and 51 are the two
  // that don't fit. Those must get an expiry date.
  for (int i = taken; i < room + 2; ++i) {
    auto reward = make<RewardInfo>();
    reward->items = {ItemSchema::createTmp(ItemType(20013))};
    reward->items[0]->Id = Uid::genUnique();
    takeReward(*ann, reward);
    EXPECT_EQ(reward->items[0]->HasExpiration(), i >= room);
  }
  EXPECT_EQ(ann->getEmptyInventoryCount(), 0);
  EXPECT_EQ(ann->tempInventory->Count(), 2);
}

TEST_F(HuntingField, FullBagKeepsOutLootButNotGold) {
  auto ann = join("Ann", 10);
  ann->inventory->stackables.clear();  // potions would be added to those in the bag
  auto hunt = [&] {
    received["Ann"].clear();
    for (int wolves = 0; wolves < 7; ++wolves) field.kill(findMonster(field, "MossWolf"), *field.hero(ann->Id()));
    pass(20);  // until new wolves have come
    return of<RewardNotify>("Ann");
  };
  // One belt more than fits: the bag is full, and the temporary inventory has its first item but
  // still room for loot. So no warning may come yet.
  addBelts(*ann, ann->getEmptyInventoryCount() + 1);
  EXPECT_EQ(ann->tempInventory->Count(), 1);
  for (auto& news : hunt()) EXPECT_FALSE(news->inventoryFull);
  int waiting = ann->tempInventory->Count();
  EXPECT_GT(waiting, 1) << "potions must go to the temporary inventory";
  EXPECT_GT(ann->inventory->countMaterial(parseEnum<ItemType>("Wolf_Pelt")), 0) << "materials have slots of their own";

  // Fills the temporary inventory to its limit as well. From here, loot has no place left, while
  // gold still arrives.
  addBelts(*ann, Data::table<GameParameters>()->MaxTempInventory - waiting);
  takeParcels();  // those of earlier tests
  int warnings = 0;
  for (auto& news : hunt()) {
    warnings += news->inventoryFull;
    EXPECT_GT(news->reward->points->Gold(), 0);
  }
  EXPECT_GT(warnings, 0);
  EXPECT_TRUE(takeParcels().empty()) << "the player has been told that there is no loot";
}

TEST_F(HuntingField, LootComesInSeveralGrades) {
  auto ann = join("Ann", 10);
  auto boots = parseEnum<ItemType>("Wolf_Boots_01");
  auto entry =
      Data::row<RewardTable>("kill_mosswolf")->items.getIf([=](auto& item) { return item->itemType == boots; });
  float& chance = asMutable(entry).prob;
  // The table is shared by all tests, so the usual chance is kept and put back right after the
  // hunt. A chance of 1 makes each wolf drop boots, 14 pairs in all.
  float usual = std::exchange(chance, 1.f);
  for (int hunts = 0; hunts < 2; ++hunts) {
    for (int wolves = 0; wolves < 7; ++wolves) field.kill(findMonster(field, "MossWolf"), *field.hero(ann->Id()));
    pass(20);  // until new wolves have come
  }
  chance = usual;
  std::set<GradeType> grades;
  for (auto& item : ann->inventory->items)
    if (Data::GetItemData(boots)->IsSubgrade(item->itemType())) grades.insert(item->data()->grade);
  EXPECT_GT(grades.size(), 1u);
}

TEST_F(HuntingField, GathersHerbsAndFish) {
  auto ann = join("Ann", 1), ben = join("Ben", 1);
  auto& hero = *field.hero(ann->Id());
  // Returns false if the work may not begin. Otherwise it waits slightly longer than the work
  // takes, so that its result has arrived.
  auto gather = [&](const char* npcId, OperateType type) {
    OperateCmd work;
    auto npc = field.data().findNpc(npcId);
    work.targetId = npc->uid();
    if (!field.gathering().begin(hero, work)) return false;
    hero.operate(type, work.targetId, work.duration, 0, 0);
    pass(work.duration + 0.1f);
    return true;
  };
  ann->quest->setQuestList({make<QuestInfo>(5, 0, 0)});  // needs two leaves
  ASSERT_TRUE(gather("forest_leaf", OperateType::Harvest));
  // A plant that a player has just harvested must rest for that player. Ben has no such wait, and
  // the second plant is free.
  EXPECT_FALSE(gather("forest_leaf", OperateType::Harvest));
  auto waits = field.gathering().cooldownsOf(ann->Id())->cooltimes;
  ASSERT_EQ(waits.size(), 1);
  EXPECT_EQ(waits[0].npcUid, field.data().findNpc("forest_leaf")->uid());
  EXPECT_GT(waits[0].until, TimeUtil::GetCurrentUSec());
  EXPECT_TRUE(field.gathering().cooldownsOf(ben->Id())->cooltimes.isEmpty());
  EXPECT_TRUE(gather("forest_leaf2", OperateType::Harvest));
  pass(5);
  EXPECT_TRUE(gather("forest_leaf", OperateType::Harvest));
  EXPECT_FALSE(gather("forest_camp", OperateType::Harvest));
  pass(5);
  EXPECT_TRUE(field.gathering().cooldownsOf(ann->Id())->cooltimes.isEmpty());
  auto leaves = of<HarvestResult>("Ann");
  ASSERT_EQ(leaves.size(), 3u);
  // Some attempts fail and bring nothing, so only the successes count towards the number in the
  // bag.
  int gained = 0;
  for (auto& result : leaves)
    if (result->success) gained += result->reward->materials[0]->num;
  EXPECT_GT(gained, 0);
  EXPECT_FALSE(of<UpdateQuestNotify>("Ann").empty());
  EXPECT_EQ(ann->inventory->countMaterial(ItemType(20087)), gained);
  EXPECT_EQ(leaves.back()->exp, ann->team->GetJobExp(JobType::Herbalism));
  EXPECT_GT(leaves.back()->exp, 0);
  EXPECT_TRUE(of<HarvestResult>("Ben").empty());

  OperateCmd slow, fast;
  slow.targetId = fast.targetId = field.data().findNpc("forest_leaf")->uid();
  pass(5);
  // `begin` is called twice just to compare the durations it sets, with and without the elixir.
  ASSERT_TRUE(field.gathering().begin(hero, slow));
  hero.states.addItemSkillState(8, *Data::row<ItemSkillTable>(8), 600);
  ASSERT_TRUE(field.gathering().begin(hero, fast));
  EXPECT_FLOAT_EQ(fast.duration, slow.duration * 0.7f) << "after an elixir";

  hero.addLegacyState({.uid = 7, .type = MonsterStateType::Stun, .keepTime = 1});
  auto work = make<OperateCmd>();
  work->monsterUid = ann->Id();
  work->operateType = int(OperateType::Harvest);
  work->targetId = field.data().findNpc("forest_leaf")->uid();
  EXPECT_FALSE(field.operate(work)) << "is stunned";
  pass(1.1f);
  EXPECT_TRUE(field.operate(work));
  // Finishes this work, so it can't disturb the fishing below.
  pass(work->duration + 0.1f);

  constexpr int catches = 10;  // a goal
  // Starts the leaf quest anew, so that a count of 0 after fishing proves something.
  ann->quest->setQuestList({make<QuestInfo>(5, 0, 0)});
  ASSERT_TRUE(gather("forest_fish", OperateType::Fishing));
  ASSERT_EQ(of<FishingResult>("Ann").size(), 1u);
  EXPECT_EQ(of<FishingResult>("Ann")[0]->job, JobType::Fishing);
  ASSERT_TRUE(of<FishingResult>("Ann")[0]->reward);
  EXPECT_EQ(ann->achievement->getProgress(catches), 1);
  EXPECT_EQ(ann->quest->quests[0]->cur, 0) << "a fish isn't a leaf";
}

TEST_F(HuntingField, RareFishAreCaughtMoreOftenAtHighJobLevels) {
  auto& random = MersenneTwister::instance();
  auto countRare = [&](int level) {
    // The same seed for each level, so the results differ by the level and not by luck.
    random.Initialize(1);
    int count = 0;
    for (int i = 0; i < 1000; ++i) {
      auto caught = Reward::createFishRewardInfo(random, *Data::row<FishingJobTable>(level),
                                                 Data::row<RewardTable>("gather_silver_minnow"));
      count += caught->materials[0]->data()->grade == GradeType::A;
    }
    return count;
  };
  // Enough rare fish at level 1 make the comparison with twice their number meaningful.
  EXPECT_GT(countRare(1), 10);
  EXPECT_GT(countRare(30), 2 * countRare(1));
}

TEST_F(HuntingField, PetAppearsWhenCalledAndLeavesWithItsMaster) {
  auto ann = join("Ann", 1);
  join("Ben", 1);
  auto petOf = [&](const Ref<TeamInfo>& team) { return field.simulation().world().findMyPet(team->Id()); };
  EXPECT_FALSE(petOf(ann));
  auto cub = Reward::createPet("wolfcub", false)->pets[0];
  ann->addPet(cub);
  ann->team->selectedPetId = cub->Id;
  field.replacePet(ann->Id());
  ASSERT_TRUE(petOf(ann));
  EXPECT_EQ(of<AddEntities>("Ann").back()->monSnapshots.size(), 1);
  field.leave(ann->Id());
  EXPECT_FALSE(petOf(ann));
  // The hero and the pet are removed by a message each.
  EXPECT_EQ(of<RemoveEntities>("Ben").size(), 2u);
  field.enter(ann, [](auto&...) {});
  EXPECT_TRUE(petOf(ann));
}

TEST_F(HuntingField, HeroStaysMountedInOtherFields) {
  auto ann = join("Ann", 20);
  auto pony = Reward::createVehicle("pony", false)->vehicles[0];
  ann->addVehicle(pony);
  ann->team->selectedVehicleId = pony->Id;
  field.hero(ann->Id())->rideOn("pony");
  field.leave(ann->Id());
  Field lair(Data::row<FieldTable>("lair_friday")), camp(Data::row<FieldTable>("camp"));
  // The dungeon comes first on purpose: being on foot there must not make the hero forget the
  // mount before the camp.
  for (auto* next : {&lair, &camp}) {
    next->enter(ann, [](auto&...) {});
    EXPECT_EQ(next->hero(ann->Id())->isRiding(), next == &camp) << "nobody rides in a dungeon";
    next->leave(ann->Id());
  }
}

}  // namespace
}  // namespace host
