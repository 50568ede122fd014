#pragma once
#include <array>
#include <functional>
#include <memory>
#include <optional>

#include "KelvoBattleLib/balance/BalanceTeam.h"

namespace KelvoBattleLib {

class BattleSimulation;
class FighterBrain;
class Monster;
class Referee;
struct FieldData;

// A battle between two teams on an open field. The owner calls advance() for each step, and listens to the events of
// the world. The same seed gives the same battle, whatever happened in this world before.
class TeamBattle : public Object {
 public:
  using Teams = std::array<List<SpawnUnit>, 2>;
  static constexpr std::string_view fieldId = "TestGame";
  static constexpr float step = 1 / 30.f;  // seconds

  struct Watcher {
    virtual ~Watcher() = default;
    virtual void onJoin(Monster& /*unit*/, int /*team*/) {}  // called before the unit is added to the world
    // Called when a unit dies, since a world with server authority has no event for this.
    virtual void onDeath(Monster& /*unit*/, Monster* /*killer*/) = 0;
  };

  TeamBattle(int seed, Watcher& watcher);
  ~TeamBattle() override;

  // Adds both teams to the world. Units of an earlier battle must be removed first. If `fight` is false, the units wait
  // until setFighting() is called.
  void enter(const Teams& teams, bool fight = true);
  static void setFighting(Monster& unit, bool fight);  // no-op for a unit that isn't part of these teams
  void advance();                                      // by one step
  float seconds() const;                               // time since the teams entered
  std::optional<int> winner() const;  // -1 if both teams have fallen; no value while both have living units
  const Ref<BattleSimulation>& simulation() const { return simulation_; }

  static const Ref<FieldData>& field();
  static int flagOf(int team);
  // Gives each thread a clock of its own, which only its battle advances. Call this before the first battle.
  static void usePerThreadClocks();

 private:
  void begin();
  void placeTeam(const List<SpawnUnit>& team, int idx, bool left, bool fight);
  void join(Monster& unit, int team, bool fight);

  const int seed_;
  Watcher& watcher_;
  Ref<BattleSimulation> simulation_;
  std::unique_ptr<Referee> referee_;
  uint64_t lastId_ = 0;
};

}  // namespace KelvoBattleLib
