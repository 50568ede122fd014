#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class BattleWorld;
class Monster;

// The points that a mover walks through; the last one is its target. Who walks it keeps the index of the next point.
struct NavPath : Record {
  List<Vector3> paths = empty;
  FIELDS(paths)

  static Ref<NavPath> buildPath(const BattleWorld& world, const Vector3& from, const Vector3& to);
  bool build(const BattleWorld& world, const Vector3& from, const Vector3& to);
  void setCustomPath(const Vector3& target);
  void setAround(const Vector3& from, const Monster& monster, float range);
  void SetFrom(const NavPath* other);
  void clear();

  bool isNull() const { return paths.isEmpty(); }
  bool isArrived(int pathIdx) const { return pathIdx >= paths.size(); }
  Vector3 target() const { return paths.last(); }
  // Walks so far along the path and gives the new position.
  Vector3 move(float moveDist, Vector3 pos, int& pathIdx, const BattleWorld& world) const;
};

}  // namespace KelvoBattleLib
