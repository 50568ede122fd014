#include "KelvoBattleLib/battle/path/PathFinder.h"

#include <algorithm>
#include <mutex>

#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

constexpr int straightCost = 2378;
constexpr int diagonalCost = 3363;

struct ErrorHandlers {
  std::recursive_mutex guard;  // recursive, as a handler may add or remove handlers
  Event<const Text&, const Text&> event;
};
ErrorHandlers& errorHandlers() {
  static ErrorHandlers handlers;
  return handlers;
}

int sign(int value) { return (value > 0) - (value < 0); }

struct Node {
  uint32_t search = 0;  // number of the search that has set the other members
  int32_t parent;
  int32_t givenCost;
  int32_t finalCost;  // with the estimated rest of the path
  int16_t row, col;
  Dir::Value direction;
  bool open;
};

// Memory and state of the searches of one thread. All grids use the same nodes, which are never cleared: nodes with the
// number of an earlier search count as unvisited.
class Search {
 public:
  int count = 0;

  bool run(const PrecomputeMap& map, const Text& fieldId, GridPos s, GridPos g) {
    map_ = &map;
    fieldId_ = &fieldId;
    start_ = s;
    goal_ = g;
    size_t cells = size_t(map.width()) * map.height();
    if (nodes_.size() < cells) {
      nodes_.resize(cells);
      stack_.reserve(cells);  // each cell is added only once per search
      queue_.reserve(cells);
    }
    if (++search_ == 0) {
      std::ranges::fill(nodes_, Node());
      search_ = 1;
    }
    stack_.clear();
    queue_.clear();
    count = 0;
    countNode();  // counts the goal
    if (s == g) return true;
    countNode();
    int32_t start = indexOf(s.Y, s.X), goal = indexOf(g.Y, g.X);
    nodes_[start] = {search_, -1, 0, 0, int16_t(s.Y), int16_t(s.X), Dir::Null, true};
    static constexpr Dir::Value allWays[] = {Dir::Down, Dir::DownLeft, Dir::Left,  Dir::UpLeft,
                                             Dir::Up,   Dir::UpRight,  Dir::Right, Dir::DownRight};
    explore(start, map.at(s.Y, s.X), allWays);
    nodes_[start].open = false;

    for (size_t next = 0; !stack_.empty() || next < queue_.size();) {
      int32_t current;
      if (stack_.empty()) {
        current = queue_[next++];
      } else {
        current = stack_.back();
        stack_.pop_back();
      }
      if (current == goal) return true;
      Node& node = nodes_[current];
      auto& jumps = map.at(node.row, node.col);
      explore(current, jumps, directionsToExplore(jumps.blockedDirectionBitfield, node.direction));
      node.open = false;
    }
    return false;
  }

  // Collects the cells from the start to the last one before the goal.
  void collect(List<GridPos>& path, bool jumpPointOnly) const {
    if (start_ == goal_) return;
    GridPos at = goal_;
    for (int32_t i = nodes_[indexOf(goal_.Y, goal_.X)].parent; i >= 0; i = nodes_[i].parent) {
      GridPos from{nodes_[i].col, nodes_[i].row};
      if (!jumpPointOnly) {
        GridPos step = GridPos::GetNormalizedDir(at, from);
        for (at = {at.X + step.X, at.Y + step.Y}; at != from; at = {at.X + step.X, at.Y + step.Y}) path.add(at);
      }
      path.add(from);
      at = from;
    }
    std::reverse(path.begin(), path.end());
  }

 private:
  int32_t indexOf(int row, int col) const { return row * map_->width() + col; }

  void explore(int32_t from, const JumpDistancesAndGoalBounds& jumps, std::span<const Dir::Value> dirs) {
    const Node node = nodes_[from];
    int rows = goal_.Y - node.row, cols = goal_.X - node.col;
    Dir::Value toGoal = Dir::of(sign(rows), sign(cols));
    rows = std::abs(rows);
    cols = std::abs(cols);
    // Steps to the goal, or, for a diagonal, to the cell from which the goal is straight ahead.
    int towardsGoal = Dir::isDiagonal(toGoal) ? std::min(rows, cols) : rows + cols;
    for (auto dir : dirs) {
      int steps = jumps.GetDistance(dir);
      if (dir == toGoal && towardsGoal <= std::abs(steps)) steps = towardsGoal;
      if (steps <= 0) continue;
      push(from, node.finalCost, dir, node.row + steps * Dir::rowStep[dir], node.col + steps * Dir::colStep[dir],
           node.givenCost + steps * (Dir::isDiagonal(dir) ? diagonalCost : straightCost));
    }
  }

  void push(int32_t from, int32_t costBefore, Dir::Value dir, int row, int col, int cost) {
    int32_t index = indexOf(row, col);
    Node& node = nodes_[index];
    if (node.search != search_) {
      if (row != goal_.Y || col != goal_.X) countNode();
      node = {search_, from, cost, cost + estimate(row, col), int16_t(row), int16_t(col), dir, true};
      // Cells that don't raise the estimated cost are explored at once, the others in the order of their discovery.
      (costBefore < node.finalCost ? queue_ : stack_).push_back(index);
    } else if (node.open && cost < node.givenCost) {
      node.parent = from;
      node.direction = dir;
      node.finalCost += cost - node.givenCost;
      node.givenCost = cost;
    }
  }

  int estimate(int row, int col) const {
    int rows = std::abs(goal_.Y - row), cols = std::abs(goal_.X - col);
    return straightCost * std::max(rows, cols) + (diagonalCost - straightCost) * std::min(rows, cols);
  }

  void countNode() {
    if (count++ < usual_) return;
    auto& handlers = errorHandlers();
    std::lock_guard lock(handlers.guard);
    handlers.event.raise(Text("Reallocating PathfindinNode"),
                         Text(format("{0} {1} {2} {3}", usual_, *fieldId_, toText(start_), toText(goal_))));
    usual_ += 1000;
  }

  const PrecomputeMap* map_ = nullptr;
  const Text* fieldId_ = nullptr;
  GridPos start_, goal_;
  uint32_t search_ = 0;
  int usual_ = 6000;         // larger searches are reported; each report raises the limit
  std::vector<Node> nodes_;  // by cell index
  std::vector<int32_t> stack_, queue_;
};

thread_local Search search;

}  // namespace

bool PathFinder::GetPath(GridPos s, GridPos g, List<GridPos>& path, bool jumpPointOnly) const {
  path.clear();
  auto isInside = [&](GridPos cell) {
    return cell.X >= 0 && cell.Y >= 0 && cell.X < map_->width() && cell.Y < map_->height();
  };
  if (!isInside(s) || !isInside(g)) {
    search.count = 0;
    return false;
  }
  if (!search.run(*map_, fieldId_, s, g)) return false;
  search.collect(path, jumpPointOnly);
  return true;
}

int PathFinder::nodeCount() { return search.count; }

const JumpDistancesAndGoalBounds& PathFinder::getDistances(int x, int y) const {
  if (x < 0 || x >= map_->width()) throwOutOfRange(x, map_->width());
  if (y < 0 || y >= map_->height()) throwOutOfRange(y, map_->height());
  return map_->at(y, x);
}

void PathFinder::addErrorHandler(ErrorHandler handler) {
  std::lock_guard lock(errorHandlers().guard);
  errorHandlers().event.add(std::move(handler));
}

void PathFinder::removeErrorHandler(const ErrorHandler& handler) {
  std::lock_guard lock(errorHandlers().guard);
  errorHandlers().event.remove(handler);
}

}  // namespace KelvoBattleLib
