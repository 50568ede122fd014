#include "KelvoBattleLib/battle/units/DamageRank.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(DamageRank::Elem)

}  // namespace KelvoBattleLib
