#pragma once
#include "engine/ui/Control.h"

namespace engine {

// A number that a finger sets, or a gauge that only shows one. In something that scrolls across it, it leaves the
// finger to that unless it moves along the bar.
class Slider : public Control,
               public DownHandler,
               public ClickHandler,
               public DragBeginHandler,
               public DragMoveHandler {
 public:
  Axis axis = Axis::Horizontal;
  Live<Rect> fill;    // reaches from the low end to the value; an image that fills itself does so instead
  Live<Rect> handle;  // stands at the value
  FIELDS(base<Control>(this), axis, fill, handle, named("min", min_), named("max", max_),
         named("wholeNumber", wholeNumber_), named("value", value_))

  float value() const { return value_; }
  float min() const { return min_; }
  float max() const { return max_; }
  bool wholeNumber() const { return wholeNumber_; }
  float share() const { return max_ > min_ ? (value_ - min_) / (max_ - min_) : 0; }
  // What they change of the value is told before they return.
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
