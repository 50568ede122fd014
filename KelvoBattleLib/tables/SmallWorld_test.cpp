#include <gtest/gtest.h>

#include <filesystem>

#include "KelvoBattleLib/balance/TeamBattle.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Checks that the game world in data/ is balanced.
namespace KelvoBattleLib {
namespace {

void load() {
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, std::filesystem::absolute("data/table").string());
  Data::init();
}

class SmallWorld : public testing::Test {
 protected:
  SmallWorld() { load(); }
  ~SmallWorld() override { Data::use(nullptr); }
};

TEST_F(SmallWorld, EveryMonsterCanAttack) {
  Set<RaceType> monsters = empty;
  for (auto [id, spawn] : Data::table<SpawnInfoTable>()->GetAll()) monsters.add(spawn->race);
  for (auto [id, skill] : Data::table<SkillTable>()->GetAll())
    if (skill->oper0 && skill->oper0->summonOp) monsters.add(RaceType(skill->oper0->summonOp->raceType));
  for (auto& race : monsters) {
    auto skills = Data::table<SkillTable>()->GetSkills(Data::GetChrData(race)->GetSkillId());
    EXPECT_TRUE(skills.any([](auto& skill) { return skill->isDefault; })) << race.rtype();
  }
}

// Each monster may use all its skills at once when a fight begins, so players who hunt meet them every few seconds.
TEST_F(SmallWorld, MonstersRarelyKeepHeroesFromFighting) {
  TimeUtil::TestTickProvider clockComesBack;
  TeamBattle::usePerThreadClocks();
  struct Watcher : TeamBattle::Watcher {
    uint64_t hero = 0;
    void onJoin(Monster& unit, int team) override {
      if (team == 0) hero = unit.getUid();
    }
    void onDeath(Monster&, Monster*) override {}
  };
  Dict<RaceType, int> levels = empty;
  for (auto [id, spawn] : Data::table<SpawnInfoTable>()->GetAll())
    if (!Data::table<ChrTable>()->heroDatas.contains(RaceType(Data::GetChrData(spawn->race)->GetSkillId())))
      levels.set(spawn->race, spawn->level);
  for (auto [race, level] : levels) {
    int frames = 0, lost = 0;
    for (int seed = 1; seed <= 100; ++seed) {
      Watcher watcher;
      TeamBattle battle(seed, watcher);
      SpawnUnit hero{.racestr = "Crusader", .level = level},
          monsters{.racestr = race.rtype(), .level = level, .count = 3};
      battle.enter({List<SpawnUnit>{hero}, List<SpawnUnit>{monsters}});
      while (!battle.winner() && battle.seconds() < 20) {
        battle.advance();
        auto* unit = battle.simulation()->world().findMonster(watcher.hero);
        if (!unit) break;
        ++frames;
        lost += unit->states.getAllState().any([](auto& state) { return state->stopAttack() || state->stopSkill(); });
      }
    }
    EXPECT_LT(float(lost) / float(frames), 0.1f) << race.rtype();
  }
}

TEST_F(SmallWorld, HeroesMoveFastAndSurviveSeveralHits) {
  using enum MonsterAbilityType;
  auto formulas = Data::table<AbilityCalcParameter>();
  auto& heroes = Data::table<ChrTable>()->heroDatas;
  ASSERT_EQ(heroes.size(), 10);
  for (auto race : heroes)
    for (int level : {1, 10, 30}) {
      SCOPED_TRACE(format("{0} of level {1}", race.rtype(), level));
      auto info = make<MonsterInfo>();
      info->raceType = race;
      info->level = level;
      MonsterAbilityContext hero(info);
      EXPECT_GT(hero.getAbility(MoveSpeed), 3);
      DamageInfo::CorrectionInfo between;
      between.type = DamageInfo::CorrectionType::P2P;
      between.val = 1;
      float physical = formulas->calcDamage(between, hero.getAbility(PhysicalAttack), hero.getAbility(PhysicalDefense));
      float magical = formulas->calcDamage(between, hero.getAbility(MagicalAttack), hero.getAbility(MagicalDefense));
      float hits = hero.getMaxHp() / std::max(physical, magical);
      EXPECT_GT(hits, 8);
      EXPECT_LT(hits, 40);  // high, since some heroes attack fast
    }
}

TEST_F(SmallWorld, StrengtheningAndTiersImproveAllEquipment) {
  for (auto [id, item] : Data::table<ItemTable>()->GetAll()) {
    if (item->strengthenType() == StrengthenType::None) continue;
    for (auto& buff : item->buffs) {
      auto amount = [&](int strengthen, int tier) { return buff->getAmount(0, *item, strengthen, tier).val; };
      int first = buff->minStrengthen;
      EXPECT_GT(amount(first + 1, 0), amount(first, 0)) << item->strId.str();
      EXPECT_GT(amount(first, 1), amount(first, 0)) << item->strId.str();
    }
  }
}

ItemSchema itemOf(std::string_view name) {
  ItemSchema item;
  for (auto [id, row] : Data::table<ItemTable>()->GetAll())
    if (row->strId == name) item.type = int(id);
  return item;
}

TEST_F(SmallWorld, BetterEarringsAreRatedHigher) {
  auto ratingOf = [](auto* name) { return Data::table<ItemTable>()->CalcRating(itemOf(name), 20); };
  EXPECT_LT(ratingOf("Earring_01"), ratingOf("Earring_02"));
  EXPECT_LT(ratingOf("Earring_02"), ratingOf("Earring_03"));
}

// A hero defeats about ten monsters a minute.
TEST_F(SmallWorld, HuntingInOpenFieldsGivesALevelWithin300Monsters) {
  auto levels = Data::table<LevelTable>();
  auto& curve = Data::table<GameParameters>()->monsterExpTableId;
  for (int level = 1; level < levels->GetMaxLevel(curve); ++level) {
    float best = 0;
    auto hunt = [&](const SpawnInfoData& spawn) {
      constexpr float delayOfBosses = 300;
      if (spawn.level > level || spawn.respawndelayMin >= delayOfBosses) return;
      int64_t exp = 0;
      for (auto& id : spawn.rewardIds)
        for (auto& point : Data::row<RewardTable>(id)->points)
          if (point->type == RewardType::Exp) exp += point->min;
      best = std::max(best, float(exp) * AbilityCalcParameter::calcExpRateByLevel(level, spawn.level));
    };
    for (auto [id, field] : Data::table<FieldInfoTable>()->GetAll())
      if (field->contentType == ContentType::Battle_Field)
        for (auto& spawn : Data::table<SpawnInfoTable>()->getDatasOfField(id)) hunt(*spawn);
    EXPECT_LT(float(levels->GetReqExp(curve, level, GradeType::None)), best * 300) << level;
  }
}

class SmallWorldFight : public WithBattle {
 protected:
  SmallWorldFight() { load(); }
  Monster& addWithSkills(const char* race, int team, const Vector3& pos, int level = 10) {
    auto info = MonsterGenerator::generateAI(0, {.raceType = RaceType(race), .level = level, .withSkill = true});
    return add(info, team, pos);
  }
  void useSkill(Monster& unit, int type, Monster& target) {
    unit.executeSkill(unit.findSkill(type), SkillTarget(&target), 7);
  }
};

TEST_F(SmallWorldFight, PotionsHealOnServerAndClient) {
  for (auto side : {Authority::Server, Authority::Client}) {
    start(side);
    auto& hero = add("Crusader", 0, {}, 10);
    for (auto potion : {ItemType::HPPotion_01, ItemType::MPPotion_01}) {
      hero.setCurHp(hero.getMaxHp() * 0.2f);
      hero.setCurMp(hero.getMaxMp() * 0.2f);
      auto row = Data::row<ItemSkillTable>(Data::GetItemData(potion)->itemSkill);
      hero.states.addItemSkillState(5, *row, row->duration);
      step(0.1f, 9);
      bool ofHp = potion == ItemType::HPPotion_01;
      EXPECT_GT(ofHp ? hero.getCurHpRatio() : hero.getCurMpRatio(), 0.4f);
    }
  }
}

TEST_F(SmallWorldFight, ArmourReducesDamage) {
  auto& wolf = add("MossWolf", 1, {3, 0, 0}, 20);
  auto damageWith = [&](std::initializer_list<const char*> worn, AttributeType attribute) {
    auto info = infoOf("Crusader", 20);
    info->Id = Uid::genUnique();
    for (auto* name : worn) info->items.add(make<ItemSchema>(itemOf(name)));
    DamageInfo damage(attribute, 8000, false, false);
    add(info, 0).calcTakingDamage(&wolf, 20, damage);
    return damage.dmg;
  };
  using enum AttributeType;
  for (auto [item, attribute] :
       {std::pair("Traveller_Boots_05", Physical), {"Crusader_Shield_05", Physical}, {"Traveller_Arm_05", Ice}})
    EXPECT_LT(damageWith({item}, attribute), damageWith({}, attribute) * 0.98f) << item;
}

TEST_F(SmallWorldFight, HeroesGetAShieldAtLowHp) {
  Referee referee(*world, [](Monster&) {});
  auto& hero = addWithSkills("Crusader", 0, {});
  step();
  EXPECT_FALSE(hero.hasShield());
  hero.setCurHp(hero.getMaxHp() * 0.2f);
  step(0.1f, 3);
  EXPECT_TRUE(hero.hasShield());
}

TEST_F(SmallWorldFight, ArrowFanHitsAllEnemiesInItsArea) {
  auto& archer = addWithSkills("Archer", 0, {});
  auto &ahead = add("Thornling", 1, {5, 0, 0}, 10), &beside = add("Thornling", 1, {4.7f, 0, 1.7f}, 10);
  useSkill(archer, 2, ahead);
  step(0.05f, 30);
  EXPECT_LT(ahead.getCurHpRatio(), 1);
  EXPECT_LT(beside.getCurHpRatio(), 1);
}

// The server's mine may explode before or after the one that the player sees.
TEST_F(SmallWorldFight, MinesShowEachHitOnce) {
  struct Shown : IWorldEventCallback {
    int hits = 0;
    void onExecuteOperationEffectToTarget(const OperationExecution&, Monster&) override { ++hits; }
  };
  for (auto* race : {"Archer", "ShadowArrow"})
    for (int frames : {5, 30}) {
      SCOPED_TRACE(format("{0}, after {1} frames", race, frames));
      start(Authority::Client);
      Shown shown;
      auto subscription = world->events.addEventCallback(shown);
      auto &archer = addWithSkills(race, 0, {}), &target = add("Thornling", 1, {4, 0, 0}, 10);
      useSkill(archer, 3, target);
      step(0.05f, frames);
      archer.skillMgr.executeProjectileByServer(3, 0, 7);
      archer.executeSkillOperationByServer({3, 0, 0, 7}, target, make<OperationResult>());
      step(0.05f, 30);
      EXPECT_EQ(shown.hits, 1);
    }
}

}  // namespace
}  // namespace KelvoBattleLib
