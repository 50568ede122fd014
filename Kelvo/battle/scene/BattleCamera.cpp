#include "Kelvo/battle/scene/BattleCamera.h"

#include "engine/view/Camera.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ViewConfig, BattleCamera)

void BattleCamera::plain(Node& node) { node.add<Camera>(); }
Live<Camera> BattleCamera::cam() const { return node().get<Camera>(); }
void BattleCamera::cameraEnable(bool) {}
void BattleCamera::init(Ref<WorldProxy>) {}
void BattleCamera::startUpdate(bool) {}
void BattleCamera::endUpdate(bool) {}
void BattleCamera::setUpdatePosition(bool) {}
Live<Combatant> BattleCamera::mainTarget() const { return {}; }
void BattleCamera::setMainTarget(Live<Combatant>) {}
void BattleCamera::setCloseUpTarget(Live<Combatant>) {}
void BattleCamera::setVictoryTarget(Live<Node>) {}
Vector3 BattleCamera::targetPos() const { return {}; }
void BattleCamera::setTargetPos(const Vector3&) {}
float BattleCamera::distanceFromTarget() const { return 0; }
float BattleCamera::tanTheta() const { return 0; }
ViewConfig BattleCamera::GetDafaultViewConfig() const { return {}; }
void BattleCamera::SetSideMode(bool) {}
void BattleCamera::shake(const List<CameraShakeData>&) {}
void BattleCamera::shake(Monster&, const CameraShake&) {}
void BattleCamera::shake(Monster&, Monster*, const CameraShake&) {}
void BattleCamera::shake(Monster&, const List<Ref<Monster>>&, const CameraShake&) {}
void BattleCamera::setEnabledRenderTarget(bool) {}
std::optional<Ray> BattleCamera::ScreenPointRenderTargetToRay(const Vector2&) const { return {}; }

}  // namespace Kelvo
