#include "Kelvo/screens/characters/MonsterDescTool.h"

#include "Kelvo/core/LocalStringMgr.h"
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

}  // namespace Kelvo::MonsterDescTool
