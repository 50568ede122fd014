/*
 * Keeps a number within a range and shows it by the anchors of a handle and a fill, or by the fill
 * of an image. Presses, clicks and drags go through follow(), which turns the pointer's place on
 * the track into a value, and setValue() rounds, limits, shows and reports it. Inside an enabled
 * view that scrolls across the slider, a press alone changes nothing; the value waits for a click
 * or a drag.
 */
#include "engine/ui/Slider.h"

#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Slider)

void Slider::setValue(float value) {
  if (wholeNumber_) value = std::round(value);
  value = std::min(max_, std::max(min_, value));  // NaN becomes the minimum
  if (value == value_) return;
  value_ = value;
  show();
  onChanged.raise(value);
}

void Slider::setRange(float min, float max) {
  min_ = min;
  max_ = max;
  // Needed although setValue() follows, which returns early if the value still fits: 5 is half of
  // 0 to 10, but a quarter of 0 to 20.
  show();
  setValue(value_);
}

void Slider::setWholeNumber(bool on) {
  wholeNumber_ = on;
  setValue(value_);
}

bool Slider::mayScroll() const {
  auto view = node().getAbove<ScrollView>();
  return view && view->enabled() && (axis == Axis::Horizontal ? view->vertical : view->horizontal);
}

void Slider::onPointerDown(PointerEvent& event) {
  if (mayScroll()) return;  // wait for the direction of the finger
  event.dragging = true;
  follow(event);
}

void Slider::onPointerClick(PointerEvent& event) {
  event.used = interactable;
  follow(event);
}

void Slider::onDragBegin(PointerEvent& event) {
  auto way = event.pos - event.pressPos;
  auto across = axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
  // Where a view may scroll, a horizontal slider takes a movement of (10, 4) but not one of (4,
  // 10).
  event.used = !mayScroll() || std::abs(along(axis, way)) >= std::abs(along(across, way));
}

void Slider::follow(const PointerEvent& event) {
  // The handle moves in its parent, which may leave a margin at both ends.
  auto* track = handle && handle->node().parent() ? handle->node().parent()->rect() : nullptr;
  if (!track) track = &Rect::of(node());
  Vector2 place;
  if (!interactable || !screenToLocal(*track, event.pos, event.pressCamera.get(), place)) return;
  float length = along(axis, track->size());
  if (length <= 0) return;
  float share = (along(axis, place) - along(axis, track->box().min())) / length;
  setValue(min_ + (max_ - min_) * std::clamp(share, 0.0f, 1.0f));
}

void Slider::show() {
  if (auto image = fill ? fill->node().get<Image>() : nullptr; image && image->fillKind != FillKind::None) {
    image->fill = share();
  } else if (fill) {
    auto end = fill->anchorMax();
    along(axis, end) = share();
    fill->setAnchors(fill->anchorMin(), end);
  }
  if (!handle) return;
  auto low = handle->anchorMin(), high = handle->anchorMax();
  along(axis, low) = along(axis, high) = share();
  handle->setAnchors(low, high);
}

}  // namespace engine
