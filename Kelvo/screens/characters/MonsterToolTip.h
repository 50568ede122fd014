#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace engine {
class Node;
}

namespace Kelvo {

// What one should know about a monster, beside something on the screen.
class MonsterToolTip : public Living {
 public:
  static inline Live<MonsterToolTip> instance;
  virtual void Show(const Text& spawnInfoId, Live<Node> linked) = 0;
  virtual void Hide() = 0;
};

}  // namespace Kelvo
