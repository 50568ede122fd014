/*
 * Scales nodes in two ways: ScaleTween by the progress of its base class, with easing and styles,
 * and ScaleAni by its own linear clock, which stops at the target.
 */
#include "Kelvo/ui/motion/ScaleTween.h"

#include <algorithm>

#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ScaleTween, ScaleAni)

void ScaleTween::Play(Node& node, float start, float end, float duration, bool hideOnFinish, EaseValue::Method easeType,
                      EaseValue::Style style) {
  auto& tween = SceneHelper::GetOrAddComponent<ScaleTween>(node);
  tween.s = start;
  tween.e = end;
  tween.set(duration, hideOnFinish, easeType, style);
  tween.Play();
}

void ScaleTween::onFrame() {
  float v = advance();
  if (isOver() && hideOnFinish) return node().setActive(false);
  node().setScale(Vector3::one * (s + (e - s) * v));
}

// Changes no scale itself; the next onFrame() does.
void ScaleAni::Play(const Vector3& from, const Vector3& to, float seconds) {
  elapsed_ = 0;
  playing = true;
  start = from;
  target = to;
  duration = seconds;
}

void ScaleAni::onFrame() {
  if (!playing) return;
  elapsed_ += frameTime.delta;
  // A duration of 0 jumps to the target and avoids a division by zero. The clamp makes the last
  // step land on the target before playing is cleared.
  float t = duration > 0 ? std::clamp(elapsed_ / duration, 0.0f, 1.0f) : 1;
  node().setScale(Vector3::LerpUnclamped(start, target, t));
  playing = t < 1;
}

}  // namespace Kelvo
