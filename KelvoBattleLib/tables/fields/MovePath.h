#pragma once
#include "KelvoBattleLib/tables/Columns.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class IRelativePos;

// The shape of a projectile's flight. The simulation and the screen both ask it where a projectile is.
struct MovePath : Record {
  // Straight, an arc, an arc tilted to a side, at either end, or falling to the ground; the clamped ones end where the
  // others fly on.
  ENUM(MoveType, Curved, Direct, AngleCurved, FixedAtStart, FixedAtTarget, DroppedDirect, CurvedClamp, DirectClamp);

  MoveType moveType{};
  float midRatio = 0;   // where on the way the arc is bent, or a falling projectile lands
  float midHeight = 0;  // by how much, or from where it falls
  FIELDS(moveType, midRatio, midHeight)
  COLUMNS(orElse(moveType, MoveType::Direct), midRatio, midHeight)
  bool isNull() const { return false; }  // a line without these cells has a straight path

  // At t = 0 it is at the start, at 1 at the target; both may move. The angle tilts an AngleCurved path, and a
  // DroppedDirect one ends on the ground of the field.
  Vector3 getPos(const IRelativePos& startPos, const IRelativePos& targetPos, float t, float angle,
                 float groundHeight) const;
  float CalcDuration(const Vector3& targetPos, const Vector3& startPos, float speed) const;
};

}  // namespace KelvoBattleLib
