#include "Kelvo/battle/control/SkillUseHandler.h"

namespace Kelvo {

void SkillUseHandler::use(Ref<Cmd>, bool) {}
void SkillUseHandler::moveTo(Monster&, const Vector3&, float, bool) {}
bool SkillUseHandler::moveToTarget(Monster&, const SkillTarget&, float) { return false; }
void SkillUseHandler::stopMove(Monster&) {}
void SkillUseHandler::operate(OperateType, Monster&, uint64_t, int, int) {}
bool SkillUseHandler::useSkill(Monster&, int, int, const SkillTarget&) { return false; }
void SkillUseHandler::SetMainTarget(Monster&, Monster*) {}

}  // namespace Kelvo
