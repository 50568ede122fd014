#pragma once
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/FighterChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

// Test fixture with a battle: a client or server world on an open field of 20 by 20 cells around 0,0, and units of the
// races of WithFighters. A test fails if an entity throws, unless it calls takeErrors().
class WithBattle : public WithFighters {
 public:
  explicit WithBattle(Authority authority = Authority::Server) {
    auto noFiles = providers_;
    noFiles.binary = [](auto, auto) { return std::vector<uint8_t>(); };
    Data::setProviders(noFiles);
    parameters = put(make<BattleParameter>());
    field.id = "field";
    field.type = BattleType::Field;
    field.sizex = field.sizez = 20;
    start(authority);
    // Fixes random draws such as evasion, which otherwise differ in each run.
    MersenneTwister::instance().Initialize(1);
  }
  ~WithBattle() override {
    Data::setProviders(providers_);
    EXPECT_EQ(errors_.lines, std::vector<std::string>());
  }

  // Replaces the world with a new, empty one.
  void start(Authority authority) {
    world = make<BattleWorld>(&field, 1, BattleWorld::Options{.authority = authority});
    errorsHeard_ = world->events.addEventCallback(errors_);
  }
  // Adds walls and builds the path map around them.
  void block(std::initializer_list<Vector3> places) {
    auto grid = make<CollisionData>();
    auto& here = *world->fieldData();
    grid->init(here.sizex, here.sizez);
    for (auto& place : places) {
      auto cell = world->convertToGridPos(place);
      grid->setData(cell.X, cell.Y, CollisionData::Blocked);
    }
    auto map = make<PrecomputeMap>(grid);
    map->CalculateMap();
    world->setStaticCollisionData(grid);
    world->setPathFinder(make<PathFinder>(here.id, map));
  }

  // Adds a unit to the world at once and keeps it in memory after its removal. Wolves have monster IDs, which sort
  // behind all others; the IDs of other units follow the order of creation.
  Monster& add(const char* race, int team = 0, const Vector3& pos = {}, int level = 1) {
    auto info = infoOf(race, level);
    info->Id = info->raceType == RaceType("Wolf") ? Uid::genMon(EntityIdFlag::AI) : ++lastId_;
    return add(info, team, pos);
  }
  Monster& addPet(Monster& owner, const Vector3& pos = {}) {
    auto info = infoOf("Wolf");
    info->Id = ++lastId_;
    info->monsterType = MonsterType::Pet;
    return add(info, owner.teamFlag, pos, &owner);
  }
  Monster& add(const Ref<MonsterInfo>& info, int team, const Vector3& pos = {}, Monster* owner = nullptr) {
    auto unit = units_.emplace_back(world->createMonster(info, team, pos, 0, owner));
    world->addEntity(unit, {.spawned = true});
    return *unit;
  }

  void step(float seconds = 0.1f, int frames = 1) {
    for (; frames > 0; --frames) world->update(seconds, now_ += GameTime::secToTicks(seconds), PerfCounter::null());
  }
  // Returns the errors thrown by entities since the last call, such as "entity.update: not built".
  std::vector<std::string> takeErrors() { return std::exchange(errors_.lines, {}); }

  FieldData field;
  Ref<BattleParameter> parameters;
  Ref<BattleWorld> world;

 private:
  const DataProviders providers_ = Data::providers();
  struct Errors : IWorldEventCallback {
    std::vector<std::string> lines;
    void onError(Entity&, const Error& error, std::string_view where) override {
      lines.push_back(std::string(where) + ": " + error.what());
    }
  } errors_;
  Subscription errorsHeard_;
  std::vector<Ref<Monster>> units_;
  uint64_t lastId_ = 0;
  int64_t now_ = 0;
};

// Adds heroes with skills that the test defines.
class WithSkills : public WithBattle {
 public:
  WithSkills() { put<LevelDifferReduceTable>("0,1,1,1,1\n"); }

  SkillData& skill(int type, MonsterSkillTriggerType trigger = MonsterSkillTriggerType::Normal) {
    auto row = make<SkillData>();
    row->raceType = RaceType("Crusader");
    row->skillType = type;
    row->triggerType = trigger;
    row->maxDist = 5;
    row->postActionDelay = 1;
    row->useChance = 1;
    row->oper0 = make<SkillOperation>();
    row->oper0->timings = {0.5f};
    rows_.add(row);
    return *row;
  }
  // Adds a hero with all skills defined so far.
  Monster& hero(int team, const Vector3& pos = {}) {
    auto skills = make<SkillTable>();
    for (auto& row : rows_) skills->Add(row);
    put(skills);
    auto info = infoOf("Crusader");
    for (auto& row : rows_) {
      auto known = info->skillInfos.add(make<MonsterSkillInfo>());
      known->skillType = row->skillType;
      known->skillLevel = 1;
    }
    info->Id = ++id_;
    return add(info, team, pos);
  }
  static SkillDamageOpData& harm(SkillData& row, float rate = 0.01f) {
    row.oper0->damageOp = make<SkillDamageOpData>();
    row.oper0->damageOp->attrType = AttributeType::Physical;
    row.oper0->damageOp->dmgRate = rate;
    return *row.oper0->damageOp;
  }

 private:
  List<Ref<SkillData>> rows_ = empty;
  uint64_t id_ = 0;
};

}  // namespace KelvoBattleLib
