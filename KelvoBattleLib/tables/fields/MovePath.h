#pragma once
#include "KelvoBattleLib/tables/Columns.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class IRelativePos;

// The path of a projectile. Both the simulation and the client use it to compute the projectile's position.
struct MovePath : Record {
  // AngleCurved is an arc that is tilted sideways, DroppedDirect falls to the ground. CurvedClamp stops at the target,
  // whereas Curved continues beyond it.
  ENUM(MoveType, Curved, Direct, AngleCurved, FixedAtStart, FixedAtTarget, DroppedDirect, CurvedClamp, DirectClamp);

  MoveType moveType{};
  // Position of the arc's control point, or of a DroppedDirect path's landing, from 0 (start) to 1 (target).
  float midRatio = 0;
  float midHeight = 0;  // height of the arc's control point, or from which a DroppedDirect path falls
  FIELDS(moveType, midRatio, midHeight)
  COLUMNS(orElse(moveType, MoveType::Direct), midRatio, midHeight)
  bool isNull() const { return false; }  // a path without cells is a straight one

  // Returns the position at t, from 0 (start) to 1 (target). Start and target may both move. `angle` tilts an
  // AngleCurved path, and a DroppedDirect path ends at `groundHeight`.
  Vector3 getPos(const IRelativePos& startPos, const IRelativePos& targetPos, float t, float angle,
                 float groundHeight) const;
  float CalcDuration(const Vector3& targetPos, const Vector3& startPos, float speed) const;
};

}  // namespace KelvoBattleLib
