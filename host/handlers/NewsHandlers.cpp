#include "host/Handlers.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"

// What is announced, and which parts of the game are locked: nothing.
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

Handlers newsHandlers() { return handlers<getNoticeList, getContentsLockList>(); }

}  // namespace host
