#pragma once
#include <functional>

#include "KelvoBattleLib/balance/TeamBattle.h"

namespace KelvoBattleLib {

// Simulates a battle between two teams without server or screen, as fast as possible. The same seed gives the same
// battle, on any thread.
class BalanceBattle {
 public:
  using Teams = TeamBattle::Teams;
  static constexpr const char* teamNames[] = {"black", "white"};
  struct Options {
    int seed = 1;
    float timeLimit = 300;  // in seconds of game time
  };

  struct Fighter {
    Text name;     // such as "Archer 2"; the other team may have the same name
    int team = 0;  // 0 or 1
    float hp = 0, maxHp = 0;
    float dealt = 0, taken = 0, healed = 0;
    int kills = 0;
  };
  struct Result {
    int winner = -1;  // 0 or 1; -1 if both teams fell or the time ran out
    float seconds = 0;
    List<Fighter> fighters = empty;
    List<Text> errors = empty;  // errors thrown during the battle; the first one ends it
    int alive(int team) const;
  };
  // Receives each event of the battle as a line of text, with its time.
  using OnEvent = std::function<void(float seconds, const std::string& line)>;

  static Result fight(const Teams& teams, const Options& options, const OnEvent& onEvent = {});
};

}  // namespace KelvoBattleLib
