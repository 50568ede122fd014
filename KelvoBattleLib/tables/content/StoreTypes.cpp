#include "KelvoBattleLib/tables/content/StoreTypes.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(StorePriceInfo, StorePriceMaterialElem)

}  // namespace KelvoBattleLib
