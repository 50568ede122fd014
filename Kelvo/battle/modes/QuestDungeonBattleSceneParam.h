#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// The dungeon to which a quest leads.
class QuestDungeonBattleSceneParam {
 public:
  static void GoToBattle(const Text& dungeonId,
                         int questId);  // asks to enter; the server's new battle changes the scene
};

}  // namespace Kelvo
