#include "Kelvo/battle/control/HeroBehaviour.h"

namespace Kelvo {

bool HeroBehaviour::checkIdle(Monster&) { return false; }
void HeroBehaviour::start(Monster&, SkillUseHandler&, HeroController&) {}
void HeroBehaviour::stop(Monster*, SkillUseHandler&) {}
std::optional<Text> HeroBehaviour::GetNextFieldId(const FieldData&, const Text&) { return {}; }

}  // namespace Kelvo
