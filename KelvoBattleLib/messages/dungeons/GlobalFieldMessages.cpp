/*
 * Lists the messages for the world boss and the shared field; entering the waiting line has a
 * nested result, while leaving it has none.
 */
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(globalFieldMessages, WorldBoss_Enter, WorldBoss_Enter::Result, WorldBoss_Result, GlobalField_GetState,
         GlobalField_GetState::Result, GlobalField_EnterWaitingLine, GlobalField_EnterWaitingLine::Result,
         GlobalField_LeaveWaitingLine, GlobalField_Enter, GlobalField_Enter::Result, GlobalField_Result)

}  // namespace KelvoBattleLib
