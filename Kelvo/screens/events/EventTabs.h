/*
 * Declares tabs that remember an event id or a pass day together with a callback, and hand the
 * value to it when pressed.
 */
#pragma once
#include "Kelvo/screens/events/EventNotifiers.h"

namespace Kelvo {

// The tab of an event, on the same node as a TabMenu.
class EventTab : public Component {
 public:
  // Can hold several labels. show() gives them all the same title and skips null ones.
  List<Live<PlainLabel>> tmp_text = empty;
  FIELDS(tmp_text)

 protected:
  void show(const Text& title, bool selected);
  virtual void OnSelected() {}
};

class EventDataTab : public EventTab {
 public:
  // EventAchievementTab puts its own badge class here, which derives from this one.
  Live<EventDataNotifierWidget> notifierWidget;
  FIELDS(base<EventTab>(this), notifierWidget)
  void plain(Node& node);

  void Set(uint64_t eventId, bool selected, Callback<uint64_t> callback);

 private:
  void OnSelected() override;
  uint64_t eventId_ = 0;
  Callback<uint64_t> callback_;
};
class EventAchievementTab : public EventDataTab {
 public:
  FIELDS(base<EventDataTab>(this))
  void plain(Node& node);
};

// A day of the premium pass.
class EventPremiumPassTab : public EventTab {
 public:
  Live<EventPremiumPassNotifierWidget> notifierWidget;
  FIELDS(base<EventTab>(this), notifierWidget)
  void plain(Node& node);

  void Set(PrePassDay day, bool selected, Callback<PrePassDay> callback);

 private:
  void OnSelected() override;
  PrePassDay targetDay_ = PrePassDay::None;
  Callback<PrePassDay> callback_;
};

}  // namespace Kelvo
