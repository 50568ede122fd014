/*
 * Checks, inside the loop of a running server, that the seeds of three random generators lie
 * outside the clock's small range.
 */
#include "host/Host.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/model/Reward.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace host {

TEST_F(LocalServer, PlayersCantForeseeRandomNumbers) {
  host->loop.call([] {
    for (auto* random : {&MersenneTwister::instance(), &RandomSelector::random(), &Reward::randomStatic()})
      EXPECT_GE(random->Seed(), 1000) << "the clock gives only 1000 seeds, which are easy to try";
  });
}

}  // namespace host
