#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class BattleSimulation;
class Monster;
}  // namespace KelvoBattleLib

namespace Kelvo {

class LobbyNpc;

// Whom the hero has in view: a unit or an NPC.
class MainTargetHud : public Component {
 public:
  void Set(Ref<Monster> monster, Ref<BattleSimulation> simul, bool inBossHud);  // none to hide it
  void Set(Live<LobbyNpc> npc);
  void TargetClear();
  void OnClose();
  bool isMonsterTarget() const;
  Ref<Monster> target() const;
};

// The boss of a dungeon.
class BossTargetHud : public Component {
 public:
  void Set(Ref<Monster> monster, Ref<BattleSimulation> simul);
  Ref<Monster> target() const;
};

}  // namespace Kelvo
