#include "Kelvo/world/models/Character.h"

namespace Kelvo {

Ref<Character> Character::create(const MonsterInfo&, const Making&) { return {}; }
Ref<Character> Character::create(uint64_t, const RaceType&, const List<Ref<ItemSchema>>&, const Making&) { return {}; }
void Character::Refresh(const MonsterInfo&, const List<Ref<ItemSchema>>&) {}
void Character::destroy() {}
bool Character::StartSequence(const Text&, const Start&) { return false; }
void Character::StartIdleSequence(bool) {}
void Character::StopSequence(const Text&, bool, bool) {}
int Character::CurSeqPriority() const { return -1; }
bool Character::showsWeapon() const { return true; }
void Character::makeAniRandomize() {}
void Character::ResetPeacefulSeqTime() {}
void Character::playRendererEffect(const Text&, const Text&) {}
void Character::stopRendererEffect(const Text&, const Text&) {}
bool Character::HasSequence(const Text&) const { return false; }
Text Character::CurSequence() const { return {}; }
void Character::setIdleSeq(const Text&) {}
void Character::setMoving(bool) {}
void Character::SetMoveSeq(const Text&, int) {}
void Character::Die(bool) {}
void Character::update() {}
void Character::setAniSpeed(float, float, bool) {}
float Character::getAniLength(const Text&) const { return 0; }
Ref<AnimationState> Character::playingAni() const { return {}; }
Ref<Equipment> Character::AddEquipment(const EquipInfo&) { return {}; }
void Character::RemoveEquipment(PartType) {}
void Character::showEquipment(PartType, bool) {}
void Character::setPosition(const Vector3&) {}
void Character::setRotation(const Quaternion&) {}
Quaternion Character::getRotation() const { return {}; }
void Character::look(const Vector3&) {}
void Character::setLayer(int) {}
void Character::setActive(bool) {}
void Character::showModel(bool) {}
void Character::showShadow(bool) {}
void Character::setLightProbe(bool) {}
bool Character::raytest(const Ray&) const { return false; }
Vector3 Character::centerPos() const { return {}; }
Live<Node> Character::CenterBone() { return {}; }
Live<Node> Character::findBone(const Text&) { return {}; }
Bounds Character::bounds() const { return {}; }
float Character::headTopOffset() const { return 0; }
Vector3 Character::hitEffectOffset() const { return {}; }
EffectPlace Character::getSpawnArgs(const Text&) const { return {}; }
Vector3 Character::soundPos() const { return {}; }
bool Character::cameraShakeOn() const { return false; }
uint64_t Character::starterId() const { return {}; }
bool Character::myChr() const { return false; }
std::optional<Vector3> Character::getEffectTargetPos(const Text&) const { return {}; }

}  // namespace Kelvo
