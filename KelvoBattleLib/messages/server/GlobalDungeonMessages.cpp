#include "KelvoBattleLib/messages/server/GlobalDungeonMessages.h"

#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(globalDungeonMessages, S2S_Serverinfo, G2D_CreateGlobalDungeon, D2G_GlobalDungeonStateNotify,
         G2D_EnterWaitingLine, G2D_EnterWaitingLine::Result, G2D_LeaveWaitingLine, D2G_GlobalDungeonTicketNotify,
         G2D_GlobalDungeonEnter, G2D_GlobalDungeonLeave, D2G_GetUserInfo, D2G_GetUserInfo::Result, D2G_SaveUserXXX,
         G2D_DetachUserRequest, D2G_DetachUserNotify)

}  // namespace KelvoBattleLib
