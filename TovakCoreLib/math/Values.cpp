/*
 * Converts the small value types to vectors, rotations and text, and reads a Tuple2 back from
 * text. An absent Vec3 becomes a zero vector or the identity, so callers need no test of their
 * own.
 */
#include "TovakCoreLib/math/Values.h"

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace TovakCoreLib {

RECORDS(PosRot)

Quaternion Vec3::ToQuat() const { return Quaternion::Euler(x, y, z); }
Vector3 Vec3::ToVector3(const std::optional<Vec3>& pos) { return pos ? pos->ToVector3() : Vector3::zero; }
Quaternion Vec3::ToQuat(const std::optional<Vec3>& pos) { return pos ? pos->ToQuat() : Quaternion::identity; }

Vector3 PosRot::forward() const { return MathHelper::RotateVector(Vector3::forward, rot); }

Tuple2::Tuple2(std::string_view val) {
  auto comma = val.find(',');
  // Only the comma is checked here; an empty or malformed number is left to parse.
  if (comma == val.npos) throw FormatError(format("\"{0}\" isn't a pair of numbers", val));
  auto second = val.substr(comma + 1);
  x = parse<int32_t>(val.substr(0, comma));
  // Cuts at a second comma, so "3,4,5" gives 3 and 4. Without one, find returns npos and substr
  // takes the whole rest.
  y = parse<int32_t>(second.substr(0, second.find(',')));
}

std::string toText(const Vec3& v) { return format("({0},{1},{2})", v.x, v.y, v.z); }
std::string toText(const GridPos& pos) { return format("{0},{1}", pos.X, pos.Y); }
std::string toText(const Tuple2& tuple) { return format("{0},{1}", tuple.x, tuple.y); }

}  // namespace TovakCoreLib
