#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class WorldGrid;
}

namespace Kelvo {

class Combatant;

// Knows where the hero should go next. A component, or derived from Living.
class IPathData {
 public:
  virtual ~IPathData() = default;
  virtual std::optional<Vector3> GetNextPosition(const Vector3& heroPos) = 0;
};

// Arrows on the ground, from the hero to his next goal.
class PathIndicator : public Component {
 public:
  static constexpr int ARROW_EFFECT_COUNT = 20;

  static Live<PathIndicator> create(Combatant& combatant);  // none without the arrow's template
  static void SkipRefreshUpdateTime() { ++refreshes_; }     // all look for their way anew in the next frame
  void SetPathData(Live<IPathData> pathData) { pathData_ = pathData; }
  void destroy();

  // Shows the way through that world; none for a hero who has no time for it.
  void lead(const WorldGrid* world);
  // Where the arrows stand, each looking at the next place. The last place has none.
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

  static inline int refreshes_ = 0;
  int refreshed_ = 0;
  Live<Combatant> combatant_;
  Live<IPathData> pathData_;
  Live<Node> effectRoot_;
  List<Live<Node>> arrowEffects_ = empty;
  bool effectOn_ = false;
  float effectOnTimer_ = 0;
  float remainingUpdateTime_ = 0;
  std::optional<Vector3> prevGoalPos_, prevStartPos_;  // of the path at hand
  List<Vector3> pathPoints_ = empty, arrowPoints_ = empty;
  Vector3 pivotPosition_;  // where the arrows begin
};

}  // namespace Kelvo
