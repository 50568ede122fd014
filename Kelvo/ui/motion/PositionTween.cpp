/*
 * Moves or rotates a node by the progress that the base class gives for each frame. The static
 * Play() reuses a tween that the node already has, so a new call replaces the running movement.
 */
#include "Kelvo/ui/motion/PositionTween.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Rect.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PositionTween, RotateTween)

void PositionTween::onWake() {
  startpos_ = node().pos();
  if (auto* rect = node().rect()) startpos_ = {rect->anchoredPos().x, rect->anchoredPos().y, startpos_.z};
}

void PositionTween::Play(bool backwards) {
  rewind = backwards;
  restart();
  apply(progress());
}

void PositionTween::Play(Node& node, const Vector3& start, const Vector3& end, float duration, bool hideOnFinish,
                         EaseValue::Method easeType, EaseValue::Style style) {
  auto& tween = SceneHelper::GetOrAddComponent<PositionTween>(node);
  tween.s = start;
  tween.e = end;
  tween.set(duration, hideOnFinish, easeType, style);
  tween.Play(false);
}

void PositionTween::onFrame() {
  float v = advance();
  // Hiding skips the last step, while a tween that stays visible is disabled and still placed at
  // its end.
  if (isOver()) {
    if (hideOnFinish) return node().setActive(false);
    setEnabled(false);
  }
  apply(v);
}

void PositionTween::apply(float v) {
  float t = std::clamp(rewind ? 1 - v : v, 0.0f, 1.0f);
  auto place = Vector3::LerpUnclamped(s, e, t);
  // Avoids a rounding error of the interpolation at the end.
  if (t == 1) place = e;
  if (relative) place += startpos_;
  auto* rect = node().rect();
  if (!rect) return node().setPos(place);
  auto pos = node().pos();
  // The anchored position sets x and y, so z needs its own call.
  if (pos.z != place.z) node().setPos({pos.x, pos.y, place.z});
  rect->setAnchoredPos(place);
}

void RotateTween::setDuration(float seconds) {
  // Drops whole turns and scales the rest. After 3 seconds at a duration of 2, setDuration(4)
  // gives 1 / 2 * 4 = 2, which is still halfway.
  elapsed_ = duration > 0 ? std::fmod(elapsed_, duration) / duration * seconds : 0;
  duration = seconds;
}

void RotateTween::onFrame() {
  if (duration < 0) duration = 1;
  float v = advance();
  if (isOver()) return hideOnFinish ? node().setActive(false) : setEnabled(false);
  node().setRot(Quaternion::Euler(Vector3::LerpUnclamped(s, e, v)));
}

}  // namespace Kelvo
