/*
 * Places the battle camera and applies zooming, following and shakes to it. While updating is on
 * and no flight runs, the late update lets zoom() change zoomRate, follow() choose the followed
 * point and look() turn both into a position and rotation. Shakes wait in a queue that onFrame()
 * advances; when due, they set the shake fields that look() reads. A winner takes precedence over
 * a close-up target, and that over the main target, both for the followed point and for the view
 * settings.
 */
#include "Kelvo/battle/scene/BattleCamera.h"

#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCameraData.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/Shake.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/ui/windows/Toast.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

using namespace MathHelper;

RECORDS(ViewConfig, FocusViewConfigType, BattleCamera)

static constexpr const char* storedZoom = "BattleCamera.ZoomRate";

void ViewConfig::Interpolate(const ViewConfig& to, float seconds) {
  // The share is limited to 1 so that a long frame can't overshoot. Speed 5 over 0.02 s moves a
  // tenth of the way, while speed 100 arrives at once. Speed 0 never moves.
  float share = Clamp01(to.interpolationSpeed * seconds);
  for (auto member : {&ViewConfig::targetheight, &ViewConfig::heightZoomed, &ViewConfig::height,
                      &ViewConfig::distZoomed, &ViewConfig::dist2})
    this->*member = Lerp(this->*member, to.*member, share);
  // Turns the shorter way round: from 350 to 10 degrees the remainder is 20, not -340. The angle
  // may therefore leave the range 0 to 360.
  angle += std::remainder(to.angle - angle, 360.f) * share;
  angleBefore = to.angleBefore;
}

Live<Camera> BattleCamera::cam() const { return node().get<Camera>(); }

void BattleCamera::cameraEnable(bool enable) {
  if (auto camera = cam()) camera->setEnabled(enable);
  node().setActive(enable);
}

void BattleCamera::init(Ref<WorldProxy> worldProxy) { worldProxy_ = worldProxy; }

void BattleCamera::startUpdate(bool activeControl) {
  updating_ = true;
  if (activeControl) node().setActive(true);
}

void BattleCamera::endUpdate(bool activeControl) {
  updating_ = false;
  // zoom() no longer runs once updating stops, so a gesture in progress must be finished and saved
  // here.
  endZoom();
  if (activeControl) node().setActive(false);
}

void BattleCamera::setUpdatePosition(bool update) {
  updatePosition_ = update;
  if (!update) endZoom();
}

void BattleCamera::setMainTarget(Live<Combatant> target) {
  // Must come before mainTarget_ changes, or the zoom of the previous hero would be saved under
  // the new one.
  endZoom();
  mainTarget_ = target;
  float stored;
  // Parsing into a separate variable leaves zoomRate as it was when nothing usable is stored.
  if (target && tryParse(ClientSaveData::HeroDependency::Get(target->getUid(), storedZoom), stored)) zoomRate = stored;
}

// Ends the gesture directly instead of through endZoom(), which would save the forced zoomRate of
// 1 over the player's own choice. The pet is looked up once here, and look() then turns it towards
// the camera.
void BattleCamera::setVictoryTarget(Live<Node> target) {
  victoryTarget_ = target;
  pet_ = worldProxy_ ? worldProxy_->heroPet() : nullptr;
  zoomRate = 1;
  gesture_.end();
  stopAll();
}

float BattleCamera::distanceFromTarget() const { return Vector3::Distance(node().worldPos(), lookAt_); }

// Builds the view on the first call and then returns the kept copy, so later changes to the
// override flags or defaultViewConfig have no effect on it.
const ViewConfig& BattleCamera::GetDafaultViewConfig() const {
  if (!defaultConfig_) {
    defaultConfig_ = overrideDefaultViewConfig ? defaultViewConfig : BattleCameraData::view();
    if (overrideDefaultViewAngle) defaultConfig_->angle = defaultViewConfig.angle;
  }
  return *defaultConfig_;
}

// The copied position lasts only while look() doesn't run; otherwise the next late update computes
// a new one from targetPos_.
void BattleCamera::readFrom(const Camera& camera, const Vector3& targetPos) {
  targetPos_ = targetPos;
  place(camera.node().worldPos(), camera.node().worldRot());
  if (auto own = cam()) {
    own->fieldOfView = camera.fieldOfView;
    own->halfHeight = camera.halfHeight;
  }
}

// --- per-frame update

void BattleCamera::onFrame() {
  // The queue counts milliseconds of game time, the same unit in which shakeLater() sets its due
  // times.
  eventQueue_.update(toLong(frameTime.game * 1000));
  watchFrameRate();
  updateRenderScale();
}

