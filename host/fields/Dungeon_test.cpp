#include "host/fields/Dungeon.h"

#include "host/fields/Field.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"

namespace host {

TEST_F(LocalServer, DungeonAwaitsADisconnectedPlayer) {
  auto client = guest(5);
  auto annId = create(*client, "Ann")->teamId;
  auto gold = play(*client, annId)->getPoint(RewardType::Gold);
  auto home = client->next<BattleStateNotifyToClient::Result>()->fieldId;
  client->ask(EnterBattleState());
  NormalDungeon_StartBattle entrance;
  entrance.dungeonId = "hollow";
  client->ask(entrance);
  EXPECT_EQ(client->next<BattleStateNotifyToClient::Result>()->fieldId, "hollow");
  auto comeBack = [&] {
    client = guest(5);
    SelectTeam choice;
    choice.teamId = annId;
    choice.fishingPoint = 999'999;
    client->ask(choice);
    return client->next<BattleStateNotifyToClient::Result>()->fieldId;
  };
  for (int i = 0; i < 2; ++i)
    EXPECT_EQ(comeBack(), "hollow") << "the client must return to the dungeon that it hasn't loaded";
  client->ask(EnterBattleState());
  host->loop.call([&] { host->fieldOf(annId)->hero(annId)->setCurHp(17); });
  EXPECT_EQ(comeBack(), "hollow");
  client->ask(EnterBattleState());
  host->loop.call([&] { EXPECT_EQ(host->fieldOf(annId)->hero(annId)->getCurHp(), 17); });
  EXPECT_EQ(comeBack(), "hollow");
  host->loop.call([&] {
    auto& dungeon = *host->fieldOf(annId)->dungeon();
    dungeon.giveUp();
    dungeon.advance();
  });
  client->ask(EnterBattleState());
  EXPECT_TRUE(client->next<NormalDungeon_Result::Result>())
      << "a battle that ended while loading must still send its result";
  EXPECT_EQ(comeBack(), home) << "a finished dungeon must not be entered again";
  EXPECT_LT(play(*client, annId)->getPoint(RewardType::Gold), gold + 5000)
      << "nobody can catch so much in the time since the last session";
}

}  // namespace host
