/*
 * Requests to redraw only set a flag or a due tick. runFrame() turns them into at most one
 * DoInvalidate() per frame and waits until there is team info, while Show(true) draws at once
 * without asking for it. Errors thrown while drawing are logged and go no further.
 */
#include "Kelvo/ui/windows/WidgetBase.h"

#include <utility>

#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

bool WidgetBase::isActive() const { return isAlive() && node().active(); }

void WidgetBase::Show(bool show) {
  if (isAlive()) node().setActive(show);
  if (show) redraw();
}

bool WidgetBase::Close() {
  Show(false);
  return !isActive();
}

void WidgetBase::Invalidate() { invalidated_ = true; }

void WidgetBase::InvalidateNow() {
  invalidated_ = true;
  redrawIfAsked();
}

void WidgetBase::InvalidateAt(uint32_t seconds) { InvalidateAtTick(TimeUtil::USecToTick(seconds)); }

void WidgetBase::InvalidateAtTick(int64_t tick) {
  // Zero or less means that nothing is scheduled. After 500, a request for 300 wins and one for
  // 900 changes nothing.
  if (invalidateTick_ <= 0 || tick < invalidateTick_) invalidateTick_ = tick;
}

void WidgetBase::runFrame() {
  // Drawing may hide or destroy the widget, so its state is checked again before onFrame().
  if (!redrawIfAsked() || isActiveAndEnabled()) onFrame();
}

bool WidgetBase::redrawIfAsked() {
  if (!Session::getTeamInfo()) return false;
  if (invalidateTick_ > 0 && TimeUtil::GetCurrentTick() >= invalidateTick_) {
    invalidateTick_ = 0;
    invalidated_ = true;
  }
  if (!invalidated_) return false;
  redraw();
  invalidated_ = false;  // also reset after an error, which would otherwise occur again in each frame
  return true;
}

void WidgetBase::redraw() {
  // Restoring the former value keeps the flag set when one redraw runs inside another.
  bool isPart = std::exchange(isRedrawing_, true);
  try {
    if (isAlive()) DoInvalidate();
  } catch (...) {
    Logger::exception("While redrawing " + hostName());
  }
  isRedrawing_ = isPart;
}

}  // namespace Kelvo
