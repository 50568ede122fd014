#pragma once
#include "KelvoBattleLib/battle/BattleWorldEvents.h"

namespace KelvoBattleLib {

struct NpcPointData;

OperateType operateTypeAt(const NpcPointData& point);  // how units use this point, for example by fishing

}  // namespace KelvoBattleLib
