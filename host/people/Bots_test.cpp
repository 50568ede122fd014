/*
 * Follows Mira through a taken name, a death with revival and a restart of the server, and
 * compares the online state of two characters.
 */
#include "host/people/Bots.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace host {

// They keep their ids across restarts, and revive after their death.
TEST_F(LocalServer, RunsServerControlledCharacters) {
  auto& mira = *host->bots.find("Mira");
  // Copied, because the reference belongs to the server before the restart.
  auto id = mira.id();
  auto client = guest(5);
  CreateTeam thief;
  thief.teamname = "Mira";
  thief.raceType = RaceType("Crusader");
  EXPECT_EQ(client->ask(thief)->error, CreateTeam::Error::TeamNameExist);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());

  host->loop.post([&] {
    auto& field = host->field("camp");
    auto& unit = *field.hero(id);
    // Setting the health alone isn't enough here: onDied is called to announce the death.
    unit.setCurHp(0);
    field.onDied(unit, nullptr);
  });
  EXPECT_EQ(client->next<MonsterDieNotify>()->deadMonsterUid, id);
  // Longer than thinkingTime, which is 1.5 seconds.
  pass(2);
  EXPECT_EQ(client->next<Revive::EndNotify>()->monsterUid, id);
  host->loop.call([&] {
    EXPECT_TRUE(avatarOf(*host, id)->online);
    EXPECT_FALSE(avatarOf(*host, host->bots.find("Corvin")->id())->online);
  });
  restart();
  EXPECT_EQ(host->bots.find("Mira")->id(), id);
}

}  // namespace host
