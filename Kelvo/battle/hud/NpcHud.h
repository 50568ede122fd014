#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/HudBase.h"
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

class OperateBtn;

// The name of an NPC, his marks and his button.
class NpcHud : public HudBase<LobbyNpc> {
 public:
  static bool Check(const LobbyNpc& npc);  // whether he gets one
  void setQuest(bool reward);
  void clearQuest();
  void setColor(const Colour& color);
  Live<OperateBtn> operateBtn() const;
};

}  // namespace Kelvo
