#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Loot for which the party rolls dice.
class DiceManager : public Living {
 public:
  static inline Live<DiceManager> instance;
  Event<> onListChanged;
  virtual void Clear() = 0;
};

}  // namespace Kelvo
