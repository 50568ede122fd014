#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

class BattleController;

// Applies messages that the server pushes during a battle to the battle, the character and the screen.
namespace BattleMessages {

void handle(BattleController& battle, NetMsgResult& message);  // ignores other messages

}  // namespace BattleMessages
}  // namespace Kelvo
