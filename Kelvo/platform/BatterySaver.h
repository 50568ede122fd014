#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class BatterySaveModeOnUI;

// Darkens the screen to save power when a field or dungeon hasn't been touched for a while. The battle continues.
class BatterySaver : public Module<BatterySaver> {
 public:
  void EnterSaveMode();
  void resetBatterSaver();  // ends the power-saving mode, and restarts the idle time
  // 0 disables the automatic start. 2 darkens the screen completely.
  virtual void setOptionEnabled(int option);
  bool saveMode() const { return saveMode_; }

  Routine Init() override;
  void Release() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override { fieldData_ = fieldData; }
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
  void onFrame() override;

 private:
  void leave();
  void drag();
  void darken();
  void setBright();

  Live<BatterySaveModeOnUI> controlUI_;
  Ptr<const FieldData> fieldData_;
  int option_ = 1;
  uint32_t lastTouchedSec_ = 0;
  bool saveMode_ = false;
  bool dragging_ = false;  // the star is being dragged
  Vector2 startPos_;
  float brightRate_ = 1, brightCheckTime_ = 0;  // brightness, and seconds until it decreases
};

}  // namespace Kelvo
