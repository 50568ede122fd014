#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class MainUI;

// Makes the main screen with the first field, clears and resets it from field to field, and takes it away with the
// last.
class MainUIModule : public Module<MainUIModule> {
 public:
  Routine Init() override { co_return; }
  void Release() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;

 private:
  Live<MainUI> mainUI_;
};

}  // namespace Kelvo
