/*
 * Runs callbacks at a time tied to a clip or after a fixed delay, and turns clip events into
 * footstep sounds. The two kinds of callback have separate routines and don't replace each other.
 * Set() first stops the previous watch, so at most one waits for a clip.
 */
#include "Kelvo/ui/parts/AnimationCallback.h"

#include "Kelvo/effects/sound/SoundPlayer.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

void AnimationCallback::onWake() {
  auto player = node().get<AnimationPlayer>();
  if (!player) return;
  player->onEvent.add(*this, [](AnimationCallback& self, const AnimationEvent& event) {
    if (event.name == "footsound") self.footsound(event);
  });
}

void AnimationCallback::onDestroy() { callback_ = invokeCallback_ = nullptr; }

void AnimationCallback::Set(AnimationPlayer& player, const Text& aniname, Callback<> callback) {
  Stop();
  callback_ = std::move(callback);
  auto watch = start(watchEnd(player.state(aniname)));
  if (watch && !watch->done()) watch_ = watch;  // if it has ended already, its callback may have set a new watch_
}

void AnimationCallback::Stop() {
  callback_ = nullptr;
  if (watch_) stop(std::exchange(watch_, nullptr));
}

Routine AnimationCallback::watchEnd(Ref<AnimationState> state) {
  float elapsedTime = frameTime.delta;
  // Speed shortens the wait: a clip of 1 second at speed 2 is due once less than 0.1 of its 0.5
  // seconds remains. Without a state the loop is skipped and the callback runs at once.
  while (state && state->length() / state->speed - elapsedTime >= 0.1f) {
    co_await nextFrame();
    elapsedTime += frameTime.delta;
  }
  if (auto callback = std::exchange(callback_, nullptr)) callback();  // the callback may call Set() again
}

void AnimationCallback::userInvoke(float time, Callback<> invokedCallback) {
  if (invoking_) stop(invoking_);
  invokeCallback_ = std::move(invokedCallback);
  invoking_ = start(userInvoked(time));
}

Routine AnimationCallback::userInvoked(float time) {
  co_await seconds(time);
  // The callback stays stored after it has run, until it is replaced or the component is
  // destroyed.
  if (auto callback = invokeCallback_) callback();
}

void AnimationCallback::footsound(const AnimationEvent& event) {
  // Number 0 means the plain sound "run", while 3 gives "run3".
  auto id = event.number == 0 ? "run" : format("run{0}", event.number);
  if (SoundPlayer::Instance) SoundPlayer::Instance->PlaySfx3D(id, node().worldPos(), false);
}

}  // namespace Kelvo
