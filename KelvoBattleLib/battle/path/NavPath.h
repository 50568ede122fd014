#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class WorldGrid;

// The points that a mover walks through; the last one is its target. Who walks it keeps the index of the next point.
struct NavPath : Record {
  List<Vector3> paths = empty;
  FIELDS(paths)
  static constexpr bool markedPresent = true;

  static Ref<NavPath> buildPath(const WorldGrid& world, const Vector3& from, const Vector3& to);
  bool build(const WorldGrid& world, const Vector3& from, const Vector3& to);
  void setCustomPath(const Vector3& target);
  void setAround(const Vector3& from, const Vector3& center, float range);  // to a random point of that circle
  void SetFrom(const NavPath* other);
  void clear();

  bool isNull() const { return paths.isEmpty(); }
  bool isArrived(int pathIdx) const { return isNull() || pathIdx >= paths.size(); }
  Vector3 target() const { return paths.last(); }
  // Walks so far along the path and gives the new position.
  Vector3 move(float moveDist, Vector3 pos, int& pathIdx, const WorldGrid& world) const;
  // One step straight to a target, through everything; true when it gets there.
  static bool doMove(float dist, Vector3& pos, const Vector3& target, float& moved);
};

}  // namespace KelvoBattleLib
