#pragma once
#include <optional>

#include "engine/play/Curve.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "Kelvo/battle/scene/LowFrameRate.h"
#include "Kelvo/battle/scene/ZoomGesture.h"
#include "Kelvo/core/FrameOrder.h"
#include "TovakCoreLib/math/Ray.h"
#include "TovakCoreLib/tasks/EventQueue.h"

namespace KelvoBattleLib {
struct CameraShake;
struct CameraShakeData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class Combatant;
class PetProxy;
class WorldProxy;

// Camera position relative to its target, interpolated between the nearest zoom (0) and the farthest (1).
struct ViewConfig {
  float targetheight = 1;  // height of the look-at point above the target
  float heightZoomed = 4, height = 0;
  float angleBefore = 0;  // start angle of the swing around the winner
  float angle = 0;        // in degrees around the target
  float distZoomed = 5, dist2 = 25;
  float interpolationSpeed = 0;
  FIELDS(targetheight, heightZoomed, height, angleBefore, angle, distZoomed, dist2, interpolationSpeed)

  void Interpolate(const ViewConfig& to, float seconds);  // moves towards `to` at its interpolationSpeed
};

// Durations in seconds and the distance of the flight in SetFocus().
struct FocusViewConfigType {
  float easeIn = 0.3f, duration = 1.5f, easeOut = 0.3f;
  float zoomInDist = 5;
  FIELDS(easeIn, duration, easeOut, zoomInDist)
};

// Settings of DoCameraRotEffect(), a camera flight around a point.
struct CamRotEffectConfigType {
  float delay = 1;
  float camheight = 3, targetheight = 1;
  float duration = 2;
  float dist = 10, extendDist = 0, extendHeight = 0;  // the extensions are added gradually during the flight
  float startAngle = 180, endAngle = 360;
  bool lerpToInit = true;  // returns the camera to its initial position and rotation
};

// The camera of a battle. Follows its target, and runs the camera effects.
class BattleCamera : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::Camera;
  static constexpr float sideWeightMax = 0.5f;
  static inline bool &USEEFFECTSHAKE = resetAtStart(true), &USESKILLSHAKE = resetAtStart(true);
  static inline Live<BattleCamera> instance;  // null outside a battle

  float zoomRate = 1;           // 0 for the nearest view, 1 for the farthest
  float zoomSpeedRate = 0.3f;   // change of zoomRate per pixel of a pinch
  float vehicleLinkOffset = 0;  // height of the vehicle that the hero is riding
  float vehicleHeightMultiply = 0.2f;
  LowFrameRate lowFrameRate;
  ViewConfig victoryViewConfig{.height = 1, .angle = 20, .dist2 = 5, .interpolationSpeed = 100};
  // Offset of the followed point from the winner, in the winner's local space, before and after the swing around the
  // winner. The curve maps seconds to the progress of the swing.
  Vector3 victoryAddPosBefore, victoryAddPos{0, 0, 1.8f};
  Curve victoryAddPosCurve{.keys = {{0, 0}, {1, 0}, {2, 1}}};
  // Whether to use defaultViewConfig instead of BattleCameraData. The next flag does so only for the angle.
  bool overrideDefaultViewConfig = false;
  bool overrideDefaultViewAngle = true;
  ViewConfig defaultViewConfig, closeUpViewConfig;
  Colour darkenColor{0, 0, 0, 1};
  Live<Node> darken;  // covers everything except the unit that focusedCamera draws
  Live<Camera> focusedCamera;
  FocusViewConfigType FocusViewConfig;
  FIELDS(zoomRate, zoomSpeedRate, vehicleLinkOffset, vehicleHeightMultiply,
         named("lowFrameCrit", lowFrameRate.lowFrameCrit), named("lowFrameAve", lowFrameRate.lowFrameAve),
         victoryViewConfig, victoryAddPosBefore, victoryAddPos, victoryAddPosCurve,
         named("overideDefaultViewConfig", overrideDefaultViewConfig),
         named("overideDefaultViewAngle", overrideDefaultViewAngle), defaultViewConfig, closeUpViewConfig, darkenColor,
         darken, focusedCamera, FocusViewConfig)

  void plain(Node& node);

  Live<Camera> cam() const;
  void cameraEnable(bool enable);
  void init(Ref<WorldProxy> worldProxy);
  void startUpdate(bool activeControl);
  void endUpdate(bool activeControl);
  void setUpdatePosition(bool update);  // while false, it neither follows its target nor zooms

