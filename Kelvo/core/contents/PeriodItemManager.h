#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace Kelvo {

// Takes away what the player had for a time.
class PeriodItemManager : public Module<PeriodItemManager>, public IReceiveFilter {
 public:
  ENUM(EndPeriodCheckType, Inventory, Pet, Vehicle, Max);
  Event<> processEndPeriod_Pet, processEndPeriod_Vehicle;  // one has gone

  Routine Init() override { co_return; }
  void OnMsg(const Ref<NetMsgResult>& message) override;
};

}  // namespace Kelvo
