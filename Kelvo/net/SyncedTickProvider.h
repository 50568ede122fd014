#pragma once
#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// The time of the server, advanced by the device's clock. It is constant during a frame.
class SyncedTickProvider : public Module<SyncedTickProvider> {
 public:
  static constexpr auto frameOrder = FrameOrder::Messages;

  struct Ticks : TimeUtil::ITickProvider {
    int64_t GetNow() const override;
    void ClearTestTick() override { testTick = 0; }
    void AddTestTick(int64_t ticks) override { testTick += ticks; }
    void SetTestTick(int64_t ticks) override { testTick = ticks; }
    int64_t GetTestTick() const override { return testTick; }

    int64_t serverTime = 0;
    // Seconds since the start. After some days, a float would advance in steps longer than a frame.
    double checkedRealTime = 0, realTime = 0;
    int64_t testTick = 0;
  };

  void Init(int64_t serverTick, int64_t testTick);  // sets the present time of the server
  const Ref<Ticks>& ticks() const { return ticks_; }

  Routine Init() override { co_await nextFrame(); }
  void onFrame() override;

 private:
  Ref<Ticks> ticks_ = make<Ticks>();
};

}  // namespace Kelvo
