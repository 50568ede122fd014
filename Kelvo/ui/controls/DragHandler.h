#pragma once
#include <functional>

#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A cell that a finger takes out of its list when it stays on it for a while. A copy follows the finger, and the slot
// under its release gets the cell's data. There is one drag at a time.
class DragHandler : public Component, public ExitHandler {
 public:
  static inline Live<Node> draggingSource;  // the cell
  static inline int draggingData = 0;
  static inline int pickedData = 0;     // chosen by a tap instead, 0 for none
  static inline bool dragMode = false;  // slots are being edited
  static inline Live<Node> itemBeingDragged;
  static void SetPickedDragging(int dataId) { pickedData = dataId; }
  static void SetDragMode(bool on) { dragMode = on; }
  static void StopDragging();
  static void StaticInit();

  Event<> onPreDragStarted, onPostDragStarted;

  void Init(Live<ScrollView> scroll, Live<Rect> dragParent, float pressTime, float maxScrollVelocity,
            std::function<int(Node&)> getDragData);
  void Clear();  // it can't be dragged any more
  void StartDrag();
  void Reset();

  void onFrame() override;
  void onPointerExit(PointerEvent&) override { isPressing_ = false; }

 private:
  Routine holdToDrag();
  static inline Live<DragHandler> dragHandlerBeingDragged_;
  static inline Live<ScrollView> frozen_;  // also when the cell is gone by the end

  Live<ScrollView> scrollRect_;
  Live<Rect> dragParent_;
  float pressTime_ = 0, maxScrollVelocityInDrag_ = 0, pressTimer_ = 0;
  bool isPressing_ = false;
  std::function<int(Node&)> getDragData_;
};

// The copy under the finger.
class Dragging : public Component {
 public:
  void Init(Live<Rect> dragParent);
  void onFrame() override;

 private:
  void follow();
  Live<Rect> dragParent_;
};

// Takes what is dropped on it, or what was picked before a tap.
class DropSlot : public Component, public EnterHandler {
 public:
  static inline Live<DropSlot> slotEntered;  // the last one
  Event<int> callback;

  static bool IsPicked() { return DragHandler::pickedData != 0; }
  bool onTab();  // whether something was picked
  void onPointerEnter(PointerEvent&) override { slotEntered = *this; }
};

}  // namespace Kelvo
