#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/battle/scene/PathIndicator.h"

namespace Kelvo {

// Arrow's way to one place, for the hero to follow.
class GoalPathData : public Living, public IPathData {
 public:
  explicit GoalPathData(const Vector3& goal) : goal_(goal) {}
  std::optional<Vector3> GetNextPosition(const Vector3&) override { return goal_; }

 private:
  Vector3 goal_;
};

// Arrow's way along a path, from its first point on and never back.
class PathPointPathData : public Living, public IPathData {
 public:
  explicit PathPointPathData(List<Vector3> points) : pathPoints_(std::move(points)) {}
  int curIdx() const { return curIdx_; }  // of the last point that he has reached
  std::optional<Vector3> GetNextPosition(const Vector3& heroPos) override;

 private:
  int curIdx_ = 0;
  const List<Vector3> pathPoints_;  // one at least
};

}  // namespace Kelvo
