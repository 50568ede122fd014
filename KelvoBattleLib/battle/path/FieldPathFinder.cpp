/*
 * Searches the graph of fields, whose edges are the warp points leading in. The queue open_ holds
 * fields still to visit and close_ those already visited; removeDetours() then cuts close_ down to
 * the route. Both lists and the stop flag are members, so one finder can run only one search at a
 * time.
 */
#include "KelvoBattleLib/battle/path/FieldPathFinder.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace KelvoBattleLib {

constexpr int searchLimit = 2000;  // max fields to visit

List<FieldPathFinderNode> FieldPathFinder::FindPath(const FieldData& start, const FieldData& end) {
  // A stop requested before this line is lost.
  stop_ = false;
  stopped_ = false;
  bool found = search(start, end);
  if (found) removeDetours();
  // Set last, so that Stopped() stays false while close_ is still being cut down.
  stopped_ = true;
  return found ? close_ : nullptr;
}

bool FieldPathFinder::search(const FieldData& start, const FieldData& end) {
  open_.Clear();
  close_.clear();
  notifyProgress(nullptr, &start, PathFinderNodeType::Start);
  notifyProgress(nullptr, &end, PathFinderNodeType::End);
  open_.Push({HeuristicEstimate, 0, HeuristicEstimate, &start, nullptr});
  while (open_.Count() > 0 && !stop_) {
    auto node = open_.Pop();
    notifyProgress(nullptr, node.current, PathFinderNodeType::Current);
    // Compares addresses, so start and end must be the very objects that Data::row() returns.
    if (node.current == &end) {
      close_.add(node);
      return true;
    }
    // Without a route, the search would otherwise go through every field within reach. Hitting the
    // limit counts as no route.
    if (close_.size() > searchLimit) return false;
    openNeighbours(node);
    close_.add(node);
    notifyProgress(nullptr, node.current, PathFinderNodeType::Close, node.F, node.G);
  }
  return false;
}

void FieldPathFinder::openNeighbours(const FieldPathFinderNode& node) {
  int warps = node.G + 1;
  for (auto& point : node.current->npcs) {
    if (point->npcType != NpcType::WarpPointIn) continue;
    auto field = Data::row<FieldTable>(point->arg);
    // Skips unknown fields, warps back to the same field and fields already reached with as few
    // warps. The estimate is 1 for each neighbour, so F is always G + 1 and the order depends on
    // the warps alone.
    if (!field || field == node.current || isReached(field, warps)) continue;
    open_.Push({warps + 1, warps, 1, field, node.current});
    notifyProgress(node.current, field, PathFinderNodeType::Open, warps + 1, warps);
  }
}

// Only compares with the first node of the field in each list.
bool FieldPathFinder::isReached(Ptr<const FieldData> field, int warps) const {
  auto isHere = [&](const FieldPathFinderNode& node) { return node.current == field; };
  auto open = std::ranges::find_if(open_, isHere);
  auto closed = std::ranges::find_if(close_, isHere);
  return (open != open_.end() && open->G <= warps) || (closed != close_.end() && closed->G <= warps);
}

// Removes the visited fields that aren't on the route.
void FieldPathFinder::removeDetours() {
  auto next = close_.last();
  for (int i = close_.size() - 1; i >= 0; --i) {
    auto node = close_[i];
    if (node.current != next.parent) {
      close_.removeAt(i);
      continue;
    }
    if (DebugFoundPath) PathFinderDebug.raise(next.current, node.current, PathFinderNodeType::Path, node.F, node.G);
    next = node;
  }
}

void FieldPathFinder::notifyProgress(Ptr<const FieldData> from, Ptr<const FieldData> data, PathFinderNodeType type,
                                     int totalCost, int cost) {
  if (DebugProgress) PathFinderDebug.raise(from, data, type, totalCost, cost);
}

}  // namespace KelvoBattleLib
