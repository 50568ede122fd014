#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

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
  static Live<PathIndicator> create(Combatant& combatant);  // none without the arrow's template
  static void SkipRefreshUpdateTime();                      // all look for their way anew in the next frame
  void SetPathData(Live<IPathData> pathData);
  void destroy();
};

}  // namespace Kelvo
