/*
 * Moves a content rectangle within a viewport by drags, wheel steps and its own momentum.
 * Positions are compared as boxes seen from the viewport's pivot, and excess() tells how far the
 * content must go back to lie between its ends. A drag first stores where finger and content were,
 * and onDrag() places the content from that. Meanwhile onLateFrame() measures the speed; once
 * finger_ is -1 again, it lets the content coast or return.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(ScrollView)

namespace {

constexpr float returnSeconds = 0.1f;  // time in which elastic content returns most of the way to its end
constexpr float speedLeft = 0.135f;    // fraction of the speed that remains one second after the release
constexpr float stretch = 0.55f;       // how far the content follows a drag beyond its end, at first

// The further the content is pulled beyond its end, the less it follows.
float follow(float beyond, float size) {
  if (size <= 0) return 0;
  // Starts at 0.55 of the pull and approaches size without reaching it: 80 units beyond the end of
  // a view of 100 give (1 - 1 / 1.44) * 100, about 31.
  return std::copysign((1 - 1 / (std::abs(beyond) * stretch / size + 1)) * size, beyond);
}

}  // namespace

const Rect& ScrollView::view() const { return viewport ? *viewport : Rect::of(node()); }

Box ScrollView::contentBox() const {
  auto box = content->box();
  Vector2 low = Vector2::positiveInfinity, high = Vector2::negativeInfinity;
  // All four corners are needed because a rotated node on the way up can make any of them the
  // outermost.
  for (auto corner : {box.min(), box.max(), Vector2{box.x, box.max().y}, Vector2{box.max().x, box.y}}) {
    Vector3 place = corner;
    for (auto* at = &content->node(); at && at != &view().node(); at = at->parent().get())
      place = at->pos() + at->rot() * Vector3::Scale(at->scale(), place);
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vector2 ScrollView::normalized() const {
  if (!content) return {0, 1};
  auto inner = contentBox(), outer = view().box();
  Vector2 hidden = inner.size() - outer.size();
  return {hidden.x > 0 ? (outer.x - inner.x) / hidden.x : 0, hidden.y > 0 ? (outer.y - inner.y) / hidden.y : 1};
}

void ScrollView::setNormalized(const Vector2& place) {
  velocity = {};
  if (!content) return;
  auto inner = contentBox(), outer = view().box();
  // An axis with hidden content moves even if dragging along it is turned off, and place isn't
  // limited to 0 to 1.
  auto hidden = inner.size() - outer.size(), way = outer.min() - place * hidden - inner.min(), back = excess();
  move({hidden.x > 0 ? way.x : back.x, hidden.y > 0 ? way.y : back.y});
}

bool ScrollView::scroll(float notches) {
  constexpr float notch = 80;  // in units, about one row of a list
  if (!content) return false;
  auto before = content->node().pos();
  velocity = {};
  move(vertical ? Vector2(0, -notches * notch) : Vector2(horizontal ? notches * notch : 0, 0));
  // The wheel stops at the ends even if they are elastic, so the comparison below gives false once
  // the content can go no further.
  move(excess());
  return content->node().pos() != before;
}

void ScrollView::move(const Vector2& by) {
  if (!by.Equals({})) content->node().setPos(content->node().pos() + Vector3(by));
}

Vector2 ScrollView::excess() const {
  auto inner = contentBox(), outer = view().box();
  auto back = [](float low, float high, float outerLow, float outerHigh, bool fitsHigh) {
    if (high - low <= outerHigh - outerLow) return fitsHigh ? outerHigh - high : outerLow - low;
    return low > outerLow ? outerLow - low : high < outerHigh ? outerHigh - high : 0;
  };
  return {horizontal ? back(inner.x, inner.max().x, outer.x, outer.max().x, false) : 0,
          vertical ? back(inner.y, inner.max().y, outer.y, outer.max().y, true) : 0};
}

bool ScrollView::toViewport(const PointerEvent& event, Vector2& place) const {
  return screenToLocal(view(), event.pos, event.pressCamera.get(), place);
}

void ScrollView::onDragBegin(PointerEvent& event) {
  // toViewport() comes last because it writes from_: a second finger must not replace the start of
  // the running drag.
  if (finger_ >= 0 || !content || !toViewport(event, from_)) return;
  finger_ = event.finger;
  start_ = content->node().pos();
}

void ScrollView::onDrag(PointerEvent& event) {
  Vector2 place;
  if (event.finger != finger_ || !content || !toViewport(event, place)) return;
  // Counted from the start of the drag, not from the previous event, so that the elastic lag
  // doesn't add up and the content meets the finger again on its way back.
  auto way = start_ + place - from_ - Vector2(content->node().pos());
  move({horizontal ? way.x : 0, vertical ? way.y : 0});
  auto back = excess();
  if (ends == ScrollEnds::Elastic) back += {follow(-back.x, view().size().x), follow(-back.y, view().size().y)};
  move(back);
}

void ScrollView::onDragEnd(PointerEvent& event) {
  if (event.finger != finger_) return;
  finger_ = -1;
  released_ = true;
}

void ScrollView::onDisable() {
  finger_ = -1;
  velocity = {};
}

// Returns whether a new touch is on the view, which stops moving content.
bool ScrollView::isTouched() const {
  auto canvas = node().getAbove<Canvas>();
  auto camera = canvas ? canvas->viewCamera() : nullptr;
  auto& touches = input().touches();
  return std::any_of(touches.begin(), touches.end(),
                     [&](auto& touch) { return touch.wentDown && contains(view(), touch.pos, camera.get()); });
}

void ScrollView::onLateFrame() {
  if (!content) return;
  float seconds = frameTime.unscaledDelta;
  if (finger_ >= 0) {
    // A resize isn't a movement.
    if (auto box = contentBox(); seconds > 0 && last_ && box.size() == last_->size())
      velocity = Vector2::Lerp(velocity, (box.min() - last_->min()) / seconds, seconds * 10);
  } else {
    if (!velocity.Equals({}) && isTouched()) velocity = {};
    auto back = excess();
    for (auto axis : {Axis::Horizontal, Axis::Vertical}) {
      float& speed = along(axis, velocity);
      float& way = along(axis, back);
      if (way != 0 && ends == ScrollEnds::Elastic) {
        speed = 0;
        // After returnSeconds, exp(-3) or 5% of the way is left, whatever the frame rate. The last
        // half unit is taken at once, so that the return ends instead of creeping on.
        way = std::abs(way) < 0.5f ? way : way * (1 - std::exp(-3 * seconds / returnSeconds));
      } else if (way == 0) {
        speed *= std::pow(speedLeft, seconds);
        if (std::abs(speed) < 1) speed = 0;
        way = speed * seconds;
      }
    }
    move(back);
    if (ends == ScrollEnds::Clamped) move(excess());
  }
  auto box = contentBox();
  bool moved = last_ && box != *last_;
  last_ = box;
  // exchange() must come first: behind moved it could be skipped, and the flag would raise the
  // event again in a later frame.
  if (std::exchange(released_, false) || moved) onChanged.raise(normalized());
}

}  // namespace engine
