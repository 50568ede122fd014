/*
 * Turns a long hold on the selected cell into a drag. onFrame() notices the press and starts
 * holdToDrag(), which measures the time and calls StartDrag(). The floating copy made there
 * follows the pointer through Dragging, which on release passes the data to the slot and calls
 * StopDragging(). The state of a running drag is static and shared by all cells, so one drag has
 * to end before another starts.
 */
#include "Kelvo/ui/controls/DragHandler.h"

#include <cmath>

#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "Kelvo/platform/DeviceUtil.h"

namespace Kelvo {

static Live<Camera> cameraOf(const Node& node) {
  auto canvas = node.getAbove<Canvas>();
  return canvas ? canvas->viewCamera() : nullptr;
}

void DragHandler::clearAll() {
  StopDragging();
  pickedData = 0;
  dragMode = false;
  DropSlot::slotEntered = nullptr;
}

void DragHandler::Init(Live<ScrollView> scroll, Live<Rect> dragParent, float pressTime, float maxScrollVelocity,
                       std::function<int(Node&)> getDragData) {
  scrollRect_ = scroll;
  dragParent_ = dragParent;
  pressTime_ = pressTime;
  maxScrollVelocityInDrag_ = maxScrollVelocity;
  getDragData_ = std::move(getDragData);
}

void DragHandler::Clear() {
  scrollRect_ = nullptr;
  dragParent_ = nullptr;
}

void DragHandler::onFrame() {
  if (!dragParent_ || !input().pointer().wentDown || draggingSource || itemBeingDragged) return;
  auto events = EventSystem::current();
  // Each cell sees the same press, so only the selected one may go on.
  if (!events || events->selected() != node()) return;
  isPressing_ = true;
  start(holdToDrag());
}

Routine DragHandler::holdToDrag() {
  pressTimer_ = 0;
  while (true) {
    // Only horizontal speed counts, in either direction. A list that moves this fast is being
    // scrolled, which ends the hold until the next press.
    bool scrolls = scrollRect_ && std::abs(scrollRect_->velocity.x) >= maxScrollVelocityInDrag_;
    if (!input().pointer().held || scrolls) isPressing_ = false;
    // Between frames, onPointerExit() or Reset() may have cleared isPressing_, and Clear() may
    // have emptied dragParent_.
    if (!isPressing_ || !dragParent_) break;
    pressTimer_ += frameTime.delta;
    if (pressTimer_ >= pressTime_) {
      StartDrag();
      co_return;
    }
    co_await nextFrame();
  }
  pressTimer_ = 0;
}

void DragHandler::StartDrag() {
  if (!dragParent_) return;
  constexpr float raised = 1.7f;
  pressTimer_ = 0;
  DropSlot::slotEntered = nullptr;
  onPreDragStarted.raise();
  MobileVibration::VibratePeek();
  frozen_ = scrollRect_;
  if (frozen_) frozen_->setEnabled(false);
  dragHandlerBeingDragged_ = *this;
  draggingSource = node();
  draggingData = getDragData_ ? getDragData_(node()) : 0;

  auto& floating = copy(node(), &dragParent_->node());
  itemBeingDragged = floating;
  // The copy also has a drag handler, which must not react to presses.
  if (auto handler = floating.get<DragHandler>()) destroyNow(*handler);
  // Otherwise the copy under the finger would cover the slots, and they would not notice the
  // pointer entering.
  for (auto& graphic : floating.getBelow<Graphic>(true)) graphic->hitTarget = false;
  Rect::of(floating).setSize(Rect::of(node()).size());
  floating.setScale(Vector3::one * raised);
  floating.add<Dragging>().Init(dragParent_);
  onPostDragStarted.raise();
}

void DragHandler::Reset() {
  isPressing_ = false;
  pressTimer_ = 0;
  if (dragHandlerBeingDragged_ == *this) StopDragging();
}

void DragHandler::StopDragging() {
  // Reset() calls this method if its cell is the dragged one. Emptying the field first makes that
  // test fail, so the two don't call each other endlessly.
  if (auto handler = std::exchange(dragHandlerBeingDragged_, nullptr)) handler->Reset();
  if (auto scroll = std::exchange(frozen_, nullptr)) scroll->setEnabled(true);
  draggingSource = nullptr;
  draggingData = 0;
  if (auto floating = std::exchange(itemBeingDragged, nullptr)) destroyNow(*floating);
}

// The dragged copy

void Dragging::Init(Live<Rect> dragParent) {
  dragParent_ = dragParent;
  follow();
}

void Dragging::follow() {
  Vector2 place;
  if (screenToLocal(*dragParent_, input().pointer().pos, cameraOf(dragParent_->node()).get(), place))
    node().setPos({place.x, place.y, 0});
}

void Dragging::onFrame() {
  if (!dragParent_) return;
  if (input().pointer().held) return follow();
  // Leaving a slot doesn't clear slotEntered, so the pointer has to be checked against the slot's
  // area again.
  auto slot = std::exchange(DropSlot::slotEntered, nullptr);
  if (slot && contains(Rect::of(slot->node()), input().pointer().pos, cameraOf(slot->node()).get()))
    slot->callback.raise(DragHandler::draggingData);
  // Comes last, because it clears the data that the callback needs and destroys the node of this
  // component.
  DragHandler::StopDragging();
}

// Leaves pickedData set, so the same pick can go to further slots until it is changed or cleared.
bool DropSlot::onTab() {
  if (!IsPicked()) return false;
  callback.raise(DragHandler::pickedData);
  return true;
}

}  // namespace Kelvo
