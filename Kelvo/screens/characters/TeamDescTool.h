#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

ENUM(TeamSkillType, None);

// Texts for teams and team skills.
namespace TeamDescTool {
Text BuildTeamName(const Text& name, bool split);  // teams of wild monsters have a fixed name
Text BuildSkillName(TeamSkillType type);
Text BuildSkillDesc(TeamSkillType type, int value1, int value2);
}  // namespace TeamDescTool

}  // namespace Kelvo
