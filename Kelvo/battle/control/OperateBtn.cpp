#include "Kelvo/battle/control/OperateBtn.h"

namespace Kelvo {

Live<OperateBtn> OperateBtn::create(Node&) { return {}; }
bool OperateBtn::PerformOperations(Monster&, const std::function<bool(NpcType)>&,
                                   const std::function<bool(ClientProxy&)>&) {
  return false;
}
void OperateBtn::Set(const TexturePath&, Callback<>, Live<ClientProxy>, NpcType) {}
void OperateBtn::setColor(const Colour&) {}
Vector3 OperateBtn::getPos() const { return {}; }
void OperateBtn::OnClickOperate() {}

}  // namespace Kelvo
