#pragma once
#include <bit>
#include <cmath>
#include <cstdint>
#include <span>

#include "TovakCoreLib/math/Vector2.h"

namespace TovakCoreLib {

class MersenneTwister;
class Ray;
struct GridPos;

namespace MathInternal {

inline constexpr auto FloatMinNormal = std::bit_cast<float>(0x007FFFFD);
inline constexpr auto FloatMinDenormal = std::bit_cast<float>(1);
bool IsFlushToZeroEnabled();  // whether the processor treats denormal floats as zero

// Hashes the bits. 0 and -0 have the same hash.
constexpr int32_t hashOf(float f) { return f == 0 ? 0 : std::bit_cast<int32_t>(f); }

}  // namespace MathInternal

// Math for numbers, and for positions and directions on the ground. Client and server have to get identical results, so
// it uses single precision, with trigonometry computed in double and rounded, and exactly the constants of the server.
namespace MathHelper {

inline constexpr float PIOver180 = 0.017453f;
inline constexpr float PIUnder180 = 57.29578f;
inline constexpr float PI = 3.141593f;
inline constexpr float pi2 = 6.283185f;
inline constexpr float Infinity = INFINITY;
inline constexpr float NegativeInfinity = -INFINITY;
inline constexpr float Deg2Rad = 0.01745329f;
inline constexpr float Rad2Deg = 57.29578f;
float Epsilon();  // smallest number that the processor distinguishes from zero

inline float Abs(float f) { return std::abs(f); }
constexpr int32_t Abs(int32_t value) { return value < 0 ? -value : value; }
float Max(std::span<const float> vals);    // the lowest float if there are none
float Min(std::span<const float> values);  // 0 if there are none
constexpr float Min(float a, float b) { return a >= b ? b : a; }
constexpr int32_t Min(int32_t a, int32_t b) { return a < b ? a : b; }
constexpr float Clamp(float val, float min, float max) { return val < min ? min : val > max ? max : val; }
constexpr int32_t Clamp(int32_t val, int32_t min, int32_t max) { return val < min ? min : val > max ? max : val; }
constexpr float Clamp01(float v) { return v > 1 ? 1 : v <= 0 ? 0 : v; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
float ClampAngle(float angle, float min, float max);
inline bool Approximately(float a, float b, float margin) { return Abs(a - b) < margin; }
constexpr int32_t Increase(int32_t val, int32_t inc, int32_t maxVal) {
  return int64_t(val) + inc > maxVal ? maxVal : val + inc;
}
// The sum wraps at 256 before it is compared.
constexpr uint8_t Increase(uint8_t val, uint8_t inc, uint8_t maxVal) {
  return uint8_t(val + inc) > maxVal ? maxVal : uint8_t(val + inc);
}

constexpr float DegToRad(float deg) { return deg * PIOver180; }
constexpr float RadToDeg(float rad) { return rad * Rad2Deg; }
inline float Sqrt(float f) { return std::sqrt(f); }
inline float Sin(float radians) { return float(std::sin(double(radians))); }
inline float Cos(float radians) { return float(std::cos(double(radians))); }
inline float Tan(float radians) { return float(std::tan(double(radians))); }
inline float Asin(float f) { return float(std::asin(double(f))); }
inline float Acos(float f) { return float(std::acos(double(f))); }
inline float Atan(float f) { return float(std::atan(double(f))); }
inline float Atan2(float y, float x) { return float(std::atan2(double(y), double(x))); }

inline float EaseOut(float val) { return Sin(val * (PI / 2)); }
float BounceLogic(float val);

constexpr Vector3 Cross(const Vector3& lhs, const Vector3& rhs) { return Vector3::Cross(lhs, rhs); }
constexpr float Dot(const Vector3& lhs, const Vector3& rhs) { return Vector3::Dot(lhs, rhs); }
constexpr float Dot2D(const Vector3& a, const Vector3& b) { return a.x * b.x + a.z * b.z; }
inline float Angle(const Vector3& from, const Vector3& to) { return Vector3::Angle(from, to); }

// On the ground, ignoring heights.
float CalcAngle2D(const Vector3& from, const Vector3& to);  // from -180 to 180 degrees, positive to the right
float DirToAngle(const Vector3& dir);                       // relative to Vector3::forward
constexpr float CalcDist2DSq(const Vector3& from, const Vector3& to) {
  return (from.x - to.x) * (from.x - to.x) + (from.z - to.z) * (from.z - to.z);
}
inline float CalcDist2D(const Vector3& from, const Vector3& to) { return Sqrt(CalcDist2DSq(from, to)); }
float CalcGridDist2D(const GridPos& from, const GridPos& to);
bool IsNear2d(const Vector3& from, const Vector3& to, float dist);
constexpr bool IsFarFrom(const Vector3& from, const Vector3& to, float dist) {
  return CalcDist2DSq(from, to) > dist * dist;
}
constexpr bool IsInsideCircle(const Vector3& circlePos, float circleRad, const Vector3& checkPoint) {
  return CalcDist2DSq(circlePos, checkPoint) <= circleRad * circleRad;
}
// Returns whether one end of the line is inside the circle, and the other one outside.
constexpr bool IsIntersectingCircle(const Vector3& circlePos, float circleRad, const Vector3& lineStart,
                                    const Vector3& lineEnd) {
  return IsInsideCircle(circlePos, circleRad, lineStart) != IsInsideCircle(circlePos, circleRad, lineEnd);
}
// Returns whether `my` is inside a box that starts at `center`, and extends by `height` along `ddir`. It is `width`
// wide, and enlarged by `margin` on all sides.
bool pointInObb(const Vector3& ddir, const Vector3& my, const Vector3& center, float width, float height, float margin);

Vector3 RotateVector(const Vector3& v, float angle);  // in degrees around the vertical axis, to the right
Vector2 RotateVector(const Vector2& v, float angle);
// Returns a vector of length `height` that points up, but is tilted by `angle` to the right of `dir`.
Vector3 CalcRotatedHeightVector(const Vector3& dir, float angle, float height);
Vector3 Spline(const Vector3& start, const Vector3& end, const Vector3& control, float ratio);

float DistanceToLine(const Ray& ray, const Vector3& point);
// lineVec must have unit length.
Vector3 ProjectPointOnLine(const Vector3& linePoint, const Vector3& lineVec, const Vector3& point);
float ProjectPointDistanceOnLine(const Vector3& linePoint, const Vector3& lineVec, const Vector3& point);

// Movement is sent as one of 16 directions, clockwise from forward. -1 stands for none.
inline constexpr int DirIdxMax = 16;
Vector3 DirIdxToDir(int8_t dirIdx);
int8_t DirToDirIdx(const Vector3& dir);

Vector3 getRandomPointOnCircle(const Vector3& pos, float range);
Vector3 getRandomPoint(const Vector3& pos, float range);
// Returns the same point for the same idx and state of the generator.
Vector3 getRandomPoint(MersenneTwister& random, int32_t idx, const Vector3& pos, float range, float minRadius);

}  // namespace MathHelper
}  // namespace TovakCoreLib
