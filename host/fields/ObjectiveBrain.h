#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "TovakCoreLib/math/Vector3.h"

namespace host {

// What a server-controlled fighter does while it isn't fighting: it goes to a place, and may operate something there.
struct Objective {
  Vector3 place;
  float within = 1;             // distance from the place that is close enough
  bool ignoresEnemies = false;  // such as when it carries a flag
  uint64_t targetId = 0;        // what to operate there; 0 for nothing
  OperateType operation{};
};

// Fights enemies nearby, and otherwise pursues an objective.
class ObjectiveBrain final : public FighterBrain {
 public:
  using Choose = std::function<std::optional<Objective>(Monster& unit)>;      // no value: stays where it is
  using Operate = std::function<void(Monster& unit, const Objective& what)>;  // called when the unit has arrived
  ObjectiveBrain(Monster& unit, OnDeath onDeath, SendCmd send, Choose choose, Operate operate)
      : FighterBrain(unit, std::move(onDeath), send, sight),
        send_(std::move(send)),
        choose_(std::move(choose)),
        operate_(std::move(operate)) {}

  void think(float deltaTime) override;

 protected:
  bool isAllowedTarget(Monster& target) override;

 private:
  static constexpr float sight = 7;
  void pursue(const Objective& objective);

  const SendCmd send_;
  const Choose choose_;
  const Operate operate_;
  std::optional<Objective> objective_;
  float untilNextChoice_ = 0;  // seconds
};

}  // namespace host
