/*
 * Computes the server's time from the last reported tick and the frame time that has passed since
 * then.
 */
#include "Kelvo/net/SyncedTickProvider.h"

#include <cmath>

#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

void SyncedTickProvider::Init(int64_t serverTick, int64_t testTick) {
  ticks_->serverTime = serverTick;
  ticks_->testTick = testTick;
  ticks_->checkedRealTime = ticks_->realTime;
}

void SyncedTickProvider::onFrame() { ticks_->realTime = frameTime.sinceStart; }

int64_t SyncedTickProvider::Ticks::GetNow() const {
  // Rounds to whole milliseconds first, so that the rest is integer arithmetic: 0.016 s gives 16
  // ms.
  auto milliseconds = std::llround((realTime - checkedRealTime) * 1000);
  return serverTime + milliseconds * (ticksPerSecond / 1000) + testTick;
}

}  // namespace Kelvo
