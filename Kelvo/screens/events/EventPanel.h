#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

namespace Kelvo {

class EventWindow;
class LabelLocalFormat;

// Base of the panels that events show below their tabs. A panel is destroyed when the window refreshes its list of
// events.
class EventPanel : public WidgetWindow {
 public:
  Live<Image> bgLink;
  Live<LabelLocalFormat> fmtTitle;
  FIELDS(base<WidgetWindow>(this), bgLink, fmtTitle)

  bool refreshAble = false;  // false while a claim is open

  void initRewardWindow(uint64_t eventId, EventWindow& parent);
  void Show(bool show) override;  // stays hidden if there is no record
  void DoInvalidate() override;

  // Shows the event's own background image, or hides `image` if there is none.
  static void showPicture(Live<Image> image, const EventDataInfo& event);

 protected:
  virtual void build(const EventDataInfo&, const EventDataSchema&) {}
  virtual void refreshRewards(const EventDataInfo&, const EventDataSchema&) {}
  Ref<EventDataInfo> event() const;
  Ref<EventDataSchema> record() const;
  void claim(int day);  // claims all rewards up to this day

  uint64_t curEventId_ = 0;

 private:
  Live<EventWindow> parentWindow_;
};

}  // namespace Kelvo
