#include "Kelvo/battle/control/SkillTargetingEffect.h"

namespace Kelvo {

void SkillTargetingEffect::init(Ptr<const SkillData>) {}
void SkillTargetingEffect::onSkillExecuted(const Vector3&) {}
void SkillTargetingEffect::show() {}
void SkillTargetingEffect::hide() {}
SkillTargetingEffect::State SkillTargetingEffect::CurState() const { return {}; }

}  // namespace Kelvo
