#include <limits>

#include "host/Announcements.h"
#include "host/Characters.h"
#include "host/Events.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/LuckyHours.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

// Server events. There are none unless the host has news.
namespace host {

static constexpr uint32_t always = std::numeric_limits<uint32_t>::max();

// Sends entries for the event log of the chat.
static void sendEvents(ClientSession& session) {
  auto fair = make<EventSchedule>();
  fair->evt = "begin";
  auto castles = session.host.guildBattles.siege();
  session.Send(messageOf(fair));
  session.Send(messageOf(seasonPhase(ContentType::Battle_Castle, int(castles.phase), castles.end)));
}

// Sends the lucky hours and, after a sign-in, a notice that runs across the screen and entries for the event log. In
// their first session, new players only receive the lucky hours, since the rest would disturb their lessons.
static void sendNews(ClientSession& session) {
  session.Send(LuckyHours::schedule());
  bool isSigningIn = !session.field;  // later, the client only refreshes its list of events
  if (!isSigningIn || Events::isNewcomer(*session.team)) return;
  auto message = make<Notice_DirectMsg>();
  message->noticeInfo = make<NoticeInfoScheme>();
  message->noticeInfo->uid = 2;
  message->noticeInfo->type = NoticeType::DirectMsg;
  message->noticeInfo->title = LuckyHours::message();
  message->noticeInfo->endTime = always;
  message->noticeInfo->repeatCount = 1;
  session.Send(message);
  sendEvents(session);
}

static void getEventDataList(ClientSession& session, const GetEventDataList& request) {
  auto events = make<GetEventDataList::Result_EventData>();
  events->eventInfolist = Events::running(session.host);
  auto reply = make<GetEventDataList::Result>();
  reply->eventUserInfo = Events::join(session);
  reply->teamEvents = session.team->teamEvents;
  if (session.host.news) sendNews(session);
  session.Send(events);  // first part of the list
  auto end = make<GetEventDataList::Result_EventData>();
  end->eventInfolist = empty;
  end->listState = 2;
  session.Send(end);
  session.answer(request, reply);
}

// --- rewards

// Returns the days or steps whose rewards the player receives by claiming this one.
static List<int> claimable(const EventDataInfo& event, const EventDataSchema& record, int asked) {
  auto days = event.getEarnedSteps(record);
  bool isSingle = event.eventType == EventDataType::StarterPack;
  days.removeIf([&](int day) { return isSingle ? day != asked : day > asked; });
  return days;
}

static Ref<RewardInfo> pay(ClientSession& session, const EventDataInfo& event, int day) {
  auto& team = *session.team;
  List<Ref<MailRewardItem>> things = empty;
  for (auto& item : event.GetRewardItems(day)) things.add(item->rewardItem);
  auto reward = MailSchema::convertToRewardInfo(things, team.Id());
  if (team.checkApplyReward(reward, true) != ApplyRewardResult::Success) {
    sendByMail(session.host, team.Id(), reward, EventRewardMailSender{event.eventId, day})->title = event.title;
    return make<RewardInfo>();
  }
  takeReward(team, reward);
  return clone(reward);  // a copy, since the next reward may change the records in the bag
}

static Ref<EventDataRewardRequest::Result> claim(ClientSession& session, const EventDataRewardRequest& request) {
  auto own = Events::join(session);
  auto event = Events::running(session.host).getIf([&](auto& one) { return one->eventId == request.eventId; });
  auto record = event ? Events::find(session, *event) : nullptr;
  auto days = record ? claimable(*event, *record, request.day) : empty;
  if (days.isEmpty()) throw Refusal("UnknownError");
  auto reply = make<EventDataRewardRequest::Result>();
  reply->rewards = empty;
  for (int day : days) {
    auto& given = *reply->rewards.add(make<EventDataReward>());
    given.eventId = event->eventId;
    given.day = uint8_t(day);
    given.reward = pay(session, *event, day);
  }
  reply->eventDataSchema = record;
  if (event->eventType != EventDataType::StarterPack)
    record->rewardedDay = days.last();
  else
    record->passRewardInfoBit(days.last());
  if (event->isDeleteAble_StartPack_Reward(*record)) {
    reply->deleteEventId = event->eventId;
    own->eventList.remove(record);
  }
  return reply;
}

static Ref<GetSpecialInfoList::Result> getSpecialInfoList(ClientSession& session, const GetSpecialInfoList&) {
  auto reply = make<GetSpecialInfoList::Result>();
  reply->specialInfolist = empty;
  if (!session.host.news) return reply;
  auto craft = make<EventDataInfo>();
  craft->eventId = 3;
  craft->eventType = EventDataType::Achievement;
  craft->restrictType = EventRestrictType::User;
  craft->title = "Recipes of the season";
  craft->endTime = always;
  auto& recipe = *craft->rewards.add(make<EventRewardItemUnit>());
  recipe.achievementTaskType = AchievementTaskType::SpecialCraft;
  recipe.condition = int(parseEnum<ItemType>("Festival_Mask_01"));
  reply->specialInfolist.add(craft);
  reply->specialInfolist.add(Events::quests());
  return reply;
}

Handlers eventHandlers() { return handlers<getEventDataList, claim, getSpecialInfoList>(); }

}  // namespace host
