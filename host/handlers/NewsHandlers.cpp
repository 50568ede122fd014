#include "host/Handlers.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"

// What clients ask in every field. Here nothing is locked, announced or celebrated.
namespace host {

static Ref<GetNoticeList::Result> getNoticeList(Visitor&, const GetNoticeList&) {
  auto reply = make<GetNoticeList::Result>();
  reply->infolist = empty;
  return reply;
}

static Ref<GetContentsLockList::Result> getContentsLockList(Visitor&, const GetContentsLockList&) {
  auto reply = make<GetContentsLockList::Result>();
  reply->infolist = empty;
  return reply;
}

static Ref<GetStoreLockList::Result> getStoreLockList(Visitor& visitor, const GetStoreLockList&) {
  for (int state : {0, 2}) {
    auto piece = make<GetStoreLockList::Result_StoreLock>();
    piece->infolist = empty;
    piece->listState = state;
    visitor.Send(piece);
  }
  return make<GetStoreLockList::Result>();
}

static Ref<GetEventDataList::Result> getEventDataList(Visitor& visitor, const GetEventDataList&) {
  for (int state : {0, 2}) {
    auto piece = make<GetEventDataList::Result_EventData>();
    piece->eventInfolist = empty;
    piece->listState = state;
    visitor.Send(piece);
  }
  auto reply = make<GetEventDataList::Result>();
  reply->eventUserInfo = make<EventUserInfo>();
  reply->eventUserInfo->info = make<EventDataUserSchema>();
  reply->eventUserInfo->info->Id = visitor.account->userNid;
  reply->eventUserInfo->eventList = empty;
  reply->teamEvents = empty;
  return reply;
}

static Ref<GetSpecialInfoList::Result> getSpecialInfoList(Visitor&, const GetSpecialInfoList&) {
  auto reply = make<GetSpecialInfoList::Result>();
  reply->specialInfolist = empty;
  return reply;
}

static Ref<Mail_GetStatus::Result> mailGetStatus(Visitor&, const Mail_GetStatus&) {
  return make<Mail_GetStatus::Result>();
}

Handlers newsHandlers() {
  return handlers<getNoticeList, getContentsLockList, getStoreLockList, getEventDataList, getSpecialInfoList,
                  mailGetStatus>();
}

}  // namespace host
