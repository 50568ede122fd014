/*
 * Runs a repeatable fight between two teams in a simulation with server authority. enter() resets
 * the clock, the random generators and the ids, then places both teams; each unit gets a
 * FighterBrain that sends its commands to the simulation and reports deaths to the watcher.
 * advance() moves the clock and then the simulation, and winner() asks the world which team flags
 * still have living units. The clock belongs to the thread, not to the battle, so battles that
 * overlap in time need separate threads.
 */
#include "KelvoBattleLib/balance/TeamBattle.h"

#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

namespace {

const DateTime morning(2020, 1, 1, 9);  // start time of each battle

struct ThreadClock : TimeUtil::DefaultTickProvider {
  // One provider serves all threads, but each thread reads and moves its own value, which real
  // time doesn't change.
  static inline thread_local int64_t now = morning.ticks();
  int64_t GetNow() const override { return now; }
};

Ref<MonsterInfo> infoOf(const SpawnUnit& unit, uint64_t uid) {
  SpawnInfoData spawn;
  spawn.fieldId = Text(TeamBattle::fieldId);
  spawn.race = RaceType(unit.racestr);
  spawn.level = std::max(unit.level, 1);
  // Skills are either generated or listed: if the entry names any, only those are added by the
  // loop below.
  spawn.withSkill = unit.skilllist.isEmpty();
  auto info = MonsterGenerator::generateSpawn(0, uid, spawn, -1);
  if (!info) throw Error("unknown race " + unit.racestr.str());
  for (auto& item : unit.itemlist) {
    auto worn = info->items.add(make<ItemSchema>());
    worn->type = int(item.type);
    worn->strengthen = item.strengthen;
    worn->optionSlotGrade = uint8_t(item.optionSlotNum);
  }
  for (auto& skill : unit.skilllist) {
    auto known = info->skillInfos.add(make<MonsterSkillInfo>());
    known->skillType = skill.type;
    known->skillLevel = uint8_t(skill.level);
  }
  return info;
}

}  // namespace

int TeamBattle::flagOf(int team) { return team == 0 ? MonsterTeamFlagType::Black : MonsterTeamFlagType::White; }

void TeamBattle::usePerThreadClocks() { TimeUtil::Init(make<ThreadClock>(), DateKind::Utc, DateTime(2017, 1, 4)); }

const Ref<FieldData>& TeamBattle::field() {
  static const auto field = [] {
    constexpr int size = 300;
    auto made = make<FieldData>();
    made->id = Text(fieldId);
    made->type = BattleType::Test;
    made->sizex = made->sizez = size;
    made->onLoaded();
    return made;
  }();
  return field;
}

// --- setup

TeamBattle::TeamBattle(int seed, Watcher& watcher) : seed_(seed), watcher_(watcher) {
  auto param = make<TestBattleParam>();
  param->fieldId = Text(fieldId);
  param->seed = seed;
  simulation_ = make<BattleSimulation>(param, field().get(),
                                       BattleWorld::Options{.authority = Authority::Server, .isOpen = true});
  auto& world = simulation_->world();
  // A unit that the referee hands over joins the side of its own flag. If its owner has a
  // FighterBrain, the unit copies the owner's waiting or fighting state; otherwise it fights at
  // once.
  referee_ = std::make_unique<Referee>(world, [this](Monster& unit) {
    auto* caller = unit.owner() ? dynamic_cast<FighterBrain*>(unit.owner()->getBrain()) : nullptr;
    join(unit, unit.teamFlag == flagOf(0) ? 0 : 1, !caller || caller->awake);
  });
  begin();
}

TeamBattle::~TeamBattle() { simulation_->destroy(); }

// Both generators are seeded again, since draws made in an earlier battle would otherwise shift
// the results of this one. The clock is set back before start(), so that the simulation starts at
// the same time in each run.
void TeamBattle::begin() {
  ThreadClock::now = morning.ticks();
  MersenneTwister::instance().Initialize(seed_);
  simulation_->world().resetSeed(seed_);
  lastId_ = 0;
  simulation_->start();
}

void TeamBattle::enter(const Teams& teams, bool fight) {
  begin();
  int first = seed_ & 1;  // the team that enters first also attacks first
  // Bit 0 of the seed picks the team that enters first and bit 1 the sides, so four seeds in a row
  // cover all combinations. Seed 0 puts team 0 first and left, 1 second and left, 2 first and
  // right, 3 second and right.
  for (int team : {first, 1 - first}) placeTeam(teams[team], team, (team == 0) == ((seed_ & 2) == 0), fight);
}

// Adds a team on one side of the field. The distance between the teams grows with their size. Their positions mirror
// each other through the centre, so that neither team has an advantage.
void TeamBattle::placeTeam(const List<SpawnUnit>& team, int idx, bool left, bool fight) {
  int units = team.sum([](auto& unit) { return std::max(unit.count, 0); });
  // With 9 units this is 5 + 2 * 3 = 11 from the centre. Their spiral fills a block of 3 by 3
  // places, so the nearest units stand 8 away.
  float away = 5 + 2 * std::sqrt(float(units));
  BalanceGrid grid;
  grid.Init({-away, 0, 0});
  for (auto& unit : team) {
    if (unit.racestr.isEmpty()) continue;
    for (int i = 0; i < unit.count; ++i) {
      // The world orders units by id, so the ids must be the same in each run.
      uint64_t uid = Uid::genStaticContentsId(ContentIdFlag(0)) | uint64_t(EntityIdFlag::AI) << 25 | ++lastId_;
      auto pos = grid.GetPos();
      auto made = simulation_->world().createMonster(infoOf(unit, uid), flagOf(idx), left ? pos : -pos, left ? 90 : 270,
                                                     nullptr);
      // The unit gets its brain before it enters the world, and the watcher hears of it first.
      join(*made, idx, fight);
      simulation_->world().addEntity(made, {.spawned = true});
    }
  }
}

void TeamBattle::join(Monster& unit, int team, bool fight) {
  watcher_.onJoin(unit, team);
  unit.setBrain(std::make_unique<FighterBrain>(
      unit, [this](Monster& dead, Monster* killer) { watcher_.onDeath(dead, killer); },
      [this](Ref<Cmd> cmd) { simulation_->addCmd(cmd); }));
  setFighting(unit, fight);
}

// --- simulation

void TeamBattle::setFighting(Monster& unit, bool fight) {
  if (auto* brain = dynamic_cast<FighterBrain*>(unit.getBrain())) brain->awake = fight;
}

void TeamBattle::advance() {
  ThreadClock::now += GameTime::secToTicks(step);
  simulation_->update(1);
}

// Reads the clock of the calling thread, so the result only fits on the thread that calls
// advance().
float TeamBattle::seconds() const { return GameTime::ticksToSec(ThreadClock::now - morning.ticks()); }

std::optional<int> TeamBattle::winner() const {
  auto hasSurvivors = [this](int team) { return !simulation_->world().isAllDead(flagOf(team)); };
  // An empty optional means that the fight goes on, which differs from one that holds 0, a win for
  // team 0.
  if (hasSurvivors(0)) return hasSurvivors(1) ? std::optional<int>() : 0;
  return hasSurvivors(1) ? 1 : -1;
}

}  // namespace KelvoBattleLib
