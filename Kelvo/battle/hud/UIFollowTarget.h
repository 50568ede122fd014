#pragma once
#include <functional>
#include <vector>

#include "engine/ResetAtStart.h"
#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class BattleCamera;
class MainUI;

// Where an object appears: behind the camera, beyond the lower edge or a side of the screen, beyond the upper edge, or
// on the screen. `foot` and `top` are its viewport positions: x and y from 0 to 1 across the screen, and z the distance
// in front of the camera.
ENUM(ScreenRegion, Behind, Beside, Above, On);
ScreenRegion screenRegionOf(const Vector3& foot, const Vector3& top, bool orthographic);

// Base of HUD elements that follow a position in the world, such as plates and chat balloons. They are visible while
// that position is on the screen and setShouldShow() is true.
class UIFollowTargetHandlerBase : public Component {
 public:
  static inline bool& disableIfInvisible = resetAtStart(true);  // deactivates them beyond the edges of the screen

  virtual void OnVisibleUpdated();
  // Returns false if it follows nothing. `uiCamera` is null if the canvas is drawn directly on the screen.
  virtual bool update(BattleCamera& gameCamera, const Camera* uiCamera);
  virtual bool checkVisible() { return true; }

  bool ShouldShow() const { return shouldShow_; }
  void setShouldShow(bool show);
  bool isEnabled() const { return isEnabled_; }
  const Vector3& savedPos() const { return savedPos_; }  // last position on the canvas

  // Follows the target with an offset. Without a target, the offset is a position in the world.
  void init(Live<Node> target, std::function<Vector3()> getAddPos, const Vector3& addPos);
  void clear();
  void keepAt(const Vector3& canvasPos);  // shows it at a fixed position, without a target
  void onDestroy() override { clear(); }

 protected:
  void enable();
  void disable();
  void OnStateChanged(bool on);
  void OnPositionUpdated(const Vector3& scrPos);

 private:
  friend class UIFollowTarget;
  bool inited_ = false;
  Live<Node> followTarget_;
  std::function<Vector3()> getAddPos_;
  Vector3 addPos_, savedPos_;
  bool shouldShow_ = false;
  bool isEnabled_ = true;
};

// Updates the positions of all handlers after the camera has moved.
class UIFollowTarget : public Module<UIFollowTarget> {
 public:
  static constexpr auto frameOrder = FrameOrder::OverheadDisplays;
  static void StartFollow(Node& target, std::function<Vector3()> getAddPos, UIFollowTargetHandlerBase& handler);
  static void StartFollow(Node& target, const Vector3& addPos, UIFollowTargetHandlerBase& handler);
  static void StartFollow(const Vector3& worldPos, UIFollowTargetHandlerBase& handler);
  static void StopFollow(UIFollowTargetHandlerBase& handler);
  static bool ContainsFollowTargetHandler(const UIFollowTargetHandlerBase& handler);
  static Live<Camera> FindCameraForLayer(int layer);

  void init();  // finds the main screen and the camera
  void onLateFrame() override;
  Routine Init() override;
  void Release() override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;

 private:
  static void follow(UIFollowTargetHandlerBase& handler, Live<Node> target, std::function<Vector3()> getAddPos,
                     const Vector3& addPos);
  bool updateHandler(Live<UIFollowTargetHandlerBase> handler);

  std::vector<Live<UIFollowTargetHandlerBase>> elements_;
  Live<BattleCamera> gameCamera_;
  Live<MainUI> ui_;
};

}  // namespace Kelvo
