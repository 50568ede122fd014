#pragma once
#include <optional>

#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

ENUM(ScrollEnds, Elastic, Clamped);  // behaviour when the content is dragged beyond its ends

// Shows a part of its content, which can be dragged. While the component is disabled, the content doesn't move.
class ScrollView : public Component, public DragBeginHandler, public DragMoveHandler, public DragEndHandler {
 public:
  Live<Rect> content;
  Live<Rect> viewport;  // area that shows the content; defaults to the node's own rectangle
  bool horizontal = false, vertical = true;
  ScrollEnds ends = ScrollEnds::Elastic;
  FIELDS(content, viewport, horizontal, vertical, ends)

  // Scroll position: 0 at the left and lower end of the content, 1 at the right and upper end, and beyond that while it
  // is dragged too far. Content that fits completely is at its upper left.
  Vector2 normalized() const;
  void setNormalized(const Vector2& place);  // moves immediately, and stops any movement
  bool scroll(float notches);                // of a mouse wheel; returns false if the content can't move any further
  Vector2 velocity;                          // speed of the content, in units per second
  Event<Vector2> onChanged;                  // raised once per frame while the content moves, and when it is released

  void onLateFrame() override;
  void onDisable() override;
  void onDragBegin(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent& event) override;

 private:
  const Rect& view() const;
  Box contentBox() const;  // relative to the viewport's pivot
  Vector2 excess() const;  // movement that brings the content back between its ends
  void move(const Vector2& by);
  bool toViewport(const PointerEvent& event, Vector2& place) const;
  bool isTouched() const;

  int finger_ = -1;          // finger that drags the content; -1 if there is none
  Vector2 from_, start_;     // positions of the finger and the content when the drag began
  std::optional<Box> last_;  // contentBox() in the previous frame
  bool released_ = false;
};

}  // namespace engine
