#pragma once
#include <optional>

#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

ENUM(ScrollEnds, Elastic, Clamped);  // what meets a finger that pulls further than the content goes

// Shows a part of its content, which a finger moves. Switched off, it stays where it is.
class ScrollView : public Component, public DragBeginHandler, public DragMoveHandler, public DragEndHandler {
 public:
  Live<Rect> content;
  Live<Rect> viewport;  // that the content moves behind; the own rectangle when there is none
  bool horizontal = false, vertical = true;
  ScrollEnds ends = ScrollEnds::Elastic;
  FIELDS(content, viewport, horizontal, vertical, ends)

  // 0 at the left and the lower end of the content, 1 at the right and the upper one; outside of that while it is
  // pulled too far. What fits whole is at its upper left.
  Vector2 normalized() const;
  void setNormalized(const Vector2& place);  // at once, and it comes to rest
  Vector2 velocity;                          // of the content, in units for a second
  Event<Vector2> onChanged;                  // once a frame while it moves, and in the frame of the release

  void onLateFrame() override;
  void onDisable() override;
  void onDragBegin(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent& event) override;

 private:
  const Rect& view() const;
  Box contentBox() const;  // seen from the viewport's pivot
  Vector2 excess() const;  // that would bring the content back between its ends
  void move(const Vector2& by);
  bool finds(const PointerEvent& event, Vector2& place) const;
  bool isTouched() const;

  int finger_ = -1;          // that drags
  Vector2 from_, start_;     // where it began, and the content then
  std::optional<Box> last_;  // the content a frame ago
  bool released_ = false;
};

}  // namespace engine
