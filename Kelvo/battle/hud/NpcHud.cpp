#include "Kelvo/battle/hud/NpcHud.h"

namespace Kelvo {

bool NpcHud::Check(const LobbyNpc&) { return false; }
void NpcHud::setQuest(bool) {}
void NpcHud::clearQuest() {}
void NpcHud::setColor(const Colour&) {}
Live<OperateBtn> NpcHud::operateBtn() const { return {}; }

}  // namespace Kelvo
