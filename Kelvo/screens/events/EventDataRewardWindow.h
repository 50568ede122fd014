#pragma once
#include "Kelvo/screens/events/EventDataRewardListItem.h"
#include "Kelvo/screens/events/EventPanel.h"

namespace Kelvo {

// Panel of an event that rewards attendance: the remaining time, and for some events a calendar with a reward for each
// day.
class EventDataRewardWindow : public EventPanel {
 public:
  static constexpr int DayPerWeek = 7;

  Live<LabelLocalFormat> fmtEndDate, fmtMaxRewardDate_Normal;
  List<Live<Node>> sevenDayContainer = empty;  // the rows of the calendar
  Live<Node> dayCell, weekCell;                // templates; weekCell is for the last day of a row
  FIELDS(base<EventPanel>(this), fmtEndDate, fmtMaxRewardDate_Normal, sevenDayContainer, dayCell, weekCell)
  void plain(Node& node);

  const List<Live<EventDataRewardListItem>>& rewards() const { return rewards_; }  // one per day
  void onFrame() override;

 private:
  void build(const EventDataInfo& event, const EventDataSchema& record) override;
  void refreshRewards(const EventDataInfo& event, const EventDataSchema& record) override;
  void showTime(const EventDataInfo& event);
  void updateRemainTime();

  List<Live<EventDataRewardListItem>> rewards_ = empty;
  float remainCheckTime_ = 0;
};

}  // namespace Kelvo
