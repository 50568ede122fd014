#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"

namespace KelvoBattleLib {

MonsterAbilityContext::MonsterAbilityContext(Ref<MonsterInfo> info) : info_(std::move(info)) {
  throw Error("not built");
}

float MonsterAbilityContext::getAbility(MonsterAbilityType) const { throw Error("not built"); }
MonsterAbilityContext::PointAndRate MonsterAbilityContext::getPointAndRate(MonsterAbilityType) const {
  throw Error("not built");
}
float MonsterAbilityContext::getAbilityDisp(MonsterAbilityType) const { throw Error("not built"); }
float MonsterAbilityContext::getInitialAbility(MonsterAbilityType) const { throw Error("not built"); }
float MonsterAbilityContext::getMaxHp() const { throw Error("not built"); }
int MonsterAbilityContext::getMaxMp() const { throw Error("not built"); }
float MonsterAbilityContext::getAttackPower(AttributeType) const { throw Error("not built"); }
float MonsterAbilityContext::getInitialAttackPower(AttributeType) const { throw Error("not built"); }
float MonsterAbilityContext::getAdaptedAttackPower() const { throw Error("not built"); }
float MonsterAbilityContext::getTenacitySum() const { throw Error("not built"); }
int MonsterAbilityContext::getBattlePower() const { throw Error("not built"); }
Ptr<const ChrData> MonsterAbilityContext::data() const { throw Error("not built"); }
void MonsterAbilityContext::applyAndCalcAll() { throw Error("not built"); }
void MonsterAbilityContext::recalcAbilities() { throw Error("not built"); }
bool MonsterAbilityContext::addStaticBuffDebuff(MonsterAbilityType, float, Amount::Type) { throw Error("not built"); }
void MonsterAbilityContext::addMutableBuffDebuff(const BuffUnits&) { throw Error("not built"); }
void MonsterAbilityContext::addMutableBuffDebuff(const List<Ref<MonsterState>>&) { throw Error("not built"); }
void MonsterAbilityContext::removeMutableBuffDebuff(std::string_view, int, const BuffUnits&) {
  throw Error("not built");
}
void MonsterAbilityContext::removeMutableBuffDebuffs(std::string_view, int, const List<Ref<MonsterState>>&) {
  throw Error("not built");
}
void MonsterAbilityContext::SetFamilyBufs(List<int>) { throw Error("not built"); }

}  // namespace KelvoBattleLib
