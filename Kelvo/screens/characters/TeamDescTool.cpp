/*
 * Builds localized names and descriptions of teams and team skills, mostly by forming a text key
 * from the type.
 */
#include "Kelvo/screens/characters/TeamDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo::TeamDescTool {

using Localizer::LT;

Text BuildTeamName(const Text& name, bool split) {
  constexpr auto wild = "Predefined_WildMobTeam";
  if (name.isEmpty()) return "";
  // The reserved team name is also its own text key.
  if (name == wild) return LT(wild);
  return format(LT(split ? "code.teamdesctool.2" : "code.teamdesctool.1"), name);
}

Text BuildSkillName(TeamSkillType type) { return LT(format("TeamSkillName_{0}", type)); }

Text BuildSkillDesc(TeamSkillType type, int value1, int value2) {
  // Puts the number between colour tags, so 5 becomes "[00ff8a]5[-]".
  auto inColour = [](int value) { return format("[00ff8a]{0:N0}[-]", value); };
  return format(LT(format("TeamSkillDesc_{0}", type)), inColour(value1), inColour(value2));
}

}  // namespace Kelvo::TeamDescTool
