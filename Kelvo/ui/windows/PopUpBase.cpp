/*
 * Shows and hides a pop-up: DoShow() activates the node and plays a tween that shrinks it from 1.2
 * to normal size, and closing, at once or after the countdown in onFrame(), goes through
 * DoClose(), which tells the listeners.
 */
#include "Kelvo/ui/windows/PopUpBase.h"

#include "Kelvo/ui/motion/ScaleTween.h"

namespace Kelvo {

bool PopUpBase::isActive() const { return node().active(); }

ScaleTween& PopUpBase::showTween() {
  if (!showTween_) {
    auto& tween = node().add<ScaleTween>();
    tween.s = 1.2f;
    tween.e = 1;
    tween.duration = 0.3f;
    tween.hideOnFinish = false;
    tween.easeType = EaseValue::Method::EaseOut;
    showTween_ = tween;
  }
  return *showTween_;
}

void PopUpBase::DoShow() {
  node().setActive(true);
  if (showTweenEnabled) showTween().Play();
}

void PopUpBase::Close(float delay) {
  // A new delay replaces the one still running, even if it is longer.
  if (delay > 0) closingAfter_ = delay;
  if (delay == 0) DoClose();
}

void PopUpBase::DoClose() {
  closingAfter_ = 0;  // cancels a delayed close, which would end the next show early
  node().setActive(false);
  OnClose.raise(*this);
}

void PopUpBase::onFrame() {
  if (closingAfter_ <= 0 || !isClosingDelayPlay) return;
  closingAfter_ -= frameTime.delta;
  if (closingAfter_ <= 0) DoClose();
}

}  // namespace Kelvo
