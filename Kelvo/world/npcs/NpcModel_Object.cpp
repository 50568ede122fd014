/*
 * Plays the animation that the NPC setting assigns to a quest task when the object is visited. The
 * player comes from the caller, and the direction from the setting's node rather than from the
 * proxy made here.
 */
#include "Kelvo/world/npcs/NpcModel_Object.h"

#include "engine/play/AnimationPlayer.h"
#include "Kelvo/world/field/FieldSettingNpc.h"

namespace Kelvo {

Live<NpcModel_Object> NpcModel_Object::Create(FieldSettingNpc& npcSetting, Live<AnimationPlayer> anim, Node& pivot) {
  auto& made = createProxy<NpcModel_Object>("chr", pivot);
  made.npcSetting_ = npcSetting;
  made.anim_ = anim;
  return made;
}

void NpcModel_Object::playAnimation(const Text& name, const Text& afterIdle) {
  if (!anim_) return;
  anim_->play(name.view());
  if (afterIdle.isEmpty()) return;
  // Queued, so that it follows the visit animation instead of cutting it off, and looped, so that
  // it lasts until the next one.
  anim_->queue(afterIdle.view());
  if (auto idle = anim_->state(afterIdle.view())) idle->wrap = Wrap::Loop;
}

void NpcModel_Object::startVisit(int questId, int taskIdx, bool) {
  if (auto* seq = npcSetting_ ? npcSetting_->operSeqOf(questId, taskIdx) : nullptr)
    playAnimation(seq->seq, seq->afterIdleSeq);
}

Vector3 NpcModel_Object::forward() const {
  return npcSetting_ ? npcSetting_->node().worldRot() * Vector3::forward : Vector3::forward;
}

}  // namespace Kelvo
