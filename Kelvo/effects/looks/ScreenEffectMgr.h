#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// The mark of a single touch.
class ScreenEffectEle : public Component {
 public:
  float liveTime = 1;  // seconds
  FIELDS(liveTime)

  void showEffect(const Vector3& pos);  // no-op while the mark is still visible
  void hideEffect();
  bool isActivate() const { return activeState_; }
  void onFrame() override;

 private:
  float checkLiveTime_ = 0;
  bool activeState_ = false;
};

// A fixed number of touch marks, which are reused in turn.
class ScreenEffectUI : public Component {
 public:
  int startPrepareCount = 10;
  Live<Node> touchEffectParent;  // its first child is the template of all marks
  Live<Canvas> screenCanvas;     // if null, screen positions are used as local ones
  FIELDS(startPrepareCount, touchEffectParent, screenCanvas)
  void plain(Node& node);

  void prepareEffectUI();
  void showEffect(const Vector2& screenPoint);
  Vector3 screenToUiPos(const Vector2& screenPoint) const;

 private:
  List<Live<ScreenEffectEle>> touchEffects_ = empty;
  int ringBufferPos_ = 0;
};

// Shows a mark where the player touches the screen.
class ScreenEffectMgr : public Module<ScreenEffectMgr> {
 public:
  Live<ScreenEffectUI> controlUI;
  Routine Init() override;
  void Release() override;
  void onFrame() override;
};

}  // namespace Kelvo
