/*
 * Picks the next path point for the hero, with an index that only moves forward.
 */
#include "Kelvo/battle/widgets/PathData.h"

#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

// Skips points that the hero has already passed.
std::optional<Vector3> PathPointPathData::GetNextPosition(const Vector3& heroPos) {
  constexpr float reach = 3;
  for (; curIdx_ + 1 < pathPoints_.size(); ++curIdx_) {
    auto &from = pathPoints_[curIdx_], &next = pathPoints_[curIdx_ + 1];
    // Negative until the hero passes the plane through next: from x = 0 to 10, a hero at 4 gives
    // 10 * -6 = -60.
    bool isAhead = Vector3::Dot(next - from, heroPos - next) < 0;
    if (isAhead && MathHelper::CalcDist2D(heroPos, next) > reach) return next;
  }
  // The last point remains the goal even once it is reached.
  return pathPoints_.last();
}

}  // namespace Kelvo
