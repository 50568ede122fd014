/*
 * Starts clips with a cross-fade and queues an idle clip behind them, so that a figure doesn't
 * stop after its last movement. One component does this on activation, the other whenever its
 * random countdown runs out.
 */
#include "Kelvo/ui/parts/AnimationController.h"

#include "engine/play/ShowRandom.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AnimationController, AnimationObjectLoop)

void AnimationController::onEnable() {
  if (!ani) ani = node().getAbove<AnimationPlayer>();
  if (!ani) return;
  ani->crossFade(clip, fadeTime);
  if (auto state = ani->state(clip)) state->wrap = wrapMode;
  // Without an idle clip, nothing follows the first one.
  if (idleclip.isEmpty()) return;
  ani->queue(idleclip, idleFadeTime);
  ani->state(idleclip)->wrap = Wrap::Loop;
}

void AnimationController::onDisable() {
  if (ani) ani->stop(clip);
}

void AnimationObjectLoop::onFrame() {
  timeCheck -= frameTime.delta;
  if (timeCheck >= 0) return;
  int chosen = choose(showRandom().Next(0.0f, 100.0f));
  timeCheck = showRandom().Next(RandomInterval_Min, RandomInterval_Max);
  playAnimation(chosen);
}

// The first clip gets what the other two leave over: 50 percent with rates of 30 and 20.
int AnimationObjectLoop::choose(float draw) const {
  if (draw >= RunRate_2 + RunRate_3) return 1;
  return draw >= RunRate_3 ? 2 : 3;
}

void AnimationObjectLoop::playAnimation(int p) {
  constexpr float fade = 0.3f;
  constexpr std::string_view clips[] = {"Idle", "Idle02", "Idle03"};
  auto player = objA ? objA->get<AnimationPlayer>() : nullptr;
  if (!player || p < 1 || p > 3) return;
  player->crossFade(clips[p - 1], fade);
  // The first clip is itself the idle one, so only the others need it queued.
  if (p > 1) player->queue(clips[0], fade);
}

}  // namespace Kelvo
