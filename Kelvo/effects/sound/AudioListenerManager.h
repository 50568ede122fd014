#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Sounds are heard from where the one stands whom the camera follows.
class AudioListenerManager : public Module<AudioListenerManager> {
 public:
  Live<Node> mainlistener;

  Routine Init() override;
  void onLateFrame() override;

 private:
  float checkTime_ = 0;
};

}  // namespace Kelvo