void BattleCamera::watchFrameRate() {
  // A delta of zero would break the division below. The unscaled delta keeps slow motion from
  // counting as a low frame rate.
  if (!worldProxy_ || !worldProxy_->hero() || frameTime.unscaledDelta <= 0) return;
  auto found = lowFrameRate.step(frameTime.sinceStart, 1 / frameTime.unscaledDelta);
  if (found.longPeriod) MYLOG::Log("System", "Event Low FPS ave");
  if (found.critical) MYLOG::Log("System", "Event Low FPS hit");
  if (found.longPeriod || found.critical) Toast::ShowMsg(Toast::Key("systemnotice.lowfps"));
}

// A running flight controls the camera alone. With updatePosition_ off, look() still runs around
// the last targetPos_, so shakes and view changes continue. The pitch is read last because look()
// sets the rotation.
void BattleCamera::onLateFrame() {
  if (!updating_ || flights_ > 0) return;
  // Stays at 0 without a winner, so each swing starts at the beginning of its curve.
  victoryElapsed_ = victoryTarget_ ? victoryElapsed_ + frameTime.delta : 0;
  if (updatePosition_) {
    zoom();
    follow();
  }
  look();
  tanTheta_ = Tan(node().worldRot().eulerAngles().x * Deg2Rad);
}

void BattleCamera::onDisable() {
  endZoom();
  slow_ = false;
  setRenderScale(0);
}

void BattleCamera::zoom() {
  if (victoryTarget_) return;
  bool before = gesture_.running();
  float closed = gesture_.step();
  // A positive step moves the view away: from 0.9, a step of 0.5 at speed 0.3 gives 1.05, which is
  // limited to 1.
  if (gesture_.running()) zoomRate = Clamp01(zoomRate + closed * zoomSpeedRate);
  // Saves once, in the frame in which the gesture ends, rather than during the whole pinch.
  if (before && !gesture_.running()) saveZoom();
}

void BattleCamera::endZoom() {
  // The check must precede end(). Without a running gesture nothing is saved, so callers need not
  // check first.
  if (gesture_.running()) saveZoom();
  gesture_.end();
}

void BattleCamera::saveZoom() {
  if (!mainTarget_) return;
  ClientSaveData::HeroDependency::Set(mainTarget_->getUid(), storedZoom, FormatValue(zoomRate).text("R"));
}

// Without any target, targetPos_ keeps its last value, which may come from setTargetPos() or
// readFrom().
void BattleCamera::follow() {
  if (victoryTarget_) {
    // With the default curve the offset holds for the first second and reaches victoryAddPos after
    // two. In portrait, its z of 1.8 then becomes 0.3 downwards.
    auto way = Vector3::Lerp(victoryAddPosBefore, victoryAddPos, victoryAddPosCurve.at(victoryElapsed_));
    if (screen.size().x < screen.size().y) way = {0, -way.z / 6, 0};  // the result is below the winner, not beside
    targetPos_ = victoryTarget_->worldPos() + victoryTarget_->worldRot() * way;
  } else if (closeUpTarget_) {
    targetPos_ = closeUpTarget_->node().worldPos();
  } else if (mainTarget_) {
    auto pos = mainTarget_->getPos();
    // Uses the ground height instead of the target's own, so the camera doesn't bob when the
    // target leaves the ground.
    targetPos_ = {pos.x, StayOnGround::groundHeight, pos.z};
  }
}

// Distance and height switch to the selected view at once; angle and look-at height move there gradually.
void BattleCamera::look() {
  auto& picked = victoryTarget_ ? victoryViewConfig : closeUpTarget_ ? closeUpViewConfig : GetDafaultViewConfig();
  // The first view is taken over as it is; there is nothing yet to move from.
  if (lastConfig_)
    lastConfig_->Interpolate(picked, frameTime.delta);
  else
    lastConfig_ = picked;

  float yaw = lastConfig_->angle;
  if (victoryTarget_)
    yaw = Lerp(picked.angleBefore, picked.angle, victoryAddPosCurve.at(victoryElapsed_)) +
          victoryTarget_->worldRot().eulerAngles().y;
  // Fades out with distance: an offset of 2 at the default factor 0.2 lifts by 0.4 at zoomRate 0,
  // by 0.2 at 0.5 and not at all at 1. It is added to both the camera and the look-at point, so it
  // doesn't change the pitch.
  float lift = Lerp(vehicleLinkOffset * vehicleHeightMultiply, 0, zoomRate);
  auto away = RotateVector(Vector3{Lerp(picked.distZoomed, picked.dist2, zoomRate), lift, 0}, yaw);
  auto up = Vector3::up * Lerp(picked.heightZoomed, picked.height, zoomRate);
  // Shaking the centre moves the camera and the look-at point together, so the view shifts without
  // turning.
  auto centre = targetPos_ + Shake::ShakeUpdate(shakeStartTime_, shakeIntensity_, shakeDuration_);

  lookAt_ = centre + Vector3::up * (lastConfig_->targetheight + lift);
  auto pos = centre + away + up;
  place(pos, Quaternion::LookRotation(lookAt_ - pos));
  // Needs the position and rotation just set by place(). The near plane and the pet's gaze come
  // afterwards because they depend on the final position.
  offsetForWindow(lookAt_);
  // Leaves out what is much closer than the target, since a tree in front of the camera would cover the whole screen.
  // The camera that shows a winner is so low that this would also cut off the ground.
  if (auto camera = cam()) camera->nearPlane = (victoryTarget_ ? 0.3f : 0.65f) * distanceFromTarget();

  if (!pet_) return;
  auto eye = node().worldPos();
  pet_->node().setWorldRot(Quaternion::LookRotation((eye - pet_->node().worldPos()).GetNormalized()));
  if (auto body = pet_->character()) body->look(eye);
}

