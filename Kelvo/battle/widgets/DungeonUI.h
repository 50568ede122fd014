#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Slider;
}
namespace KelvoBattleLib {
class BattleSimulation;
class Entity;
}  // namespace KelvoBattleLib

namespace Kelvo {

class Combatant;
class LabelLocalFormat;

// What a game mode shows of itself during its battle. Any of its parts may be missing.
class DungeonUI : public Component {
 public:
  Live<Node> wavePanel;
  Live<LabelLocalFormat> tmp_wave;
  Live<Slider> waveSlider;
  Live<Node> questWidgetAnchor;  // shown below the list of quests
  Live<Node> partyWidgetAnchor;  // shown among the party
  FIELDS(wavePanel, tmp_wave, waveSlider, questWidgetAnchor, partyWidgetAnchor)
  static void plain(Node& node);

  const Ref<BattleSimulation>& simul() const { return simul_; }
  uint32_t heroEnteredTime = 0;  // Unix seconds, 0 until then

  virtual void init(Ref<BattleSimulation> simul);
  virtual void OnExit() {}  // the player wants to leave
  virtual void onWatchingChanged(Live<Combatant> /*combatant*/) {}
  virtual void StartGame() {}  // also for each area that follows
  virtual void EndGame() {}
  void SetWave(int curWave, int totalWave);
  void OnHeroEntered(Entity& entity);

  void onDestroy() override;

 protected:
  static void confirmExit(const Text& question, Callback<> leave);  // a text of "messagewindow"

 private:
  Ref<BattleSimulation> simul_;
};

}  // namespace Kelvo
