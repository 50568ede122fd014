#include "Kelvo/ui/game/MonsterDescTool.h"

#include <cmath>

#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo::MonsterDescTool {

Text BuildName(RaceType race) { return LocalStringMgr::getString("characternames", race.rtype()); }

Text BuildName(const Text& race) {
  static const Text names = "characternames";
  if (auto name = LocalStringMgr::getString(names, race, true); !name.isEmpty()) return name;
  if (auto dot = race.view().find('.'); dot != std::string_view::npos)
    if (auto name = LocalStringMgr::getString(names, race.view().substr(dot + 1), true); !name.isEmpty()) return name;
  return LocalStringMgr::getString(names, race);
}

Text BuildCastleBattleTowerName(const Text& towerId) {
  constexpr size_t prefix = std::string_view("tower_").size();
  int index = 0;
  if (towerId.view().size() < prefix || !tryParse(towerId.view().substr(prefix), index))
    return "TowerIdMustStartsWith(tower_) " + towerId.str();
  return LocalStringMgr::getString("castlebattletowernames", format("{0}", index));
}

Text BuildStateName(MonsterStateType state, bool returnNull) {
  return LocalStringMgr::getString("statetypes", toText(state), returnNull);
}

Text BuildAbilityTypeName(MonsterAbilityType type) { return LocalStringMgr::getString("abilitytypes", toText(type)); }

Text BuildJobName(JobType job) { return LocalStringMgr::getString("jobnames", toText(job)); }

std::string BuildAmount(const Ref<const Amount>& amount) {
  if (!amount) return "";
  if (amount->type != Amount::Type::RATE) return format(" {0:F2}", amount->val);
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
