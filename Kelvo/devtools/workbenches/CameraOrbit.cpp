/*
 * Orbits a camera around a target. onFrame() gathers input and positions, step() computes the new
 * place without touching the node, and onFrame() then applies it.
 */
#include "Kelvo/devtools/workbenches/CameraOrbit.h"

#include <cmath>
#include <limits>

#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(CameraOrbit)

bool CameraOrbit::IsNonZero(float value) { return std::abs(value) > std::numeric_limits<float>::denorm_min(); }

CameraOrbit::Place CameraOrbit::step(Place at, const Vector3& centre, const DesktopInput& input, const Vector2& moved,
                                     float seconds) const {
  auto turn = [&](float degrees, const Vector3& axis) {
    auto by = Quaternion::AngleAxis(degrees, axis);
    at = {centre + by * (at.pos - centre), by * at.rot};
  };
  constexpr float unit = 0.05f;  // input units per pixel
  // Dragging 30 pixels sideways gives 30 * 0.05 / 15 = 0.1 units, which is 20 degrees at the
  // default rate.
  auto drag = input.left.held ? Vector2(moved.x * unit / 15, moved.y * unit / 30) : Vector2();
  // Aims at the centre first. turn() then rotates position and view together, so the centre stays
  // in view.
  at.rot = Quaternion::LookRotation(centre - at.pos);

  float horizontal = drag.x - input.arrows.x * seconds, vertical = drag.y - input.arrows.y * seconds;
  if (IsNonZero(horizontal))
    turn(manualRotationRate * horizontal, Vector3::up);
  else if (autoRotate)
    turn(autoRotationRate * seconds, Vector3::up);
  if (IsNonZero(vertical))
    turn(manualRotationRate * vertical, Vector3::Cross((centre - at.pos).GetNormalized(), Vector3::up));

  constexpr float nearest = 0.5f;
  float zoom = input.wheel + float(input.plus.held) - float(input.minus.held);
  if (!IsNonZero(zoom)) return at;
  auto next = at.pos + at.rot * Vector3::forward * (zoom * zoomRate * seconds);
  // A step that would end within 0.5 of the centre is dropped, as the view has no direction at the
  // centre itself.
  if (Vector3::Distance(next, centre) > nearest) at.pos = next;
  return at;
}

void CameraOrbit::onBegin() {
  cam = node().get<Camera>();
  if (!cam) Logger::error("There is no camera attached in this object.");
}

void CameraOrbit::onFrame() {
  auto input = DesktopInput::now();
  // The pointer may have jumped to where the button went down, which isn't a drag.
  auto moved = input.left.wentDown ? Vector2() : input.mouse - lastMouse_;
  lastMouse_ = input.mouse;
  if (!cam || !target) return;
  auto at =
      step({node().worldPos(), node().worldRot()}, target->worldPos() + lookAtOffset, input, moved, frameTime.delta);
  node().setWorldPos(at.pos);
  node().setWorldRot(at.rot);
}

}  // namespace Kelvo
