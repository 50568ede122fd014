/*
 * Lets the player select a range of list indices by dragging either end of a bar on a track.
 * SetProvider() takes the list, places a marker for each value and selects everything. Positions
 * and indices are converted through step(), which depends on the track's width, so onFrame()
 * places everything anew when that changes. Drags, Reset() and SetRange() all end in DoSetRange(),
 * which keeps the end from lying before the start.
 */
#include "Kelvo/ui/controls/RangeSlider.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(RangeSlider)

void RangeSlider::plain(Node& node) {
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  node.add<Image>().bare = look.field;
  auto part = [&](const char* name, Node& parent) -> Image& {
    auto& image = create(name, &parent).add<Image>();
    image.rect().setAnchors({0, 0.5f}, {0, 0.5f});
    image.rect().setAnchoredPos({});
    image.hitTarget = false;
    return image;
  };
  auto& track = part("Track", node);
  track.rect().setAnchors({0, 0}, {1, 1});
  track.rect().fill({look.margin, 0});
  track.bare = {0, 0, 0, 0};
  auto& bar = part("Bar", track.node());
  // With the pivot at its left edge, the bar can be placed at the start index and grow to the
  // right.
  bar.rect().setPivot({0, 0.5f});
  bar.rect().setSize({0, look.gap});
  bar.bare = look.button;
  auto& marker = part("Marker", track.node());
  marker.rect().setSize({look.gap, look.line / 2});
  marker.bare = look.faint;
  markerPivot = track.rect();
  slideRect = bar.rect();
  markerTemplate = marker.node();
}

void RangeSlider::logWrongType(std::string_view type) { Logger::error("Invalid type conversion " + std::string(type)); }

void RangeSlider::SetProvider(Ref<IDataProvider> provider) {
  provider_ = std::move(provider);
  int count = elemCount();
  CreateMarkers(count);
  // A shorter list leaves surplus markers, which are hidden and kept for reuse. CreateMarkers()
  // may also have made none, hence the bound.
  for (int i = 0; i < int(markers_.size()); ++i) {
    markers_[i]->setActive(i < count);
    if (i < count) provider_->SetMarker(i, *markers_[i]);
  }
  Reset();
}

void RangeSlider::CreateMarkers(int count) {
  if (!markerTemplate || !markerPivot) return;
  markerTemplate->setActive(false);
  // Remembering the width keeps onFrame() idle until the layout changes it.
  width_ = markerPivot->size().x;
  std::erase_if(markers_, [](auto& marker) { return !marker; });
  while (int(markers_.size()) < count) markers_.push_back(copy(*markerTemplate, &markerPivot->node()));
  for (int i = 0; i < count; ++i) {
    markers_[i]->setActive(true);
    // CalcLocalPos() counts from the left edge of the track, so the position of that edge is
    // added.
    markers_[i]->setPos({markerPivot->box().x + CalcLocalPos(i), 0, 0});
  }
}

// Updates the markers if the layout has changed the width of the track.
void RangeSlider::onFrame() {
  if (!markerPivot || markerPivot->size().x == width_) return;
  CreateMarkers(elemCount());
  // The selected indices stay the same, so listeners aren't notified.
  SetRange(startIdx_, endIdx_);
}

// An empty list gives the range 0 to 0 instead of an end of -1.
void RangeSlider::Reset() { DoSetRange(0, std::max(0, elemCount() - 1), true); }

void RangeSlider::DoSetRange(int start, int end, bool notify) {
  startIdx_ = start;
  // Dragging the start past the end pushes the end along: 4 and 3 become 4 and 4. An end dragged
  // before the start stops at the start.
  endIdx_ = std::max(start, end);
  if (slideRect) {
    slideRect->setAnchoredPos({CalcLocalPos(startIdx_), slideRect->anchoredPos().y});
    slideRect->setSize(Axis::Horizontal, CalcLocalPos(endIdx_) - CalcLocalPos(startIdx_));
  }
  if (notify) onValueChanged.raise(startIdx_, endIdx_);
}

float RangeSlider::step() const {
  int count = elemCount();
  // There is one interval fewer than values: five values on a track of 400 are 100 apart.
  return count > 1 && markerPivot ? markerPivot->size().x / float(count - 1) : 0;
}

float RangeSlider::CalcLocalPos(int idx) const { return step() * float(idx); }

int RangeSlider::CalcIdx(float localPosX) const {
  float step = this->step();
  // Adding 0.5 before rounding down selects the nearest value: with a step of 100, 149 gives 1 and
  // 151 gives 2. Places beyond the track give the first or last index, and a step of 0 is never
  // divided by.
  return step > 0 ? std::clamp(toInt(std::floor(localPosX / step + 0.5f)), 0, elemCount() - 1) : 0;
}

// Dragging

bool RangeSlider::find(const PointerEvent& event, int& idx) const {
  Vector2 place;
  if (!markerPivot || !screenToLocal(*markerPivot, event.pos, event.pressCamera.get(), place)) return false;
  idx = CalcIdx(place.x - markerPivot->box().x);
  return true;
}

void RangeSlider::onDragBegin(PointerEvent& event) {
  auto press = event;
  // The finger may have moved on before the drag was recognized, so the handle is chosen by where
  // it was pressed. If no handle is there, neither flag is set and the range stays as it is.
  press.pos = event.pressPos;
  int idx = 0;
  if (!find(press, idx)) return;
  draggingLeft_ = idx == startIdx_;
  draggingRight_ = idx == endIdx_;
}

void RangeSlider::onDrag(PointerEvent& event) {
  int idx = 0;
  if (!find(event, idx)) return;
  int start = startIdx_, end = endIdx_;
  // Both handles were at the same place: the direction selects one.
  if (draggingLeft_ && draggingRight_ && idx != start) (idx < start ? draggingRight_ : draggingLeft_) = false;
  // Until the finger reaches another value both flags stay set, and setting the end to the same
  // index changes nothing. From 2 and 2, moving to 0 clears the right flag, so the start becomes
  // 0.
  if (draggingRight_)
    end = idx;
  else if (draggingLeft_)
    start = idx;
  DoSetRange(start, end, true);
}

}  // namespace Kelvo
