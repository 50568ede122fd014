/*
 * Sets the machine's clock back and then ahead, and expects the server's clock to ignore the first
 * and follow the second.
 */
#include "host/ServerClock.h"

#include <gtest/gtest.h>

namespace host {

TEST(ServerClock, NeverGoesBack) {
  auto machine = make<TimeUtil::DefaultTickProvider>();
  ServerClock clock(machine);
  auto start = clock.GetNow();
  machine->AddTestTick(-ticksPerHour);
  EXPECT_GE(clock.GetNow(), start);
  machine->AddTestTick(2 * ticksPerHour);
  EXPECT_GE(clock.GetNow(), start + ticksPerHour);
}

}  // namespace host
