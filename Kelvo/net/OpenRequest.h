#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct NetMsgBase;
}

namespace Kelvo {

// The pending request of a screen that sends one at a time:
//
//   if (asked_) return;  // ignores a second press
//   asked_ = request;
//   NetMsgExtension::RequestWithLock(request, *this, &PetWindow::onLevelUp);
//
// Converts to false once the reply has arrived or can't arrive any more, before the callbacks of the request run.
class OpenRequest {
 public:
  OpenRequest& operator=(Ref<NetMsgBase> request);
  explicit operator bool() const;

 private:
  Ref<NetMsgBase> request_;
};

}  // namespace Kelvo
