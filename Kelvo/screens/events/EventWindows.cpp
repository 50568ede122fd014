/*
 * Runs the two event windows, attendance and achievements, with one body of code. What differs
 * between them sits in a Kind: which events are listed, which panel they get, what can be claimed
 * and which badge is told. refreshList() collects the ids and selects the first, selectEventData()
 * swaps the panels, and DoInvalidate() redraws tabs, panel and button. Panels are made at the
 * first selection and kept in panels_ until the next refreshList(). A claim goes out through
 * requestEventDataReward(), and its reply leads back to DoInvalidate().
 */
#include "Kelvo/screens/events/EventWindows.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/events/EventClaims.h"
#include "Kelvo/screens/events/EventPanel.h"
#include "Kelvo/screens/events/EventTabs.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(EventWindow, EventDataWindow, EventAchievementWindow)

using enum EventDataType;

// --- differences between the two windows

struct EventWindow::Kind {
  // `ofAccount` tells whose record list is being read: true for the account's, false for the
  // character's.
  bool (*includes)(const EventDataInfo& event, bool ofAccount);
  Text (*panelTemplateOf)(const EventDataInfo& event);  // name of the panel's template
  int (*claimable)(const EventDataSchema& record);      // last claimable day or step; -1 if there is none
  NotifierManager::NotifyType badge;
  // If true, onFrame() rebuilds the list when the game hour changes, since Connect events are
  // listed just during their active time.
  bool changesByHour;
};

static bool isOfThisServer(const EventDataInfo& event) {
  auto user = LoginModule::Instance ? LoginModule::Instance->user() : nullptr;
  // Index 0 stands for all servers. With another index and no user the event is left out.
  return event.serverIdx == 0 || (user && event.serverIdx == user->selectedGameServerIdx());
}

static bool isAttendance(const EventDataInfo& event, bool ofAccount) {
  // An event is accepted from the list that fits its restriction, so it isn't listed for both the
  // account and the character.
  if (event.restrictType != (ofAccount ? EventRestrictType::User : EventRestrictType::Character)) return false;
  if (!isOfThisServer(event)) return false;
  if (event.eventType == Connect && !(event.isConnectVisible() && EventClaims::ConnectEventActiveTimeCheck(event)))
    return false;
  if (!ofAccount) return event.eventType == Connect;
  return List{Attendance_7, Attendance_14, ReturnUser, Connect}.contains(event.eventType);
}

// A claim takes the latest day: with day 5 and rewardedDay 3 the result is 5, and with rewardedDay
// 5 it is -1.
const EventWindow::Kind EventWindow::attendance = {
    .includes = isAttendance,
    .panelTemplateOf =
        [](auto& event) {
          static const Dict<EventDataType, Text> panels = {{Attendance_7, "EventDataWindow_7"},
                                                           {Attendance_14, "EventDataWindow_14"},
                                                           {ReturnUser, "EventDataWindow_Return"},
                                                           {Connect, "EventDataWindow_Connect"}};
          // Other types give an empty name, and createRewardWindow() then makes no panel.
          return panels.get(event.eventType);
        },
    .claimable = [](auto& record) { return record.rewardedDay < record.day ? record.day : -1; },
    .badge = NotifierManager::NotifyType::EventData,
    .changesByHour = true,
};

const EventWindow::Kind EventWindow::achievement = {
    .includes = [](auto& event, bool) { return event.eventType == Achievement; },
    .panelTemplateOf =
        [](auto& event) {
          using enum AchievementTaskType;
          static const Dict<AchievementTaskType, Text> panels = {
              {KillMonster, "EventAchievementWindow_Kill"},
              {ItemGet, "EventAchievementWindow_ItemGet"},
              {GuildRaidReward, "EventAchievementWindow_RaidReward"}};
          auto panel = panels.get(event.getFirstAchievementTaskType());
          // Tasks without a panel of their own share the level-up panel.
          return panel.isEmpty() ? Text("EventAchievementWindow_Levelup") : panel;
        },
    .claimable =
        [](auto& record) {
          // The manager isn't checked here, because EventWindow::claimable() calls this with a
          // record that came from it.
          return EventDataManager::Instance->getAchievementRewardAbleUnit(record).getRewardAbleLastStep();
        },
    .badge = NotifierManager::NotifyType::EventAchievement,
    .changesByHour = false,
};

