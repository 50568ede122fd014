/*
 * Runs a number on a label from a start to an end value, as routines that wait between updates.
 * BeginCounting stores the range and starts count(), which waits for the delay, picks steps or an
 * even run, and finally sets the exact end value. The range is shared by old and new routines, so
 * each one compares its id with id_ before it uses the range again.
 */
#include "Kelvo/ui/text/CountingWidget.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(CountingWidget)

void CountingWidget::onWake() {
  if (tmp_labelNumber) initialScale_ = tmp_labelNumber->node().scale();
}

void CountingWidget::Set(int val, bool playEffect) {
  if (std::exchange(curNumber_, val) == val || !tmp_labelNumber) return;
  tmp_labelNumber->setText(format(useSign && val >= 1 ? "+{0}" : "{0}", val));
  if (playEffect && poppingEffectScale != 1) tmp_labelNumber->node().setScale(initialScale_ * poppingEffectScale);
}

void CountingWidget::BeginCounting(int start, int end, float duration) {
  // Forgetting the current number makes Set(start) write the label even if it already shows that
  // value.
  curNumber_.reset();
  startNumber_ = start;
  endNumber_ = end;
  duration_ = duration;
  isDone_ = false;
  Set(start);
  this->start(count(++id_));
}

Routine CountingWidget::count(int id) {
  if (delay > 0) co_await seconds(delay);
  // With nothing to count, a quarter of the duration passes before it is done.
  if (id == id_ && startNumber_ == endNumber_)
    co_await seconds(duration_ / 4);
  else if (interval > 0 && duration_ > 0)
    co_await countInSteps(id);
  else
    co_await countEvenly(id);
  if (id == id_) Set(endNumber_);
  isDone_ = true;
}

Routine CountingWidget::countEvenly(int id) {
  float passed = 0;
  while (id == id_ && passed < duration_) {
    // The difference is taken as a double because that of two ints may overflow.
    Set(toInt(startNumber_ + double(passed / duration_) * (double(endNumber_) - startNumber_)), true);
    passed += frameTime.delta;
    co_await nextFrame();
  }
}

Routine CountingWidget::countInSteps(int id) {
  // Going from 0 to 10 in 1 second with an interval of 0.3 gives steps of 3: 3, 6, 9, then 10 by
  // the limit below.
  int64_t from = startNumber_, to = endNumber_, step = toLong(interval * float(to - from) / duration_);
  // A step that rounds to 0 would never reach the end, so it is at least 1 in the direction of the
  // count.
  step = to > from ? std::max<int64_t>(step, 1) : std::min<int64_t>(step, -1);
  for (int64_t now = from; id == id_ && now != to;) {
    now = to > from ? std::min(now + step, to) : std::max(now + step, to);
    Set(int(now), true);
    co_await seconds(interval);
  }
}

}  // namespace Kelvo
