#include "Kelvo/ui/game/ChaoDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo::ChaoDescTool {

Text GetCalcChaoNameHexColor(ChaoticDefinition::ChaoGrade step, const Text& otherwise) {
  if (step < ChaoticDefinition::ChaoGrade::Step_1 || step > ChaoticDefinition::ChaoGrade::Step_5) return otherwise;
  return LocalStringMgr::getString("chao_color", format("grade_{0}", int(step)));
}

Text ConvertTextToColorText(const Text& name, ChaoticDefinition::ChaoGrade step, bool plain, const Text& otherwise) {
  return plain ? name : Text(format("<color=#{0}>{1}</color>", GetCalcChaoNameHexColor(step, otherwise), name));
}

}  // namespace Kelvo::ChaoDescTool
