/*
 * Turns the hero's distance into greetings: the check in each frame detects crossings of the
 * radius, an arrival starts a timed routine, and the handler says the line. Quest events go
 * straight to the handler.
 */
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"

#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

void NpcChatBalloonTrigger::AddTo(Node& object, Live<IHandler> handler, bool triggerable) {
  auto known = object.get<NpcChatBalloonTrigger>();
  auto& trigger = known ? *known : object.add<NpcChatBalloonTrigger>();
  // A routine left over from before would otherwise greet and clear triggerable_ after the reset.
  trigger.stop(trigger.staying_);
  trigger.handler_ = handler;
  trigger.triggerable_ = triggerable;
  trigger.stayElaps_ = 0;
  trigger.entered_ = false;
}

void NpcChatBalloonTrigger::UpdateTriggers(const Vector3& heroPos) {
  auto triggers = _triggers;
  for (auto& trigger : triggers) {
    if (!trigger || trigger->CheckIn(heroPos) == trigger->entered_) continue;
    trigger->entered_ = !trigger->entered_;
    trigger->entered_ ? trigger->OnEnter() : trigger->OnExit();
  }
}

bool NpcChatBalloonTrigger::CheckIn(const Vector3& pos) const {
  return MathHelper::IsNear2d(pos, node().worldPos(), radius);
}

void NpcChatBalloonTrigger::OnEnter() {
  bool isStaying = staying_ && !staying_->done();
  if (triggerable_ && !isStaying) staying_ = start(stay());
}

void NpcChatBalloonTrigger::OnExit() {
  // Leaving early, such as 2 s after the greeting, keeps the trigger off until a later exit.
  if (stayElaps_ >= triggerTerm) triggerable_ = true;
}

void NpcChatBalloonTrigger::onPlayerStay() {
  if (handler_) handler_->onStay();
}

Routine NpcChatBalloonTrigger::stay() {
  // Not tied to the hero's presence: an exit during this wait doesn't cancel the greeting.
  co_await seconds(stayTriggerTime);
  onPlayerStay();
  triggerable_ = false;
  stayElaps_ = 0;
  while (stayElaps_ < triggerTerm) {
    co_await nextFrame();
    stayElaps_ += frameTime.delta;
  }
}

void NpcChatBalloonTrigger::notify(NpcChatType type) {
  if (handler_) handler_->onQuestProcess(type);
}

}  // namespace Kelvo
