#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

float Monster::getCurHpRatio() const { throw Error("not built"); }
float Monster::getCurMpRatio() const { throw Error("not built"); }
Monster::HpAndShields Monster::getCurHpRatios() const { throw Error("not built"); }
Monster::HpAndShields Monster::getCurHpValue() const { throw Error("not built"); }
float Monster::increaseHp(float) { throw Error("not built"); }
float Monster::increaseMp(float) { throw Error("not built"); }
bool Monster::decreaseMp(float) { throw Error("not built"); }
void Monster::Heal(float) { throw Error("not built"); }
void Monster::convertHpToMp(float, float) { throw Error("not built"); }
MonsterState* Monster::hasShield() const { throw Error("not built"); }
MonsterState* Monster::hasShield(ShieldType) const { throw Error("not built"); }
bool Monster::decreaseShieldHp(DamageInfo&, bool) { throw Error("not built"); }
void Monster::calcTakingDamage(Monster*, int, DamageInfo&) const { throw Error("not built"); }
void Monster::takeDamage(Monster*, DamageInfo&, Taking) { throw Error("not built"); }
void Monster::missDamage(Monster*, const DamageInfo&) { throw Error("not built"); }
void Monster::addDot(Monster*, Ref<Dot>) { throw Error("not built"); }
void Monster::removeAllDotDmg() { throw Error("not built"); }
void Monster::dead(const DamageInfo&, Monster*) { throw Error("not built"); }
void Monster::setServerDead() {
  serverDeadElapsed_ = 0;
  isServerDead_ = true;
}
void Monster::reviveStart(float, float, const Vector3&, float) { throw Error("not built"); }
void Monster::reviveEndOnClient() { throw Error("not built"); }
void Monster::doRevive(float, float) { throw Error("not built"); }
void Monster::decreaseHp(Monster*, DamageInfo&, Losing) { throw Error("not built"); }
void Monster::onDead(Monster*) { throw Error("not built"); }

}  // namespace KelvoBattleLib
