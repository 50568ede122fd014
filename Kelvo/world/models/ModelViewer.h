#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct MonsterInfo;
}

namespace Kelvo {

// Shows one character or thing in a picture of its own, which a finger turns.
class ModelViewer : public Component {
 public:
  FIELDS()
  Text idleSequence = "idle";
  void LoadCharacter(const Ref<MonsterInfo>&, const Text& /*firstSequence*/) {}
  void playSequence(const Text&) {}
};

}  // namespace Kelvo
