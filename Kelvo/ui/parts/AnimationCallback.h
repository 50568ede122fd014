#pragma once
#include "engine/play/AnimationPlayer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Tells when a clip is nearly over, and plays the footsteps that the clips of the player beside it ask for.
class AnimationCallback : public Component {
 public:
  // One at a time.
  void Set(AnimationPlayer& player, const Text& aniname, Callback<> callback);
  void Stop();
  void userInvoke(float time, Callback<> invokedCallback);  // in so many seconds; the last call counts
  void footsound(const AnimationEvent& event);

  void onWake() override;
  void onDestroy() override;  // what they hold may be above

 private:
  Routine watchEnd(Ref<AnimationState> state);
  Routine userInvoked(float time);
  Callback<> callback_, invokeCallback_;
  Handle watch_, invoking_;
};

}  // namespace Kelvo
