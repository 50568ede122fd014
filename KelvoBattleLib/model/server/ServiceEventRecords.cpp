/*
 * Decides whether a scheduled event applies to a stage or a weekday.
 */
#include "KelvoBattleLib/model/server/ServiceEventRecords.h"

#include "KelvoBattleLib/tables/fields/FieldKeys.h"

namespace KelvoBattleLib {

bool ServiceEventDataSchema::matchStageId(int stageId, int areaId) const {
  // An area id of 0 skips the area entries, so such a stage matches only by its own id.
  if (areaId > 0 && (stageIdList.contains(StageID::AllArea) || stageIdList.contains(StageID::ToStageID(areaId))))
    return true;
  return stageIdList.contains(stageId);
}

bool ServiceEventWeekDayUtil::hasWeekDay(int val, int chk) {
  if (val == -1) return true;
  // With Mask, all bits of chk must be set: 138 (128 + 8 + 2) matches Mon and Wed. Without it, 2
  // matches Mon alone.
  return val & Mask ? (val & chk) == chk : val == chk;
}

}  // namespace KelvoBattleLib
