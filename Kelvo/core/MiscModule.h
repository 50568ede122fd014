#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// The developer console, and an optional display of the frame rate.
class MiscModule : public Module<MiscModule> {
 public:
  void ToggleFPS();

  Routine Init() override;
  void Release() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;

 private:
  void showHud();
  Live<Node> hud_, console_;
};

}  // namespace Kelvo
