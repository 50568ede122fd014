#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(TeamSkillType, None);

// Names of teams and of what they can do together.
namespace TeamDescTool {
Text BuildTeamName(const Text& name, bool split);  // wild monsters have one of their own
Text BuildSkillName(TeamSkillType type);
Text BuildSkillDesc(TeamSkillType type, int value1, int value2);
}  // namespace TeamDescTool

}  // namespace Kelvo
