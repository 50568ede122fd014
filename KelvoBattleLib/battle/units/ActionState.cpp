#include "KelvoBattleLib/battle/units/Actions.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

bool ActionState::update(float deltaTime) {
  if (!updating_) {
    if (!shouldUpdating_) return false;
    updating_ = true;
    onEnter();
  }
  bool goesOn = onUpdate(deltaTime);
  if (!updating_) return true;  // stopped from inside, and stays so whatever the step says
  shouldUpdating_ = goesOn;
  if (goesOn) return true;
  updating_ = false;
  onLeave();
  return false;
}

void ActionState::doStop() {
  if (updating_) onLeave();
  updating_ = shouldUpdating_ = false;
}

void ActionState::sync(ISynchronizer& s) {
  s.all("shouldUpdating, updating", shouldUpdating_, updating_);
  if (isActive()) doSync(s);
}

}  // namespace KelvoBattleLib
