#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct ServiceEventScheduleSchema;
}

namespace Kelvo {

// Texts for events that the operators have scheduled, with a bonus on some stages.
namespace ServiceEventDescTool {
Text BonusValueToString(int bonusValue);  // converts a percentage to "2", "1.5" or "1/3"
Text BuildStageBonusText(const ServiceEventScheduleSchema& eventInfo, const Text& sep);
// Also names the stage or area.
Text BuildStageBonusTextForBoard(const ServiceEventScheduleSchema& eventInfo, int stageId);
}  // namespace ServiceEventDescTool

namespace AdventureDescTool {
Text buildAreaName(int area);
Text buildStageName(int stageId);
Text buildStageDesc(int stageId);
}  // namespace AdventureDescTool

}  // namespace Kelvo
