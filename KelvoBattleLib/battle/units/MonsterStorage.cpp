#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

void Monster::sync(ISynchronizer&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
