/*
 * Fills the waypoint list of a unit and moves positions along it. Paths come from the world grid,
 * a single target, a random point on a circle or another path. The list itself isn't changed by
 * moving; the caller's index and position record the progress.
 */
#include "KelvoBattleLib/battle/path/NavPath.h"

#include <algorithm>

#include "KelvoBattleLib/battle/path/WorldGrid.h"
#include "KelvoBattleLib/battle/units/Actions.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

RECORDS(NavPath)

Ref<NavPath> NavPath::buildPath(const WorldGrid& world, const Vector3& from, const Vector3& to) {
  auto path = make<NavPath>();
  path->build(world, from, to);
  return path;
}

bool NavPath::build(const WorldGrid& world, const Vector3& from, const Vector3& to) {
  // Takes the height of the start, so the path stays level whatever the height of the target.
  return world.buildPath3(from, {to.x, from.y, to.z}, paths);
}

void NavPath::setCustomPath(const Vector3& target) { paths = {target}; }

void NavPath::setAround(const Vector3& from, const Vector3& center, float range) {
  paths = {from, MathHelper::getRandomPointOnCircle(center, range)};
}

void NavPath::SetFrom(const NavPath* other) {
  // Without this check, clear() would empty the source before it is copied.
  if (other == this) return;
  clear();
  if (other)
    for (auto& point : other->paths) paths.add(point);
}

void NavPath::clear() { paths.clear(); }

Vector3 NavPath::move(float moveDist, Vector3 pos, int& pathIdx, const WorldGrid& world) const {
  constexpr float arrived = 0.01f;
  // One call can pass several waypoints. With 5 to go from 0,0,0 via 3,0,0 to 3,0,4 and nothing in
  // the way, it takes steps of 3 and 2 and ends at 3,0,2.
  while (moveDist > 0 && pathIdx >= 0) {
    float dist = 0;
    while (pathIdx < paths.size() && (dist = Vector3::Distance(paths[pathIdx], pos)) < arrived) ++pathIdx;
    if (pathIdx >= paths.size()) break;
    float step = std::min(moveDist, dist);
    // Closer waypoints were skipped above, so dist is at least 0.01 and the division is safe from
    // zero.
    pos = MoveByPadAction::move(step, pos, (paths[pathIdx] - pos) / dist, world);
    moveDist -= step;  // counts in full, even if an obstacle has shortened the step
  }
  return pos;
}

bool NavPath::doMove(float dist, Vector3& pos, const Vector3& target, float& moved) {
  Vector3 way = target - pos;
  float length = way.magnitude();
  // Also true when pos is already at the target and dist is 0, so a zero vector isn't normalized.
  bool arrives = dist >= length;
  moved = arrives ? length : dist;
  pos = arrives ? target : pos + way.GetNormalized() * dist;
  return arrives;
}

}  // namespace KelvoBattleLib
