#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class BattleTimer;
class Combatant;
class DungeonTicketTimerWidget;
class LabelLocalFormat;
class TextWithBg;

// Base of the panels that game modes show during their battle. Any of its parts may be missing.
class DungeonUI : public Component {
 public:
  Live<Node> wavePanel;
  Live<LabelLocalFormat> tmp_wave;
  Live<Slider> waveSlider;
  Live<DungeonTicketTimerWidget> ticketTimer;  // where one plays on time
  Live<Node> questWidgetAnchor;                // shown below the list of quests
  Live<Node> partyWidgetAnchor;                // shown among the party
  FIELDS(wavePanel, tmp_wave, waveSlider, ticketTimer, questWidgetAnchor, partyWidgetAnchor)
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
  // The name of the player whom one watches, for as long as there is one.
  static void showWatched(Live<Combatant> combatant, Live<Node> panel, Live<TextWithBg> name);
  static Callback<> opens(std::string_view window);  // an entry window, back in the field

  void onFrame() override;  // who extends it calls it
  void onDestroy() override;

 protected:
  static void confirmExit(const Text& question, Callback<> leave);  // a text of "messagewindow"
  // The same for who goes back to the field. There that entry window opens again, if one is named.
  static void confirmReturn(const Text& question, std::string_view window = {});
  // Plain parts stand at the upper edge: below the hero's values, left of the buttons, also on an upright screen.
  static void pinAbove(Node& part, const Vector2& pos);
  static Live<BattleTimer> addTimer(Node& node);
  static Label& addNotice(Node& node, const char* name);  // below it
  static Live<TextWithBg> addWatched(Node& node);         // whom one watches

 private:
  Ref<BattleSimulation> simul_;
};

}  // namespace Kelvo
