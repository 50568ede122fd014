#include "KelvoBattleLib/model/progress/EventRecords.h"

#include <tuple>

#include "KelvoBattleLib/model/people/MailRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(EventRewardItemUnit, EventDataInfo, EventDataUserSchema, EventUserInfo)

static constexpr char progressNames[] =
    "progressValue_1, progressValue_2, progressValue_3, progressValue_4, progressValue_5, progressValue_6, "
    "progressValue_7, progressValue_8, progressValue_9, progressValue_10, progressValue_11, progressValue_12, "
    "progressValue_13, progressValue_14, progressValue_15, progressValue_16, progressValue_17, "
    "progressValue_18, progressValue_19, progressValue_20, progressValue_21, progressValue_22, "
    "progressValue_23, progressValue_24, progressValue_25, progressValue_26, progressValue_27, "
    "progressValue_28";

void EventDataSchema::sync(ISynchronizer& s) {
  SchemaBase::sync(s);
  s.all("eventId, serveridx, day, rewardedDay, rewardInfoBit", eventId, serveridx, day, rewardedDay, rewardInfoBit);
  std::apply([&](auto&... value) { s.all(progressNames, value...); }, progress);
  s("startTime", startTime);
}

}  // namespace KelvoBattleLib
