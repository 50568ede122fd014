/*
 * Builds the texts for stage bonuses and looks up the names of areas and stages.
 * BuildStageBonusText joins a localized clause for each bonus above 0, with its value written by
 * BonusValueToString, and the version for the board puts the name of the stage or area in front.
 */
#include "Kelvo/screens/events/EventDescTools.h"

#include <algorithm>

#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/model/server/ServiceEventRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKeys.h"

namespace Kelvo {

Text ServiceEventDescTool::BonusValueToString(int bonusValue) {
  // 50 gives "1/2" and 33 gives "1/3". The lower limit of 1 prevents a division by zero.
  if (bonusValue < 100) return format("1/{0}", 100 / std::max(bonusValue, 1));
  if (bonusValue % 100 == 0) return format("{0}", bonusValue / 100);
  // Further digits are cut off, not rounded: 150 gives "1.5" and 125 gives "1.2".
  return format("{0}.{1}", bonusValue / 100, bonusValue % 100 / 10);
}

static Text clause(int number) { return Localizer::LT(format("code.serviceeventdesctool.cs.{0}", number)); }

Text ServiceEventDescTool::BuildStageBonusText(const ServiceEventScheduleSchema& eventInfo, const Text& sep) {
  auto& data = *eventInfo.data;
  std::string text;
  int number = 0;
  for (int bonus : {data.stageBonusGold, data.stageBonusTeamExp, data.stageBonusMonsterExp, data.stageBonusItemDrop,
                    data.stageBonusMonsterDrop}) {
    // Counted before the skip, so each bonus keeps its own clause: an item drop bonus alone still
    // uses clause 4. The order of the list must match the numbered texts.
    ++number;
    if (bonus <= 0) continue;
    if (!text.empty()) text += sep.view();
    text += format(clause(number), BonusValueToString(bonus));
  }
  return text;
}

Text ServiceEventDescTool::BuildStageBonusTextForBoard(const ServiceEventScheduleSchema& eventInfo, int stageId) {
  // The same parameter can hold a stage or a whole area, and each has its own text key.
  bool isArea = StageID::IsForAreaID(stageId);
  auto name = isArea ? format("AreaName_{0}", StageID::ToAreaID(stageId)) : format("StageName_{0}", stageId);
  return format(clause(6), Localizer::LT(name), BuildStageBonusText(eventInfo, ", "));
}

Text AdventureDescTool::buildAreaName(int area) { return LocalStringMgr::getString("areanames", std::to_string(area)); }
Text AdventureDescTool::buildStageName(int stageId) {
  return LocalStringMgr::getString("stagenames", std::to_string(stageId));
}
Text AdventureDescTool::buildStageDesc(int stageId) {
  return LocalStringMgr::getString("stagedescs", std::to_string(stageId));
}

}  // namespace Kelvo
