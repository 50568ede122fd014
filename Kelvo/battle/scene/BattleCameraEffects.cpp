/*
 * Builds the extra parts of the battle camera and moves it away from its usual view for focus
 * shots and orbits. A routine first creates a Flight, which remembers where the camera was and
 * raises flights_, then places the camera frame by frame. focus() also holds a Spotlight, which
 * raises focusedCount_; darkenOthers() turns that count into a dark layer and a second camera that
 * draws the unit on top. Both counters fall in destructors, so stopping a routine undoes them.
 */
#include <cmath>
#include <numbers>

#include "engine/view/Camera.h"
#include "engine/view/Renderer.h"
#include "engine/view/Screen.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/effects/looks/ShaderSettings.h"
#include "Kelvo/effects/parts/SkillEffectCamera.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

using namespace MathHelper;

void BattleCamera::plain(Node& node) {
  node.add<Camera>().fieldOfView = 24;  // narrow, since the camera is far away
  // A pinch over a third of the shorter screen side covers the whole zoom range: with 720 pixels,
  // 120 pixels change the zoom by 120 * 3 / 720 = 0.5.
  zoomSpeedRate = 3 / std::min(screen.size().x, screen.size().y);
  defaultViewConfig.angle = 90;    // matches the orientation of the maps
  victoryViewConfig.dist2 = 6.5f;  // shows the whole winner beside the result

  auto& dark = create("Darken", &node);
  // Half a unit ahead of the camera is beyond the near plane of 0.3 that a Flight sets; any nearer
  // than that, the quad would be clipped away.
  dark.setPos({0, 0, 0.5f});
  auto quad = make<Mesh>();
  quad->vertices = {{-5, -5, 0}, {-5, 5, 0}, {5, 5, 0}, {5, -5, 0}};
  quad->parts.add({.triangles = {0, 1, 2, 0, 2, 3}});
  quad->measure();
  auto& cover = dark.add<MeshRenderer>();
  cover.mesh = quad;
  cover.materials.add(make<Material>("Unlit/Transparent"));
  cover.castsShadows = false;
  dark.setActive(false);
  darken = dark;
  darkenColor = {0, 0, 0, 0.7f};

  auto& focused = create("FocusedCamera", &node);
  focusedCamera = focused.add<Camera>();
  // Keeps the colours already drawn and clears just the depth, so the focused unit appears in
  // front of the dark quad whatever its distance.
  focusedCamera->clear = Clear::Depth;
  focusedCamera->order = 1;
  focused.setActive(false);
}

// While a Flight exists, the camera doesn't follow its target.
class BattleCamera::Flight {
 public:
  explicit Flight(BattleCamera& camera)
      : pos(camera.node().worldPos()), rot(camera.node().worldRot()), camera_(camera) {
    ++camera.flights_;
    if (auto eye = camera.cam()) eye->nearPlane = 0.3f;  // the flight may lead to a unit
  }
  ~Flight() { --camera_.flights_; }
  Flight(const Flight&) = delete;
  const Vector3 pos;  // position at the start
  const Quaternion rot;

 private:
  BattleCamera& camera_;
};

// Highlights the focused unit until destroyed, even if the routine is stopped early.
class BattleCamera::Spotlight {
 public:
  Spotlight(BattleCamera& camera, Live<Combatant> target) : camera_(camera), target_(target) {
    ++camera.focusedCount_;
    turn(true);
  }
  ~Spotlight() {
    // Lowered before turn(false), since darkenOthers() reads the count.
    --camera_.focusedCount_;
    // A newer SetFocus() may have chosen another unit already, which must stay the focused one.
    if (camera_.focusedTarget_ == target_) camera_.focusedTarget_ = nullptr;
    turn(false);
  }
  Spotlight(const Spotlight&) = delete;

 private:
  void turn(bool on) {
    if (!camera_.isDestroyed()) camera_.darkenOthers();
    if (target_) setHighlighted(*target_, on);
  }
  BattleCamera& camera_;
  Live<Combatant> target_;
};

void BattleCamera::darkenOthers() {
  if (!focusedCamera) return;
  focusedCamera->layers = 1 << focusedLayer();
  if (auto camera = cam()) focusedCamera->fieldOfView = camera->fieldOfView;
  focusedCamera->node().setActive(focusedCount_ > 0);
  if (darken) darken->setActive(focusedCount_ > 0);
}

void BattleCamera::SetFocus(Live<Combatant> target) {
  focusedTarget_ = target;
  if (target) start(focus(target));
}

// Subtracting the sine makes the speed zero at both ends: a share of 0.25 gives 0.25 - 1 / 6.28 =
// 0.09, and 0.5 stays 0.5. A length of zero counts as finished, which avoids dividing by it.
static float eased(float time, float length) {
  float share = length > 0 ? Clamp01(time / length) : 1;
  constexpr float circle = 2 * std::numbers::pi_v<float>;
  return share - Sin(circle * share) / circle;
}

Routine BattleCamera::focus(Live<Combatant> target) {
  Flight from(*this);
  Spotlight light(*this, target);
  auto centre = target->centerPos();
  auto near = centre + (from.pos - centre).GetNormalized() * FocusViewConfig.zoomInDist;
  auto turn = Quaternion::LookRotation(centre - near);
  auto times = FocusViewConfig;
  auto fly = [&](float share) {
    auto cover = darken ? darken->get<Renderer>() : nullptr;
    if (auto material = cover ? cover->ownMaterial() : nullptr) material->set("_TintColor", darkenColor);
    place(Vector3::Lerp(from.pos, near, share), Quaternion::Lerp(from.rot, turn, share));
  };
  for (float time = 0; time < times.easeIn; time += frameTime.delta) {
    fly(eased(time, times.easeIn));
    co_await nextFrame();
  }
  // The loop ends before the share reaches 1, so this sets the exact end of the approach.
  fly(1);
  co_await seconds(times.duration);
  for (float time = 0; time < times.easeOut; time += frameTime.delta) {
    fly(1 - eased(time, times.easeOut));
    co_await nextFrame();
  }
  fly(0);
}

Routine BattleCamera::DoCameraRotEffect(Vector3 targetPos, CamRotEffectConfigType config) {
  Flight from(*this);
  targetPos.y += config.targetheight;
  auto fly = [&](float rate) {
    // Takes the shorter way round: from 350 to 10 degrees, the difference of -340 becomes 20.
    float turned = std::remainder(config.endAngle - config.startAngle, 360.f) * Clamp01(rate);
    auto away = RotateVector(Vector3::back, config.startAngle + turned);
    float back = config.lerpToInit ? Clamp01(rate * rate) : 0;
    auto pos = targetPos + away * (std::min(config.extendDist, config.extendDist * rate) + config.dist);
    pos.y += std::min(config.extendHeight, config.extendHeight * rate) + config.camheight;
    pos = Vector3::Lerp(pos, from.pos, back);
    place(pos, Quaternion::Lerp(Quaternion::LookRotation(targetPos - pos), from.rot, back));
  };
  fly(0);
  co_await seconds(config.delay);
  for (float time = 0; time < config.duration; time += frameTime.delta) {
    fly(time / config.duration);
    co_await nextFrame();
  }
  if (config.lerpToInit) place(from.pos, from.rot);
}

void BattleCamera::showBlur(bool on) { SceneHelper::GetOrAddComponent<FullScreenBlur>(node()).setEnabled(on); }

}  // namespace Kelvo
