/*
 * Implements the simpler dungeon panels, which differ mainly in how time is limited: by tickets,
 * by one countdown for the battle, or by a countdown for an area. startCountdown stores a limit
 * and a start tick, and TimedDungeonUI::onFrame feeds the difference to the timer. Each init calls
 * the base class first, because startCountdown needs simul().
 */
#include "Kelvo/battle/widgets/SimpleDungeonUIs.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/screens/rooms/DungeonTicketTimerWidget.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/TextWithBg.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(DailyDungeonUI, DatingDungeonUI, NormalDungeonUI, ResourceDungeonUI, TimedDungeonUI, ExpDungeonUI,
        ChaosDungeonUI, QuestDungeonUI, BossDungeonUI)

using SceneHelper::setActive;

// Throws if the field data has another type or is null, so callers get a valid reference. The data
// belongs to the world, so the reference mustn't outlive it.
template <class Data>
static const Data& dataOf(const Ref<BattleSimulation>& simul) {
  auto* data = dynamic_cast<const Data*>(simul->world().fieldData().get());
  if (!data) throw Error(format("The field data isn't a {0}", typeName<Data>()));
  return *data;
}

// --- normal dungeons

void NormalDungeonUI::plain(Node& node) {
  DungeonUI::plain(node);
  auto& timer = addPlain<DungeonTicketTimerWidget>(node, "ticketTimer");
  pinAbove(timer.node(), {0, -112});  // in portrait, there is no space higher up
  node.get<DungeonUI>()->ticketTimer = timer;
}

// Once the player has confirmed the exit, no more ticket time is used.
void NormalDungeonUI::OnExit() {
  // The panel may be gone by the time the player confirms, so the action holds a Live and tests
  // it. The return to the field happens either way.
  confirmExit("confirm_exit_dungeon", [self = Live(*this)] {
    if (self && self->ticketTimer) self->ticketTimer->isExiting = true;
    FieldBattleSceneParam::GoBackToField(windowOpener("NormalDungeonWindow"));
  });
}

// --- resource dungeons

void ResourceDungeonUI::init(Ref<BattleSimulation> simul) {
  // Passes a copy, since the field data is read from simul afterwards.
  DungeonUI::init(simul);
  auto job = dataOf<ResourceDungeonData>(simul).job;
  setActive(icon_miner, job == JobType::Mining);
  setActive(icon_fishing, job == JobType::Fishing);
  setActive(icon_gardener, job == JobType::Herbalism);
}

void ResourceDungeonUI::plain(Node& node) {
  NormalDungeonUI::plain(node);  // time is limited by tickets here as well
  PlainParts::removeWavePanel(*node.get<ResourceDungeonUI>());
  // The name of the dungeon already indicates the job.
  skipPlainFields(node, {"icon_miner", "icon_gardener", "icon_fishing"});
}

// --- TimedDungeonUI and its subclasses

void TimedDungeonUI::startCountdown(double seconds) {
  // Elapsed ticks below 0 count as 0 here and in onFrame, so the passed time can't start out
  // negative. A limit of 90 seconds started at 40 shows 60 when 70 have elapsed.
  startTick_ = std::max<int64_t>(simul()->elapsedTicks(), 0);
  limitTicks_ = GameTime::secToTicks(float(seconds));
  if (timer) timer->SetRemainTime(limitTicks_, 0);
}

void TimedDungeonUI::onFrame() {
  DungeonUI::onFrame();
  // A hidden timer isn't updated, which spares panels without a current limit the work.
  if (simul() && timer && timer->node().active())
    timer->SetRemainTime(limitTicks_, std::max<int64_t>(simul()->elapsedTicks(), 0) - startTick_);
}

void TimedDungeonUI::plain(Node& node) {
  DungeonUI::plain(node);
  node.get<TimedDungeonUI>()->timer = addTimer(node);
}

void ExpDungeonUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(simul);
  startCountdown(300);
  // Replaces the tick that startCountdown has just stored, so the time counts from the start of
  // the battle. A player who joins after 100 seconds has 200 left from the next frame on.
  startTick_ = 0;
  showMoving(false);
}
void ExpDungeonUI::showMoving(bool on) { setActive(moving, on); }
void ExpDungeonUI::setArea(int area, int areanum) {
  if (tmp_areaLabel) tmp_areaLabel->setText(format("{0}/{1}", area, areanum));
}

void ExpDungeonUI::plain(Node& node) {
  TimedDungeonUI::plain(node);
  skipPlainFields(node, {"moving", "tmp_areaLabel"});  // the waves already show the progress
}

void ChaosDungeonUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(simul);
  startCountdown(dataOf<ChaosDungeonData>(simul).durationInSec);
  // Counts from the start of the battle, as in ExpDungeonUI.
  startTick_ = 0;
}

void QuestDungeonUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  // Hidden until startArea meets an area with a limit.
  setActive(timer, false);
}
void QuestDungeonUI::startArea(int area, const AreaStartedNotify&) {
  auto data = simul()->world().fieldData()->getAreaData(area);
  // An area without data or limit leaves the timer as it is.
  if (!data || data->limittime <= 0) return;
  setActive(timer, true);
  // The start tick is kept here, unlike in ExpDungeonUI, so the area gets its full limit however
  // long the earlier ones took.
  startCountdown(data->limittime);
}

// --- boss dungeons

void BossDungeonUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(std::move(simul));
  showMoving(false);
  setActive(watching, false);
  setActive(timer, false);
}
void BossDungeonUI::showMoving(bool on) { setActive(moving, on); }
void BossDungeonUI::setAreaEnd() { setActive(timer, false); }
void BossDungeonUI::onWatchingChanged(Live<Combatant> combatant) { showWatched(combatant, watching, watchingName); }

void BossDungeonUI::plain(Node& node) {
  DungeonUI::plain(node);
  watchingName = addWatched(node);
  // The node of the name itself, so hiding it hides the text too.
  watching = watchingName->node();
  skipPlainFields(node, {"timer", "moving"});
}

}  // namespace Kelvo
