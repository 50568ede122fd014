#pragma once
#include <functional>

#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/core/ModuleManager.h"

namespace engine {
class Camera;
}

namespace Kelvo {

class BattleCamera;

// Something on the screen that stays over something in the world. It is seen while it is on the screen and its owner
// wants it.
class UIFollowTargetHandlerBase : public Component {
 public:
  virtual void OnVisibleUpdated();
  virtual bool update(BattleCamera& gameCamera, Camera& uiCamera);  // false when it follows nothing
  virtual bool checkVisible() { return true; }

  bool ShouldShow() const { return shouldShow_; }
  void setShouldShow(bool show);
  bool isEnabled() const { return isEnabled_; }
  void clear();
  void onDestroy() override { clear(); }

 private:
  friend class UIFollowTarget;
  bool shouldShow_ = false;
  bool isEnabled_ = true;
};

// Moves all of them, after the camera has moved.
class UIFollowTarget : public Module<UIFollowTarget> {
 public:
  static constexpr auto frameOrder = FrameOrder::OverheadDisplays;
  static void StartFollow(Node& target, std::function<Vector3()> getAddPos, UIFollowTargetHandlerBase& handler);
  static void StartFollow(Node& target, const Vector3& addPos, UIFollowTargetHandlerBase& handler);
  static void StartFollow(const Vector3& worldPos, UIFollowTargetHandlerBase& handler);
  static void StopFollow(UIFollowTargetHandlerBase& handler);
  static Live<Camera> FindCameraForLayer(int layer);

  Routine Init() override;
};

}  // namespace Kelvo
