/*
 * Tells a tap from a long press by following one finger from press to lift. onFrame() either
 * cancels the press because the finger has moved too far or raises onHold once the time is up;
 * lifting the finger or disabling the button ends both states through release().
 */
#include "Kelvo/ui/controls/LongPressButton.h"

#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LongPressButton)

void LongPressButton::onPointerDown(PointerEvent& event) {
  ButtonHandler::onPointerDown(event);
  pressing_ = true;
  finger_ = event.finger;
  pressedPos_ = event.pos;
  time_ = 0;
}

void LongPressButton::onFrame() {
  if (!pressing_ || holding_) return;
  for (auto& touch : input().touches())
    if (touch.finger == finger_ && Vector2::Distance(touch.pos, pressedPos_) > DragStartLimit) pressing_ = false;
  time_ += frameTime.unscaledDelta;
  // A lock only delays the hold: the time keeps counting, so onHold follows in the first unlocked
  // frame if the press still lasts.
  if (!pressing_ || time_ < HoldLimitTime || CustomRaycaster::IsLocked()) return;
  holding_ = true;
  onHold.raise();
}

void LongPressButton::onPointerUp(PointerEvent& event) {
  // This has to be worked out before release() clears both flags.
  bool tapped = pressing_ && !holding_ && event.click;
  release();
  if (tapped) onClick();
}

void LongPressButton::release() {
  pressing_ = false;
  if (std::exchange(holding_, false)) onRelease.raise();
}

}  // namespace Kelvo
