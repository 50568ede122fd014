#include "Kelvo/battle/control/PickingTarget.h"

namespace Kelvo {

PickingTarget& PickingTarget::AddTo(Node& object, const Vector3& center, const Vector3& size, Live<IHandler> handler) {
  auto found = object.get<PickingTarget>();
  auto& target = found ? *found : object.add<PickingTarget>();
  target.handler = handler;
  target.center = center;
  target.size = size;
  return target;
}
List<Live<PickingTarget>> PickingTarget::RaycastAll(const Ray&) { return {}; }

}  // namespace Kelvo
