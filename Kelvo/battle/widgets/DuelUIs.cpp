#include "Kelvo/battle/widgets/DuelUIs.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/screens/arena/VersusWindows.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/StandAside.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(ArenaUI, ShowDownSingleKillPopUp, ShowDownSingleUI)

static void showTime(Live<BattleTimer> timer, int64_t elapsedTicks) {
  constexpr float duration = 60;  // seconds
  if (timer) timer->SetRemainTime(GameTime::secToTicks(duration), elapsedTicks);
}

template <class Window, class Param>
static void showOpponents(Live<Window>& window, bool shown, const Ref<Param>& param) {
  if (shown)
    window = WindowManager::open<Window>(true, param);
  else if (window)
    window->Close();
}

// --- two of them

void ArenaUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  showTime(timer, 0);
  setPlaying(false);
}

void ArenaUI::setPlaying(bool on) {
  showOpponents(vsWindow_, !on, simul()->param().as<ArenaBattleParam>());
  SceneHelper::setActive(playing, on);
}

bool ArenaUI::vsWindowOpened() const { return vsWindow_ && vsWindow_->isActive(); }

void ArenaUI::onFrame() {
  DungeonUI::onFrame();
  if (simul()) showTime(timer, simul()->elapsedTicks());
}

void ArenaUI::plain(Node& node) {
  DungeonUI::plain(node);
  auto& ui = *node.get<ArenaUI>();
  PlainParts::leaveOutWaves(ui);
  ui.timer = addTimer(node);
  ui.playing = ui.timer->node();
}

// --- many

Ref<ShowDownSingleBattleParam> ShowDownSingleUI::battleParam() const {
  return simul() ? simul()->param().as<ShowDownSingleBattleParam>() : nullptr;
}

void ShowDownSingleUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  SceneHelper::setActive(timer, false);
  SceneHelper::setActive(killPopUp, false);
  showTime(timer, 0);
  setPlaying(false);
}

void ShowDownSingleUI::setPlaying(bool on) {
  showOpponents(vsWindow_, !on, battleParam());
  SceneHelper::setActive(playing, on);
}

bool ShowDownSingleUI::vsWindowOpened() const { return vsWindow_ && vsWindow_->isActive(); }

void ShowDownSingleUI::onFrame() {
  DungeonUI::onFrame();
  if (!simul()) return;
  showTime(timer, simul()->elapsedTicks());
  if (auto param = battleParam()) GUIHelper::setFormat(remainPlayer, {param->GetRemainTeamCount()});
}

void ShowDownSingleUI::ShowKill(uint64_t killerUid, uint64_t targetUid) {
  if (!killPopUp) return;
  auto& notice = copy(killPopUp->node(), killPopUp->node().parent().get());
  notice.get<ShowDownSingleKillPopUp>()->Set(killerUid, targetUid);
  notice.setActive(true);
}

void ShowDownSingleUI::ShowStorm() { SceneHelper::setActive(stormNotify, true); }

void ShowDownSingleKillPopUp::Set(uint64_t killerUid, uint64_t targetUid) {
  SceneHelper::setActive(storm, killerUid == 0);
  SceneHelper::setActive(killer, killerUid != 0);
  if (killer && killerUid != 0) killer->Set(killerUid, {}, false, true);
  if (target) target->Set(targetUid, {}, false, true);
}

// One line for a moment: who, and whom.
void ShowDownSingleKillPopUp::plain(Node& node) {
  using namespace PlainParts;
  standFree(node, {340, look.line});
  node.add<AutoInactiveUI>().duration = 4;
  node.add<StandAside>();
  addPlate(node, "plate", look.panel).round = look.round;
  auto half = [&](Node& parent, const char* name, float share) -> Label& {
    auto& label = addText(parent, name, {}, {}, look.small);
    stretch(label.node(), {share, 0}, {share + 0.5f, 1}, {look.gap, 0}, {look.gap, 0});
    return label;
  };
  auto somebody = [&](const char* name, float share) -> AvatarWidget& {
    auto& part = addPart(node, name, {}, {});
    Rect::of(part).fill();
    auto& avatar = part.add<AvatarWidget>();
    avatar.tmp_name = half(part, "tmp_name", share);
    return avatar;
  };
  auto& popUp = *node.get<ShowDownSingleKillPopUp>();
  popUp.killer = somebody("killer", 0);
  addText(popUp.killer->node(), "beats", {}, {20, look.line}, look.normal).setText(">");
  popUp.target = somebody("target", 0.5f);
  auto& label = half(node, "storm", 0);
  localize(label, "showdownsingleui", "storm");
  popUp.storm = label.node();
}

void ShowDownSingleUI::plain(Node& node) {
  DungeonUI::plain(node);
  auto& ui = *node.get<ShowDownSingleUI>();
  PlainParts::leaveOutWaves(ui);
  ui.timer = addTimer(node);
  auto& remaining = addNotice(node, "remaining");
  pinAbove(remaining.node(), {0, -16});
  PlainParts::localize(remaining, "showdownsingleui", "remaining");
  ui.remainPlayer = remaining;
  ui.playing = remaining.node();
  auto& storm = addNotice(node, "storm");
  PlainParts::localize(storm, "showdownsingleui", "stormcomes");
  storm.node().add<AutoInactiveUI>().duration = 4;
  storm.node().setActive(false);
  ui.stormNotify = storm.node();
  ui.killPopUp = addPlain<ShowDownSingleKillPopUp>(node, "killPopUp");
  PlainParts::pin(ui.killPopUp->node(), {1, 0.5f}, {-16, 0});
}

}  // namespace Kelvo
