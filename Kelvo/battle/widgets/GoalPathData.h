#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/battle/scene/PathIndicator.h"

namespace Kelvo {

// Leads the hero to one place.
class GoalPathData : public Living, public IPathData {
 public:
  explicit GoalPathData(const Vector3& goal) : goal_(goal) {}
  std::optional<Vector3> GetNextPosition(const Vector3&) override { return goal_; }

 private:
  Vector3 goal_;
};

}  // namespace Kelvo
