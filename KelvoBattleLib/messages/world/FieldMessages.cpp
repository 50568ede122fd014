/*
 * Lists the field messages and HarvestCooltime for the macros, and includes the reward records
 * because the header only declares RewardInfo.
 */
#include "KelvoBattleLib/messages/world/FieldMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

RECORDS(HarvestCooltime)
MESSAGES(fieldMessages, WarpToField, WarpToField::Result, WarpToPortal, WarpToPortal::Result, FieldChannelInfo,
         FieldChannelInfo::Result, ChangeFieldChannel, ChangeFieldChannel::Result, HarvestCooltimesNotify,
         HarvestResult, FishingResult)

}  // namespace KelvoBattleLib