  Live<Combatant> mainTarget() const { return mainTarget_; }
  void setMainTarget(Live<Combatant> target);  // also restores the zoom that the player last chose for this hero
  void setCloseUpTarget(Live<Combatant> target) { closeUpTarget_ = target; }
  void setVictoryTarget(Live<Node> target);
  Vector3 targetPos() const { return targetPos_; }  // the followed point; at ground height for a main target
  void setTargetPos(const Vector3& pos) { targetPos_ = pos; }
  float distanceFromTarget() const;
  float tanTheta() const { return tanTheta_; }  // tangent of the pitch angle
  const ViewConfig& GetDafaultViewConfig() const;
  void readFrom(const Camera& camera, const Vector3& targetPos);  // copies the view of another camera

  void SetSideMode(bool on) { sideMode_ = on; }  // shifts the view to leave room for a window beside the hero
  void shake(const List<CameraShakeData>& shakes);
  void shake(Monster& self, const CameraShake& shake);  // this and the next two shake only if the hero is involved
  void shake(Monster& self, Monster* target, const CameraShake& shake);
  void shake(Monster& self, const List<Ref<Monster>>& targets, const CameraShake& shake);

  // --- camera effects, during which it doesn't follow its target

  void SetFocus(Live<Combatant> target);  // flies to the target and back, and darkens everything else
  Live<Combatant> focusedTarget() const { return focusedTarget_; }
  // Start this routine on the camera itself.
  Routine DoCameraRotEffect(Vector3 targetPos, CamRotEffectConfigType config);
  void showBlur(bool on);

  // --- lower resolution at low frame rates

  static bool EnabledRenderTarget() { return enabledRenderTarget_; }
  static void setEnabledRenderTarget(bool on);
  static Ref<Texture> CameraRenderTarget();  // texture that the camera draws to; null if it draws to the screen
  static void setCameraRenderTarget(Ref<Texture> target);
  static bool IsValidCamera() { return instance && instance->cam(); }
  static bool IsEqualCamera(const Camera& camera);
  static std::optional<Ray> ScreenPointRenderTargetToRay(const Vector2& screenPos);  // empty if there is no camera

  void onFrame() override;
  void onLateFrame() override;
  void onDisable() override;

 private:
  class Flight;
  class Spotlight;

  bool isHero(const Monster* monster) const;
  void shakeLater(float delay, float intensity, float duration);
  void skillShake(const CameraShake& shake);
  void watchFrameRate();
  void zoom();
  void endZoom();
  void saveZoom();
  void follow();
  void look();
  void offsetForWindow(const Vector3& lookAt);

  Routine focus(Live<Combatant> target);
  void place(const Vector3& pos, const Quaternion& rot);
  void darkenOthers();

  void updateRenderScale();
  void setRenderScale(float scale);

  Ref<WorldProxy> worldProxy_;
  Live<Combatant> mainTarget_, closeUpTarget_;
  Live<Node> victoryTarget_;
  Live<PetProxy> pet_;  // the hero's pet, which looks at the camera after a victory
  float victoryElapsed_ = 0;
  bool updating_ = false, updatePosition_ = true;
  ZoomGesture gesture_{ZoomGesture::Fingers::OnWorld};
  std::optional<ViewConfig> lastConfig_;  // current view, which moves towards the selected one
  mutable std::optional<ViewConfig> defaultConfig_;
  Vector3 targetPos_, lookAt_;
  float tanTheta_ = 0;
  bool sideMode_ = false;
  float sideWeight_ = 0;

  EventQueue eventQueue_;  // delayed shakes
  double shakeStartTime_ = 0;
  float shakeIntensity_ = 0, shakeDuration_ = 0;

  int flights_ = 0, focusedCount_ = 0;
  Live<Combatant> focusedTarget_;

  static inline bool& enabledRenderTarget_ = resetAtStart(false);
  bool optionRead_ = false, slow_ = false;
  Ref<Texture> target_;         // its own render texture; a transition may set another target for a moment
  float renderScale_ = 0;       // size of target_ relative to the screen; 0 if it draws to the screen
  Vector2 renderedScreenSize_;  // screen size when target_ was created
  Live<Node> upscaler_;
  double rates_ = 0, sampled_ = 0;  // sum of the frame rates, and seconds, since the last sample
  int frames_ = 0;
};

}  // namespace Kelvo
