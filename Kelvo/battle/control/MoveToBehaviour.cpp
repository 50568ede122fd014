#include "Kelvo/battle/control/MoveToBehaviour.h"

namespace Kelvo {

MoveToBehaviour::MoveToBehaviour(Text, uint64_t, float, Callback<>, Callback<bool>) {}
MoveToBehaviour::MoveToBehaviour(Text, const Vector3&, float, bool, Callback<>, Callback<bool>) {}
HeroBehaviour::Status MoveToBehaviour::action(Monster&, SkillUseHandler&, bool) { return {}; }
MoveToFieldBehaviour::MoveToFieldBehaviour(Text, Text, bool) {}
void MoveToFieldBehaviour::OpenDungeonMenu(const Text&) {}
HeroBehaviour::Status MoveToFieldBehaviour::action(Monster&, SkillUseHandler&, bool) { return {}; }
FollowBehaviour::FollowBehaviour(uint64_t, float, Callback<>, Callback<bool>) {}
HeroBehaviour::Status FollowBehaviour::action(Monster&, SkillUseHandler&, bool) { return {}; }

}  // namespace Kelvo
