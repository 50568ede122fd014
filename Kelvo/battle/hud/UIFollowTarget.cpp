#include "Kelvo/battle/hud/UIFollowTarget.h"

namespace Kelvo {

void UIFollowTargetHandlerBase::OnVisibleUpdated() {}
bool UIFollowTargetHandlerBase::update(BattleCamera&, Camera&) { return false; }
void UIFollowTargetHandlerBase::setShouldShow(bool) {}
void UIFollowTargetHandlerBase::clear() {}
void UIFollowTarget::StartFollow(Node&, std::function<Vector3()>, UIFollowTargetHandlerBase&) {}
void UIFollowTarget::StartFollow(Node&, const Vector3&, UIFollowTargetHandlerBase&) {}
void UIFollowTarget::StartFollow(const Vector3&, UIFollowTargetHandlerBase&) {}
void UIFollowTarget::StopFollow(UIFollowTargetHandlerBase&) {}
Live<Camera> UIFollowTarget::FindCameraForLayer(int) { return {}; }
Routine UIFollowTarget::Init() { co_return; }

}  // namespace Kelvo
