#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// The dungeon behind a chaos gate.
class ChaosDungeonBattleSceneParam {
 public:
  static void GoToBattle(uint64_t chaosId);  // asks to enter; the server's new battle then changes the scene
};

}  // namespace Kelvo
