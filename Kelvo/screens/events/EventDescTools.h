#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct ServiceEventScheduleSchema;
}

namespace Kelvo {

// Texts for scheduled events of the operators, which raise something on some stages.
namespace ServiceEventDescTool {
Text BonusValueToString(int bonusValue);  // of hundredths: 2, 1.5 or 1/3
Text BuildStageBonusText(const ServiceEventScheduleSchema& eventInfo, const Text& sep);
Text BuildStageBonusTextForBoard(const ServiceEventScheduleSchema& eventInfo, int stageId);  // and where
}  // namespace ServiceEventDescTool

namespace AdventureDescTool {
Text buildAreaName(int area);
Text buildStageName(int stageId);
Text buildStageDesc(int stageId);
}  // namespace AdventureDescTool

}  // namespace Kelvo
