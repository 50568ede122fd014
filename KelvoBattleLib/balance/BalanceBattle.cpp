#include "KelvoBattleLib/balance/BalanceBattle.h"

#include <algorithm>
#include <map>

#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/ClientMonsterList.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

namespace {

const DateTime morning(2020, 1, 1, 9);  // when each battle begins

struct ThreadClock : TimeUtil::DefaultTickProvider {
  static inline thread_local int64_t now = morning.ticks();
  int64_t GetNow() const override { return now; }
};

int flagOf(int team) { return team == 0 ? MonsterTeamFlagType::Black : MonsterTeamFlagType::White; }

const FieldData& openField() {
  static const auto field = [] {
    constexpr int size = 300;
    auto made = make<FieldData>();
    made->id = Text(BalanceBattle::fieldId);
    made->type = BattleType::Test;
    made->sizex = made->sizez = size;
    return made;
  }();
  return *field;
}

Ref<MonsterInfo> infoOf(const SpawnUnit& unit, uint64_t uid) {
  SpawnInfoData spawn;
  spawn.fieldId = Text(BalanceBattle::fieldId);
  spawn.race = RaceType(unit.racestr);
  spawn.level = std::max(unit.level, 1);
  spawn.withSkill = unit.skilllist.isEmpty();
  auto info = MonsterGenerator::generateSpawn(0, uid, spawn, -1);
  if (!info) throw Error("there is no race " + unit.racestr.str());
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

// By its icon, since players' texts are elsewhere: "strike".
std::string nameOf(const SkillData& skill) {
  auto& icon = skill.skillicon;
  if (icon.isEmpty()) return format("skill {0}", skill.skillType);
  return icon.assetname().str().substr(0, icon.assetname().view().rfind('.'));
}

// The battle at hand, and what becomes of everybody.
class Fight : IWorldEventCallback {
 public:
  Fight(const BalanceBattle::Teams& teams, const BalanceBattle::Options& options, const BalanceBattle::Tell& tell)
      : tell_(tell) {
    ThreadClock::now = morning.ticks();
    MersenneTwister::instance().Initialize(options.seed);
    auto param = make<TestBattleParam>();
    param->fieldId = Text(BalanceBattle::fieldId);
    param->seed = options.seed;
    simulation_ = make<BattleSimulation>(
        param, &openField(),
        BattleWorld::Options{
            .authority = Authority::Server, .useSharedCollision = false, .useSharedPathFinder = false});
    auto& world = simulation_->world();
    world.monsterList = std::make_unique<ClientMonsterList>(world);
    referee_ = std::make_unique<Referee>(world, [this](Monster& unit) {
      join(unit, teamOf(unit));
      if (auto* by = find(unit.ownerId())) say("{0} calls {1}", *by, *find(unit.getUid()));
    });
    heard_.push_back(world.events.addEventCallback(*this));
    heard_.push_back(
        world.events.onDotDamage.listen([this](Monster& target, uint64_t attacker, int, const DamageInfo& damage) {
          if (auto* by = find(attacker)) by->dealt += damage.realDmg;
          find(target.getUid())->taken += damage.realDmg;
          auto& ticks = ticks_[target.getUid()];
          ++ticks.count;
          ticks.sum += damage.realDmg;
        }));
    BattleSnapshot begin;
    begin.starttick = GameTime::getGameTick();
    begin.timeScale = 1;
    simulation_->SetSnapshot(begin);
    int first = options.seed & 1;  // whoever comes first also strikes first
    for (int team : {first, 1 - first}) line(teams[team], team, (team == 0) == ((options.seed & 2) == 0));
  }
  ~Fight() override {
    heard_.clear();
    simulation_->destroy();
  }

  BalanceBattle::Result run(float timeLimit) {
    constexpr float step = 1 / 30.f;
    while (result_.errors.isEmpty() && seconds() < timeLimit) {
      ThreadClock::now += GameTime::secToTicks(step);
      simulation_->update(1);
      tellOfTicks();
      tellOfTheDead();
      bool stands[] = {isStanding(0), isStanding(1)};
      if (stands[0] && stands[1]) continue;
      result_.winner = stands[0] ? 0 : stands[1] ? 1 : -1;
      break;
    }
    result_.seconds = seconds();
    for (auto& [uid, place] : places_)
      if (auto* unit = simulation_->world().findMonster(uid))
        result_.fighters[place].hp = std::max(unit->getCurHp(), 0.f);
    std::stable_sort(result_.fighters.begin(), result_.fighters.end(),
                     [](auto& a, auto& b) { return a.team < b.team; });
    return std::move(result_);
  }

 private:
  // Both sides begin as far from each other as they are wide. One is the other turned about the middle, so nobody
  // stands nearer.
  void line(const List<SpawnUnit>& team, int idx, bool left) {
    int units = team.sum([](auto& unit) { return std::max(unit.count, 0); });
    float away = 5 + 2 * std::sqrt(float(units));
    BalanceGrid grid;
    grid.Init({-away, 0, 0});
    for (auto& unit : team) {
      if (unit.racestr.isEmpty()) continue;
      for (int i = 0; i < unit.count; ++i) {
        // Their order in the world follows from their ids, so these are the same in each run.
        uint64_t uid = Uid::genStaticContentsId(ContentIdFlag(0)) | uint64_t(EntityIdFlag::AI) << 25 | ++lastId_;
        auto pos = grid.GetPos();
        auto made = simulation_->world().createMonster(infoOf(unit, uid), flagOf(idx), left ? pos : -pos,
                                                       left ? 90 : 270, nullptr);
        join(*made, idx);
        simulation_->world().addEntity(made, {.spawned = true});
      }
    }
  }

  void join(Monster& unit, int team) {
    auto race = unit.getInfo().raceType.rtype();
    auto& fighter = result_.fighters.add({});
    fighter.name = format("{0} {1}", race, ++counts_[{team, std::string(race)}]);
    fighter.team = team;
    fighter.maxHp = fighter.hp = unit.getMaxHp();
    places_[unit.getUid()] = result_.fighters.size() - 1;
    unit.setBrain(std::make_unique<FighterBrain>(
        unit,
        [this](Monster& dead, Monster* killer) { fallen_.push_back({dead.getUid(), killer ? killer->getUid() : 0}); },
        [this](Ref<Cmd> cmd) { simulation_->addCmd(cmd); }));
  }

  // One line for all that a unit suffered from poison and the like, once it is over.
  void tellOfTicks() {
    std::erase_if(ticks_, [this](auto& entry) {
      auto& [uid, ticks] = entry;
      auto* unit = simulation_->world().findMonster(uid);
      if (unit && !unit->getDots().isEmpty()) return false;
      if (ticks.sum > 0) say("{0} has suffered {1:F0} in {2} ticks", *find(uid), ticks.sum, ticks.count);
      return true;
    });
  }

  // After the blow that did it.
  void tellOfTheDead() {
    for (auto [uid, killer] : std::exchange(fallen_, {})) {
      auto& dead = *find(uid);
      if (auto* by = find(killer); by && killer != uid) {
        ++by->kills;
        say("{0} falls to {1}", dead, *by);
      } else {
        say("{0} falls", dead);
      }
    }
  }

  static int teamOf(const Monster& unit) { return unit.teamFlag == flagOf(0) ? 0 : 1; }
  bool isStanding(int team) const { return !simulation_->world().isAllDead(flagOf(team)); }
  float seconds() const { return GameTime::ticksToSec(ThreadClock::now - morning.ticks()); }
  BalanceBattle::Fighter* find(uint64_t uid) {
    auto place = places_.find(uid);
    return place == places_.end() ? nullptr : &result_.fighters[place->second];
  }
  static std::string shown(const BalanceBattle::Fighter& fighter) {
    return format("{0} {1}", BalanceBattle::teamNames[fighter.team], fighter.name);
  }
  static const auto& shown(const auto& value) { return value; }
  template <class... A>
  void say(std::string_view pattern, const A&... values) const {
    if (tell_) tell_(seconds(), format(pattern, shown(values)...));
  }
  // What comes back from a blow.
  void suffer(BalanceBattle::Fighter& fighter, const DamageInfo& damage) const {
    fighter.taken += damage.realDmg;
    if (damage.realDmg > 0) say("{0} suffers {1:F0}", fighter, damage.realDmg);
  }

  void onExecuteOperationProcToTarget(const OperationExecution& execution, Monster& target,
                                      const OperationResult& result) override {
    auto *hitter = find(execution.self.getUid()), *touched = find(target.getUid());
    if (!hitter || !touched) return;  // what a unit does for itself before it comes
    auto &by = *hitter, &to = *touched;
    auto skill = nameOf(execution.skill.getData());
    if (auto& damage = result.dmgInfo) {
      by.dealt += damage->realDmg;
      to.taken += damage->realDmg;
      if (damage->miss)
        say("{0} misses {1} with {2}", by, to, skill);
      else if (damage->realDmg == 0 && damage->shieldDmg > 0)
        say("{0} hits the shield of {1} with {2} for {3:F0}", by, to, skill, damage->shieldDmg);
      else
        say("{0} hits {1} with {2} for {3:F0}{4}", by, to, skill, damage->realDmg,
            damage->isCritical ? ", critically" : "");
    }
    if (result.selfDmg) suffer(to, *result.selfDmg);
    if (float healed = result.healAmount.value; healed > 0) {
      by.healed += healed;
      if (&by == &to)
        say("{0} recovers {1:F0}", by, healed);
      else
        say("{0} heals {1} by {2:F0}", by, to, healed);
    }
  }
  void onError(Entity& entity, const Error& error, std::string_view where) override {
    auto* fighter = find(entity.getUid());
    result_.errors.add(format("{0} in {1}: {2}", fighter ? fighter->name : Text("somebody"), where, error.message()));
  }

  const BalanceBattle::Tell& tell_;
  BalanceBattle::Result result_;
  Ref<BattleSimulation> simulation_;
  std::unique_ptr<Referee> referee_;
  std::vector<Subscription> heard_;
  std::map<uint64_t, int> places_;  // in the result's list
  std::map<std::pair<int, std::string>, int> counts_;
  struct Ticks {
    int count = 0;
    float sum = 0;
  };
  std::map<uint64_t, Ticks> ticks_;                    // of those who still suffer
  std::vector<std::pair<uint64_t, uint64_t>> fallen_;  // in this step, and by whom
  uint64_t lastId_ = 0;
};

}  // namespace

int BalanceBattle::Result::alive(int team) const {
  return fighters.count([&](auto& fighter) { return fighter.team == team && fighter.hp > 0; });
}

void BalanceBattle::useOwnClocks() { TimeUtil::Init(make<ThreadClock>(), DateKind::Utc, DateTime(2017, 1, 4)); }

BalanceBattle::Result BalanceBattle::fight(const Teams& teams, const Options& options, const Tell& tell) {
  return Fight(teams, options, tell).run(options.timeLimit);
}

}  // namespace KelvoBattleLib
