#include "Kelvo/battle/proxies/Combatant.h"

namespace Kelvo {

Live<Combatant> Combatant::create(Ref<Monster>, Ref<WorldProxy>, bool, Node&) { return {}; }
void Combatant::init(Ref<Monster>, bool) {}
void Combatant::createModel(bool) {}
Live<CombatantHud> Combatant::hud() const { return {}; }
Live<ChatBalloon> Combatant::baloon() { return {}; }
Live<Vehicle> Combatant::vehicle() const { return {}; }
float Combatant::modelScale() const { return 0; }
Vector3 Combatant::centerPos() const { return {}; }
Vector3 Combatant::getAddPos() const { return {}; }
Quaternion Combatant::getRotation() const { return {}; }
Vector3 Combatant::getDirection() const { return {}; }
Monster::HpAndShields Combatant::getHPRatio() const { return {}; }
bool Combatant::getHPChanged() const { return false; }
bool Combatant::moving() const { return false; }
bool Combatant::IsPlayingAnim(AnimState) const { return false; }
bool Combatant::IsPlayerActive() const { return false; }
bool Combatant::isDead() const { return false; }
bool Combatant::isDeadDone() const { return false; }
bool Combatant::isDisappeared() const { return false; }
void Combatant::setPos(const Vector3&, bool) {}
void Combatant::setRot(float) {}
void Combatant::lookPos(const Vector3&) {}
void Combatant::stop(const Vector3&) {}
void Combatant::warp(const Vector3&, float) {}
void Combatant::push(const Vector3&, float, float, const Vector3&) {}
void Combatant::pull(const Vector3&, float, float) {}
void Combatant::dash(const Vector3&, float, float, const Vector3&, float) {}
void Combatant::SetPathData(Live<IPathData>) {}
void Combatant::spawn(float, bool, const EffectId&, bool) {}
void Combatant::show() {}
void Combatant::hide() {}
void Combatant::appear() {}
bool Combatant::disappear(float) { return false; }
void Combatant::dead(Monster*, bool, bool) {}
void Combatant::stopDying() {}
void Combatant::revive(bool) {}
void Combatant::rideOn(const Text&) {}
void Combatant::HoldFlag(Live<FlagProxy>) {}
void Combatant::hit(Live<ClientProxy>, const DamageInfo&) {}
void Combatant::executeSkill(bool, int, const Text&, const SkillTarget&, float) {}
void Combatant::cancelSkill(Skill&, bool) {}
Live<SkillTargetingEffect> Combatant::GetTargetingEffect(int) { return {}; }
void Combatant::shake(float, float) {}
int Combatant::SpawnEffect(const EffectId&, bool) { return 0; }
int Combatant::SpawnEffect(const EffectId&, Live<IEffectTarget>) { return 0; }
List<int> Combatant::SpawnAllEffects(const EffectPath&) { return {}; }
void Combatant::destroyEffect(int, bool) {}
void Combatant::removeAllEffects() {}
void Combatant::onDotChanged() {}
void Combatant::addState(MonsterState&, bool) {}
void Combatant::removeState(const List<Ref<MonsterState>>&) {}
void Combatant::setAlpha(float) {}
float Combatant::getAlpha() const { return 0; }
void Combatant::InvalidateAlpha() {}
void Combatant::InvalidateTimeScale() {}
void Combatant::SetChat(const Text&) {}
void Combatant::showEmotion(Ptr<const EmotionData>) {}
void Combatant::selectCombatant(bool) {}
Live<TargetCircleEffect> Combatant::addTargetCircle(const Text&) { return {}; }
bool Combatant::hasTargetCircle() const { return false; }
void Combatant::ClearTargetCircle() {}
void Combatant::attach(Live<IAttached>) {}
uint64_t Combatant::getUid() const { return {}; }
Vector3 Combatant::getPos() const { return {}; }
Text Combatant::getName() const { return {}; }
void Combatant::destroy() {}
bool Combatant::isUser() const { return false; }
void Combatant::onMonsterSkillActivated(Monster&, Skill&, const SkillTarget&) {}
void Combatant::onTakeDamage(Monster*, const DamageInfo&) {}
void Combatant::onHeal(float) {}
void Combatant::onMonsterReviveStart() {}
void Combatant::onMonsterReviveEnd() {}
Vector3 Combatant::getHitEffectPos() const { return {}; }
EffectPlace Combatant::getSpawnArgs(const Text&) const { return {}; }
bool Combatant::cameraShakeOn() const { return false; }
bool Combatant::myChr() const { return false; }
bool Combatant::isHidden() const { return false; }
std::optional<Vector3> Combatant::getEffectTargetPos(const Text&) const { return {}; }
void Combatant::onClick() {}
bool Combatant::isValid() const { return false; }
void Combatant::onPicked(bool) {}
Live<Node> Combatant::rightHandBone() const { return {}; }

}  // namespace Kelvo
