/*
 * Computes angles, distances, rotations and random points, mostly on the ground plane of x and z.
 * Angles are in degrees from forward (z) towards the right (x), and the 16 movement directions are
 * built on them through DirToAngle() and RotateVector(). The random points use onCircle() instead,
 * which counts radians from x towards z. Where a calculation switches between float and double,
 * the rounding is part of the result.
 */
#include "TovakCoreLib/math/MathHelper.h"

#include <limits>
#include <numbers>

#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/math/Ray.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace TovakCoreLib {

bool MathInternal::IsFlushToZeroEnabled() {
  // Tested once, at the first call. A later change of the processor's mode isn't noticed.
  static const bool flushes = [] {
    volatile float smallest = FloatMinDenormal;  // volatile, so that the comparison is made at run time
    return smallest == 0;
  }();
  return flushes;
}

namespace MathHelper {

namespace {

constexpr double fullTurn = 2 * std::numbers::pi;

Vector3 onGround(const Vector3& v) { return {v.x, 0, v.z}; }

// 0 radians point along x and a quarter turn along z, unlike the yaw angles. The height of the
// middle is kept.
Vector3 onCircle(const Vector3& middle, double radius, double radians) {
  return {middle.x + float(std::cos(radians) * radius), middle.y, middle.z + float(std::sin(radians) * radius)};
}

}  // namespace

float Epsilon() {
  return MathInternal::IsFlushToZeroEnabled() ? MathInternal::FloatMinNormal : MathInternal::FloatMinDenormal;
}

float Max(std::span<const float> vals) {
  // lowest() is the most negative float, whereas min() would be the smallest positive one and hide
  // negative values.
  float largest = std::numeric_limits<float>::lowest();
  for (float val : vals)
    if (val > largest) largest = val;
  return largest;
}

float Min(std::span<const float> values) {
  if (values.empty()) return 0;
  float smallest = values[0];
  for (float value : values)
    if (value < smallest) smallest = value;
  return smallest;
}

float ClampAngle(float angle, float min, float max) {
  // Corrects by a single turn only: -400 becomes -40, but 800 becomes 440 and is then clamped.
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return Clamp(angle, min, max);
}

float BounceLogic(float val) {
  auto bounce = [val](float middle, float height) { return 7.5625f * ((val - middle) * (val - middle)) + height; };
  if (val < 0.363636f) return bounce(0, 0);
  if (val < 0.727272f) return bounce(0.545454f, 0.75f);
  if (val < 0.90909f) return bounce(0.818181f, 0.9375f);
  return bounce(0.9545454f, 0.984375f);
}

float CalcAngle2D(const Vector3& from, const Vector3& to) {
  float angle = Angle(onGround(from), onGround(to));
  // The y of the cross product depends only on x and z, so heights don't matter. It is negative if
  // `to` is on the left. For opposite directions it is 0, which gives 180 rather than -180.
  return Cross(from, to).y < 0 ? -angle : angle;
}

float DirToAngle(const Vector3& dir) { return CalcAngle2D(Vector3::forward, dir); }

float CalcGridDist2D(const GridPos& from, const GridPos& to) { return float(std::sqrt(double(from.getDistSq(to)))); }

bool IsNear2d(const Vector3& from, const Vector3& to, float dist) {
  // The differences and squares are computed in double, and only their sum is rounded to float.
  // CalcDist2DSq() rounds earlier, so the two can differ right at the limit.
  double x = double(from.x) - to.x, z = double(from.z) - to.z;
  return dist * dist >= float(x * x + z * z);
}

bool pointInObb(const Vector3& ddir, const Vector3& my, const Vector3& center, float width, float height,
                float margin) {
  Vector3 along = onGround(ddir).GetNormalized();
  double angle = std::acos(double(along.x));
  // acos can't tell the two sides apart, so the sign comes from z. The rotation by this angle
  // turns `ddir` onto the x axis: `ahead` is then the distance along the box, and `aside` the
  // distance from its middle line.
  if (along.z > 0) angle = -angle;
  float dx = my.x - center.x, dz = my.z - center.z;
  double ahead = std::cos(angle) * dx - std::sin(angle) * dz;
  double aside = std::sin(angle) * dx + std::cos(angle) * dz;
  return ahead > -margin && ahead < height + margin && aside > -(width * 0.5f) - margin &&
         aside < width * 0.5f + margin;
}

Vector3 RotateVector(const Vector3& v, float angle) {
  if (v.x == 0 && v.z == 0) return v;
  float s = Sin(angle * Deg2Rad), c = Cos(angle * Deg2Rad);
  return {c * v.x + s * v.z, v.y, c * v.z - s * v.x};
}

Vector2 RotateVector(const Vector2& v, float angle) {
  Vector3 turned = RotateVector(Vector3{v.x, 0, v.y}, angle);
  return {turned.x, turned.z};
}

Vector3 CalcRotatedHeightVector(const Vector3& dir, float angle, float height) {
  // A direction shorter than 0.1 is too short to be used, and forward replaces it.
  float yaw = DirToAngle(dir.sqrMagnitude() < 0.01f ? Vector3::forward : dir);
  // Tilts in the upright plane of x and y first, then turns the result to the direction. For
  // height 2 and 30 degrees, the tilt gives (1, 1.732), and a yaw of 90 turns that into (0, 1.732,
  // -1).
  return RotateVector(Vector3(RotateVector(Vector2{0, height}, angle)), yaw);
}

// A quadratic Bézier curve. It is pulled towards `control` without reaching it: at 0.5 the weights
// are 0.25 for both ends and 0.5 for `control`.
Vector3 Spline(const Vector3& start, const Vector3& end, const Vector3& control, float ratio) {
  float rest = 1 - ratio;
  return rest * (2 * control) * ratio + rest * rest * start + ratio * ratio * end;
}

float DistanceToLine(const Ray& ray, const Vector3& point) {
  // The length of the cross product is the distance only because the direction of the ray has unit
  // length.
  return Cross(ray.direction(), point - ray.origin()).magnitude();
}

Vector3 ProjectPointOnLine(const Vector3& linePoint, const Vector3& lineVec, const Vector3& point) {
  return linePoint + lineVec * ProjectPointDistanceOnLine(linePoint, lineVec, point);
}

float ProjectPointDistanceOnLine(const Vector3& linePoint, const Vector3& lineVec, const Vector3& point) {
  return Dot(point - linePoint, lineVec);
}

Vector3 DirIdxToDir(int8_t dirIdx) {
  return dirIdx < 0 ? Vector3::zero : RotateVector(Vector3::forward, dirIdx * (360.0f / DirIdxMax));
}

int8_t DirToDirIdx(const Vector3& dir) {
  if (dir.x == 0 && dir.z == 0) return -1;
  float angle = DirToAngle(dir);
  if (angle < 0) angle += 360;
  // One direction covers 22.5 degrees, centred on it: 260 degrees give 11.56, thus 12.
  int idx = toInt(std::nearbyint(angle / 360 * DirIdxMax));  // rounds halves to even
  // Angles just left of forward round up to 16, which is direction 0 again: 354.375 / 22.5 =
  // 15.75.
  return int8_t(idx < DirIdxMax ? idx : 0);
}

Vector3 getRandomPointOnCircle(const Vector3& pos, float range) {
  return onCircle(pos, range, MersenneTwister::instance().NextDouble() * fullTurn);
}

Vector3 getRandomPoint(const Vector3& pos, float range) {
  auto& random = MersenneTwister::instance();
  double angle = random.NextDouble() * fullTurn;
  double inwards = random.NextDouble();
  // The product of two numbers tends to be small, which favours points near the edge. Two times
  // 0.5 gives 0.25, thus a radius of 0.75 * range.
  inwards *= random.NextDouble();
  return onCircle(pos, (1 - inwards) * range, angle);
}

Vector3 getRandomPoint(MersenneTwister& random, int32_t idx, const Vector3& pos, float range, float minRadius) {
  double angle = random.getFloat(idx) * fullTurn;
  // Widened before adding, since idx can be INT32_MAX. The radius of idx uses the same number as
  // the angle of idx + 1.
  float radius = minRadius + (range - minRadius) * random.getFloat(int64_t(idx) + 1);
  return onCircle(pos, radius, angle);
}

}  // namespace MathHelper
}  // namespace TovakCoreLib
