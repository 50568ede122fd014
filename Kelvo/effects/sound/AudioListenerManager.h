#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Keeps the sound listener at the position of the unit that the camera follows.
class AudioListenerManager : public Module<AudioListenerManager> {
 public:
  Live<Node> mainlistener;

  Routine Init() override;
  void onLateFrame() override;

 private:
  float checkTime_ = 0;
};

}  // namespace Kelvo
