#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/battle/path/PrecomputeMap.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {

// Jump point search on the grid of a field. The paths are often not the shortest, but always the same, since the server
// computes them as well. Thread-safe: worlds on several threads can share one.
class PathFinder : public Object {
 public:
  PathFinder(Text fieldId, Ref<const PrecomputeMap> map) : fieldId_(std::move(fieldId)), map_(std::move(map)) {}

  // Sets "path" to the cells from the start to the last one before the goal, or only to those where the path may turn.
  // The path is empty if start and goal are the same. Returns false if there is no path.
  bool GetPath(GridPos s, GridPos g, List<GridPos>& path, bool jumpPointOnly) const;
  static int nodeCount();  // cells visited by the last search of the calling thread

  const JumpDistancesAndGoalBounds& getDistances(int x, int y) const;  // throws outside the grid

  // Called when a search grows unusually large, on the thread that runs it.
  using ErrorHandler = Callback<const Text& /*error*/, const Text& /*arguments*/>;
  static void addErrorHandler(ErrorHandler handler);
  static void removeErrorHandler(const ErrorHandler& handler);

 private:
  const Text fieldId_;
  const Ref<const PrecomputeMap> map_;
};

}  // namespace KelvoBattleLib
