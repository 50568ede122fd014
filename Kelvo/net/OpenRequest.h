#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct NetMsgBase;
}

namespace Kelvo {

// The last question of a screen that asks one thing at a time:
//
//   if (asked_) return;  // a second press counts for nothing
//   asked_ = request;
//   NetMsgExtension::RequestWithLock(request, *this, &PetWindow::onLevelUp);
//
// It is none again once the reply has come, or can't come any more, before the callbacks of the request run.
class OpenRequest {
 public:
  OpenRequest& operator=(Ref<NetMsgBase> request);
  explicit operator bool() const;

 private:
  Ref<NetMsgBase> request_;
};

}  // namespace Kelvo
