#pragma once
#include <functional>

#include "KelvoBattleLib/balance/TeamBattle.h"

namespace KelvoBattleLib {

// Two teams fight without server or screen, as fast as the machine can. The same seed gives the same battle, on any
// thread.
class BalanceBattle {
 public:
  using Teams = TeamBattle::Teams;
  static constexpr const char* teamNames[] = {"black", "white"};
  struct Options {
    int seed = 1;
    float timeLimit = 300;  // seconds of the battle
  };

  struct Fighter {
    Text name;     // "Archer 2"; the other team may have one, too
    int team = 0;  // 0 or 1
    float hp = 0, maxHp = 0;
    float dealt = 0, taken = 0, healed = 0;
    int kills = 0;
  };
  struct Result {
    int winner = -1;  // none when time was up
    float seconds = 0;
    List<Fighter> fighters = empty;
    List<Text> errors = empty;  // a sound battle has none
    int alive(int team) const;
  };
  // Each thing that happens, as a line with its time.
  using Tell = std::function<void(float seconds, const std::string& line)>;

  static Result fight(const Teams& teams, const Options& options, const Tell& tell = {});
};

}  // namespace KelvoBattleLib
