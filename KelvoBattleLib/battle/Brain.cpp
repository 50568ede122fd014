#include "KelvoBattleLib/battle/Brain.h"

namespace KelvoBattleLib {

Ref<IAggro> IAggro::plain() { throw Error("not built"); }

}  // namespace KelvoBattleLib
