/*
 * Holds the Vector2 methods that need more than a forward to Vector3: checked indexing, hashing,
 * angles, steps towards a target and text.
 */
#include "TovakCoreLib/math/Vector2.h"

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace TovakCoreLib {

RECORDS(Vector2)

using namespace MathHelper;

float& Vector2::operator[](int i) {
  if (i != 0 && i != 1) throw Error("Invalid Vector2 index!");
  return i == 0 ? x : y;
}

// Shifts bind tighter than ^, so only the hash of y is shifted. This lets (1, 2) and (2, 1)
// differ.
int32_t Vector2::GetHashCode() const { return MathInternal::hashOf(x) ^ MathInternal::hashOf(y) << 2; }

float Vector2::Angle(const Vector2& from, const Vector2& to) {
  // unlike in Vector3, the squares are multiplied in double precision
  auto lengths = float(std::sqrt(double(from.sqrMagnitude()) * to.sqrMagnitude()));
  if (lengths < kEpsilonNormalSqrt) return 0;
  // Rounding can push the quotient slightly past 1, where the arc cosine is NaN.
  return Acos(Clamp(Dot(from, to) / lengths, -1.0f, 1.0f)) * Rad2Deg;
}

Vector2 Vector2::MoveTowards(const Vector2& current, const Vector2& target, float maxDistanceDelta) {
  // Vector3 compares squared lengths, which lose the sign of the step, so negative steps are
  // handled below.
  if (maxDistanceDelta >= 0) return Vector3::MoveTowards(current, target, maxDistanceDelta);
  Vector2 way = target - current;
  float square = way.sqrMagnitude();
  // From (0, 0) with the target (3, 4), a step of -5 gives (-3, -4). At the target itself there is
  // no direction to move in, and the division would be by 0.
  return square == 0 ? target : current + way / Sqrt(square) * maxDistanceDelta;
}

std::string toText(const Vector2& v) { return format("({0:F1}, {1:F1})", v.x, v.y); }

std::string toText(const Vector2& v, std::string_view numberFormat) {
  return format("({0}, {1})", FormatValue(v.x).text(numberFormat), FormatValue(v.y).text(numberFormat));
}

}  // namespace TovakCoreLib
