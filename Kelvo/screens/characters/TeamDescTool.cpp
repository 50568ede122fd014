#include "Kelvo/screens/characters/TeamDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/text/LocalNumber.h"

namespace Kelvo::TeamDescTool {

using Localizer::LT;

Text BuildTeamName(const Text& name, bool split) {
  constexpr auto wild = "Predefined_WildMobTeam";
  if (name.isEmpty()) return "";
  if (name == wild) return LT(wild);
  return format(LT(split ? "code.teamdesctool.2" : "code.teamdesctool.1"), name);
}

Text BuildSkillName(TeamSkillType type) { return LT(format("TeamSkillName_{0}", type)); }

Text BuildSkillDesc(TeamSkillType type, int value1, int value2) {
  auto inColour = [](int value) { return "[00ff8a]" + localNumber(value, "N0") + "[-]"; };
  return format(LT(format("TeamSkillDesc_{0}", type)), inColour(value1), inColour(value2));
}

}  // namespace Kelvo::TeamDescTool
