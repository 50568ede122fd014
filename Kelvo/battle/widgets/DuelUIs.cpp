/*
 * Runs the panels of battles between players. init() opens a window with the opponents and hides
 * the `playing` node; setPlaying(true) later closes that window and shows the node. Each subclass
 * supplies the window through showOpponents() and chooses in plain() which node `playing` is. The
 * free-for-all panel also shows the number of remaining teams, a list of kill notices and a storm
 * warning.
 */
#include "Kelvo/battle/widgets/DuelUIs.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/screens/arena/VersusWindows.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(DuelUI, ArenaUI, ShowDownSingleKillPopUp, ShowDownSingleUI)

// --- DuelUI

void DuelUI::init(Ref<BattleSimulation> simul) {
  // Must come first, because the base stores the battle that countDown() and showOpponents() read.
  DungeonUI::init(std::move(simul));
  countDown();
  setPlaying(false);
}

void DuelUI::countDown() {
  constexpr float duration = 60;  // seconds
  // The remaining time isn't kept here. The timer gets the full length and the battle's elapsed
  // ticks again in each frame, so it follows the clock of the simulation.
  if (timer && simul()) timer->SetRemainTime(GameTime::secToTicks(duration), simul()->elapsedTicks());
}

void DuelUI::setPlaying(bool on) {
  // Turning it off opens a new window each time, and only the latest one is remembered for
  // closing.
  if (!on)
    vsWindow_ = showOpponents();
  else if (vsWindow_)
    vsWindow_->Close();
  SceneHelper::setActive(playing, on);
}

bool DuelUI::vsWindowOpened() const { return vsWindow_ && vsWindow_->isActive(); }

void DuelUI::onFrame() {
  DungeonUI::onFrame();
  countDown();
}

// --- ArenaUI

Live<WidgetWindow> ArenaUI::showOpponents() {
  // Needs a battle, so init() must have stored one before this is called.
  return WindowManager::open<ArenaVSWindow>(true, simul()->param().as<ArenaBattleParam>());
}

void ArenaUI::plain(Node& node) {
  DungeonUI::plain(node);
  PlainParts::removeWavePanel(*this);
  timer = addTimer(node);
  // The clock is the whole `playing` part here, so it stays hidden while the opponents are shown.
  playing = timer->node();
}

// --- free-for-all battles

Ref<ShowDownSingleBattleParam> ShowDownSingleUI::battleParam() const {
  return simul() ? simul()->param().as<ShowDownSingleBattleParam>() : nullptr;
}

void ShowDownSingleUI::init(Ref<BattleSimulation> simul) {
  DuelUI::init(std::move(simul));
  // The plain template pins the timer to the same place as the number of remaining teams, so only
  // one of them may be visible.
  SceneHelper::setActive(timer, false);
  // The template itself is never shown, only its copies.
  SceneHelper::setActive(killPopUp, false);
}

Live<WidgetWindow> ShowDownSingleUI::showOpponents() {
  return WindowManager::open<ShowDownSingleVSWindow>(true, battleParam());
}

void ShowDownSingleUI::onFrame() {
  DuelUI::onFrame();
  // Once the winner has a result, no team remains in the count.
  if (auto param = battleParam()) GUIHelper::setFormat(remainPlayer, {std::max(1, param->GetRemainTeamCount())});
}

void ShowDownSingleUI::ShowKill(uint64_t killerUid, uint64_t targetUid) {
  if (!killPopUp) return;
  // Each kill gets its own copy beside the template, so that several kills in quick succession can
  // be read together.
  auto& notice = copy(killPopUp->node(), killPopUp->node().parent().get());
  notice.get<ShowDownSingleKillPopUp>()->Set(killerUid, targetUid);
  // Activated only after Set(), so that the notice never appears with the template's contents.
  notice.setActive(true);
}

void ShowDownSingleUI::ShowStorm() { SceneHelper::setActive(stormNotify, true); }

void ShowDownSingleKillPopUp::Set(uint64_t killerUid, uint64_t targetUid) {
  // The storm's label and the killer take the same half of the line, so exactly one of them is
  // shown. With a killerUid of 0 it is the storm.
  SceneHelper::setActive(storm, killerUid == 0);
  SceneHelper::setActive(killer, killerUid != 0);
  if (killer && killerUid != 0) killer->Set(killerUid, {}, false, true);
  if (target) target->Set(targetUid, {}, false, true);
}

// Size of one notice, also used for the width and the greatest height of the list.
static constexpr Vector2 killSize{340, 32};

// One line with the killer and the victim, shown for a few seconds.
void ShowDownSingleKillPopUp::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, killSize);
  node.add<AutoInactiveUI>().duration = 4;
  addPlate(node, "plate", HudLook::glass, look.round);
  auto half = [&](Node& parent, const char* name, float share) -> Label& {
    // A share of 0 covers the left half of the parent, from 0 to 0.5, and a share of 0.5 the right
    // half, from 0.5 to 1.
    return stretch(addText(parent, name, look.small), {share, 0}, {share + 0.5f, 1}, {look.gap, 0}, {look.gap, 0});
  };
  auto somebody = [&](const char* name, float share) -> AvatarWidget& {
    auto& part = addPane(node, name);
    auto& avatar = part.add<AvatarWidget>();
    avatar.tmp_name = half(part, "tmp_name", share);
    return avatar;
  };
  killer = somebody("killer", 0);
  // Belongs to the killer's node, so that it disappears together with the killer when the storm is
  // to blame.
  addText(killer->node(), "beats", {}, {20, killSize.y}, look.normal).setText(">");
  target = somebody("target", 0.5f);
  auto& label = half(node, "storm", 0);
  localize(label, "showdownsingleui", "storm");
  storm = label.node();
}

void ShowDownSingleUI::plain(Node& node) {
  DungeonUI::plain(node);
  PlainParts::removeWavePanel(*this);
  timer = addTimer(node);
  auto& plate = PlainParts::addPicture(node, "playing", {}, {160, 36}, HudLook::glass, look.round);
  pinAbove(plate.node(), {0, -16});
  auto& remaining = PlainParts::addText(plate.node(), "remaining", {}, {160, 36}, look.normal);
  PlainParts::localize(remaining, "showdownsingleui", "remaining");
  remainPlayer = remaining;
  // Only the plate with the remaining teams is switched by setPlaying(). The kills and the storm
  // warning are separate.
  playing = plate.node();
  auto& storm = addNotice(node, "storm");
  PlainParts::localize(storm, "showdownsingleui", "stormcomes");
  storm.node().add<AutoInactiveUI>().duration = 4;
  // Hidden until ShowStorm() activates it.
  storm.node().setActive(false);
  stormNotify = storm.node();
  auto& kills = PlainParts::addPart(node, "kills", {}, killSize);
  PlainParts::pin(kills, {1, 0}, {-16, 400});
  auto& place = kills.add<AvoidOverlap>();
  place.waits = false;
  // Room for six notices with their spacing. With a gap of 8, that would be 6 * (32 + 4) = 216.
  place.growsTo = 6 * (killSize.y + look.gap / 2);
  kills.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  auto& lines = kills.add<LineLayout>();
  lines.setResizes(false);
  lines.setStretches(false);
  lines.setSpacing(look.gap / 2);
  // Created inside the list, because ShowKill() adds its copies to the template's parent, where
  // the layout arranges them.
  killPopUp = addPlain<ShowDownSingleKillPopUp>(kills, "killPopUp");
}

}  // namespace Kelvo
