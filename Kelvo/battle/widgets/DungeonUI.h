#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class BattleSimulation;
class Entity;
}  // namespace KelvoBattleLib

namespace engine {
class Rect;
}

namespace Kelvo {

class Combatant;

// What a game mode shows of itself during its battle.
class DungeonUI : public Component {
 public:
  Live<Node> questWidgetAnchor;  // shown below the list of quests
  Live<Node> partyWidgetAnchor;  // shown among the party
  FIELDS(questWidgetAnchor, partyWidgetAnchor)

  const Ref<BattleSimulation>& simul() const { return simul_; }
  uint32_t heroEnteredTime = 0;  // Unix seconds, 0 until then

  virtual void init(Ref<BattleSimulation> simul);
  virtual void OnExit() {}  // the player wants to leave
  virtual void onWatchingChanged(Live<Combatant> /*combatant*/) {}
  virtual void StartGame() {}
  virtual void EndGame() {}
  void SetWave(int curWave, int totalWave);
  void OnHeroEntered(Entity& entity);

 private:
  Ref<BattleSimulation> simul_;
};

}  // namespace Kelvo
