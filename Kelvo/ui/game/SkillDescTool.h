#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct MonsterInfo;
struct SkillData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Names and descriptions of skills, with the caster's own numbers in them.
namespace SkillDescTool {
inline Text buildName(const SkillData& /*skill*/) { return ""; }
inline Text buildDesc(const MonsterInfo& /*caster*/, const SkillData& /*skill*/) { return ""; }
}  // namespace SkillDescTool

}  // namespace Kelvo
