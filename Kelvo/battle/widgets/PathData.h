#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/battle/scene/PathIndicator.h"

namespace Kelvo {

// Leads the hero to a single position.
class GoalPathData : public Living, public IPathData {
 public:
  explicit GoalPathData(const Vector3& goal) : goal_(goal) {}
  std::optional<Vector3> GetNextPosition(const Vector3&) override { return goal_; }

 private:
  Vector3 goal_;
};

// Leads the hero along the points of a path, without going back.
class PathPointPathData : public Living, public IPathData {
 public:
  explicit PathPointPathData(List<Vector3> points) : pathPoints_(std::move(points)) {}
  int curIdx() const { return curIdx_; }  // index of the last point that the hero has reached
  std::optional<Vector3> GetNextPosition(const Vector3& heroPos) override;

 private:
  int curIdx_ = 0;
  const List<Vector3> pathPoints_;  // at least one
};

}  // namespace Kelvo
