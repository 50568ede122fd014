#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class Combatant;

// Lets a developer drive the hero by keyboard.
class TestController : public Living {
 public:
  static inline Live<TestController> instance;
  virtual void init(Combatant& hero) = 0;  // whenever he enters a battle
};

}  // namespace Kelvo
