#include "KelvoBattleLib/battle/units/Actions.h"

namespace KelvoBattleLib {

bool ActionState::update(float) { throw Error("not built"); }
void ActionState::sync(ISynchronizer&) { throw Error("not built"); }
void ActionState::doStop() { throw Error("not built"); }

}  // namespace KelvoBattleLib
