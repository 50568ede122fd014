/*
 * Collects a node's graphics, once or on each activation, and writes the value that the base class
 * reads from the curve into their alpha.
 */
#include "Kelvo/ui/motion/AlphaAnimation.h"

#include "engine/ui/Canvas.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AlphaAnimation)

void AlphaAnimation::RefreshGraphics() {
  graphics_ = empty;
  for (auto& graphic : node().getBelow<Graphic>(false)) graphics_.add(graphic);
}

void AlphaAnimation::onEnable() {
  // Comes first because the base call may already show a value.
  if (autoRefreshGraphics) RefreshGraphics();
  CurveAnimation::onEnable();
}

void AlphaAnimation::show(float value) {
  if (graphics_.isAbsent()) RefreshGraphics();
  for (auto& graphic : graphics_)
    if (graphic) graphic->colour.a = value;
}

}  // namespace Kelvo
