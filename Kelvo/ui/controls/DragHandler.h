#pragma once
#include <functional>

#include "engine/ResetAtStart.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A list cell that can be dragged after holding it for pressTime seconds. A copy follows the finger, and the DropSlot
// where it is released receives the cell's data. Only one cell can be dragged at a time.
class DragHandler : public Component, public ExitHandler {
 public:
  static inline Live<Node> draggingSource;  // the original cell
  static inline int& draggingData = resetAtStart(0);
  static inline int& pickedData = resetAtStart(0);     // selected by a tap instead of a drag; 0 for none
  static inline bool& dragMode = resetAtStart(false);  // whether slots are being edited
  static inline Live<Node> itemBeingDragged;
  static void SetPickedDragging(int dataId) { pickedData = dataId; }
  static void SetDragMode(bool on) { dragMode = on; }
  static void StopDragging();
  static void clearAll();  // ends dragging, and forgets the picked cell and the slots, which belong to the scene

  Event<> onPreDragStarted, onPostDragStarted;

  void Init(Live<ScrollView> scroll, Live<Rect> dragParent, float pressTime, float maxScrollVelocity,
            std::function<int(Node&)> getDragData);
  void Clear();  // disables dragging
  void StartDrag();
  void Reset();

  void onFrame() override;
  void onPointerExit(PointerEvent&) override { isPressing_ = false; }

 private:
  Routine holdToDrag();
  static inline Live<DragHandler> dragHandlerBeingDragged_;
  static inline Live<ScrollView> frozen_;  // kept here, since the dragged cell may be destroyed before the drag ends

  Live<ScrollView> scrollRect_;
  Live<Rect> dragParent_;
  float pressTime_ = 0, maxScrollVelocityInDrag_ = 0, pressTimer_ = 0;
  bool isPressing_ = false;
  std::function<int(Node&)> getDragData_;
};

// Moves the dragged copy with the finger.
class Dragging : public Component {
 public:
  void Init(Live<Rect> dragParent);
  void onFrame() override;

 private:
  void follow();
  Live<Rect> dragParent_;
};

// Receives the data of a cell that is dropped on it, or of a picked one when it is tapped.
class DropSlot : public Component, public EnterHandler {
 public:
  static inline Live<DropSlot> slotEntered;  // the slot that the finger entered last
  Event<int> callback;

  static bool IsPicked() { return DragHandler::pickedData != 0; }
  bool onTab();  // returns false if nothing was picked
  void onPointerEnter(PointerEvent&) override { slotEntered = *this; }
};

}  // namespace Kelvo
