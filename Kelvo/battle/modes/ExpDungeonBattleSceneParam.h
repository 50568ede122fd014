#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// The dungeon for experience.
class ExpDungeonBattleSceneParam {
 public:
  static void GoToBattle(const Text& dungeonId, int difficulty);  // the server's new battle then changes the scene
};

}  // namespace Kelvo
