#include "KelvoBattleLib/messages/session/ConnectionMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(connectionMessages, Ping, Ping::Result, TimeSync, TimeSync::Result, TimeSync::TestTickNotify, AppPauseState,
         DataStore_Subscribe, DataStore_Unsubscribe, DataStore_DataNotify)

}  // namespace KelvoBattleLib
