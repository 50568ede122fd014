/*
 * Fills event tabs and reports their presses. Set() stores the id or day with a callback, then
 * show() writes the title and connects the TabMenu on the same node, whose press comes back
 * through OnSelected() to the stored callback. The plain() methods build the same structure
 * without a designed template.
 */
#include "Kelvo/screens/events/EventTabs.h"

#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EventTab, EventDataTab, EventAchievementTab, EventPremiumPassTab)

static void addPlainTab(Node& node) {
  node.add<TabMenu>();
  TabMenu::plain(node);
  // TabMenu::plain() has to run first, as it makes the label that is taken here. The tab component
  // must already be on the node too.
  auto label = node.getBelow<PlainLabel>(true).front();
  label->setSize(look.small);
  node.get<EventTab>()->tmp_text.add(label);
}

void EventDataTab::plain(Node& node) {
  addPlainTab(node);
  node.get<EventDataTab>()->notifierWidget = addPlain<EventDataNotifierWidget>(node, "badge");
}
void EventAchievementTab::plain(Node& node) {
  addPlainTab(node);
  // The badge goes into the field inherited from EventDataTab, so the inherited Set() gives it its
  // event id.
  node.get<EventDataTab>()->notifierWidget = addPlain<EventAchievementNotifierWidget>(node, "badge");
}
void EventPremiumPassTab::plain(Node& node) {
  addPlainTab(node);
  node.get<EventPremiumPassTab>()->notifierWidget = addPlain<EventPremiumPassNotifierWidget>(node, "badge");
}

void EventTab::show(const Text& title, bool selected) {
  for (auto& label : tmp_text)
    if (label) label->setText(translated(title));
  auto menu = node().get<TabMenu>();
  if (!menu) return;
  // Tabs are set again on each redraw. Without clearing, a tab drawn three times would report one
  // press three times.
  menu->callback.clear();
  menu->callback.add(*this, [](EventTab& self, TabMenu&) { self.OnSelected(); });
  menu->setSelected(selected);
}

void EventDataTab::Set(uint64_t eventId, bool selected, Callback<uint64_t> callback) {
  eventId_ = eventId;
  callback_ = std::move(callback);
  auto events = EventDataManager::Instance;
  auto event = events ? events->getEventData(eventId) : nullptr;
  // For an unknown event the tab keeps its former title and badge.
  if (!event) return;
  show(event->title, selected);
  if (!notifierWidget) return;
  // The id goes in before Invalidate(), so the badge is renewed for the new event.
  notifierWidget->eventId = eventId;
  notifierWidget->Invalidate();
}
void EventDataTab::OnSelected() {
  auto callback = callback_;  // copied, since the callback sets this tab again
  if (callback) callback(eventId_);
}

void EventPremiumPassTab::Set(PrePassDay day, bool selected, Callback<PrePassDay> callback) {
  targetDay_ = day;
  callback_ = std::move(callback);
  auto events = EventDataManager::Instance;
  // The title comes from the day's free track.
  auto event = events ? events->getPremiumPassEventData(day, true) : nullptr;
  if (!event) return;
  show(event->title, selected);
  if (!notifierWidget) return;
  notifierWidget->passDay = day;
  notifierWidget->Invalidate();
}
void EventPremiumPassTab::OnSelected() {
  // Copied here too: a callback that leads to Set() would otherwise replace callback_ while it
  // runs.
  auto callback = callback_;
  if (callback) callback(targetDay_);
}

}  // namespace Kelvo
