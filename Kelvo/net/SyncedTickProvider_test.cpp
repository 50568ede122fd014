/*
 * Checks that the server's time follows the frames and the test offset, and stays exact after a
 * long run.
 */
#include "Kelvo/net/SyncedTickProvider.h"

#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

TEST_F(KelvoTest, ServerTimeAdvancesWithTheFrames) {
  auto& provider = module<SyncedTickProvider>();
  constexpr int64_t server = 637134336000000000;
  provider.Init(server, 5);
  auto& ticks = *provider.ticks();
  EXPECT_EQ(ticks.GetNow(), server + 5);
  frame(1.5f);
  EXPECT_EQ(ticks.GetNow(), server + 15'000'000 + 5);
  ticks.AddTestTick(10'000'000);
  ticks.AddTestTick(10'000'000);
  EXPECT_EQ(ticks.GetNow(), server + 35'000'000 + 5);
  ticks.ClearTestTick();
  EXPECT_EQ(ticks.GetNow(), server + 15'000'000);
  // At 2'592'000 seconds, neighbouring floats are 0.25 apart, so a float clock would lose the step
  // of 0.016 s below.
  frame(30 * 24 * 3600);
  provider.Init(server, 0);
  EXPECT_EQ(ticks.GetNow(), server);
  frame(0.016f);
  EXPECT_EQ(ticks.GetNow(), server + 160'000) << "after a month, too";
}

}  // namespace
}  // namespace Kelvo
