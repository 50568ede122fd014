#include "KelvoBattleLib/battle/units/Actions.h"

#include <utility>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

bool ActionState::advance(float deltaTime) {
  if (!std::exchange(updating_, true)) onEnter();
  shouldUpdating_ = false;
  bool goesOn = onUpdate(deltaTime);
  if (!updating_) return true;  // stopped from inside, and stays so whatever the step says
  shouldUpdating_ |= goesOn;    // or it was started anew from inside
  if (shouldUpdating_) return true;
  updating_ = false;
  onLeave();
  return false;
}

void ActionState::end() {
  if (std::exchange(updating_, false)) onLeave();  // who hears of it may stop the unit, too
  shouldUpdating_ = false;
}

void ActionState::sync(ISynchronizer& s) {
  s.all("shouldUpdating, updating", shouldUpdating_, updating_);
  if (isActive()) doSync(s);
}

}  // namespace KelvoBattleLib
