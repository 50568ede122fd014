#include "KelvoBattleLib/model/people/MailRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(MailSchema, MailRewardItem)

}  // namespace KelvoBattleLib
