/*
 * Advances the time of a curve animation, reads the curve there and hands the value to the derived
 * class, which scales or moves its node.
 */
#include "Kelvo/ui/motion/CurveAnimation.h"

#include <algorithm>

#include "engine/ui/Rect.h"
#include "Kelvo/ui/motion/ValueTween.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ScaleAnimation, PositionAnimation)

void CurveAnimation::onEnable() {
  if (!autoPlay) return;
  elapsed_ = 0;
  updating_ = true;
  onFrame();
}

void CurveAnimation::onFrame() {
  if (!updating_) return;
  elapsed_ += frameTime.delta;
  float end = duration() + pause;
  bool over = style == EaseValue::Style::Once && elapsed_ > end;
  float time = over ? end : phaseOf(style, elapsed_, end) * end;
  // The clamp holds the curve at its middle during the pause. With a duration of 2 and a pause of
  // 3, the times 1, 2.5, 4 and 5 read the curve at 1, 1, 1 and 2.
  show(curve().at(time - std::clamp(time - duration() / 2, 0.f, pause)));
  if (!over) return;
  updating_ = false;
  if (deactivateGameObject) node().setActive(false);
  onComplete.raise();
}

void ScaleAnimation::show(float value) {
  // Keeps the first scale, so that later values don't build on each other.
  if (initScale == Vector3::zero) initScale = node().scale();
  node().setScale(initScale * value);
}

void PositionAnimation::show(float value) {
  auto place = Vector3::LerpUnclamped(startPosition, endPosition, value);
  if (posType == PosType::Normal) return node().setPos(place);
  if (auto* rect = node().rect()) rect->setAnchoredPos(place);
}

}  // namespace Kelvo
