#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// Updates the character's achievements and daily missions with the progress that the server sends, even while their
// windows are closed.
class AchievementManager : public Living, public IReceiveFilter {
 public:
  static inline Live<AchievementManager> instance;
  static void init();  // called again at each sign-in, which may create a new client

  Event<> onUpdated;  // raised when progress has changed
  void notifyUpdated() { onUpdated.raise(); }
  void OnMsg(const Ref<NetMsgResult>& message) override;
};

}  // namespace Kelvo
