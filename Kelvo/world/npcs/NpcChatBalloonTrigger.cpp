#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"

namespace Kelvo {

void NpcChatBalloonTrigger::AddTo(Node&, Live<IHandler>, bool) {}
void NpcChatBalloonTrigger::UpdateTriggers(const Vector3&) {}
void NpcChatBalloonTrigger::fireQuestAccept() {}
void NpcChatBalloonTrigger::fireQuestComplete() {}
void NpcChatBalloonTrigger::fireTaskComplete() {}

}  // namespace Kelvo
