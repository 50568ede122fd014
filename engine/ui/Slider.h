#pragma once
#include "engine/ui/Control.h"

namespace engine {

// Lets the player choose a number, or only shows it as a gauge. In a view that scrolls across the slider, it takes only
// drags along its own axis.
class Slider : public Control,
               public DownHandler,
               public ClickHandler,
               public DragBeginHandler,
               public DragMoveHandler {
 public:
  Axis axis = Axis::Horizontal;
  Live<Rect> fill;    // stretched from the low end to the value; an Image with a fillKind is filled instead
  Live<Rect> handle;  // placed at the value
  FIELDS(base<Control>(this), axis, fill, handle, named("min", min_), named("max", max_),
         named("wholeNumber", wholeNumber_), named("value", value_))

  float value() const { return value_; }
  float min() const { return min_; }
  float max() const { return max_; }
  bool wholeNumber() const { return wholeNumber_; }
  float share() const { return max_ > min_ ? (value_ - min_) / (max_ - min_) : 0; }
  // These raise onChanged before they return, if they change the value.
  void setValue(float value);
  void setRange(float min, float max);
  void setWholeNumber(bool on);
  Event<float> onChanged;

  void onWake() override { show(); }
  void onPointerDown(PointerEvent& event) override;
  void onPointerClick(PointerEvent& event) override;
  void onDragBegin(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override { follow(event); }

 private:
  bool mayScroll() const;
  void follow(const PointerEvent& event);
  void show();
  float min_ = 0, max_ = 1, value_ = 0;
  bool wholeNumber_ = false;
};

}  // namespace engine
