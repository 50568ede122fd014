/*
 * Lists the mail messages, and includes the mail records that the message header only
 * forward-declares.
 */
#include "KelvoBattleLib/messages/people/MailMessages.h"

#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// ResultElem has no message code; it travels inside the results of Mail_ReceiveReward.
RECORDS(Mail_ReceiveReward::ResultElem)
MESSAGES(mailMessages, Mail_GetStatus, Mail_GetStatus::Result, Mail_GetList, Mail_GetList::Result, Mail_NewMail,
         Mail_NewMail::Result, Mail_Read, Mail_Read::Result, Mail_Delete, Mail_Delete::Result, Mail_ReceiveReward,
         Mail_ReceiveReward::Result, Mail_SendMsg, Mail_SendMsg::Result, Mail_SendGuild, Mail_SendGuild::Result)

}  // namespace KelvoBattleLib
