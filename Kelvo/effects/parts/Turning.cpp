/*
 * Turns nodes towards a camera or another node, rotates them by time or by dragging, and plays
 * random effects. Both kinds of rotation in AutoRotation go through processRotation, which keeps
 * the angle, and a drag noticed by updateMouse suspends the automatic one. FishEffectAniCtrl
 * alternates between two states: while curAnimation_ is null, checkTime_ counts down to the next
 * effect; otherwise it waits for that animation to end.
 */
#include "Kelvo/effects/parts/Turning.h"

#include "engine/platform/Input.h"
#include "engine/play/AnimationPlayer.h"
#include "engine/play/ShowRandom.h"
#include "engine/view/Camera.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(Billboard, LookCamera, BillBoardObject, AutoRotation, AutoRotation_p, FishEffectAniCtrl)

// --- facing the camera

void Billboard::onFrame() {
  static constexpr Vector3 axes[] = {Vector3::right, Vector3::left,    Vector3::up,
                                     Vector3::down,  Vector3::forward, Vector3::back};
  auto camera = cam ? cam : Camera::main();
  // Without a main camera, the first one that is drawing takes its place.
  if (auto all = Camera::drawing(); !camera && !all.empty()) camera = *all.front();
  if (!camera) return;
  // The product applies from right to left: first the additional rotation, then the one that
  // brings the chosen axis to forward, and finally the one that points forward at the camera.
  node().setWorldRot(Quaternion::LookRotation(camera->node().worldPos() - node().worldPos()) *
                     Quaternion::FromToRotation(axes[int(axis)], Vector3::forward) * Quaternion::Euler(addrot));
}

void LookCamera::onFrame() {
  if (target) node().setWorldRot(Quaternion::LookRotation(target->worldPos() - node().worldPos()));
}

void BillBoardObject::onLateFrame() {
  auto camera = Camera::main();
  if (!linkObj || !camera) return;
  auto here = node().worldPos();
  linkObj->setWorldPos(here + (camera->node().worldPos() - here).GetNormalized() * moveOffset);
}

// --- automatic rotation

void AutoRotation::processRotation(float moveValue) {
  rotationAngle_ += moveValue;
  // Both limits are the same orientation, so swapping them keeps the angle in range without
  // turning the node around.
  if (rotationAngle_ > 180)
    rotationAngle_ = -180;
  else if (rotationAngle_ < -180)
    rotationAngle_ = 180;
  node().setWorldRot(Quaternion::AngleAxis(rotationAngle_, RotaionAxis));
}

void AutoRotation::updateMouse() {
  auto& pointer = input().pointer();
  if (pointer.wentDown) {
    rotationObject_ = true;
    lastPos_ = pointer.pos.x;
  }
  // The old position minus the new one is used as degrees: a drag from 100 to 110 rotates by -10.
  if (rotationObject_ && pointer.held) processRotation(std::exchange(lastPos_, pointer.pos.x) - pointer.pos.x);
  if (pointer.wentUp) rotationObject_ = false;
}

void AutoRotation::autoRotUpdate() { processRotation(rotationSpeed * frameTime.delta); }

void AutoRotation::onFrame() {
  if (!rotationObject_) autoRotUpdate();
}

void AutoRotation_p::onFrame() {
  // Comes first, so that a drag suspends the automatic rotation in the very frame in which it
  // begins.
  updateMouse();
  AutoRotation::onFrame();
}

// --- FishEffectAniCtrl

void FishEffectAniCtrl::wait() { checkTime_ = showRandom().Next(randomMin, randomMax); }

void FishEffectAniCtrl::hide() {
  curAnimation_ = nullptr;
  if (auto shown = effectList.get(curObjectId_)) shown->setActive(false);
}

void FishEffectAniCtrl::onFrame() {
  if (effectList.isEmpty()) return;
  if (!playEffects) {
    if (curAnimation_) wait();
    hide();
    curObjectId_ = -1;
  } else if (curAnimation_) {
    if (curAnimation_->isPlaying()) return;
    hide();
    wait();
  } else if ((checkTime_ -= frameTime.delta) <= 0) {
    showNext();
  }
}

void FishEffectAniCtrl::showNext() {
  int count = effectList.size();
  // The step is at least 1 and less than the count, so it can't lead back to the same effect. With
  // 4 effects, the one after index 2 is 3, 0 or 1.
  curObjectId_ = count > 1 ? (curObjectId_ + showRandom().Next(1, count)) % count : 0;
  auto shown = effectList[curObjectId_];
  if (shown) shown->setActive(true);
  auto players = shown ? shown->getBelow<AnimationPlayer>(true) : std::vector<Live<AnimationPlayer>>();
  auto* player = players.empty() ? nullptr : players.front().get();
  auto states = player ? player->states() : empty;
  if (states.isEmpty()) {
    hide();
    curObjectId_ = -1;
    return wait();
  }
  auto state = player->clip.isEmpty() ? states.first() : player->state(player->clip);
  // The end of an effect is noticed by isPlaying() becoming false, which a looping state would
  // prevent.
  state->wrap = Wrap::Once;
  player->play(state->name);
  curAnimation_ = *player;
}

}  // namespace Kelvo
