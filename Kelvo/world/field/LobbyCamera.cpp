/*
 * Moves a camera around a lobby character by pinch zoom, and turns the character by dragging.
 * setDist() converts a distance into the offsets addPos_ and targetAdd_, and onLateFrame() eases
 * the camera towards them. The drag coroutine changes modelRotation at once while the visible
 * model follows smoothly.
 */
#include "Kelvo/world/field/LobbyCamera.h"

#include "engine/platform/Mouse.h"
#include "engine/play/Timing.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(LobbyCamera, LobbyChrRotate, LobbyMap)

void LobbyCamera::setDist(float d) {
  curDist = MathHelper::Clamp(d, minDist, maxDist);
  // Equal limits would divide by zero, so they count as near.
  float far = transition.at(maxDist > minDist ? (curDist - minDist) / (maxDist - minDist) : 0);
  // Normalizing after the blend makes curDist alone decide how far away the camera is.
  addPos_ = Vector3::Lerp(distDown, dist, far).GetNormalized() * curDist;
  targetAdd_ = {0, MathHelper::Lerp(targetAddMin, targetAddMax, far), 0};
}

void LobbyCamera::updateInput() {
  float closed = gesture_.step();
  if (!gesture_.running()) return;
  zooming_ = zoomingDuration;
  // Spreading the fingers gives a negative value: 6 pixels at a rate of 0.5 bring the camera 3
  // nearer.
  setDist(curDist + closed * zoomSpeedRate);
}

void LobbyCamera::onFrame() {
  updateInput();
  if (zooming_ > 0) zooming_ -= frameTime.delta;
}

void LobbyCamera::onLateFrame() {
  if (!target) return;
  // Covers a tenth of the remaining way per frame, so a gap of 10 becomes 9, then 8.1.
  auto pos = Vector3::Lerp(node().worldPos(), target->worldPos() + addPos_, 0.1f);
  node().setWorldPos(pos);
  node().setWorldRot(Quaternion::LookRotation(target->worldPos() + targetAdd_ - pos));
}

void LobbyChrRotate::Set(Live<Node> model) {
  target = model;
  if (target) target->setRot(Quaternion::Euler(modelRotation));
}

void LobbyChrRotate::startDrag() {
  // Ends an earlier drag, as two coroutines would both turn the model.
  stopAll();
  start(drag());
}

Routine LobbyChrRotate::drag() {
  float shown = modelRotation.y, velocity = 0;
  for (; input().pointer().held; co_await nextFrame()) {
    float speed = input().key(leftMouseButton).held ? 2 * ModelRotateSpeed : ModelRotateSpeed;
    // Dragging over a tenth of the screen's width at speed 100 turns by 30 * 100 / 10 = 300
    // degrees.
    modelRotation.y -= 30 * speed * input().pointer().moved.x / screen.size().x;
    shown = smoothDamp(shown, modelRotation.y, velocity, ModelRotateSmoothTime);
    if (target) target->setRot(Quaternion::Euler(modelRotation.x, shown, modelRotation.z));
  }
}

void LobbyMap::show(bool val) {
  if (cam) cam->setActive(val);
  // Looked up again on each call, so it follows a changed cam and is null without one.
  lobbycam = cam ? cam->get<LobbyCamera>() : nullptr;
  if (map) map->setActive(val);
  node().setActive(val);
}

}  // namespace Kelvo
