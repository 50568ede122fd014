/*
 * Keeps the time text of a label current through a component on the label's node. The static
 * setters choose a kind and a set of texts, and doSetUpdater() stores them in that component and
 * calls begin(). This shows the text at once and, on an active label, runs a coroutine that calls
 * refresh() every second. A custom callback takes the place of the time when one is set.
 */
#include "Kelvo/ui/text/UITimeUpdater.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"

namespace Kelvo {

using TimeStringUtil::fmtStr;
using enum UITimeUpdater::TimeStringType;

void UITimeUpdater::SetRemainTimePlane(Live<Label> label, USec nextTime, bool shorten) {
  doSetUpdater(label, RemainTime, fmtStr().plain, nextTime, shorten);
}
void UITimeUpdater::SetRemainTime(Live<Label> label, USec nextTime, bool shorten) {
  doSetUpdater(label, RemainTime, fmtStr().remain, nextTime, shorten);
}
void UITimeUpdater::SetRemainTimeToEnd(Live<Label> label, USec nextTime, bool shorten) {
  doSetUpdater(label, RemainTime, fmtStr().remainToEnd, nextTime, shorten);
}
void UITimeUpdater::SetRefreshMsg(Live<Label> label, USec lastTime, bool shorten) {
  SetRemainTime(label, lastTime, shorten);
}
void UITimeUpdater::SetBeforeEntryTime(Live<Label> label, USec nextTime, bool shorten) {
  doSetUpdater(label, BeforeEntryTime, fmtStr().before, nextTime, shorten);
}
void UITimeUpdater::SetDeadlineTime(Live<Label> label, USec nextTime, bool shorten) {
  doSetUpdater(label, DeadLineTime, fmtStr().deadline, nextTime, shorten);
}
void UITimeUpdater::SetElapsedTime(Live<Label> label, USec lastTime, bool shorten) {
  doSetUpdater(label, ElapsedTime, fmtStr().elapsed, lastTime, shorten);
}
void UITimeUpdater::SetElapsedTimeForChat(Live<Label> label, USec lastTime) {
  doSetUpdater(label, ChatTime, fmtStr().elapsed, lastTime, true);
}
void UITimeUpdater::SetItemExpireTime(Live<Label> label, USec expireTime, bool isPeriod, bool shorten) {
  doSetUpdater(label, RemainTime, isPeriod ? fmtStr().remainToExpirePeriod : fmtStr().remainToExpireTemp, expireTime,
               shorten);
}

void UITimeUpdater::SetBeforeEntryTime(Live<Label> label, Ptr<const PeriodOfDay> inPeriod, int minsToStart,
                                       int minsToEnd, bool shorten) {
  // The offset is added to the current time because doSetUpdater() expects a point in time. With a
  // period the target is its end, otherwise the next start.
  doSetUpdater(label, BeforeEntryTime, inPeriod ? fmtStr().remainToEnd : fmtStr().before,
               TimeUtil::GetCurrentUSec() + (inPeriod ? minsToEnd : minsToStart), shorten);
}
void UITimeUpdater::SetContentTime(Live<Label> label, Ptr<const PeriodOfDay> inPeriod, int minsToStart, int minsToEnd,
                                   bool shorten) {
  doSetUpdater(label, RemainTime, inPeriod ? fmtStr().remainToEnd : fmtStr().remainToStart,
               TimeUtil::GetCurrentUSec() + (inPeriod ? minsToEnd : minsToStart), shorten);
}

void UITimeUpdater::Stop(Live<Label> label) {
  // Destroying the component leaves the label's text alone. A later setter call adds a new one
  // through of().
  if (auto updater = label ? label->node().get<UITimeUpdater>() : nullptr) destroy(*updater);
}

void UITimeUpdater::Clear(Live<Label> label) {
  if (label) label->setText("");
  Stop(label);
}

UITimeUpdater& UITimeUpdater::of(Label& label) {
  auto& updater = SceneHelper::GetOrAddComponent<UITimeUpdater>(label.node());
  updater.label_ = label;
  return updater;
}

void UITimeUpdater::doSetUpdater(const Live<Label>& label, TimeStringType kind, const TimeStringUtil::FmtStrSet& fmt,
                                 USec basisTime, bool shorten) {
  if (!label) return;
  // Zero means there is no time to show, so the updater is removed before the dash is written and
  // can't overwrite it.
  if (basisTime == 0) {
    Stop(label);
    return label->setText("-");
  }
  auto& updater = of(*label);
  updater.timeStringType_ = kind;
  // Only the address is kept, so the set passed in must outlive the updater.
  updater.fmt_ = &fmt;
  updater.basisTime_ = basisTime;
  updater.shorten_ = shorten;
  // refresh() prefers the callback, so one left from SetCustomUpdater() would hide the time.
  updater.callback_.clear();
  updater.begin();
}

void UITimeUpdater::onEnable() {
  // of() assigns label_ only after the component has been added, so there may be nothing to show
  // yet.
  if (label_) begin();
}

void UITimeUpdater::begin() {
  // A running loop picks up the new values by itself, and a second one would only double the work.
  // An inactive label gets its text once here, and onEnable() starts the loop later.
  if (isActiveAndEnabled() && !coroutineUpdating_)
    start(update());
  else
    refresh();
}

Routine UITimeUpdater::update() {
  // This flag keeps begin() from starting a second loop. onDisable() clears it too, so that the
  // next activation can start a new one.
  coroutineUpdating_ = true;
  while (label_) {
    refresh();
    co_await seconds(1);
  }
  coroutineUpdating_ = false;
}

void UITimeUpdater::refresh() {
  if (!callback_.isEmpty()) return callback_.raise();
  // The elapsed kinds measure from basisTime_ up to now, the others from now up to basisTime_.
  bool isElapsed = timeStringType_ == ElapsedTime || timeStringType_ == ChatTime;
  label_->setText(isElapsed ? TimeStringUtil::GetElapsedTimeString(basisTime_, *fmt_, shorten_)
                            : TimeStringUtil::GetRemainTimeString(basisTime_, *fmt_, shorten_));
}

}  // namespace Kelvo
