#include "KelvoBattleLib/model/StoreRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(PurchaseSchema, UserPurchaseSchema, ExchangeSchema)

}  // namespace KelvoBattleLib
