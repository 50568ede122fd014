#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"

namespace host {

// A client that doesn't wait could otherwise repeat them hundreds of times a second.
TEST_F(LocalServer, ErrandsTakeAsLongAsTheWay) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  client->ask(EnterBattleState());
  auto gold = [&] { return host->loop.call([&] { return host->accounts.character(id)->getPoint(RewardType::Gold); }); };
  auto before = gold();
  AcceptQuest errand;
  errand.questId = 601;
  auto visit = [&](const char* npc) {
    VisitNpc request;
    request.questId = errand.questId;
    request.npcId = npc;
    client->ask(request);
  };
  client->ask(errand);
  visit("fisher");
  EXPECT_THROW(visit("smith"), Error);
  EXPECT_EQ(gold(), before);
  pass(3);
  visit("smith");
  EXPECT_GT(gold(), before);
}

}  // namespace host
