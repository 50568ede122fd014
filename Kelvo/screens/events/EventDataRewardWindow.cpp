/*
 * Shows the panel of an attendance event, with a calendar for the two Attendance types and just
 * the picture and texts for other types. build copies the cell templates into the week rows and
 * collects the copies in rewards_, which refreshRewards then fills from the player's record, so
 * build has to come first. A press on a cell goes back to the panel's claim with the day's number.
 * showTime writes a first text for the time, and onFrame then keeps the remaining time current.
 */
#include "Kelvo/screens/events/EventDataRewardWindow.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EventDataRewardWindow)

using SceneHelper::setActive;
using enum EventDataType;

static bool hasCalendar(const EventDataInfo& event) {
  return event.eventType == Attendance_7 || event.eventType == Attendance_14;
}

// --- plain template

// The title between two texts, and the weeks below.
void EventDataRewardWindow::plain(Node& node) {
  using namespace PlainParts;
  constexpr float line = 28;
  node.add<FitContent>();
  Rect::of(node).fill();
  bgLink = addPlate(node, "picture", {1, 1, 1, 0.3f});
  bgLink->keepsShape = true;
  // Half transparent behind the calendar; build makes it opaque for events without one.
  bgLink->colour.a = 0.5f;
  auto addText = [&](const char* name, const char* key, TextSide side, const Vector2& share) -> LabelLocalFormat& {
    auto& label = PlainParts::addText(node, name, look.small, side);
    shrinkToFit(label);
    return localize(below(label, look.gap, line, Vector2::one * look.margin / 2, share), "eventdata", key);
  };
  fmtMaxRewardDate_Normal = addText("rewards", "rewards", TextSide::Left, {0, 0.28f});
  fmtTitle = addText("title", "", TextSide::Centre, {0.28f, 0.64f});
  fmtTitle->node().get<Label>()->colour = look.title;
  fmtEndDate = addText("until", "until", TextSide::Right, {0.64f, 1});
  for (int week = 0; week < 2; ++week) {
    auto& row = addPart(node, "week", {}, {});
    float down = line + 2 * look.gap + float(week) * (EventDataRewardListItem::plainHeight + look.gap);
    below(row, down, EventDataRewardListItem::plainHeight, Vector2::one * look.gap);
    auto& days = row.add<LineLayout>();
    days.setAxis(Axis::Horizontal);
    days.setSpacing(4);
    sevenDayContainer.add(row);
  }
  // The templates stay inactive themselves; build activates the copies.
  for (auto* cell : {&dayCell, &weekCell}) {
    *cell = addPlain<EventDataRewardListItem>(node, cell == &dayCell ? "day" : "week").node();
    (*cell)->setActive(false);
  }
  // Index 1 is the background for days other than today, so the last day of a week stands out
  // until it is today.
  weekCell->get<EventDataRewardListItem>()->daybg[1]->bare = {0.36f, 0.3f, 0.2f, 1};
}

// --- content

void EventDataRewardWindow::build(const EventDataInfo& event, const EventDataSchema&) {
  // Hides all rows first, so that rows beyond the event's weeks stay hidden.
  for (auto& row : sevenDayContainer) setActive(row, false);
  if (!hasCalendar(event)) {
    if (bgLink) bgLink->colour.a = 1;  // nothing covers the picture
    return;
  }
  // 14 rewards give two rows, and fewer than 7 still give one. The outer limit keeps the index
  // within the rows that exist.
  int weeks = std::min(std::max(1, event.GetMaxRewardNum() / DayPerWeek), sevenDayContainer.size());
  for (int week = 0; week < weeks; ++week) {
    auto row = sevenDayContainer[week];
    setActive(row, true);
    for (int day = 1; row && day <= DayPerWeek; ++day) {
      auto& cell = copy(day == DayPerWeek ? *weekCell : *dayCell, row.get());
      cell.setPos({});
      cell.setScale(Vector3::one);
      cell.setActive(true);
      // Cells are added in the order of the days, since refreshRewards finds day n at index n - 1.
      rewards_.add(cell.get<EventDataRewardListItem>());
    }
  }
}

void EventDataRewardWindow::refreshRewards(const EventDataInfo& event, const EventDataSchema& record) {
  showTime(event);
  bool hasDays = hasCalendar(event);
  setActive(fmtMaxRewardDate_Normal, hasDays);
  if (fmtMaxRewardDate_Normal && hasDays) fmtMaxRewardDate_Normal->setParams({event.GetMaxRewardNum()});
  using enum EventDataRewardListItem::EventDataRewardState;
  for (int day = 1; day <= rewards_.size(); ++day) {
    auto& cell = rewards_[day - 1];
    if (!cell) continue;
    auto items = event.GetRewardItems(day);
    // A day without rewards hides its cell, but the cell keeps its place in rewards_.
    if (items.isEmpty()) {
      cell->initListItem({}, {});
      continue;
    }
    // With day 5 and rewardedDay 3, days 1 to 3 are received, 4 and 5 can be claimed, and 6
    // onwards aren't available. The cell shows just the first item of the day.
    auto state = day > record.day ? NotAvail : day > record.rewardedDay ? CanReceive : Received;
    cell->initListItem({{day, day == record.day, state, items.first()}},
                       [self = Live(*this)](int chosen) { self->claim(chosen); });
  }
}

void EventDataRewardWindow::showTime(const EventDataInfo& event) {
  // A ReturnUser event shows its start and end dates, the other types listed here the days that
  // remain.
  bool isPeriod = event.eventType == ReturnUser;
  bool isShown = isPeriod || hasCalendar(event) || event.eventType == Connect;
  setActive(fmtEndDate, isShown);
  if (!fmtEndDate || !isShown) return;
  if (isPeriod)
    fmtEndDate->setParams({format("{0}~{1}", TimeStringUtil::ConvertToDateString(event.startTime),
                                  TimeStringUtil::ConvertToDateString(event.endTime))});
  else
    fmtEndDate->setParams({TimeUtil::GetRemainUSec(event.endTime) / TimeUtil::Const_SecPerDay});
  // The next call of updateRemainTime then runs at once instead of waiting out the old interval.
  remainCheckTime_ = 0;
}

void EventDataRewardWindow::onFrame() {
  if (Session::getTeamInfo() && refreshAble && fmtEndDate) updateRemainTime();
}

// Replaces the number of remaining days by the exact time.
void EventDataRewardWindow::updateRemainTime() {
  if ((remainCheckTime_ -= frameTime.delta) > 0) return;
  // Adding 1 instead of setting 1 keeps the overshoot: -0.02 becomes 0.98, so the updates don't
  // drift.
  remainCheckTime_ += 1;
  auto event = this->event();
  // ReturnUser is left out, or its dates would be overwritten.
  if (event && record() && (hasCalendar(*event) || event->eventType == Connect))
    UITimeUpdater::SetRemainTime(fmtEndDate->node().get<Label>(), event->endTime);
}

}  // namespace Kelvo
