/*
 * Finds the objects that a ray hits. Targets enter a shared list while they are enabled, and
 * RaycastAll() tests the box of each listed target whose owner is valid.
 */
#include "Kelvo/battle/control/PickingTarget.h"

#include "engine/view/Bounds.h"

namespace Kelvo {

PickingTarget& PickingTarget::AddTo(Node& object, const Vector3& center, const Vector3& size, Live<IHandler> handler) {
  // An object keeps a single target; a further call replaces its owner and box.
  auto found = object.get<PickingTarget>();
  auto& target = found ? *found : object.add<PickingTarget>();
  target.handler = handler;
  target.center = center;
  target.size = size;
  return target;
}

std::optional<float> PickingTarget::Raycast(const Ray& ray) const {
  float distance = 0;
  if (!isValid() || !Bounds{node().worldPos() + center, size}.hit(ray, distance)) return {};
  return distance;
}

List<Live<PickingTarget>> PickingTarget::RaycastAll(const Ray& ray) {
  List<Live<PickingTarget>> found = empty;
  float nearest = std::numeric_limits<float>::max();
  // Iterates over a copy, since an owner's isValid() is foreign code that might enable or disable
  // targets.
  for (auto& target : List(_pickingTargets)) {
    auto distance = target ? target->Raycast(ray) : std::nullopt;
    if (!distance) continue;
    if (*distance < nearest) {
      nearest = *distance;
      // Only a new nearest target goes to the front; this is cheaper than sorting.
      found.insert(0, target);
    } else {
      found.add(target);
    }
  }
  return found;
}

void PickingTarget::onEnable() { _pickingTargets.add(this); }
void PickingTarget::onDisable() { _pickingTargets.remove(this); }

}  // namespace Kelvo
