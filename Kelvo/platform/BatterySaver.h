#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class BatterySaveModeOnUI;

// Darkens the screen of a field or dungeon that nobody has touched for a while. The battle goes on.
class BatterySaver : public Module<BatterySaver> {
 public:
  void EnterSaveMode();
  void resetBatterSaver();  // somebody is there
  // 0: it never begins by itself; 2: it ends in the dark.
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
  bool dragging_ = false;  // the star
  Vector2 startPos_;
  float brightRate_ = 1, brightCheckTime_ = 0;  // and the seconds until it falls
};

}  // namespace Kelvo
