#include "Kelvo/devtools/workbenches/SyncTestor.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SyncTestor)

// Sends requests at a fixed interval, even if there was no reply.
Routine SyncTestor::refresh() {
  while (true) {
    co_await seconds(refreshDelay);
    auto request = make<GetMoveState>();
    request->monsterUid = monsterUid;
    NetMsgExtension::Request(request, *this, &SyncTestor::onPlace);
  }
}

void SyncTestor::onPlace(GetMoveState::Result& reply) {
  if (!isDestroyed()) node().setWorldPos(reply.pos);
}

}  // namespace Kelvo
