#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class WorldGrid;

// Waypoints of a moving unit; the last one is its destination. The caller keeps the index of the next waypoint.
struct NavPath : Record {
  List<Vector3> paths = empty;
  FIELDS(paths)
  static constexpr bool markedPresent = true;

  static Ref<NavPath> buildPath(const WorldGrid& world, const Vector3& from, const Vector3& to);
  bool build(const WorldGrid& world, const Vector3& from, const Vector3& to);
  void setCustomPath(const Vector3& target);
  void setAround(const Vector3& from, const Vector3& center, float range);  // ends at a random point of the circle
  void SetFrom(const NavPath* other);
  void clear();

  bool isNull() const { return paths.isEmpty(); }
  bool isArrived(int pathIdx) const { return isNull() || pathIdx >= paths.size(); }
  Vector3 target() const { return paths.last(); }
  // Moves by moveDist along the path and returns the new position. Slides along obstacles.
  Vector3 move(float moveDist, Vector3 pos, int& pathIdx, const WorldGrid& world) const;
  // Moves straight towards the target, through all obstacles. Returns true when it arrives.
  static bool doMove(float dist, Vector3& pos, const Vector3& target, float& moved);
};

}  // namespace KelvoBattleLib
