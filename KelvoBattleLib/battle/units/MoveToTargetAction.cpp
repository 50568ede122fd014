#include "KelvoBattleLib/battle/units/Actions.h"

namespace KelvoBattleLib {

void MoveToTargetAction::start(float, const SkillTarget&, const NavPath*) { throw Error("not built"); }
void MoveToTargetAction::stop() {
  target_ = SkillTarget();
  doStop();
}
float MoveToTargetAction::getRemainDist() const { throw Error("not built"); }
void MoveToTargetAction::onLeave() { throw Error("not built"); }
bool MoveToTargetAction::onUpdate(float) { throw Error("not built"); }
void MoveToTargetAction::doSync(ISynchronizer&) { throw Error("not built"); }
void MoveToTargetAction::moveStop() { throw Error("not built"); }

}  // namespace KelvoBattleLib
