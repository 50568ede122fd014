#include "KelvoBattleLib/tables/PetTable.h"

#include "KelvoBattleLib/tables/Cells.h"

namespace KelvoBattleLib {

RECORDS(PetData)

}  // namespace KelvoBattleLib
