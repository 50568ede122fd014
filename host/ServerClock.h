#pragma once
#include <algorithm>
#include <chrono>

#include "host/Base.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

// The machine's clock, except that it never goes back. Otherwise all battles would stop when that clock is corrected,
// until it has reached the old time again.
class ServerClock : public TimeUtil::DefaultTickProvider {
 public:
  explicit ServerClock(Ref<TimeUtil::ITickProvider> machine) : machine_(std::move(machine)) {}
  int64_t GetNow() const override {
    using namespace std::chrono;
    int64_t steady = steady_clock::now().time_since_epoch() / 100ns;
    lead_ = std::max(lead_, machine_->GetNow() - steady);
    return steady + lead_ + GetTestTick();
  }

 private:
  const Ref<TimeUtil::ITickProvider> machine_;
  mutable int64_t lead_ = 0;  // the largest so far of the machine's clock over the steady one
};

}  // namespace host
