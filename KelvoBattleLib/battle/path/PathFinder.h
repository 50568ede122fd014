#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/battle/path/PrecomputeMap.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {

// Finds ways over a field, from jump point to jump point. They are often not the shortest, but always the same: the
// server walks them too. Worlds on any threads can share one.
class PathFinder : public Object {
 public:
  PathFinder(Text fieldId, Ref<const PrecomputeMap> map) : fieldId_(std::move(fieldId)), map_(std::move(map)) {}

  // The cells from the start to the one before the goal, or only those where the way may turn; none when start and goal
  // are the same.
  bool GetPath(GridPos s, GridPos g, List<GridPos>& path, bool jumpPointOnly) const;
  static int nodeCount();  // cells that the last search of this thread took into account

  const JumpDistancesAndGoalBounds& getDistances(int x, int y) const;  // throws outside

  // Told of searches that grow out of proportion, on whatever thread that is.
  using ErrorHandler = Callback<const Text& /*error*/, const Text& /*arguments*/>;
  static void addErrorHandler(ErrorHandler handler);
  static void removeErrorHandler(const ErrorHandler& handler);

 private:
  const Text fieldId_;
  const Ref<const PrecomputeMap> map_;
};

}  // namespace KelvoBattleLib
