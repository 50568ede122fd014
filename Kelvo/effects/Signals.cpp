/*
 * Lets cut-scene timelines drive camera shake, lens blur and dialogs. A clip hands its settings to
 * its module when the track is built, then switches the module on when it is entered and off when
 * it is left. A dialog marker starts a dialog, and a routine that passes it the timeline's time
 * each frame.
 */
#include "Kelvo/effects/Signals.h"

#include <algorithm>

#include "engine/play/TimelinePlayer.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CameraShakeComponent, CameraShakeClip, DepthOfFieldComponent, DepthOfFieldComponent::Focus, DepthOfFieldClip,
        DialogMarker)

void CameraShakeClip::onBuild(TimelineTrack&) {
  if (module) module->Apply(wavelet, waveCycle, amplitude, curve, vibrate);
}
void CameraShakeClip::onEnter(TimelineTrack&) {
  if (module) module->Shake(length);
}
void CameraShakeClip::onLeave(TimelineTrack&) {
  if (module) module->StopShaking();
}

ImageEffect::Blur DepthOfFieldComponent::blur() const {
  if (!shown_) return {};
  constexpr float filmHeight = 0.024f;
  float size = 0.004f * float(int(focus.kernelSize) + 1), length = focus.focalLength / 1000;
  // A distant point becomes a disc on the film. Its blur has a quarter of its diameter as standard deviation.
  float disc = length * length / (focus.aperture * std::max(focus.distance - length, length));
  // With the defaults the disc is about 0.000045 m wide and size is 0.008, so share is about 0.058
  // and inverse -0.58. The sum base + inverse / distance is then zero at the focus distance of 10
  // m.
  float share = disc / filmHeight / 4 / size;
  return {.size = size, .base = share, .inverse = -share * focus.distance};
}

void DepthOfFieldClip::onBuild(TimelineTrack&) {
  if (module) module->focus = focus;
}
void DepthOfFieldClip::onEnter(TimelineTrack&) {
  if (module) module->Click(true);
}
void DepthOfFieldClip::onLeave(TimelineTrack&) {
  if (module) module->Click(false);
}

void DialogMarkerReceiver::onMarker(TimelinePlayer& from, TimelineMarker& marker) {
  auto* named = dynamic_cast<DialogMarker*>(&marker);
  auto dialog = Dialog::ofMainScreen();
  if (!named || !dialog) return;
  dialog->Stop(true, false);
  // The earlier routine would otherwise go on sending its own time to the new dialog.
  if (following_) stop(following_);
  following_ = nullptr;
  if (named->parameter.isEmpty()) return;
  dialog->PlayByTimeline(named->parameter, false, false, {});
  following_ = start(follow(from));
}

Routine DialogMarkerReceiver::follow(Live<TimelinePlayer> timeline) {
  float begun = timeline->time();
  // Also ends when the timeline jumps back before the marker, but the dialog then stays. If the
  // marker came at 12, a time of 14.5 is sent as 2.5.
  for (; timeline && timeline->isPlaying() && timeline->time() >= begun; co_await nextFrame())
    if (auto dialog = Dialog::ofMainScreen()) dialog->OnTimelineUpdated(timeline->time() - begun);
  if (!timeline || !timeline->isPlaying()) endSubtitles();
}

// An interrupted cut-scene never reaches the marker that would end its subtitles.
void DialogMarkerReceiver::endSubtitles() {
  // Emptying the handle makes a second call do nothing, as when the component is disabled after
  // the timeline has ended.
  if (!std::exchange(following_, nullptr)) return;
  if (auto dialog = Dialog::ofMainScreen(); dialog && dialog->followsTimeline()) dialog->Stop(true, false);
}

}  // namespace Kelvo
