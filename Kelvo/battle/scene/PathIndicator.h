#pragma once
#include <optional>

#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class WorldGrid;
}

namespace Kelvo {

class Combatant;

// Provides the next destination of the hero. Implementations are components, or derive from Living.
class IPathData {
 public:
  virtual ~IPathData() = default;
  virtual std::optional<Vector3> GetNextPosition(const Vector3& heroPos) = 0;
};

// Arrows on the ground that lead the hero to the next destination.
class PathIndicator : public Component {
 public:
  static constexpr int ARROW_EFFECT_COUNT = 20;

  static Live<PathIndicator> create(Combatant& combatant);  // null if the arrow template is missing
  static void SkipRefreshUpdateTime() { ++refreshes_; }  // makes all indicators update their arrows in the next frame
  void SetPathData(Live<IPathData> pathData) { pathData_ = pathData; }
  void destroy();

  // Updates the arrows along a path through the world. Null hides them.
  void updatePath(const WorldGrid* world);
  // Returns evenly spaced points along the path. Each arrow points to one of them and is placed at the previous one,
  // the first at the pivot.
  static List<Vector3> CalcArrowPoints(const Vector3& pivot, const List<Vector3>& path);

  bool enableDrawDebugPathLine = false;
  void DrawDebugPathLines();

  void onBegin() override;
  void onFrame() override;

 private:
  void InitArrowEffects(const Node& original);
  bool UpdatePathPoints(const WorldGrid& world);
  void DrawPathPoints();
  void UpdateArrowPaths();
  void ActiveArrowEffects(bool on);
  void Clear();

  static inline int& refreshes_ = resetAtStart(0);
  int refreshed_ = 0;
  Live<Combatant> combatant_;
  Live<IPathData> pathData_;
  Live<Node> effectRoot_;
  List<Live<Node>> arrowEffects_ = empty;
  bool effectOn_ = false;
  float effectOnTimer_ = 0;
  float remainingUpdateTime_ = 0;
  std::optional<Vector3> prevGoalPos_, prevStartPos_;  // goal and start of the current path
  List<Vector3> pathPoints_ = empty, arrowPoints_ = empty;
  Vector3 pivotPosition_;  // position of the first arrow
};

}  // namespace Kelvo
