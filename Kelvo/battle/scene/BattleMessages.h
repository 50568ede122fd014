#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

class BattleController;

// Pushes of the server during a battle, applied to the battle, the character and the screen.
namespace BattleMessages {

void handle(BattleController& battle, NetMsgResult& message);  // others than these change nothing

}  // namespace BattleMessages
}  // namespace Kelvo