// --- plain template

template <class Tab>
void EventWindow::plain(Node& node) {
  auto& tabs = create("tabGrid", &node);
  tabs.add<Rect>().setSize({look.column, 2 * look.line + look.gap});
  tabGrid = addPlainStrip<Tab>(tabs, {200, look.line});
  tabs.get<GridLayout>()->setStretches(true);
  auto& message = addPlain<Label>(node, "noeventMsg");
  PlainParts::localize(message, "eventdata", "noevent");
  noeventMsg = message.node();
  auto& panels = create("panels", &node);
  PlainParts::addBackground(panels, look.field);
  panels.add<LayoutSize>().setFlexible({1, 1});
  rwdWindowParent = panels;
  Btn_AllRewardGet = addPlain<Button>(node, "Btn_TakeAll").node();
}
void EventDataWindow::plain(Node& node) { EventWindow::plain<EventDataTab>(node); }
void EventAchievementWindow::plain(Node& node) { EventWindow::plain<EventAchievementTab>(node); }

// --- list

void EventWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_AllRewardGet, *this, &EventWindow::requestEventDataRewardAll);
}

void EventWindow::refreshList() {
  // The map is emptied before the panels are destroyed, so it holds no panel that is going away.
  for (auto [id, panel] : std::exchange(panels_, Dict<uint64_t, Live<EventPanel>>(empty)))
    if (panel) destroy(panel->node());
  eventIds_.clear();
  // A rebuild drops the selection, and the first event is selected at the end. These resets come
  // before the early return, so without a team the timer in onFrame() rests.
  selectedEventId_ = expireCheckTime_ = 0;
  expireCheckPeriod_ = 1;
  auto events = EventDataManager::Instance;
  auto team = Session::getTeamInfo();
  if (!events || !team) return;
  bool hidesTaken = OptionManager::options().hideCompleteRewards.get() == 1;
  auto list = [&](const List<Ref<EventDataSchema>>& records, bool ofAccount) {
    for (auto& record : records) {
      auto event = events->getEventData(record->eventId);
      if (!event || !kind_.includes(*event, ofAccount) || TimeUtil::isExpired(USec(event->endTime)) ||
          (hidesTaken && events->isRewardCompleted(*record)))
        continue;
      eventIds_.add(event->eventId);
      // Keeps the earliest end, where 0 means "none yet": ends of 500 and 300 leave 300.
      expireCheckTime_ = expireCheckTime_ == 0 ? event->endTime : std::min(expireCheckTime_, event->endTime);
    }
  };
  if (auto user = Session::eventUserInfo()) list(user->eventList, true);
  list(team->teamEvents, false);
  // Higher ids come first: 7, 30, 12 becomes 30, 12, 7.
  std::ranges::stable_sort(eventIds_, std::greater());
  SceneHelper::setActive(noeventMsg, eventIds_.isEmpty());
  SceneHelper::setActive(rwdWindowParent, !eventIds_.isEmpty());
  selectEventData(eventIds_.get(0));
}

void EventWindow::selectEventData(uint64_t eventId) {
  // The old panel has to be hidden before selectedEventId_ changes, while it is still the selected
  // one.
  if (auto before = panel()) before->Show(false);
  selectedEventId_ = eventId;
  createRewardWindow(eventId);
  DoInvalidate();
}

void EventWindow::createRewardWindow(uint64_t eventId) {
  auto event = EventDataManager::Instance ? EventDataManager::Instance->getEventData(eventId) : nullptr;
  // An event selected again keeps the panel it has.
  if (panels_.has(eventId) || !event || !AssetLoader::Instance) return;
  auto name = kind_.panelTemplateOf(*event);
  if (name.isEmpty()) return;
  // For example, "EventDataWindow_7" leads to "ui/windows/EventDataWindow_7.template".
  ResourcePath path(format("ui/windows/{0}.template", name));
  auto made = AssetLoader::Instance->LoadUI<EventPanel>(path, rwdWindowParent, true);
  if (!made) return;
  panels_.set(eventId, made);
  made->initRewardWindow(eventId, *this);
}

