#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// The server's calendar time, advanced by the device's clock.
class SyncedTickProvider : public Module<SyncedTickProvider>, public TimeUtil::ITickProvider {
 public:
  using ModuleBase::Init;
  virtual void Init(int64_t serverTick, int64_t testTick) = 0;
};

}  // namespace Kelvo
