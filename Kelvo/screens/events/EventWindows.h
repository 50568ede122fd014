#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct EventDataInfo;
struct EventDataSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class EventPanel;
class SmartGrid;

// Shows the player's events of one kind, with a tab and a panel for each.
class EventWindow : public WidgetWindow {
 public:
  Live<SmartGrid> tabGrid;
  Live<Node> rwdWindowParent;  // parent of the panels
  Live<Node> noeventMsg;       // shown if there are no events
  Live<Node> Btn_AllRewardGet;
  FIELDS(base<WidgetWindow>(this), tabGrid, rwdWindowParent, noeventMsg, Btn_AllRewardGet)

  void refreshList();
  void selectEventData(uint64_t eventId);
  void refreshAllRewardBtn();
  void requestEventDataReward(int day);  // claims all rewards up to this day or step
  void requestEventDataRewardAll();
  uint64_t selectedEventId() const { return selectedEventId_; }  // 0 if there are no events
  Live<EventPanel> panel() const { return panels_.get(selectedEventId_); }

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 protected:
  struct Kind;
  static const Kind attendance, achievement;
  explicit EventWindow(const Kind& kind) : kind_(kind) {}
  template <class Tab>
  void plain(Node& node);

 private:
  void createRewardWindow(uint64_t eventId);
  Ref<EventDataSchema> selectedRecord() const;
  int claimable() const;  // last claimable day or step of the selected event; -1 if there is none

  const Kind& kind_;
  uint64_t selectedEventId_ = 0;
  uint32_t expireCheckTime_ = 0;  // when the next event ends; 0 if there are no events
  float expireCheckPeriod_ = 1;
  int cachCurHour_ = 0;  // game hour when the list was last checked
  List<uint64_t> eventIds_ = empty;
  Dict<uint64_t, Live<EventPanel>> panels_ = empty;
};

// Window of events that reward attendance.
class EventDataWindow : public EventWindow {
 public:
  EventDataWindow() : EventWindow(attendance) {}
  FIELDS(base<EventWindow>(this))
  void plain(Node& node);
};

// Window of events that reward achievements.
class EventAchievementWindow : public EventWindow {
 public:
  EventAchievementWindow() : EventWindow(achievement) {}
  FIELDS(base<EventWindow>(this))
  void plain(Node& node);
};

}  // namespace Kelvo
