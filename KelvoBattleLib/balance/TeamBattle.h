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

// Two teams on an open field. Whoever makes it lets it go on, a step at a time, and hears of the rest from its world.
// The same seed gives the same battle, whatever stood there before.
class TeamBattle : public Object {
 public:
  using Teams = std::array<List<SpawnUnit>, 2>;
  static constexpr std::string_view fieldId = "TestGame";
  static constexpr float step = 1 / 30.f;  // seconds

  struct Watcher {
    virtual ~Watcher() = default;
    virtual void onJoin(Monster& /*unit*/, int /*team*/) {}           // before it comes into the world
    virtual void onFall(Monster& /*unit*/, Monster* /*killer*/) = 0;  // no world event tells it where the world decides
  };

  TeamBattle(int seed, Watcher& watcher);
  ~TeamBattle() override;

  // Brings both teams in. Who was there before has to be gone. With `fight` off they only stand there.
  void enter(const Teams& teams, bool fight = true);
  static void setFighting(Monster& unit, bool fight);  // nothing for a unit that isn't of these teams
  void advance();                                      // by a step
  float seconds() const;                               // since the teams came
  std::optional<int> winner() const;                   // -1 when both have fallen; none while both stand
  const Ref<BattleSimulation>& simulation() const { return simulation_; }

  static const Ref<FieldData>& field();
  static int flagOf(int team);
  // Before the first battle: each thread has a clock of its own, which only its battle moves.
  static void useOwnClocks();

 private:
  void begin();
  void line(const List<SpawnUnit>& team, int idx, bool left, bool fight);
  void join(Monster& unit, int team, bool fight);

  const int seed_;
  Watcher& watcher_;
  Ref<BattleSimulation> simulation_;
  std::unique_ptr<Referee> referee_;
  uint64_t lastId_ = 0;
};

}  // namespace KelvoBattleLib
