#include "host/Handlers.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"

// Buying. No store is locked.
namespace host {

static Ref<GetStoreLockList::Result> getStoreLockList(Visitor& visitor, const GetStoreLockList&) {
  for (int state : {0, 2}) {
    auto piece = make<GetStoreLockList::Result_StoreLock>();
    piece->infolist = empty;
    piece->listState = state;
    visitor.Send(piece);
  }
  return make<GetStoreLockList::Result>();
}

Handlers storeHandlers() { return handlers<getStoreLockList>(); }

}  // namespace host
