/*
 * Runs a battle step by step and turns its events into totals for each fighter and lines of text.
 * Fight listens to the world before the teams enter; each unit that joins gets an entry in the
 * result and an index by uid, through which the later callbacks find it. Hits and healing are
 * booked and reported at once, while deaths and the summary of damage over time wait until the
 * step is over. A Fight serves for one battle, since run moves its result out.
 */
#include "KelvoBattleLib/balance/BalanceBattle.h"

#include <algorithm>
#include <map>

#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

namespace {

// Returns the name of the skill's icon, such as "strike", since localized names aren't available here.
std::string nameOf(const SkillData& skill) {
  auto& icon = skill.skillicon;
  if (icon.isEmpty()) return format("skill {0}", skill.skillType);
  // Cuts off the extension: "strike.png" becomes "strike". Without a dot, rfind returns npos and
  // substr keeps the whole name.
  return icon.assetname().str().substr(0, icon.assetname().view().rfind('.'));
}

// Runs one battle, and records what happens to each fighter.
class Fight : IWorldEventCallback, TeamBattle::Watcher {
 public:
  Fight(const BalanceBattle::Teams& teams, const BalanceBattle::Options& options, const BalanceBattle::OnEvent& onEvent)
      : onEvent_(onEvent), battle_(options.seed, *this) {
    auto& events = world().events;
    subscriptions_.push_back(events.addEventCallback(*this));
    subscriptions_.push_back(
        events.onDotDamage.listen([this](Monster& target, uint64_t attacker, int, const DamageInfo& damage) {
          // An attacker without an entry is passed over, and only the target's side is booked.
          if (auto* by = find(attacker)) by->dealt += damage.realDmg;
          find(target.getUid())->taken += damage.realDmg;
          auto& ticks = ticks_[target.getUid()];
          ++ticks.count;
          ticks.sum += damage.realDmg;
        }));
    battle_.enter(teams);
  }

  BalanceBattle::Result run(float timeLimit) {
    while (result_.errors.isEmpty() && battle_.seconds() < timeLimit) {
      battle_.advance();
      // Comes before the deaths, so that a summary that is due precedes the line about the unit's
      // end.
      reportDamageOverTime();
      reportDeaths();
      // No value means that the battle goes on; a draw does have a value, -1, and ends the loop as
      // well.
      if (auto winner = battle_.winner()) {
        result_.winner = *winner;
        break;
      }
    }
    result_.seconds = battle_.seconds();
    for (auto& [uid, place] : indices_) {
      auto* unit = world().findMonster(uid);  // summoned units are removed when they die
      result_.fighters[place].hp = unit ? std::max(unit->getCurHp(), 0.f) : 0;
    }
    // Must come after the loop above, because sorting makes indices_ stale. Being stable, it keeps
    // the order of joining within a team: a unit summoned for team 0 after team 1 has entered
    // moves to the end of team 0.
    std::stable_sort(result_.fighters.begin(), result_.fighters.end(),
                     [](auto& a, auto& b) { return a.team < b.team; });
    return std::move(result_);
  }

 private:
  BattleWorld& world() const { return battle_.simulation()->world(); }

  void onJoin(Monster& unit, int team) override {
    auto race = unit.getInfo().raceType.rtype();
    auto& fighter = result_.fighters.add({});
    // Counted by team and race, so two archers become "Archer 1" and "Archer 2", and the other
    // team starts at 1 again.
    fighter.name = format("{0} {1}", race, ++counts_[{team, std::string(race)}]);
    fighter.team = team;
    fighter.maxHp = fighter.hp = unit.getMaxHp();
    // An index stays right when later joins make the list grow.
    indices_[unit.getUid()] = result_.fighters.size() - 1;
    if (auto* by = find(unit.ownerId())) report("{0} summons {1}", *by, fighter);
  }
  void onDeath(Monster& dead, Monster* killer) override {
    deaths_.push_back({dead.getUid(), killer ? killer->getUid() : 0});
  }

  // Reports the damage over time that a unit has taken, in one line after the last effect has ended.
  void reportDamageOverTime() {
    std::erase_if(ticks_, [this](auto& entry) {
      auto& [uid, ticks] = entry;
      auto* unit = world().findMonster(uid);
      // The entry stays open while effects are running; a unit that was removed from the world
      // gets its summary too.
      if (unit && !unit->getDots().isEmpty()) return false;
      // Ticks of 4, 4 and 2 give "took 10 damage over time in 3 ticks". If none did real damage,
      // the entry goes without a line.
      if (ticks.sum > 0) report("{0} took {1:F0} damage over time in {2} ticks", *find(uid), ticks.sum, ticks.count);
      return true;
    });
  }

