/*
 * Builds display texts from the localised string tables, and formats buff amounts and shields to
 * go with them.
 */
#include "Kelvo/screens/characters/MonsterDescTool.h"

#include <cmath>

#include "Kelvo/core/LocalStringMgr.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace Kelvo::MonsterDescTool {

Text BuildName(RaceType race) { return LocalStringMgr::getString("characternames", race.rtype()); }

Text BuildStateName(MonsterStateType state, bool returnNull) {
  return LocalStringMgr::getString("statetypes", toText(state), returnNull);
}

Text BuildAbilityTypeName(MonsterAbilityType type) { return LocalStringMgr::getString("abilitytypes", toText(type)); }

std::string BuildAmount(const Ref<const Amount>& amount) {
  // The other results start with a space that separates them from the ability name, so a buff
  // without an amount ends right after its name.
  if (!amount) return "";
  if (amount->type != Amount::Type::RATE) return format(" {0:F2}", amount->val);
  // Rounds the percentage to two decimals first, so that float noise doesn't force decimals on
  // whole numbers: 0.15 prints as 15%, and 0.125 as 12.50%.
  float percent = std::nearbyint(amount->val * 10000) / 100;
  return format(percent == std::trunc(percent) ? " {0:F0}%" : " {0:F2}%", percent);
}

std::string BuildBufText(const SkillBuffUnit& unit) {
  return BuildAbilityTypeName(unit.abilityType).str() + BuildAmount(unit.amount);
}

std::string BuildShield(const MonsterShield& shield) {
  return format("{0} {1}", LocalStringMgr::getString("shieldtypes", toText(shield.shieldType)), shield.hp);
}

}  // namespace Kelvo::MonsterDescTool
