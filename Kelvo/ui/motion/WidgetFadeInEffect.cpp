/*
 * Plays entrance animations by putting each part into a start state and tweening it to its final
 * one. The sliding variant measures its parts in build() and keeps the results in elems_ until the
 * objects are replaced or stopped. Running tweens are finished before a new run, so that the parts
 * start from settled positions.
 */
#include "Kelvo/ui/motion/WidgetFadeInEffect.h"

#include <cmath>
#include <set>

#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(WidgetFadeInEffect, WidgetFadeInEffect_FromSide, WidgetFadeInEffect_ScaleUp)

void WidgetFadeInEffect::Stop() {
  for (auto& object : objs)
    if (object) finishTweens(object.get());
}

// Play() compares only the sizes of the two lists, so the old measurements must go here, or a new
// list of equal length would reuse them.
void WidgetFadeInEffect_FromSide::SetObjects(List<Live<Node>> objects) {
  WidgetFadeInEffect::SetObjects(std::move(objects));
  elems_ = empty;
}

// Also drops the objects, so a later Play() moves nothing until SetObjects() is called again.
void WidgetFadeInEffect_FromSide::Stop() {
  WidgetFadeInEffect::Stop();
  SetObjects(empty);
}

void WidgetFadeInEffect_FromSide::Play() {
  WidgetFadeInEffect::Stop();  // finishes an animation that is still playing
  // The layout has to place the parts before it is switched off, because build() reads their
  // positions as the final ones.
  rebuildNow(Rect::of(node()));
  if (auto layout = node().get<LayoutGroup>()) layout->setEnabled(false);  // the layout would move the parts back
  if (elems_.size() != objs.size()) build();
  for (auto& elem : elems_) {
    if (!elem.tr) continue;
    elem.tr->setPos(elem.oriPos + elem.fromDir * fromDist);
    tweenPos(*elem.tr, elem.oriPos, duration).ease(ease).delay(elem.delay);
  }
}

void WidgetFadeInEffect_FromSide::build() {
  // Parts measured earlier go back to their saved positions first, so that no displaced position
  // is taken for a final one.
  for (auto& elem : elems_)
    if (elem.tr) elem.tr->setPos(elem.oriPos);
  elems_ = empty;
  // The sets sort the distinct gaps, and a part's delay depends on the rank of its gap, not on its
  // size. Line gaps of 0, 12 and 30 have ranks 0, 1 and 2, so at 0.07 seconds per line the last
  // one waits 0.14 seconds.
  std::set<int> columns, lines;
  for (auto& object : objs) {
    // A missing object gets a blank entry, which keeps both lists equally long; otherwise Play()
    // would measure again each time.
    elems_.add(object ? elemOf(*object) : ElemData());
    if (!object) continue;
    columns.insert(elems_.last().gapX);
    lines.insert(elems_.last().gapY);
  }
  auto place = [](const std::set<int>& gaps, int gap) { return float(std::distance(gaps.begin(), gaps.find(gap))); };
  for (auto& elem : elems_)
    if (elem.tr) elem.delay = delayPerLine.y * place(lines, elem.gapY) + delayPerLine.x * place(columns, elem.gapX);
}

WidgetFadeInEffect_FromSide::ElemData WidgetFadeInEffect_FromSide::elemOf(Node& object) const {
  // Position and screen size are in canvas units.
  auto canvas = object.getAbove<Canvas>();
  auto camera = canvas ? canvas->viewCamera() : nullptr;
  float scale = canvas ? canvas->root().scale : 1;
  Vector2 place = camera ? camera->worldToScreen(object.worldPos()) : object.worldPos();
  place = place / scale;
  auto size = screen.size() / scale;

  auto direction = [&]() -> Vector3 {
    switch (fromSide) {
      case FromSide::Right:
        return Vector3::right;
      case FromSide::Top:
        return Vector3::up;
      case FromSide::Bottom:
        return Vector3::down;
      case FromSide::BothSide:
        return place.x < std::floor(size.x / 2) ? Vector3::left : Vector3::right;
      default:
        return Vector3::left;
    }
  };
  // Rounding down to steps of ten lets slightly misaligned parts share a line: 47 units give 4,
  // and so do 42. The distance has no sign, so parts on opposite sides of the pivot can share a
  // step too.
  auto gap = [](float from, float to) { return toInt(std::floor(std::abs(from - to) / 10)); };
  return {.tr = object,
          .oriPos = object.pos(),
          .fromDir = direction(),
          .gapX = gap(place.x, pivotRate.x * size.x),
          .gapY = gap(place.y, pivotRate.y * size.y)};
}

void WidgetFadeInEffect_ScaleUp::Play() {
  Stop();
  for (int i = 0; i < objs.size(); ++i) {
    if (!objs[i]) continue;
    objs[i]->setScale(Vector3::one * fromScale);
    // Delays grow with the index, and missing objects still use up their turn: with 0.1 seconds
    // per object, index 2 starts after 0.2 seconds.
    tweenScale(*objs[i], Vector3::one * toScale, scaleDuration).ease(ease).delay(delayPerObj * float(i));
  }
}

}  // namespace Kelvo
