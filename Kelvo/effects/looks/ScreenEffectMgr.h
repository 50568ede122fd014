#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// The mark of one touch.
class ScreenEffectEle : public Component {
 public:
  float liveTime = 1;  // seconds
  FIELDS(liveTime)

  void showEffect(const Vector3& pos);  // nothing new while it is still there
  void hideEffect();
  bool isActivate() const { return activeState_; }
  void onFrame() override;

 private:
  float checkLiveTime_ = 0;
  bool activeState_ = false;
};

// The marks of touches take turns.
class ScreenEffectUI : public Component {
 public:
  int startPrepareCount = 10;
  Live<Node> touchEffectParent;  // its first child is the model of the others
  Live<Canvas> screenCanvas;     // none: places on the screen are those below the parent
  FIELDS(startPrepareCount, touchEffectParent, screenCanvas)
  static void plain(Node& node);

  void prepareEffectUI();
  void showEffect(const Vector2& screenPoint);
  Vector3 screenToUiPos(const Vector2& screenPoint) const;

 private:
  List<Live<ScreenEffectEle>> touchEffects_ = empty;
  int ringBufferPos_ = 0;
};

// Marks where a finger touches the screen.
class ScreenEffectMgr : public Module<ScreenEffectMgr> {
 public:
  Live<ScreenEffectUI> controlUI;
  Routine Init() override;
  void Release() override;
  void onFrame() override;
};

}  // namespace Kelvo
