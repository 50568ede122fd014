#include "KelvoBattleLib/model/CashRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(CashSchema, CashPurchaseInfo)

}  // namespace KelvoBattleLib
