#pragma once
#include <functional>
#include <vector>

#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class BattleCamera;
class MainUI;

// Sight of a camera on what stands at `foot` and reaches up to `top`. Both are as it sees them: 0 to 1 across the
// screen, z in front of it.
ENUM(Sight, Behind, Beside, Above, On);  // it; beyond the lower edge or a side; beyond the upper edge; on the screen
Sight sightOf(const Vector3& foot, const Vector3& top, bool orthographic);

// Base of plates, balloons and marks on the screen that stay over something in the world. They are seen while that is
// on the screen and their owner wants it.
class UIFollowTargetHandlerBase : public Component {
 public:
  static inline bool disableIfInvisible = true;  // switched off beyond the edges of the screen

  virtual void OnVisibleUpdated();
  // False when it follows nothing. Without a camera of its own the main screen lies on the screen itself.
  virtual bool update(BattleCamera& gameCamera, const Camera* uiCamera);
  virtual bool checkVisible() { return true; }

  bool ShouldShow() const { return shouldShow_; }
  void setShouldShow(bool show);
  bool isEnabled() const { return isEnabled_; }
  const Vector3& savedPos() const { return savedPos_; }  // its last place on the canvas

  // Above the target, or without one at the place that the offset names.
  void init(Live<Node> target, std::function<Vector3()> getAddPos, const Vector3& addPos);
  void clear();
  void keepAt(const Vector3& canvasPos);  // follows nothing, and is seen there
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

// Moves all of them, after the camera has moved.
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
