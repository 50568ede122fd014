#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace Kelvo {

// Removes items, pets and vehicles whose rental period has expired.
class PeriodItemManager : public Module<PeriodItemManager>, public IReceiveFilter {
 public:
  ENUM(EndPeriodCheckType, Inventory, Pet, Vehicle, Max);
  Event<> processEndPeriod_Pet, processEndPeriod_Vehicle;  // raised after a pet or vehicle was removed

  Routine Init() override { co_return; }
  void OnMsg(const Ref<NetMsgResult>& message) override;
};

}  // namespace Kelvo
