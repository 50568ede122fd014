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
  Live<DungeonTicketTimerWidget> ticketTimer;  // for dungeons whose time is limited by tickets
  Live<Node> questWidgetAnchor;                // shown below the list of quests
  Live<Node> partyWidgetAnchor;                // shown in the party list
  FIELDS(wavePanel, tmp_wave, waveSlider, ticketTimer, questWidgetAnchor, partyWidgetAnchor)
  static void plain(Node& node);

  const Ref<BattleSimulation>& simul() const { return simul_; }
  uint32_t heroEnteredTime = 0;  // Unix time in seconds; 0 until the hero has entered

  virtual void init(Ref<BattleSimulation> simul);
  virtual void OnExit() {}  // called when the player wants to leave
  virtual void onWatchingChanged(Live<Combatant> /*combatant*/) {}
  virtual void StartGame() {}  // called for each area
  virtual void EndGame() {}
  void SetWave(int curWave, int totalWave);
  void OnHeroEntered(Entity& entity);
  // Shows the name of the watched player, or hides the panel if there is none.
  static void showWatched(Live<Combatant> combatant, Live<Node> panel, Live<TextWithBg> name);
  // Returns a callback that opens an entry window after the return to the field.
  static Callback<> windowOpener(std::string_view window);

  void onFrame() override;  // overrides must call the base
  void onDestroy() override;

 protected:
  // `question` is a key of the text category "messagewindow".
  static void confirmExit(const Text& question, Callback<> leave);
  // Same as confirmExit(), but returns to the field and opens the given entry window there, if any.
  static void confirmReturn(const Text& question, std::string_view window = {});
  // Pins a part of a plain template to the upper edge, below the hero's gauges and left of the buttons, also in
  // portrait.
  static void pinAbove(Node& part, const Vector2& pos);
  static Live<BattleTimer> addTimer(Node& node);
  static Label& addNotice(Node& node, const char* name);  // below the timer
  static Live<TextWithBg> addWatched(Node& node);         // for the name of the watched player

 private:
  Ref<BattleSimulation> simul_;
};

}  // namespace Kelvo
