/*
 * Keeps the client's list of events and the player's progress in them up to date. The list arrives
 * in pieces through OnMsg(), and the reply to reqEventDataList() then updates what depends on it,
 * such as starter packs, badges and open windows. Messages add, change or delete single events in
 * between. onFrame() runs the timers that ask for a new list after such changes or when a reward
 * for being online is due, and that handle a new game day. Progress records live in the team or in
 * the account's event data, not in this class.
 */
#include "Kelvo/core/contents/EventDataManager.h"

#include "engine/play/ShowRandom.h"
#include "Kelvo/core/contents/EventLinks.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/events/EventWindows.h"
#include "Kelvo/screens/events/StarterPackMainWindow.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

static void tellBadges() {
  using enum NotifierManager::NotifyType;
  for (auto type : {EventData, EventAchievement, EventPremiumPass}) NotifierManager::Notify(type);
}

void EventDataManager::OnBattleStageInit(Ptr<const FieldData>) {
  // Later stages don't request the list again. A failed request resets the flag, so the next stage
  // tries once more.
  if (!std::exchange(firstLoad_, true)) reqEventDataList({});
  untilDayCheck_ = 5;
}

void EventDataManager::reqEventDataList(Callback<> processEnd) {
  NetMsgExtension::Request(
      make<GetEventDataList>(), *this,
      [processEnd](EventDataManager& self, GetEventDataList::Result& reply) {
        // The session may have ended while the request was under way.
        if (!Session::instance) return;
        // The list is fresh now, so a refresh that was still scheduled is dropped.
        self.forcedRefreshTime_ = -1;
        if (reply.eventUserInfo) Session::instance->applyEventUserInfo(reply.eventUserInfo);
        if (auto team = Session::getTeamInfo(); team && !reply.teamEvents.isAbsent())
          team->teamEvents = reply.teamEvents;
        // Reads the account's records and the events, so both must have been updated before.
        self.checkStarterPackAble();
        if (processEnd) processEnd();
        // The list just received covers this hour. Otherwise checkConnectEvents() could take it
        // for a new hour and send the request again.
        self.lastHour_ = TimeUtil::getGameHour();
        WindowManager::Invalidate();  // the main screen has buttons for events
        tellBadges();
        if (WindowManager::isOpened<EventDataWindow>(true)) WindowManager::get<EventDataWindow>(false)->Show(true);
        auto goals = WindowManager::get<EventAchievementWindow>(false);
        // The selected event has ended.
        if (goals && goals->isOpened(true) && goals->selectedEventId() == 0) goals->Show(true);
      },
      [](EventDataManager& self, const ReqError&) { self.firstLoad_ = false; });
}

// --- messages from the server

void EventDataManager::OnMsg(const Ref<NetMsgResult>& message) {
  if (!Session::instance) return;
  if (auto piece = message.as<GetEventDataList::Result_EventData>()) {
    // The first piece discards the old list. byId_ stays empty until the last piece has arrived.
    if (piece->isStart()) {
      list_.clear();
      byId_.clear();
    }
    for (auto& event : piece->eventInfolist) list_.add(event);
    if (!piece->isEnd()) return;
    // Needs the complete list, because a normal and a premium event of the same day may come in
    // different pieces.
    refreshAllPremiumPass();
    for (auto& event : list_) byId_.set(event->eventId, event);
  } else if (auto added = message.as<EventData_NewData>()) {
    addNewData(added->eventDataInfos);
  } else if (auto gone = message.as<EventData_DeleteData>()) {
    deleteData(gone->eventIds);
  } else if (auto progress = message.as<EventAchievementChangeNotify>()) {
    processEventAchievementChangeNotify(*progress);
  }
}

void EventDataManager::processEventAchievementChangeNotify(const EventAchievementChangeNotify& notify) {
  mergeEventProgress(notify, [this](uint64_t id) { return getEventData(id); });
  tellBadges();
}

// Stores the record with the account or with the character, depending on the event.
static void storeProgress(const EventDataInfo& event, const Ref<EventDataSchema>& record) {
  auto team = Session::getTeamInfo();
  auto user = Session::eventUserInfo();
  // Events with any other restriction store nothing here.
  if (event.restrictType == EventRestrictType::Character && team) team->updateEventDataSchema(record);
  if (event.restrictType == EventRestrictType::User && user) user->updateEventDataSchema(record);
}

void mergeEventProgress(const EventAchievementChangeNotify& notify,
                        const std::function<Ref<EventDataInfo>(uint64_t)>& find) {
  for (auto& record : notify.eventList)
    if (auto event = find(record->eventId)) storeProgress(*event, record);
}

