#include "host/fields/Contest.h"

#include <algorithm>

#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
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

// An automatic fight only begins with an enemy in sight.
TEST_F(LocalServer, FightersSeeAnOpponentFromTheStart) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  for (auto* contest : {"arena", "showdownsingle"}) {
    lead(*client, id, contest);
    host->loop.call([&] {
      auto& field = *host->fieldOf(id);
      for (auto one : field.players()) EXPECT_TRUE(field.hero(one)->findNearestEnemy({})) << contest;
    });
  }
}

}  // namespace host
