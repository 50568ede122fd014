/*
 * Finds the graphics under a pointer for a canvas and its registered nested canvases, unless a
 * lock is active. The locks are static, so one lock blocks every CustomRaycaster. A lock ends
 * through Dispose or by running out; expired ones are dropped when IsLocked is called, as raycast
 * does. ChildCanvas registers its canvas while it is enabled.
 */
#include "Kelvo/ui/windows/CustomRaycaster.h"

#include "engine/ResetAtStart.h"
#include "engine/ui/DrawList.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CustomRaycaster)

// Locks

namespace {
constexpr float secondsOfNone = 5;
// Starts at 1, because id 0 marks the locks added by passing null.
int& lockIdSeed = resetAtStart(1);
List<Ref<LockUI::LockState>>& lockedStates = resetAtStart(empty);

Ref<LockUI::LockState> makeLock(int id, float duration, bool showWaiting) {
  auto state = make<LockUI::LockState>();
  state->LockId = id;
  state->Duration = duration;
  state->end = frameTime.game + duration;
  state->ShowWaiting = showWaiting;
  return state;
}
}  // namespace

Ref<LockUI::LockState> LockUI::Lock(float duration, bool showWaiting) {
  auto state = makeLock(lockIdSeed++, duration, showWaiting);
  CustomRaycaster::addLockState(state);
  return state;
}

float LockUI::LockState::remain() const { return float(end - frameTime.game); }
void LockUI::LockState::Dispose() { CustomRaycaster::removeLockState(this); }

void CustomRaycaster::addLockState(Ref<LockUI::LockState> state) {
  lockedStates.add(state ? state : makeLock(0, secondsOfNone, false));
}

void CustomRaycaster::removeLockState(const Ref<LockUI::LockState>& state) {
  // Null removes just the first lock with id 0, so two null locks take two calls.
  int at = lockedStates.indexIf([&](auto& held) { return state ? held == state : held->LockId == 0; });
  if (at >= 0) lockedStates.removeAt(at);
}

bool CustomRaycaster::IsLocked() {
  // A 5-second lock taken at game time 10 is gone from 15 on.
  lockedStates.removeIf([](auto& state) { return state->remain() <= 0; });
  return !lockedStates.isEmpty();
}

// Hit testing

void CustomRaycaster::raycast(const PointerEvent& event, std::vector<Hit>& hits) {
  auto own = node().get<Canvas>();
  if (!own || IsLocked()) return;
  auto camera = own->viewCamera();
  // The position is scaled to the viewport's range: 960 of 1920 pixels gives 0.5.
  if (!(camera ? camera->viewport : Box{0, 0, 1, 1}).contains(event.pos / screen.size())) return;
  auto ahead = camera ? camera->node().worldRot() * Vector3::forward : Vector3::forward;

  DrawList list(own->root());
  auto look = [&](const Live<Canvas>& canvas) {
    // Goes backwards through the drawing order, so what is drawn last is hit first.
    for (auto part = list.parts().rbegin(); part != list.parts().rend(); ++part)
      for (auto item = part->items.rbegin(); item != part->items.rend(); ++item) {
        if (item->canvas != canvas.get() || !item->graphic->hitTarget) continue;
        if (ignoreReversedGraphics && Vector3::Dot(ahead, item->transform.z) <= 0) continue;
        if (list.isHit(*item, event.pos, camera.get())) hits.push_back({item->graphic->node(), camera});
      }
  };
  for (auto& child : childCanvases_)
    if (child) look(child);
  look(own);
}

void ChildCanvas::onEnable() {
  auto canvas = node().get<Canvas>();
  if (!canvas) return;
  // Remembered so that onDisable takes the canvas off the same raycaster.
  raycaster_ = canvas->root().node().get<CustomRaycaster>();
  if (raycaster_) raycaster_->addChildCanvas(*canvas);
}

void ChildCanvas::onDisable() {
  auto canvas = node().get<Canvas>();
  if (raycaster_ && canvas) raycaster_->removeChildCanvas(*canvas);
}

}  // namespace Kelvo
