/*
 * Computes where a projectile is at a given t and how long its flight takes. Arcs are quadratic
 * Bezier curves; the other types interpolate linearly, fall or stay put. Positions are asked for
 * on every call, so the path follows ends that move.
 */
#include "KelvoBattleLib/tables/fields/MovePath.h"

#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

RECORDS(MovePath)

Vector3 MovePath::getPos(const IRelativePos& startPos, const IRelativePos& targetPos, float t, float angle,
                         float groundHeight) const {
  auto s = startPos.getPosition(), e = targetPos.getPosition();
  auto arc = [&](float at, float tilt) {
    // The curve does not touch this control point: with midRatio 0.5 and midHeight 4 it rises only
    // 2 at t 0.5.
    auto m = Vector3::LerpUnclamped(s, e, midRatio);
    m += tilt == 0 ? Vector3::up * midHeight : MathHelper::CalcRotatedHeightVector(e - s, tilt, midHeight);
    float left = 1 - at;
    return s * (left * left) + m * (2 * left * at) + e * (at * at);
  };
  using enum MoveType;
  switch (moveType) {
    case Curved:
      return arc(t, 0);
    case AngleCurved:
      return arc(t, angle);
    case CurvedClamp:
      return arc(MathHelper::Clamp01(t), 0);
    case Direct:
    case DirectClamp:
      return Vector3::Lerp(s, e, t);
    case DroppedDirect: {
      auto pos = Vector3::Lerp(s, e, t);
      // Squaring this makes the fall speed up. The comparison also avoids dividing by a midRatio
      // of 0, which lands at once.
      float fallen = t < midRatio ? t / midRatio : 1;
      pos.y = t < midRatio ? MathHelper::Lerp(midHeight, groundHeight, fallen * fallen) : groundHeight;
      return pos;
    }
    case FixedAtTarget:
      return e;
    case FixedAtStart:
      break;
  }
  // Unknown move types end up here too.
  return s;
}

float MovePath::CalcDuration(const Vector3& targetPos, const Vector3& startPos, float speed) const {
  float distance = Vector3::Distance(targetPos, startPos);
  // Adding the height approximates the arc's extra length.
  if (moveType == MoveType::Curved || moveType == MoveType::AngleCurved) distance += midHeight;
  return distance / speed;
}

}  // namespace KelvoBattleLib
