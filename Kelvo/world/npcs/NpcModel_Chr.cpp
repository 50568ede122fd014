/*
 * Puts an animated character on a proxy node and drives it as a lobby NPC. Create builds the
 * character and starts its idle sequence; createNpc adds what the scene's settings ask for: random
 * idles, a ring, an animation player from the scene and the patrol sequence. From then on onFrame
 * updates the character, while a coroutine starts an idle sequence now and then, unless the NPC is
 * moving. Most methods use chr_ unchecked, so it must be set before they are called.
 */
#include "Kelvo/world/npcs/NpcModel_Chr.h"

#include "engine/play/ShowRandom.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/core/GameObjectHolder.h"
#include "Kelvo/ui/parts/AnimationController.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"

namespace Kelvo {

Live<NpcModel_Chr> NpcModel_Chr::Create(const MonsterInfo& info, Node& pivot, const CreateOptions& options) {
  auto& made = createProxy<NpcModel_Chr>("chr", pivot);
  made.node().setPos(options.pos);
  made.node().setRot({});
  made.node().setScale(Vector3::one);
  made.chr_ = Character::create(
      info, {.loadAsync = options.async, .parent = made.node(), .preferIdleSeq = options.preferIdleSeq});
  made.chr_->StopSequence({}, true, true);
  made.chr_->StartIdleSequence(false);
  if (options.onLoadingCompleted) options.onLoadingCompleted();
  made.chr_->setRotation(Quaternion::Euler(0, options.angle, 0));
  return made;
}

Live<NpcModel_Chr> NpcModel_Chr::createNpc(FieldSettingNpc& npcSetting, Node& pivot) {
  auto point = npcSetting.npcPoint;
  auto info = point ? MonsterGenerator::generateNpc(*point) : nullptr;
  if (!info) return nullptr;
  bool hasIdle = !npcSetting.idleSeq.isEmpty();
  auto made = Create(
      *info, pivot,
      {.async = true, .angle = point->angle, .preferIdleSeq = hasIdle ? npcSetting.idleSeq : Text("LobbyAni_stand")});
  // An NPC with an idle sequence of its own keeps to it; the others stand in LobbyAni_stand and
  // get the random idles on top.
  if (!hasIdle) made->PlayRandomIdleAnimation();
  // Create leaves npcPoint_ and npcSetting_ empty, so for a model made by it alone setStatus and
  // startVisit do nothing.
  made->npcPoint_ = point;
  made->npcSetting_ = npcSetting;
  made->showRing();
  auto& chr = *made->chr_;
  for (auto& controller : npcSetting.node().getBelow<AnimationController>(true))
    if (controller->ani) chr.setAnimationPlayer(controller->ani);  // an animation of the scene moves the NPC
  chr.SetMoveSeq(npcSetting.patrolSeq.isEmpty() ? Text("move") : npcSetting.patrolSeq, 30);
  chr.update();
  return made;
}

// The ring stays at the starting position of the NPC until the field ends.
void NpcModel_Chr::showRing() {
  auto circle = BattleResourcePool::Instance ? BattleResourcePool::Instance->allocTargetCircle("npc") : nullptr;
  if (!circle) return;
  ring_ = circle;
  auto& ring = circle->node();
  ring.setWorldPos(node().worldPos());
  ring.setWorldRot(node().worldRot());
  engine::setLayer(ring, node().layer);
  // The parent is the holder and not this node, or the ring would follow the NPC.
  if (GameObjectHolder::Instance) ring.setParent(GameObjectHolder::Instance->tr.get(), true);
}

void NpcModel_Chr::startSequence(const Text& name) { chr_->StartSequence(name, {.priority = 30}); }

void NpcModel_Chr::PlayRandomIdleAnimation() {
  List<Text> names = empty;
  for (auto* name : {"LobbyAni_idle01", "LobbyAni_idle02"})
    if (chr_->HasSequence(name)) names.add(name);
  // Reset calls this again, so the earlier routine has to end first; otherwise two would start
  // sequences side by side.
  stop(idles_);
  if (!names.isEmpty()) idles_ = start(playIdles(names));
}

Routine NpcModel_Chr::playIdles(List<Text> names) {
  for (;;) {
    co_await seconds(showRandom().Next(5.0f, 10.0f));
    // The list can't be empty here, as the caller starts the routine only if it found a sequence.
    auto& name = names[showRandom().Next(names.size())];
    // A turn that falls into a walk is dropped; the next comes after another 5 to 10 seconds.
    if (!moving_ && !chr_->idleSeq().isEmpty()) startSequence(name);
  }
}

void NpcModel_Chr::setLayer(int layer) {
  chr_->setLayer(layer);
  engine::setLayer(node(), layer);
}

void NpcModel_Chr::setStatus(bool show) {
  if (npcPoint_ && show != chr_->isActive()) chr_->setActive(show);
}

void NpcModel_Chr::setMoving(const Vector3& dir) {
  bool moving = !(dir == Vector3::zero);
  // The zero vector has no direction, so an NPC that stops keeps its last rotation.
  if (moving) chr_->setRotation(Quaternion::LookRotation(dir));
  // The exchange stores the new state and yields the old one, so the character is told only of
  // changes: the calls walk, walk, stop reach it as true, then false.
  if (moving != std::exchange(moving_, moving)) chr_->setMoving(moving);
}

void NpcModel_Chr::startVisit(int questId, int taskIdx, bool) {
  auto* seq = npcSetting_ ? npcSetting_->operSeqOf(questId, taskIdx) : nullptr;
  if (!seq) return;
  startSequence(seq->seq);
  if (!seq->afterIdleSeq.isEmpty()) chr_->setIdleSeq(seq->afterIdleSeq);
}

void NpcModel_Chr::Reset() {
  if (!ring_) showRing();  // the previous ring was destroyed with the scene
  if (npcSetting_ && npcSetting_->idleSeq.isEmpty()) PlayRandomIdleAnimation();
  chr_->update();
}

void NpcModel_Chr::onFrame() { chr_->update(); }

void NpcModel_Chr::destroy() { engine::destroy(node()); }

void NpcModel_Chr::onDestroy() {
  if (chr_) chr_->destroy();
}

}  // namespace Kelvo
