/*
 * Provides what the panels of the game modes share: the waves, the ticket timer, the question
 * before leaving, and helpers that build parts of the plain templates. init() stores the battle
 * and hands two anchors over to the main menu, so these no longer live below the panel and
 * onDestroy() has to remove them. Subclasses extend init(), onFrame() and plain(), and call the
 * versions here first. Most parts are optional and are checked before use.
 */
#include "Kelvo/battle/widgets/DungeonUI.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/BattleWavePopup.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/rooms/DungeonTicketTimerWidget.h"
#include "Kelvo/screens/social/party/PartyWidget.h"
#include "Kelvo/screens/tower/DiceListWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/TextWithBg.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(DungeonUI)

void DungeonUI::init(Ref<BattleSimulation> simul) {
  simul_ = std::move(simul);
  // Without a battle there is no field data, and the ticket timer is left as it is.
  auto field = simul_ ? simul_->world().fieldData() : nullptr;
  if (ticketTimer && field) ticketTimer->Init(field->GetContentType());
  auto menu = MainUI::mainMenuWindow();
  if (partyWidgetAnchor && menu && menu->party) menu->party->SetDungeonWidget(partyWidgetAnchor);
  if (!questWidgetAnchor || !menu || !menu->underQuestList) return;
  // Moves the anchor out of this panel and into the menu, below the quests. The position is then
  // reset, so that no offset from the old parent remains.
  questWidgetAnchor->setParent(menu->underQuestList.get(), false);
  Rect::of(*questWidgetAnchor).setAnchoredPos({});
}

void DungeonUI::onFrame() {
  // An entry time of 0 means that the hero hasn't entered yet, and the elapsed time would be
  // counted from 1970.
  if (heroEnteredTime && ticketTimer) ticketTimer->UpdateElapsedSec(heroEnteredTime, TimeUtil::GetCurrentUSec());
}

void DungeonUI::onDestroy() {
  // These may hang in the main menu by now, where they would outlive the panel and pile up with
  // each battle.
  for (auto& anchor : {questWidgetAnchor, partyWidgetAnchor})
    if (anchor) destroy(*anchor);
}

void DungeonUI::SetWave(int curWave, int totalWave) {
  // Without the panel, the wave pop-up isn't shown either.
  if (!wavePanel) return;
  wavePanel->setActive(totalWave > 0);
  if (tmp_wave) tmp_wave->setParams({curWave, totalWave});
  // A battle without waves has hidden the panel above. Returning here also avoids a division by
  // zero below.
  if (totalWave <= 0) return;
  // Wave 2 of 5 fills the gauge to 0.4. The casts keep this from being an integer division, which
  // would give 0 until the last wave.
  GUIHelper::setValue(waveSlider, float(curWave) / float(totalWave));
  auto popUp = MainUI::popups.battleWave;
  if (popUp) popUp->ShowWave(curWave, totalWave);
}

void DungeonUI::OnHeroEntered(Entity&) { heroEnteredTime = TimeUtil::GetCurrentUSec(); }

void DungeonUI::confirmExit(const Text& question, Callback<> leave) { MessageWindow::ask(question, leave); }

void DungeonUI::confirmReturn(const Text& question, std::string_view window) {
  // The name is copied into a string, because the answer comes after this call has returned and
  // the view may then point to text that is gone.
  confirmExit(question, [window = std::string(window)] { FieldBattleSceneParam::GoBackToField(windowOpener(window)); });
}

Callback<> DungeonUI::windowOpener(std::string_view window) {
  // Without a name, the callback is empty and no window opens after the return.
  if (window.empty()) return {};
  return [window = std::string(window)] { BattleMenu::Open(window); };
}

void DungeonUI::pinAbove(Node& part, const Vector2& pos) {
  // Anchored to the middle of the upper edge, so a negative y moves the part down.
  PlainParts::pin(part, {0.5f, 1}, pos);
  SceneHelper::GetOrAddComponent<AvoidOverlap>(part).waits = false;
}

Live<BattleTimer> DungeonUI::addTimer(Node& node) {
  using namespace PlainParts;
  auto& panel = addPicture(node, "timer", {}, {120, 36}, HudLook::glass, look.round);
  pinAbove(panel.node(), {0, -16});
  auto& timer = panel.node().add<BattleTimer>();
  timer.tmp_labelTimer = addText(panel.node(), "time", {}, {120, 36}, look.normal);
  return timer;
}

Label& DungeonUI::addNotice(Node& node, const char* name) {
  using namespace PlainParts;
  auto& label = addText<ShadedLabel>(node, name, {}, {400, 30}, look.normal);
  label.colour = look.title;
  pinAbove(label.node(), {0, -116});
  return label;
}

Live<TextWithBg> DungeonUI::addWatched(Node& node) {
  auto& plate = PlainParts::addPicture(node, "watching", {}, {160, 36}, HudLook::glass, look.round);
  pinAbove(plate.node(), {0, -116});
  auto& name = plate.node().add<TextWithBg>();
  name.rectBg = plate.rect();
  name.txt = PlainParts::addText(plate.node(), "name", {}, {400, 30}, look.normal);
  name.addMargin = {2 * look.gap, look.gap};
  return name;
}

void DungeonUI::showWatched(Live<Combatant> combatant, Live<Node> panel, Live<TextWithBg> name) {
  // Without a combatant, the old name stays in the label, but it is hidden with the panel.
  SceneHelper::setActive(panel, bool(combatant));
  if (combatant && name) name->setText(combatant->getName());
}

void DungeonUI::plain(Node& node) {
  using namespace PlainParts;
  // The plain template leaves these out. The code above checks each of them before use.
  skipPlainFields(node, {"ticketTimer", "questWidgetAnchor", "partyWidgetAnchor"});
  setFixedLayout(node, {});
  Rect::of(node).setPivot({0.5f, 0.5f});
  // Fills the parent, because the parts below are pinned to the edges of this node.
  Rect::of(node).fill();
  // Looks for the base type, because subclasses call this function with their own nodes.
  auto& ui = *node.get<DungeonUI>();
  auto& panel = addPicture(node, "wavePanel", {}, {220, 44}, HudLook::glass, look.round);
  // The offsets stack the parts from the top: the timer starts at 16 and is 36 high, so it ends at
  // 52; this panel reaches from 64 to 108, and notices start at 116.
  pinAbove(panel.node(), {0, -64});
  ui.wavePanel = panel.node();
  ui.tmp_wave = localize(addText(panel.node(), "wave", {0, 5}, {200, 28}, look.normal), "dungeonui", "wave");
  ui.waveSlider = addGauge(panel.node(), "waveSlider", {0, -15}, {200, 6}, look.title);
  // Above the fight, or in portrait below the map.
  auto& dice = Rect::of(addPlain<DiceListWidget>(node, "dice").node());
  // Both anchors are the same point, so the widget keeps its size and only its position follows
  // the screen. With a width of 1600, its centre is at 0.27 * 1600 + 368 = 800, the middle.
  dice.setAnchors({0.27f, 0.91f}, {0.27f, 0.91f});
  dice.setPivot({0.5f, 1});
  dice.setAnchoredPos({368, -136});
  dice.node().add<AvoidOverlap>().waits = false;
}

}  // namespace Kelvo
