#pragma once
#include <atomic>

#include "KelvoBattleLib/battle/path/PriorityQueue.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {

struct FieldData;

// Field on a route through the world.
struct FieldPathFinderNode {
  int F = 0;  // G + H
  int G = 0;  // warps from the start
  int H = 0;  // estimated warps to the end
  Ptr<const FieldData> current;
  Ptr<const FieldData> parent;  // the previous field on the route; null for the start
};

// State of a field during the search, for debugging.
ENUM(PathFinderNodeType, Start = 1, End = 2, Open = 4, Close = 8, Current = 16, Path = 32);

// Finds the route between two fields that takes the fewest warps.
class FieldPathFinder {
 public:
  // Returns the fields from the start to the last one before the end, so one per warp. The list is empty if start and
  // end are the same, and absent if there is no route.
  List<FieldPathFinderNode> FindPath(const FieldData& start, const FieldData& end);
  void FindPathStop() { stop_ = true; }  // thread-safe; the running search ends without a route
  bool Stopped() const { return stopped_; }

  int HeuristicEstimate = 2;  // for the start field
  double CompletedTime = 0;   // for debugging tools; the search doesn't set it

  bool DebugProgress = false;
  bool DebugFoundPath = false;
  Event<Ptr<const FieldData> /*from*/, Ptr<const FieldData> /*data*/, PathFinderNodeType, int /*totalCost*/,
        int /*cost*/>
      PathFinderDebug;

 private:
  struct ComparePFNode {
    bool operator()(const FieldPathFinderNode& x, const FieldPathFinderNode& y) const { return x.F < y.F; }
  };
  bool search(const FieldData& start, const FieldData& end);
  void openNeighbours(const FieldPathFinderNode& node);
  bool isReached(Ptr<const FieldData> field, int warps) const;
  void removeDetours();
  void notifyProgress(Ptr<const FieldData> from, Ptr<const FieldData> data, PathFinderNodeType type, int totalCost = -1,
                      int cost = -1);

  PriorityQueueB<FieldPathFinderNode, ComparePFNode> open_;
  List<FieldPathFinderNode> close_ = empty;
  std::atomic<bool> stop_ = false;
  std::atomic<bool> stopped_ = true;
};

}  // namespace KelvoBattleLib
