#include "Kelvo/battle/proxies/PetProxy.h"

namespace Kelvo {

Live<PetProxy> PetProxy::create(Ref<Monster>, Ref<WorldProxy>, Node&, bool) { return {}; }
void PetProxy::init(Ref<Monster>) {}
Live<Combatant> PetProxy::owner() { return {}; }
Live<PetHud> PetProxy::Hud() const { return {}; }
void PetProxy::setPos(const Vector3&) {}
void PetProxy::setRot(float) {}
void PetProxy::onNameChanged(const Text&) {}
void PetProxy::invalidateHud() {}
void PetProxy::SetHudVisible(bool) {}
Vector3 PetProxy::getHudAddPos() const { return {}; }
uint64_t PetProxy::getUid() const { return {}; }
Vector3 PetProxy::getPos() const { return {}; }
Text PetProxy::getName() const { return {}; }
void PetProxy::destroy() {}
void PetProxy::onMonsterSkillActivated(Monster&, Skill&, const SkillTarget&) {}
void PetProxy::onTakeDamage(Monster*, const DamageInfo&) {}
Live<Node> PetProxy::rightHandBone() const { return {}; }
Live<IEffectTarget> PetProxy::effectTarget() { return {}; }
Quaternion PetProxy::rotation() const { return {}; }
Vector3 PetProxy::direction() const { return {}; }

}  // namespace Kelvo