  // Called at the end of a step, so that a death is reported after the hit that caused it.
  void reportDeaths() {
    // The exchange empties the list before the loop, so no death is reported twice.
    for (auto [uid, killer] : std::exchange(deaths_, {})) {
      auto& dead = *find(uid);
      // Without a known killer, or if the unit killed itself, nobody is credited with a kill.
      if (auto* by = find(killer); by && killer != uid) {
        ++by->kills;
        report("{0} is killed by {1}", dead, *by);
      } else {
        report("{0} dies", dead);
      }
    }
  }

  BalanceBattle::Fighter* find(uint64_t uid) {
    auto place = indices_.find(uid);
    return place == indices_.end() ? nullptr : &result_.fighters[place->second];
  }
  static std::string shown(const BalanceBattle::Fighter& fighter) {
    return format("{0} {1}", BalanceBattle::teamNames[fighter.team], fighter.name);
  }
  // Passes other values through. For a fighter the overload above is chosen, as a plain function
  // wins over a template that fits equally well.
  static const auto& shown(const auto& value) { return value; }
  template <class... A>
  void report(std::string_view pattern, const A&... values) const {
    // Without a listener the text isn't formatted, which saves time when only the result counts.
    if (onEvent_) onEvent_(battle_.seconds(), format(pattern, shown(values)...));
  }
  // Records damage that a unit caused to itself, such as reflected damage.
  void takeSelfDamage(BalanceBattle::Fighter& fighter, const DamageInfo& damage) const {
    fighter.taken += damage.realDmg;
    if (damage.realDmg > 0) report("{0} damages itself by {1:F0}", fighter, damage.realDmg);
  }

  void onExecuteOperationProcToTarget(const OperationExecution& execution, Monster& target,
                                      const OperationResult& result) override {
    auto *attacker = find(execution.self.getUid()), *victim = find(target.getUid());
    if (!attacker || !victim) return;  // units may use skills on themselves before they join
    auto &by = *attacker, &to = *victim;
    auto skill = nameOf(execution.skill.getData());
    if (auto& damage = result.dmgInfo) {
      by.dealt += damage->realDmg;
      to.taken += damage->realDmg;
      // The order decides the wording: 0 real and 40 shield damage is a hit on the shield for 40,
      // while 30 real and 10 shield damage is a plain hit for 30.
      if (damage->miss)
        report("{0} misses {1} with {2}", by, to, skill);
      else if (damage->realDmg == 0 && damage->shieldDmg > 0)
        report("{0} hits the shield of {1} with {2} for {3:F0}", by, to, skill, damage->shieldDmg);
      else
        report("{0} hits {1} with {2} for {3:F0}{4}", by, to, skill, damage->realDmg,
               damage->isCritical ? ", critically" : "");
    }
    if (result.selfDmg) takeSelfDamage(to, *result.selfDmg);
    if (float healed = result.healAmount.value; healed > 0) {
      by.healed += healed;
      if (&by == &to)
        report("{0} recovers {1:F0}", by, healed);
      else
        report("{0} heals {1} by {2:F0}", by, to, healed);
    }
  }
  void onError(Entity& entity, const Error& error, std::string_view where) override {
    auto* fighter = find(entity.getUid());
    // A non-empty list stops the loop in run before its next step.
    result_.errors.add(format("{0} in {1}: {2}", fighter ? fighter->name : Text("somebody"), where, error.message()));
  }

  const BalanceBattle::OnEvent& onEvent_;
  BalanceBattle::Result result_;
  std::map<uint64_t, int> indices_;  // index in result_.fighters, by uid
  std::map<std::pair<int, std::string>, int> counts_;
  struct Ticks {
    int count = 0;
    float sum = 0;
  };
  std::map<uint64_t, Ticks> ticks_;                    // damage over time that isn't reported yet, by uid
  std::vector<std::pair<uint64_t, uint64_t>> deaths_;  // uids of the units that died in this step, and of their killers
  // Declared after the records, so that they exist before the battle, which gets a reference to
  // this object, is constructed. The subscriptions come last and are therefore destroyed before
  // the world they listen to.
  TeamBattle battle_;
  std::vector<Subscription> subscriptions_;
};

}  // namespace

int BalanceBattle::Result::alive(int team) const {
  return fighters.count([&](auto& fighter) { return fighter.team == team && fighter.hp > 0; });
}

BalanceBattle::Result BalanceBattle::fight(const Teams& teams, const Options& options, const OnEvent& onEvent) {
  return Fight(teams, options, onEvent).run(options.timeLimit);
}

}  // namespace KelvoBattleLib
