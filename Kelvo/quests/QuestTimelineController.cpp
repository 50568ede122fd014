/*
 * Plays the timeline of a quest and keeps camera, interface, sound and subtitles in step with it.
 * Play finds or creates the timeline, hides the world if the scene is exclusive, starts the player
 * and schedules the return to the battle camera shortly before the end. While it runs, onFrame
 * repeats the section that belongs to the main quest and passes the time on to the subtitles. The
 * player, the dialogue and onDisable can each lead to Stop, so playing_ lets its cleanup run once
 * for each Play.
 */
#include "Kelvo/quests/QuestTimelineController.h"

#include "engine/play/Sound.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/effects/looks/CameraBlendingTransition.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/platform/ErrorLineChecker.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(QuestTimelineController, QuestTimelineController::TimelineState)

float QuestTimelineController::duration() const { return timeline_ ? timeline_->length() : 0; }

void QuestTimelineController::onEnable() {
  if (auto manager = QuestManager::instance)
    manager->OnQuestChanged.add(*this, &QuestTimelineController::OnQuestChanged);
}

void QuestTimelineController::onDisable() {
  if (auto manager = QuestManager::instance)
    manager->OnQuestChanged.remove(*this, &QuestTimelineController::OnQuestChanged);
  // Without this, disabling the component during an exclusive scene could leave the battle camera
  // and the interface hidden.
  if (playing_) Stop();
}

void QuestTimelineController::OnQuestChanged(const Ref<QuestInfo>&, const Ref<QuestTotalInfo>& quests) {
  auto main = quests->mainQuest();
  if (!main) return;
  curTimelineState_ = 0;
  // The last entry that is not beyond the main quest wins, so states must be in ascending order.
  // With (10, 0), (12, 2), (12, 5) and main quest 12 at task 3, the result is index 1.
  for (int i = 0; i < states.size(); ++i)
    if (std::pair(states[i].questId, states[i].taskId) <= std::pair(main->questId, main->taskIdx))
      curTimelineState_ = i;
}

// --- playback

bool QuestTimelineController::findTimeline() {
  if (timelineTemplate.isAbsent()) return bool(timeline_);
  auto first = [](Node& below) -> Live<TimelinePlayer> {
    auto players = below.getBelow<TimelinePlayer>(true);
    return players.empty() ? nullptr : Live<TimelinePlayer>(players[0]);
  };
  auto stage = node().getAbove<BattleStage>();
  if (auto drawn =
          AssetLoader::Instance ? AssetLoader::Instance->LoadGameObject(timelineTemplate, false, false) : nullptr) {
    auto& made = copy(*drawn, &node());
    timeline_ = first(made);
    if (!timeline_) return destroy(made), false;
    if (stage) {
      made.setWorldPos(stage->node().worldPos());
      made.setWorldRot(stage->node().worldRot());
    }
    for (auto& ear : made.getBelow<SoundListener>(true)) destroy(*ear);
    timelineObj_ = made;
    // Makes Stop destroy the copy. A node found in the stage stays and can be played again.
    isOwn_ = true;
    return true;
  }
  auto scenes = stage ? SceneHelper::findChild(stage->node(), "timeline") : nullptr;
  // Drops the extension for the search: "intro.prefab" looks for the node "intro". Without a dot,
  // rfind returns npos and the whole name is used.
  auto name = timelineTemplate.assetname().view();
  auto found = scenes ? SceneHelper::findChild(*scenes, name.substr(0, name.rfind('.'))) : nullptr;
  if (!found) return false;
  timelineObj_ = found;
  timeline_ = first(*found);
  // With the template cleared, the next call returns at the top with the timeline found here
  // instead of searching again.
  timelineTemplate = {};
  return bool(timeline_);
}

void QuestTimelineController::showWorld(bool shown) {
  SceneHelper::setActive(BattleCamera::instance, shown);
  if (auto ui = MainUI::instance) shown ? ui->showUI() : ui->hideUI();
}

// Stops the subtitles, but no other conversation that may be running instead.
void QuestTimelineController::endSubtitles() {
  if (auto lines = Dialog::ofMainScreen(); lines && !dialog.isEmpty() && lines->followsTimeline())
    lines->Stop(false, true);
}

void QuestTimelineController::Play() {
  if (playing_) Stop();
  if (!findTimeline()) return;
  if (!timeline_->node().getBelow<Camera>(true).empty()) exclusive = true;
  if (exclusive) {
    showWorld(false);
    MainUI::hideQuestStartPopUp();
  }
  SceneHelper::setActive(timelineObj_, true);
  timeline_->node().setActive(true);
  timeline_->onStopped.add(*this, &QuestTimelineController::Stop);
  timeline_->play();
  if (auto sounds = SoundPlayer::Instance) {
    sounds->StopBgmAndAmbient();
    sounds->volumeControlWithTimeline(*timeline_);
  }
  constexpr float blend = 1.5f;
  // Must be true before the dialogue gets Stop as its callback, because Stop does nothing while it
  // is false.
  playing_ = true;
  // In a timeline of 10 seconds the blend begins after 8.5, which leaves the 1.5 seconds that
  // handBack gives to the transition.
  handingBack_ = start(handBack(duration() - blend));
  if (auto lines = Dialog::ofMainScreen(); lines && !dialog.isEmpty())
    lines->PlayByTimeline(dialog, true, true, {*this, &QuestTimelineController::Stop});
}

void QuestTimelineController::onFrame() {
  if (!timeline_ || !playing_) return;
  if (states.has(curTimelineState_)) {
    auto& state = states[curTimelineState_];
    // With start 300 and end 600, reaching second 10 jumps back to second 5. The subtitles below
    // read the time after the jump.
    if (timeline_->time() >= float(state.end) / 60) {
      timeline_->setTime(float(state.start) / 60);
      timeline_->evaluate();
    }
  }
  if (auto lines = Dialog::ofMainScreen(); lines && !dialog.isEmpty()) lines->OnTimelineUpdated(timeline_->time());
}

Routine QuestTimelineController::handBack(float delay) {
  co_await seconds(std::max(delay, 0.f));
  endSubtitles();
  List<Live<Camera>> cameras = empty;
  for (auto& camera : timeline_->node().getBelow<Camera>(false)) cameras.add(camera);
  // Without cameras there is nothing to blend from, so the world is shown again by Stop alone.
  if (cameras.isEmpty()) co_return;
  if (exclusive) showWorld(true);
  CameraBlendingTransition::Show(cameras, 1.5f, true);
}

void QuestTimelineController::Stop() {
  if (!std::exchange(playing_, false)) return;
  ErrorLineChecker checker("QuestTimelineController", "Stop", node().name);
  if (handingBack_) stop(handingBack_);
  handingBack_ = nullptr;
  if (exclusive) {
    showWorld(true);
    SceneHelper::setActive(timelineObj_, false);
  }
  checker.Check(1);
  endSubtitles();
  checker.Check(2);
  if (timeline_) {
    // Unsubscribing first keeps stop() from calling back into this method.
    timeline_->onStopped.remove(*this, &QuestTimelineController::Stop);
    timeline_->stop();
  }
  checker.Check(3);
  if (auto sounds = SoundPlayer::Instance) {
    sounds->endControlWithTimeline();
    sounds->continueSoundTrack();
  }
  if (std::exchange(isOwn_, false) && timelineObj_) destroy(*timelineObj_);
  checker.Complete();
}

}  // namespace Kelvo
