#include "host/Handlers.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"

// What is celebrated: nothing.
namespace host {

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

Handlers eventHandlers() { return handlers<getEventDataList, getSpecialInfoList>(); }

}  // namespace host
