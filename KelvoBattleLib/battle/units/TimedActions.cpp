#include "KelvoBattleLib/battle/units/Actions.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

void SkillAction::start(Skill*, const SkillTarget&, int) { throw Error("not built"); }
bool SkillAction::isDefault() const { throw Error("not built"); }
int SkillAction::getNextComboSkill() const { throw Error("not built"); }
bool SkillAction::onUpdate(float) { throw Error("not built"); }
void SkillAction::doSync(ISynchronizer& s) {
  s.all("skillRunId, selectedSkill, skillTarget", skillRunId_, selectedSkill_, skillTarget_);
}
void OperateAction::start(OperateType, uint64_t, float, int, int) { throw Error("not built"); }
float OperateAction::GetCompletionRate() const { throw Error("not built"); }
void OperateAction::onLeave() { throw Error("not built"); }
bool OperateAction::onUpdate(float) { throw Error("not built"); }
void OperateAction::doSync(ISynchronizer& s) {
  s.all("targetEntityId, npcId, remainSec, duration", targetEntityId_, npcId_, remainSec_, duration_);
}
void WarpAction::start(float, const Vector3&, float) { throw Error("not built"); }
bool WarpAction::onUpdate(float) { throw Error("not built"); }
void WarpAction::doSync(ISynchronizer& s) {
  s.all("warpTarPos, warpDuration, warpElapsed, warpMoveSpeed", warpTarPos_, warpDuration_, warpElapsed_,
        warpMoveSpeed_);
}
void RetreatAction::start(const Vector3&) { throw Error("not built"); }
void RetreatAction::stop() { throw Error("not built"); }
void RetreatAction::onLeave() { throw Error("not built"); }
bool RetreatAction::onUpdate(float) { throw Error("not built"); }
void RetreatAction::doSync(ISynchronizer&) { throw Error("not built"); }
void RetreatAction::moveStop() { throw Error("not built"); }
void ReviveAction::start(float, float, float) { throw Error("not built"); }
void ReviveAction::stop() { throw Error("not built"); }
void ReviveAction::onLeave() { throw Error("not built"); }
bool ReviveAction::onUpdate(float) { throw Error("not built"); }
void ReviveAction::doSync(ISynchronizer& s) { s.all("remainTime, hpRate, mpRate", remainTime_, hpRate_, mpRate_); }

}  // namespace KelvoBattleLib
