#pragma once
#include "engine/play/AnimationPlayer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Runs a callback shortly before a clip ends, and plays the footsteps requested by clips of the AnimationPlayer on the
// same node.
class AnimationCallback : public Component {
 public:
  // Replaces the previous callback.
  void Set(AnimationPlayer& player, const Text& aniname, Callback<> callback);
  void Stop();
  // Runs the callback after `time` seconds; replaces the previous one.
  void userInvoke(float time, Callback<> invokedCallback);
  void footsound(const AnimationEvent& event);

  void onWake() override;
  void onDestroy() override;  // releases the callbacks, which may keep parent objects alive

 private:
  Routine watchEnd(Ref<AnimationState> state);
  Routine userInvoked(float time);
  Callback<> callback_, invokeCallback_;
  Handle watch_, invoking_;
};

}  // namespace Kelvo
