#pragma once
#include <optional>

#include "engine/play/Curve.h"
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

// View of a camera on somebody: near at zoom 0, far at zoom 1.
struct ViewConfig {
  float targetheight = 1;  // of the point that it looks at
  float heightZoomed = 4, height = 0;
  float angleBefore = 0;  // where the swing about a winner begins
  float angle = 0;        // in degrees around the one whom it follows
  float distZoomed = 5, dist2 = 25;
  float interpolationSpeed = 0;
  FIELDS(targetheight, heightZoomed, height, angleBefore, angle, distZoomed, dist2, interpolationSpeed)

  void Interpolate(const ViewConfig& to, float seconds);  // moves towards it, at its speed
};

// Seconds and units of the flight to a fighter and back.
struct FocusViewConfigType {
  float easeIn = 0.3f, duration = 1.5f, easeOut = 0.3f;
  float zoomInDist = 5;
  FIELDS(easeIn, duration, easeOut, zoomInDist)
};

// A flight around a point.
struct CamRotEffectConfigType {
  float delay = 1;
  float camheight = 3, targetheight = 1;
  float duration = 2;
  float dist = 10, extendDist = 0, extendHeight = 0;  // what is added by its end
  float startAngle = 180, endAngle = 360;
  bool lerpToInit = true;  // it ends where it began
};

// The eye of a battle.
class BattleCamera : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::Camera;
  static constexpr float sideWeightMax = 0.5f;
  static inline bool USEEFFECTSHAKE = true, USESKILLSHAKE = true;
  static inline Live<BattleCamera> instance;  // none outside a battle

  float zoomRate = 1;           // 0 for the nearest view, 1 for the farthest
  float zoomSpeedRate = 0.3f;   // for each pixel by which two fingers close
  float vehicleLinkOffset = 0;  // height of what the hero rides
  float vehicleHeightMultiply = 0.2f;
  LowFrameRate lowFrameRate;
  ViewConfig victoryViewConfig{.height = 1, .angle = 20, .dist2 = 5, .interpolationSpeed = 100};
  // The followed point, seen from the winner, before and after the swing about him; the curve leads over the seconds.
  Vector3 victoryAddPosBefore, victoryAddPos{0, 0, 1.8f};
  Curve victoryAddPosCurve{.keys = {{0, 0}, {1, 0}, {2, 1}}};
  bool overrideDefaultViewConfig = false;  // by defaultViewConfig, or only its angle
  bool overrideDefaultViewAngle = true;
  ViewConfig defaultViewConfig, closeUpViewConfig;
  Colour darkenColor{0, 0, 0, 1};
  Live<Node> darken;  // lies before everything but the one whom focusedCamera sees
  Live<Camera> focusedCamera;
  FocusViewConfigType FocusViewConfig;
  FIELDS(zoomRate, zoomSpeedRate, vehicleLinkOffset, vehicleHeightMultiply,
         named("lowFrameCrit", lowFrameRate.lowFrameCrit), named("lowFrameAve", lowFrameRate.lowFrameAve),
         victoryViewConfig, victoryAddPosBefore, victoryAddPos, victoryAddPosCurve,
         named("overideDefaultViewConfig", overrideDefaultViewConfig),
         named("overideDefaultViewAngle", overrideDefaultViewAngle), defaultViewConfig, closeUpViewConfig, darkenColor,
         darken, focusedCamera, FocusViewConfig)

  static void plain(Node& node);

  Live<Camera> cam() const;
  void cameraEnable(bool enable);
  void init(Ref<WorldProxy> worldProxy);
  void startUpdate(bool activeControl);
  void endUpdate(bool activeControl);
  void setUpdatePosition(bool update);  // false: it stays where it is, and fingers don't zoom

  Live<Combatant> mainTarget() const { return mainTarget_; }
  void setMainTarget(Live<Combatant> target);  // with the zoom that the player last chose for him
  void setCloseUpTarget(Live<Combatant> target) { closeUpTarget_ = target; }
  void setVictoryTarget(Live<Node> target);
  Vector3 targetPos() const { return targetPos_; }  // on the ground, that it follows
  void setTargetPos(const Vector3& pos) { targetPos_ = pos; }
  float distanceFromTarget() const;
  float tanTheta() const { return tanTheta_; }  // of its pitch
  const ViewConfig& GetDafaultViewConfig() const;
  void readFrom(const Camera& camera, const Vector3& targetPos);  // sees what that one does

  void SetSideMode(bool on) { sideMode_ = on; }  // room for a window beside the hero
  void shake(const List<CameraShakeData>& shakes);
  void shake(Monster& self, const CameraShake& shake);  // these only when the hero takes part
  void shake(Monster& self, Monster* target, const CameraShake& shake);
  void shake(Monster& self, const List<Ref<Monster>>& targets, const CameraShake& shake);

  // --- effects that take the camera along; it follows nobody meanwhile

  void SetFocus(Live<Combatant> target);  // flies to him, and darkens all others
  Live<Combatant> focusedTarget() const { return focusedTarget_; }
  Routine DoCameraRotEffect(Vector3 targetPos, CamRotEffectConfigType config);  // to be started on the camera
  void showBlur(bool on) { blurred_ = on; }

  // --- a smaller picture when frames are slow

  static bool EnabledRenderTarget() { return enabledRenderTarget_; }
  static void setEnabledRenderTarget(bool on);
  static Ref<Texture> CameraRenderTarget();  // that the camera draws into; none for the screen
  static void setCameraRenderTarget(Ref<Texture> target);
  static bool IsValidCamera() { return instance && instance->cam(); }
  static bool IsEqualCamera(const Camera& camera);
  static std::optional<Ray> ScreenPointRenderTargetToRay(const Vector2& screenPos);  // none without a camera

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
  void stepAside(const Vector3& lookAt);

  Routine focus(Live<Combatant> target);
  void place(const Vector3& pos, const Quaternion& rot);
  void darkenOthers();

  void chooseTarget();
  void drawInto(float share);

  Ref<WorldProxy> worldProxy_;
  Live<Combatant> mainTarget_, closeUpTarget_;
  Live<Node> victoryTarget_;
  Live<PetProxy> pet_;  // of the winner
  float victoryElapsed_ = 0;
  bool updating_ = false, updatePosition_ = true;
  ZoomGesture gesture_{ZoomGesture::Fingers::OnWorld};
  std::optional<ViewConfig> lastConfig_;  // on its way to the view at hand
  mutable std::optional<ViewConfig> defaultConfig_;
  Vector3 targetPos_, lookAt_;
  float tanTheta_ = 0;
  bool sideMode_ = false;
  float sideWeight_ = 0;

  EventQueue eventQueue_;  // shakes that are still to come
  double shakeStartTime_ = 0;
  float shakeIntensity_ = 0, shakeDuration_ = 0;

  int flights_ = 0, focusedCount_ = 0;
  Live<Combatant> focusedTarget_;

  static inline bool enabledRenderTarget_ = false;
  bool optionRead_ = false, slow_ = false, blurred_ = false;
  Ref<Texture> target_;  // that it normally paints into
  float share_ = 0;      // of the screen's size, that it draws; 0 for the screen itself
  Vector2 pictureOf_;    // the size of the screen then
  Live<Node> upscaler_;
  double rates_ = 0, sampled_ = 0;  // of the frames since the last sample
  int frames_ = 0;
};

}  // namespace Kelvo
