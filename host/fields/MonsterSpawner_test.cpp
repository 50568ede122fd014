/*
 * Checks on a local server that a killed boss stays away until its delay has passed, even if its
 * field was removed or the server restarted. The helpers sign a player in, kill the boss on the
 * server's loop and move the clock forward instead of waiting. Each test first kills the boss,
 * then looks for it too early, and at last after the delay.
 */
#include "host/fields/MonsterSpawner.h"

#include "host/fields/Dungeon.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace host {
namespace {

struct BossHunt : LocalServer {
  void signIn() {
    client = guest(5);
    // Only the first sign-in creates the character. After a restart, the same one is played again.
    id = id ? id : create(*client, "Ann")->teamId;
    play(*client, id);
    client->ask(EnterBattleState());
  }
  // Returns whether the boss of the hero's field was there.
  bool killBoss() const {
    return host->loop.call([this] {
      auto& field = *host->fieldOf(id);
      auto* boss = field.simulation().world().findBoss();
      if (boss) field.kill(*boss, *field.hero(id));
      return boss != nullptr;
    });
  }
  void passRespawnDelay() const {
    // Must cover the delay that onDied() enters in the book for either boss, including the time of
    // the corpse.
    constexpr int longest = 610;  // seconds
    host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(longest * ticksPerSecond); });
  }

  std::unique_ptr<PlainClient> client;
  uint64_t id = 0;
};

TEST_F(BossHunt, LeavingTheFieldDoesNotBringTheBossBack) {
  auto findInForest = [this] {
    lead(*client, id, "forest");
    bool isThere = killBoss();
    lead(*client, id, "camp");
    host->loop.call([this] { host->advance(); });  // removes the empty field
    return isThere;
  };
  signIn();
  EXPECT_TRUE(findInForest());
  EXPECT_FALSE(findInForest());
  restart();
  signIn();
  EXPECT_FALSE(findInForest()) << "after a restart of the server";
  passRespawnDelay();
  EXPECT_TRUE(findInForest());
}

TEST_F(BossHunt, WorldBossReturnsLater) {
  signIn();
  WorldBoss_Enter wish;
  wish.dungeonId = "thornwood";
  auto enter = [&] { return client->ask(wish)->resultCode; };
  EXPECT_EQ(enter(), WorldBoss_Enter::ResultCode::Success);
  client->ask(EnterBattleState());
  // A false result means that the boss hasn't spawned yet, so the loop ends with its death.
  while (!killBoss()) {  // appears when the clients are ready
    pass(1);
    host->loop.call([this] { host->fieldOf(id)->dungeon()->onReady(); });
  }
  lead(*client, id, "camp");
  EXPECT_EQ(enter(), WorldBoss_Enter::ResultCode::Closed);
  passRespawnDelay();
  EXPECT_EQ(enter(), WorldBoss_Enter::ResultCode::Success);
}

}  // namespace
}  // namespace host