void EventDataManager::addNewData(const List<Ref<EventDataInfo>>& events) {
  for (auto& event : events) {
    if (auto known = getEventData(event->eventId)) {
      // A known event is changed in place, so others that hold it see the new texts and end time.
      // Its progress isn't affected, so no refresh is needed.
      known->title = event->title;
      known->message = event->message;
      known->bgurl = event->bgurl;
      known->endTime = event->endTime;
      continue;
    }
    byId_.set(event->eventId, event);
    // Keeps one entry for each id, even if the list still holds one that the index lacks.
    list_.removeIf([&](auto& other) { return other->eventId == event->eventId; });
    list_.add(event);
    // Each further new event sets the time again, so a batch leads to one request.
    scheduleRefresh();
  }
}

void EventDataManager::deleteData(const List<uint64_t>& eventIds) {
  for (auto id : eventIds) {
    auto event = getEventData(id);
    if (!event) continue;
    list_.removeIf([&](auto& other) { return other == event; });
    byId_.remove(id);
    scheduleRefresh();
  }
}

// Waits for a random time, so that not all clients send the request at once.
void EventDataManager::scheduleRefresh() { forcedRefreshTime_ = showRandom().Next(3.f, 63.f); }

// Collects for each pass day the normal event, the premium event and the store item that sells the
// premium one. The day comes from the event's subType, so the two events meet in the same entry in
// whatever order they are listed.
void EventDataManager::refreshAllPremiumPass() {
  premiumPass_.clear();
  Text stage(toText(KelvoBuildSetting::currentSetting().buildStage));
  for (auto& event : list_) {
    if (event->eventType != EventDataType::PremiumPass) continue;
    auto& day = premiumPass_.getOrAdd(PrePassDay(event->subType));
    if (!event->isStoreCtrlPremiumPass()) {
      day.normalEventId = event->eventId;
      continue;
    }
    day.premiumEventId = event->eventId;
    for (auto& store : Data::table<StoreTable>()->findByMenuCategory(StoreMenuCategory::None, stage)) {
      auto& link = store->rewardId1;
      // Skips items that link to something else, before the value in the link is compared.
      if (link.view().find(EventDataTypeString::PremiumPass) == std::string_view::npos) continue;
      // The link carries the checkValue of its event. The first item that matches is taken.
      if (linkedValue(link) != event->checkValue) continue;
      day.premiumStoreId = store->id;
      break;
    }
  }
}

void EventDataManager::checkStarterPackAble() {
  // Rebuilt from scratch, so packs that have ended or lost their record drop out.
  starterPackIds_.clear();
  auto user = Session::eventUserInfo();
  if (!user) return;
  for (auto& record : user->eventList)
    if (auto event = getEventData(record->eventId))
      if (event->eventType == EventDataType::StarterPack && event->endTime >= TimeUtil::GetCurrentUSec())
        starterPackIds_.add(event->eventId);
}

// --- the player's progress

Ref<EventDataInfo> EventDataManager::getEventDataInfo(EventDataType type, int checkValue) const {
  // If several events match, the first in the list is returned.
  auto found = list_.find([&](auto& event) { return event->eventType == type && event->checkValue == checkValue; });
  return found ? *found : nullptr;
}

Ref<EventDataSchema> EventDataManager::getEventDataSchema(uint64_t eventId) const {
  auto team = Session::getTeamInfo();
  auto event = getEventData(eventId);
  if (!team || !event) return nullptr;
  // The counterpart of storeProgress(): the record is looked up where the restriction of the event
  // has put it. A team is required even for events of the account.
  if (event->restrictType == EventRestrictType::Character) return team->findEventDataSchema(eventId);
  auto user = Session::eventUserInfo();
  return user && event->restrictType == EventRestrictType::User ? user->GetEventDataSchema(eventId) : nullptr;
}

bool EventDataManager::updateEventDataSchema(const Ref<EventDataSchema>& record) {
  auto event = getEventData(record->eventId);
  if (event) storeProgress(*event, record);
  return bool(event);
}

void EventDataManager::deleteEventDataSchema(uint64_t eventId) {
  if (!getEventData(eventId)) return;
  if (auto record = getEventDataSchema(eventId)) {
    auto isIt = [&](auto& other) { return other == record; };
    // The team exists here, since getEventDataSchema() returns null without one. Removing the
    // record from both lists saves asking where it was.
    Session::getTeamInfo()->teamEvents.removeIf(isIt);
    if (auto user = Session::eventUserInfo()) user->eventList.removeIf(isIt);
  }
  checkStarterPackAble();
}

// --- per-frame update

void EventDataManager::onFrame() {
  checkDayChange();
  // The time runs only while a character is signed in. It is -1 when no refresh is scheduled, and
  // resetting it before the request keeps the next frame from sending another.
  if (forcedRefreshTime_ > 0 && Session::getTeamInfo() && (forcedRefreshTime_ -= frameTime.delta) <= 0) {
    forcedRefreshTime_ = -1;
    reqEventDataList({});
  }
  checkConnectEvents();
}

