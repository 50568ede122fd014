/*
 * Carries the shared behaviour of the panels below the event tabs. A panel keeps just the event id
 * and its window, and looks up event and record again on each use, so initRewardWindow() has to
 * come first. After that, DoInvalidate() refills the title and rewards, and claim() passes the day
 * on to the window.
 */
#include "Kelvo/screens/events/EventPanel.h"

#include "engine/ui/Image.h"
#include "Kelvo/assets/TextureUpDownLoader.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/screens/events/EventWindows.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EventPanel)

Ref<EventDataInfo> EventPanel::event() const {
  return EventDataManager::Instance ? EventDataManager::Instance->getEventData(curEventId_) : nullptr;
}
Ref<EventDataSchema> EventPanel::record() const {
  return EventDataManager::Instance ? EventDataManager::Instance->getEventDataSchema(curEventId_) : nullptr;
}

void EventPanel::showPicture(Live<Image> image, const EventDataInfo& event) {
  auto pictures = TextureUpDownLoader::Instance;
  // Without a picture address or a loader the image is hidden, so the template's own picture
  // doesn't stay behind.
  if (event.bgurl.isEmpty() || !pictures)
    SceneHelper::setActive(image, false);
  else if (image)
    pictures->LoadEventData(image, int64_t(event.eventId), event.bgurl, nullptr);
}

void EventPanel::initRewardWindow(uint64_t eventId, EventWindow& parent) {
  curEventId_ = eventId;
  parentWindow_ = parent;
  auto event = this->event();
  auto record = this->record();
  if (!event || !record) return;
  showPicture(bgLink, *event);
  build(*event, *record);
}

void EventPanel::Show(bool show) {
  refreshAble = show;
  // Hiding needs no record, so a panel whose record is gone can still be put away.
  if (!show || record()) WidgetWindow::Show(show);
}

void EventPanel::DoInvalidate() {
  auto event = this->event();
  auto record = this->record();
  if (!event || !record) return;
  if (fmtTitle) fmtTitle->setString(translated(event->title));
  refreshRewards(*event, *record);
  // The window's button depends on the same record, so it is brought up to date along with the
  // rewards.
  if (parentWindow_) parentWindow_->refreshAllRewardBtn();
}

void EventPanel::claim(int day) {
  if (parentWindow_) parentWindow_->requestEventDataReward(day);
}

}  // namespace Kelvo
