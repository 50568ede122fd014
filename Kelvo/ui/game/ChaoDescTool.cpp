/*
 * Turns a chao step, or the kill count it is calculated from, into a localized name or color, and
 * can wrap a player's name in that color.
 */
#include "Kelvo/ui/game/ChaoDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo::ChaoDescTool {

using Step = ChaoticDefinition::ChaoGrade;

static Text gradeKey(Step step) {
  // Steps outside this range have no key; the callers test for this and return their fallback
  // instead of looking up a text.
  return step >= Step::Step_1 && step <= Step::Step_5 ? Text(format("grade_{0}", int(step))) : Text();
}

Text buildGradeName(const Text& gradeKey) { return LocalStringMgr::getString("chao_name", gradeKey); }
Text buildGradeColor(const Text& gradeKey) { return LocalStringMgr::getString("chao_color", gradeKey); }

Text GetCalcChaoNameHexColor(Step step, const Text& otherwise) {
  auto key = gradeKey(step);
  return key.isAbsent() ? otherwise : buildGradeColor(key);
}
Text GetCalcChaoNameHexColor(int killCount, const Text& otherwise) {
  return GetCalcChaoNameHexColor(ChaoticDefinition::GetCalcChaoStep(killCount), otherwise);
}

Text GetCalcChaoNickName(Step step) {
  auto key = gradeKey(step);
  return key.isAbsent() ? Text("") : buildGradeName(key);
}
Text GetCalcChaoNickName(int killCount) { return GetCalcChaoNickName(ChaoticDefinition::GetCalcChaoStep(killCount)); }

// With `plain`, the name comes back without tags, and the step and the fallback color don't
// matter.
Text ConvertTextToColorText(const Text& name, Step step, bool plain, const Text& otherwise) {
  return plain ? name : Text(format("<color=#{0}>{1}</color>", GetCalcChaoNameHexColor(step, otherwise), name));
}

}  // namespace Kelvo::ChaoDescTool