void EventDataManager::checkDayChange() {
  if (!GameTime::isSynced()) return;  // the device may be in another day than the server
  auto user = Session::eventUserInfo();
  // The countdown comes last in the condition, so it stands still until the account's data is
  // there.
  if (!user || !user->info || (untilDayCheck_ -= frameTime.delta) > 0) return;
  untilDayCheck_ = 5;
  int today = TimeUtil::getGameDay();
  // Stores the new day while comparing, so the steps below run once for each change of day.
  if (std::exchange(user->info->checkedGameDay, today) == today) return;
  bool clearsPacks = isKorean(KelvoBuildSetting::currentSetting().buildStage);
  user->eventList.removeIf([&](auto& record) {
    auto event = getEventData(record->eventId);
    // A record without a known event is kept, since nothing tells whether it has ended.
    if (!event) return false;
    if (event->endTime < TimeUtil::GetCurrentUSec()) return true;
    if (clearsPacks && event->eventType == EventDataType::StarterPack &&
        (event->isDeleteAble_StartPack_Reward(*record) || event->isDeleteAble_StartPack_Time(*record)))
      return true;
    using enum EventDataType;
    bool counts =
        event->eventType == Attendance_7 || event->eventType == Attendance_14 || event->eventType == StarterPack;
    // Moves on to the next day's reward and stops at the last one: with 7 rewards, day 6 becomes 7
    // and then stays 7.
    if (counts && record->day < event->GetMaxRewardNum()) ++record->day;
    return false;
  });
  WindowManager::Invalidate();  // the main screen shows whether a pack has a reward today
  tellBadges();
  auto packs = WindowManager::getOverlay<StarterPackMainWindow>(false);
  if (packs && packs->isOpened(true)) packs->Invalidate();
}

static bool isHourOf(const EventDataInfo& event, int hour) {
  int from = event.activeTimeStartHour, to = event.activeTimeEndHour;
  // Both ends belong to the range, and it may pass midnight: from 22 to 2 includes 23 and 1, but
  // not 12.
  return from <= to ? from <= hour && hour <= to : hour >= from || hour <= to;
}

// When an hour begins in which an event gives a reward for being online, requests the list, which contains the reward.
void EventDataManager::checkConnectEvents() {
  if ((untilHourCheck_ -= frameTime.delta) > 0) return;
  untilHourCheck_ = 5;
  int gameHour = TimeUtil::getGameHour();
  // Goes on only when the hour has changed since the last look, which also happens when a list
  // arrives.
  if (std::exchange(lastHour_, gameHour) == gameHour) return;
  auto team = Session::getTeamInfo();
  if (!team) return;
  List<Ref<EventDataSchema>> records = empty;
  for (auto& record : team->teamEvents) records.add(record);
  if (auto user = Session::eventUserInfo())
    for (auto& record : user->eventList) records.add(record);
  int hour = TimeUtil::getSecsOfDay().first / 3600;
  for (auto& record : records) {
    auto event = getEventData(record->eventId);
    // Events without a usable range are skipped, including those whose first and last hour are the
    // same.
    if (!event || event->eventType != EventDataType::Connect || !event->useActiveTime ||
        event->endTime < TimeUtil::GetCurrentUSec() || event->activeTimeStartHour == event->activeTimeEndHour)
      continue;
    // Counts the days of the event from 1: one that began on game day 100 is in its day 3 on game
    // day 102. If rewardedDay is below that, today's reward is still due.
    int day = TimeUtil::getGameDay() - TimeUtil::getGameDay(USec(event->startTime)) + 1;
    // One request brings the rewards of all events, so the search can stop here.
    if (isHourOf(*event, hour) && record->rewardedDay < day) return reqEventDataList({});
  }
}

// --- rewards

int EventDataManager::EventAchievementRewardAbleUnit::getRewardAbleLastStep() const {
  // Stays -1 if there is nothing to claim, so step 0 remains a valid result.
  int last = -1;
  for (auto [step, items] : rewards) last = std::max(last, step);
  return last;
}

EventDataManager::EventAchievementRewardAbleUnit EventDataManager::claimable(const EventDataSchema& schema,
                                                                             EventDataType type) const {
  EventAchievementRewardAbleUnit unit;
  auto event = getEventData(schema.eventId);
  // An unknown event or one of another type gives an empty unit rather than an error.
  if (!event || event->eventType != type) return unit;
  for (int step : event->getEarnedSteps(schema)) unit.rewards.set(step, event->GetRewardItems(step));
  return unit;
}

EventDataManager::EventAchievementRewardAbleUnit EventDataManager::getAchievementRewardAbleUnit(
    const EventDataSchema& schema) const {
  return claimable(schema, EventDataType::Achievement);
}

EventDataManager::EventAchievementRewardAbleUnit EventDataManager::getPremiumPassRewardAbleUnit(
    const EventDataSchema& schema) const {
  return claimable(schema, EventDataType::PremiumPass);
}

}  // namespace Kelvo
