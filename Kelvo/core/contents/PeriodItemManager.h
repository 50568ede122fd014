#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Takes away what the player had for a time.
class PeriodItemManager : public Module<PeriodItemManager> {
 public:
  Event<> processEndPeriod_Pet, processEndPeriod_Vehicle;  // one has gone
};

}  // namespace Kelvo
