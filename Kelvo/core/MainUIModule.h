#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class MainUI;

// Creates the main screen with the first field, resets it for each further field, and destroys it when the player
// returns to the login or character selection. If memory is low, frees the closed windows, which are loaded again when
// they are opened.
class MainUIModule : public Module<MainUIModule> {
 public:
  Routine Init() override { co_return; }
  void Release() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
  void OnLowMemory() override;

 private:
  Live<MainUI> mainUI_;
};

}  // namespace Kelvo