void EventWindow::Show(bool show) {
  if (show) refreshList();
  WidgetWindow::Show(show);
}

bool EventWindow::Close() {
  if (auto shown = panel()) shown->Show(false);
  return WidgetWindow::Close();
}

void EventWindow::DoInvalidate() {
  // EventAchievementTab derives from EventDataTab, so this call serves both windows.
  if (tabGrid)
    tabGrid->show<EventDataTab>(*this, eventIds_, [](EventWindow& self, uint64_t id, EventDataTab& tab) {
      tab.Set(id, id == self.selectedEventId_, whileAlive(self, &EventWindow::selectEventData));
    });
  if (auto shown = panel()) shown->Show(true);
  refreshAllRewardBtn();
  NotifierManager::Notify(kind_.badge);
  WidgetWindow::DoInvalidate();
}

void EventWindow::onFrame() {
  // A time of 0 means that no event is listed, and then nothing is checked until refreshList()
  // finds one.
  if (expireCheckTime_ == 0 || (expireCheckPeriod_ -= frameTime.delta) >= 0) return;
  expireCheckPeriod_ += 1;
  int hour = TimeUtil::getGameHour();
  bool isOtherHour = kind_.changesByHour && hour != cachCurHour_;
  if (!isOtherHour && !TimeUtil::isExpired(USec(expireCheckTime_))) return;
  // Stored before the rebuild, so the same hour doesn't trigger another one. Expired events drop
  // out of the list, which moves expireCheckTime_ on to a later end.
  cachCurHour_ = hour;
  refreshList();
}

// --- rewards

Ref<EventDataSchema> EventWindow::selectedRecord() const {
  return EventDataManager::Instance ? EventDataManager::Instance->getEventDataSchema(selectedEventId_) : nullptr;
}
int EventWindow::claimable() const {
  auto record = selectedRecord();
  return record ? kind_.claimable(*record) : -1;
}

void EventWindow::refreshAllRewardBtn() {
  SceneHelper::setActive(Btn_AllRewardGet, bool(selectedRecord()));
  // Compared with 0 because -1 stands for "nothing to claim". The button stays visible but can't
  // be pressed then.
  GUIHelper::SetInteractable(Btn_AllRewardGet, claimable() >= 0);
}

void EventWindow::requestEventDataRewardAll() {
  // Worked out again at the press, since the record may have changed since the button was drawn.
  if (int last = claimable(); last >= 0) requestEventDataReward(last);
}

void EventWindow::requestEventDataReward(int day) {
  auto request = EventClaims::createRequest(selectedEventId_, day);
  if (!request) return;
  auto shown = panel();  // may be destroyed before the reply arrives
  // Holds the panel of the claimed event, so the reply reaches that one even if another tab has
  // been selected meanwhile.
  auto setAble = [shown](bool able) {
    if (shown) shown->refreshAble = able;
  };
  setAble(false);
  auto onReply = [setAble](EventWindow& self, EventDataRewardRequest::Result& reply) {
    // Comes before the check of the reply, so a claim that couldn't be applied also ends the
    // panel's waiting state.
    setAble(true);
    if (!EventClaims::apply(reply)) return;
    WindowManager::Invalidate();
    Toast::ShowMsg(Toast::Key("eventdata", "rewardsuccess"));
    if (!self.isDestroyed()) self.DoInvalidate();
  };
  // A failed request doesn't reach onReply, so the panel is released here as well. Otherwise
  // refreshAble would stay false until the panel is next shown.
  NetMsgExtension::Request(request, *this, onReply, [setAble](EventWindow&, const ReqError&) { setAble(true); });
}

}  // namespace Kelvo
