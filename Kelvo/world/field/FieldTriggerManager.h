#pragma once
#include "Kelvo/battle/scene/PathIndicator.h"
#include "Kelvo/world/field/FieldSettings.h"

namespace Kelvo {

class WorldProxy;

// The triggers of a field, and the next one to go to.
class FieldTriggerManager : public Component, public IPathData {
 public:
  void Init(WorldProxy& worldProxy, const List<Live<FieldSettingTrigger>>& triggerSettings);
  std::optional<Vector3> GetNextPosition(const Vector3& heroPos) override;
};

}  // namespace Kelvo
