#pragma once
#include <atomic>

#include "KelvoBattleLib/battle/path/PriorityQueue.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {

struct FieldData;

// A field on the way through the world.
struct FieldPathFinderNode {
  int F = 0;  // G + H
  int G = 0;  // warps from the start
  int H = 0;  // the estimate of those to the end
  Ptr<const FieldData> current;
  Ptr<const FieldData> parent;  // from where it was reached; none for the start
};

// Stage of the search at a field, for debug observers.
ENUM(PathFinderNodeType, Start = 1, End = 2, Open = 4, Close = 8, Current = 16, Path = 32);

// Finds the fields that one passes from warp point to warp point, with the fewest warps.
class FieldPathFinder {
 public:
  // From the start to the field from which the end is reached: as many as there are warps. Empty when start and end are
  // the same, absent when there is no way.
  List<FieldPathFinderNode> FindPath(const FieldData& start, const FieldData& end);
  void FindPathStop() { stop_ = true; }  // from any thread; the search finds no way then
  bool Stopped() const { return stopped_; }

  int HeuristicEstimate = 2;  // of the start
  double CompletedTime = 0;   // for observers; the search doesn't set it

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
  void keepRoute();
  void tellProgress(Ptr<const FieldData> from, Ptr<const FieldData> data, PathFinderNodeType type, int totalCost = -1,
                    int cost = -1);

  PriorityQueueB<FieldPathFinderNode, ComparePFNode> open_;
  List<FieldPathFinderNode> close_ = empty;
  std::atomic<bool> stop_ = false;
  std::atomic<bool> stopped_ = true;
};

}  // namespace KelvoBattleLib
