#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// Keeps the character's achievements and daily missions as the server counts them, whether their windows are open or
// not.
class AchievementManager : public Living, public IReceiveFilter {
 public:
  static inline Live<AchievementManager> instance;
  static void init();  // also at each sign-in, which may bring another client

  Event<> onUpdated;  // counts have changed
  void notifyUpdated() { onUpdated.raise(); }
  void OnMsg(const Ref<NetMsgResult>& message) override;
};

}  // namespace Kelvo
