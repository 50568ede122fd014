#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct EventDataInfo;
}

namespace Kelvo {

// The server's events.
class EventDataManager : public Module<EventDataManager> {
 public:
  virtual Ref<EventDataInfo> getEventData(uint64_t eventUid) = 0;  // none for an unknown one
  virtual void checkStarterPackAble() = 0;                         // which starter packs can still be bought
};

}  // namespace Kelvo
