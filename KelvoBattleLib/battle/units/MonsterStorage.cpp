#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

void Monster::sync(ISynchronizer&) { throw Error("not built"); }

void Monster::onRestore() {
  cmds_ = nullptr;
  collision_ = nullptr;
}

}  // namespace KelvoBattleLib