void BattleCamera::offsetForWindow(const Vector3& lookAt) {
  constexpr float sideModeTransitionSpeed = 3;
  // At 3 per second, the full weight of 0.5 is reached in about 0.17 s, and it fades out equally
  // fast.
  sideWeight_ += (sideMode_ ? 1.f : -1.f) * sideModeTransitionSpeed * frameTime.delta;
  sideWeight_ = Clamp(sideWeight_, 0.f, sideWeightMax);
  auto camera = cam();
  if (!camera || sideWeight_ <= 0) return;
  // Half the visible height at the look-at distance. At distance 10 and a 60 degree field of view
  // it is about 5.77. With aspect 2 and weight 0.5, the camera moves about 2.89 to the right, so
  // the target appears left of the centre.
  float halfHeight = Vector3::Distance(node().worldPos(), lookAt) * Tan(camera->fieldOfView * Deg2Rad / 2);
  float aspect = screen.size().x / screen.size().y;
  auto right = node().worldRot() * Vector3::right;
  node().setWorldPos(node().worldPos() + right * (halfHeight * 0.5f * aspect * sideWeight_));
}

void BattleCamera::place(const Vector3& pos, const Quaternion& rot) {
  node().setWorldPos(pos);
  node().setWorldRot(rot);
}

// --- shakes

static bool mayShake() { return !OptionManager::Instance || OptionManager::options().cameraShake.get() == 1; }

// There is one set of shake fields, so a shake that becomes due replaces the one in progress.
// Subtracting `late` dates the start back to the due time: 16 ms late at 5.016 s gives 5.0 s.
void BattleCamera::shakeLater(float delay, float intensity, float duration) {
  eventQueue_.add(toLong((frameTime.game + delay) * 1000), [this, intensity, duration](int64_t late) {
    shakeStartTime_ = frameTime.game - double(late) / 1000;
    shakeIntensity_ = intensity;
    shakeDuration_ = duration;
  });
}

void BattleCamera::shake(const List<CameraShakeData>& shakes) {
  // Checked when the shake is requested, so those already queued still run after the option is
  // turned off.
  if (!USEEFFECTSHAKE || !mayShake()) return;
  for (auto& one : shakes) shakeLater(one.time, one.intensity, one.duration);
}

void BattleCamera::skillShake(const CameraShake& shake) {
  if (!USESKILLSHAKE || !mayShake()) return;
  // No timings means a single shake without delay; the loop below then does nothing.
  if (shake.timings.isEmpty()) shakeLater(0, shake.intensity, shake.duration);
  for (float timing : shake.timings) shakeLater(timing, shake.intensity, shake.duration);
}

// Before init() provides a world, nobody counts as the hero and the overloads below do nothing.
bool BattleCamera::isHero(const Monster* monster) const { return worldProxy_ && worldProxy_->isHero(monster); }

void BattleCamera::shake(Monster& self, const CameraShake& shake) {
  if (isHero(&self)) skillShake(shake);
}

// Only the target counts here; an attacking hero doesn't feel this shake.
void BattleCamera::shake(Monster& /*self*/, Monster* target, const CameraShake& shake) {
  if (isHero(target)) skillShake(shake);
}

// Shakes once however many of the units match.
void BattleCamera::shake(Monster& self, const List<Ref<Monster>>& targets, const CameraShake& shake) {
  if (isHero(&self) || targets.any([this](auto& target) { return isHero(target.get()); })) skillShake(shake);
}

}  // namespace Kelvo
