#include "KelvoBattleLib/battle/units/Actions.h"

#include <utility>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

bool ActionState::advance(float deltaTime) {
  if (!std::exchange(updating_, true)) onEnter();
  shouldUpdating_ = false;
  bool continues = onUpdate(deltaTime);
  if (!updating_) return true;   // it was stopped by onUpdate() itself, whose result doesn't count then
  shouldUpdating_ |= continues;  // onUpdate() may also have started the action again
  if (shouldUpdating_) return true;
  updating_ = false;
  onLeave();
  return false;
}

void ActionState::end() {
  if (std::exchange(updating_, false)) onLeave();  // set first, since callbacks of onLeave() may stop the unit as well
  shouldUpdating_ = false;
}

void ActionState::sync(ISynchronizer& s) {
  s.all("shouldUpdating, updating", shouldUpdating_, updating_);
  if (isActive()) doSync(s);
}

}  // namespace KelvoBattleLib
