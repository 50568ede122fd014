#include <limits>

#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

// What is celebrated: nothing, unless the host has news.
namespace host {

static constexpr uint32_t always = std::numeric_limits<uint32_t>::max();

static Ref<EventDataInfo> event(uint64_t id, EventDataType type, const char* title, int steps) {
  auto made = make<EventDataInfo>();
  made->eventId = id;
  made->eventType = type;
  made->restrictType = EventRestrictType::User;
  made->title = title;
  made->endTime = always;
  for (int step = 1; step <= steps; ++step) {
    auto reward = make<EventRewardItemUnit>();
    reward->pos = step - 1;
    reward->dayOrStep = step;
    reward->rewardItem = make<MailRewardItem>();
    reward->rewardItem->type = "point";
    reward->rewardItem->id = "Gold";
    made->rewards.add(reward);
  }
  return made;
}

// What the chat's log of events tells, and a line on the screen.
static void tellEvents(Visitor& visitor) {
  auto fair = make<EventSchedule>();
  fair->evt = "begin";
  auto siege = make<SeasonPhaseNotify>();
  siege->contentType = ContentType::Battle_Castle;
  siege->phaseEndSec = TimeUtil::GetCurrentUSec() + 60 * 60;
  for (Ref<SystemMsgBase> entry : std::initializer_list<Ref<SystemMsgBase>>{fair, siege}) {
    auto news = make<SystemMsgNotify>();
    news->msg = entry;
    visitor.Send(news);
  }
  auto text = make<ServerMsgNotify>();
  text->rawMsg = "The soup is ready.";
  visitor.Send(text);
}

static void getEventDataList(Visitor& visitor, const GetEventDataList& request) {
  auto events = make<GetEventDataList::Result_EventData>();
  events->eventInfolist = empty;
  auto reply = make<GetEventDataList::Result>();
  reply->teamEvents = empty;
  reply->eventUserInfo = make<EventUserInfo>();
  reply->eventUserInfo->info = make<EventDataUserSchema>(visitor.id());
  reply->eventUserInfo->info->checkedGameDay = TimeUtil::getGameDay();
  reply->eventUserInfo->eventList = empty;
  if (visitor.host.news) {
    auto attendance = event(1, EventDataType::Attendance_7, "Seven days in the camp", 7);
    events->eventInfolist.add(attendance);
    reply->eventUserInfo->eventList.add(make<EventDataSchema>(visitor.id(), *attendance));
    auto hot = event(2, EventDataType::Hottime, "Lucky anvils", 1);
    hot->subType = 4;  // strengthening
    hot->rewards[0]->rate = 0.2f;
    auto drops = make<GlobalDropEventList>();
    drops->eventDataInfos = {hot};
    visitor.Send(drops);
    auto message = make<Notice_DirectMsg>();
    message->noticeInfo = make<NoticeInfoScheme>();
    message->noticeInfo->uid = 2;
    message->noticeInfo->type = NoticeType::DirectMsg;
    message->noticeInfo->title = "The anvils of the camp are lucky today.";
    message->noticeInfo->endTime = std::numeric_limits<uint32_t>::max();
    message->noticeInfo->repeatCount = 1;
    message->noticeInfo->repeatTerm = 5;
    visitor.Send(message);
    tellEvents(visitor);
  }
  visitor.Send(events);  // the first piece
  auto end = make<GetEventDataList::Result_EventData>();
  end->eventInfolist = empty;
  end->listState = 2;
  visitor.Send(end);
  visitor.answer(request, reply);
}

static Ref<GetSpecialInfoList::Result> getSpecialInfoList(Visitor& visitor, const GetSpecialInfoList&) {
  auto reply = make<GetSpecialInfoList::Result>();
  reply->specialInfolist = empty;
  if (!visitor.host.news) return reply;
  auto craft = event(3, EventDataType::Achievement, "Recipes of the season", 1);
  craft->rewards[0]->achievementTaskType = AchievementTaskType::SpecialCraft;
  craft->rewards[0]->condition = int(parseEnum<ItemType>("Festival_Mask_01"));
  reply->specialInfolist.add(craft);
  return reply;
}

Handlers eventHandlers() { return handlers<getEventDataList, getSpecialInfoList>(); }

}  // namespace host
