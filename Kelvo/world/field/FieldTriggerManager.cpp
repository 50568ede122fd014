#include "Kelvo/world/field/FieldTriggerManager.h"

namespace Kelvo {

void FieldTriggerManager::Init(WorldProxy&, const List<Live<FieldSettingTrigger>>&) {}
std::optional<Vector3> FieldTriggerManager::GetNextPosition(const Vector3&) { return {}; }

}  // namespace Kelvo
