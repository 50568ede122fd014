#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

namespace Kelvo {

class EventWindow;
class LabelLocalFormat;

// Base of what events show below their tabs. It lives until its window lists the events anew.
class EventPanel : public WidgetWindow {
 public:
  Live<Image> bgLink;
  Live<LabelLocalFormat> fmtTitle;
  FIELDS(base<WidgetWindow>(this), bgLink, fmtTitle)

  bool refreshAble = false;  // no claim is on its way

  void initRewardWindow(uint64_t eventId, EventWindow& parent);
  void Show(bool show) override;  // only with a record
  void DoInvalidate() override;

  // Behind a panel: the event's own picture, if it has one.
  static void showPicture(Live<Image> image, const EventDataInfo& event);

 protected:
  virtual void build(const EventDataInfo&, const EventDataSchema&) {}
  virtual void refreshRewards(const EventDataInfo&, const EventDataSchema&) {}
  Ref<EventDataInfo> event() const;
  Ref<EventDataSchema> record() const;
  void claim(int day);  // all up to that one

  uint64_t curEventId_ = 0;

 private:
  Live<EventWindow> parentWindow_;
};

}  // namespace Kelvo
