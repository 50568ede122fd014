/*
 * Checks that a mastery level set on a character appears in the details which other players can
 * request.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"

namespace host {

TEST_F(LocalServer, ProfilesIncludeMasteries) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  // Runs on the host's loop, queued ahead of the request below.
  host->loop.post([=, this] { host->accounts.character(id)->skillInfo->SetMasteryLevel(1, 3); });
  GetDetailTeamInfo who;
  who.id = id;
  EXPECT_TRUE(client->ask(who)->teamInfo->monsterInfo->masteryLevels.contains(3));
}

}  // namespace host
