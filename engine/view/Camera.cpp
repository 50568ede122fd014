/*
 * Keeps the list of enabled cameras and converts positions between world, viewport and screen.
 * main() and drawing() choose from the list that onEnable() and onDisable() maintain. The screen
 * conversions build on the viewport ones, and these share halfSize() and shown() with matrix(), so
 * that a position computed here matches the place where the point is drawn. A change to only one
 * side would separate them.
 */
#include "engine/view/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace engine {

RECORDS(Camera)

namespace {
std::vector<Camera*> active;
}  // namespace

void Camera::onEnable() { active.push_back(this); }
void Camera::onDisable() { std::erase(active, this); }

Live<Camera> Camera::main() {
  for (auto* camera : active)
    if (camera->isAlive() && camera->node().name == "Main Camera") return camera;
  return nullptr;
}

std::vector<Camera*> Camera::drawing() {
  auto cameras = active;
  std::erase_if(cameras, [](auto* camera) { return !camera->isAlive(); });
  // Stable, so cameras of equal order draw in the order in which they were enabled.
  std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
  return cameras;
}

Vector2 Camera::pixels() const {
  if (target) return {float(target->width()), float(target->height())};
  return screen.size();
}

float Camera::aspect() const {
  if (fixedAspect > 0) return fixedAspect;
  // With a viewport of half the width on 1920 x 1080, the aspect is 0.89 for a complete image, but
  // 1.78 if it is cropped from a full-screen one.
  auto size = cropsFullScreen ? pixels() : pixels() * viewport.size();
  return size.x > 0 && size.y > 0 ? size.x / size.y : 1;
}

Box Camera::shown() const { return cropsFullScreen ? viewport : Box{0, 0, 1, 1}; }

Vector2 Camera::halfSize(float distance) const {
  float height = orthographic ? halfHeight : distance * MathHelper::Tan(fieldOfView / 2 * MathHelper::Deg2Rad);
  float width = height * std::max(aspect(), minAspect);
  // With aspect 0.5, minAspect 1 and height 5, the width is 5 and the returned height 10: more
  // height instead of less width.
  return {width, width / aspect()};
}

bool Camera::sees(const Vector3& centre, float radius) const {
  auto seen = Quaternion::Inverse(node().worldRot()) * (centre - node().worldPos());
  if (seen.z + radius < nearPlane || seen.z - radius > farPlane) return false;
  auto half = halfSize(1);  // slope of the sides, for a perspective camera
  auto outside = [&](float offset, float lean) {
    // Dividing by the root turns the sideways offset into the distance from the slanted side. At
    // slope 1 and depth 10, an offset of 12 is 1.41 outside, so a radius of 1.5 is seen and one of
    // 1 isn't.
    return orthographic ? std::abs(offset) - lean : (std::abs(offset) - lean * seen.z) / std::sqrt(1 + lean * lean);
  };
  return outside(seen.x, half.x) <= radius && outside(seen.y, half.y) <= radius;
}

Vector3 Camera::worldToViewport(const Vector3& point) const {
  auto seen = Quaternion::Inverse(node().worldRot()) * (point - node().worldPos());
  auto half = halfSize(seen.z);
  // A point level with the camera has no viewport position.
  if (half.x == 0 || half.y == 0) return {0.5f, 0.5f, seen.z};
  auto part = shown();
  // Rescales from the full image to the shown part: if that is the left half, 0.25 of the image
  // becomes 0.5.
  return {(seen.x / half.x / 2 + 0.5f - part.x) / part.width, (seen.y / half.y / 2 + 0.5f - part.y) / part.height,
          seen.z};
}

Vector3 Camera::viewportToWorld(const Vector3& point) const {
  auto half = halfSize(point.z);
  auto part = shown();
  auto place = part.min() + Vector2(point) * part.size();
  Vector3 seen{(place.x * 2 - 1) * half.x, (place.y * 2 - 1) * half.y, point.z};
  return node().worldPos() + node().worldRot() * seen;
}

Vector3 Camera::toViewport(Vector3 screen) const {
  auto place = Vector2(screen) / pixels() - viewport.min();
  // An empty viewport gives 0 instead of a division by zero.
  return {viewport.width ? place.x / viewport.width : 0, viewport.height ? place.y / viewport.height : 0, screen.z};
}

Vector3 Camera::worldToScreen(const Vector3& point) const {
  auto seen = worldToViewport(point);
  auto place = (viewport.min() + Vector2(seen) * viewport.size()) * pixels();
  return {place.x, place.y, seen.z};
}

Vector3 Camera::screenToWorld(const Vector3& point) const { return viewportToWorld(toViewport(point)); }

Ray Camera::screenRay(const Vector2& point) const {
  auto place = toViewport(point);
  place.z = nearPlane;
  auto start = viewportToWorld(place);
  if (orthographic) return {start, node().worldRot() * Vector3::forward};
  place.z = 1;  // the near plane may be too close for an exact direction
  // Perspective rays all pass through the camera's position. The direction isn't normalised: it
  // spans a depth of 1.
  return {start, viewportToWorld(place) - node().worldPos()};
}

Matrix Camera::matrix() const {
  auto back = Quaternion::Inverse(node().worldRot());
  // The inverse of the node's position and rotation, which brings world positions into camera
  // space.
  auto view = matrixOf(Transform::of(back * -node().worldPos(), back, Vector3::one));
  auto half = halfSize(1);
  auto part = shown();
  float x = 1 / half.x / part.width, y = 1 / half.y / part.height;
  // Shifts the shown part to the centre; both are 0 for a full image. For the left half, x is
  // doubled and `left` is 1, so -1 to 0 becomes -1 to 1.
  float left = (1 - 2 * part.x) / part.width - 1, low = (1 - 2 * part.y) / part.height - 1;
  float depth = std::max(farPlane - nearPlane, 1e-5f), middle = (farPlane + nearPlane) / depth;
  if (orthographic) return Matrix{x, 0, 0, 0, 0, y, 0, 0, 0, 0, 2 / depth, 0, left, low, -middle, 1} * view;
  float offset = -2 * farPlane * nearPlane / depth;
  // Columns come first. The 1 copies the depth to w, and the division by w then maps the near
  // plane to -1 and the far plane to 1. The shifts are in the depth column so that they survive
  // this division.
  return Matrix{x, 0, 0, 0, 0, y, 0, 0, left, low, middle, 1, 0, 0, offset, 0} * view;
}

}  // namespace engine
