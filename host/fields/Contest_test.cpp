#include "host/fields/Contest.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace host {

TEST_F(LocalServer, LeavingAShowdownEarlyGivesNoReward) {
  auto client = guest(5);
  auto ann = play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  lead(*client, ann->Id(), "showdownsingle");
  client->ask(WarpToField());
  client->others.clear();
  EXPECT_EQ(play(*client, ann->Id())->getPoint(RewardType::Gold), ann->getPoint(RewardType::Gold));
}

}  // namespace host
