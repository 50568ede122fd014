/*
 * Plays a guest's character through quest requests and checks that the server accepts each step
 * only under the right conditions. A refused request reaches the test as a thrown Error, so most
 * cases pair an attempt that must fail with one that differs in a single condition and must pass.
 * What the client can't see or reach by itself, such as gold, level or completed quests, is read
 * and set on the server's own records through host->loop.call().
 */
#include "host/Characters.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"

namespace host {

// A client that doesn't wait could otherwise repeat them hundreds of times a second.
TEST_F(LocalServer, ErrandsTakeAsLongAsTheWay) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  client->ask(EnterBattleState());
  // Looks the character up anew for each reading, because the visits in between may change its
  // gold.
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
  // The second stop is refused as long as no time has passed since the first, and the unchanged
  // gold shows that a refused visit pays nothing.
  EXPECT_THROW(visit("smith"), Error);
  EXPECT_EQ(gold(), before);
  pass(3);
  visit("smith");
  EXPECT_GT(gold(), before);
}

TEST_F(LocalServer, TasksCountOnlyForTheirQuestPersonPlaceAndLevel) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  auto begin = [&](int quest, int task) {
    // Replaces the whole quest list by a single entry, so that a test can start at a later task
    // without playing up to it.
    host->loop.call([&] { host->accounts.character(id)->quest->setQuestList({make<QuestInfo>(quest, task, 0)}); });
  };
  auto visit = [&](int quest, const char* npc) {
    VisitNpc request;
    request.questId = quest;
    request.npcId = npc;
    client->ask(request);
  };
  begin(3, 0);
  // Quest and person are right here, so that only the place can be the reason for the refusal.
  lead(*client, id, "forest");
  EXPECT_THROW(visit(3, "guard"), Error) << "the guard is in the camp";
  lead(*client, id, "camp");
  // In the right place, the other two conditions fail one at a time: first the wrong person for
  // quest 3, then the right person for a quest that isn't in the list.
  EXPECT_THROW(visit(3, "scribe"), Error);
  EXPECT_THROW(visit(1, "guard"), Error);
  EXPECT_NO_THROW(visit(3, "guard"));

  begin(6, 1);
  UpdateLevelUpQuest levelUp;
  levelUp.questId = 6;
  EXPECT_THROW(client->ask(levelUp), Error) << "requires level 3";
  host->loop.call([&] { host->accounts.character(id)->team->level = 3; });
  EXPECT_NO_THROW(client->ask(levelUp));
}

TEST_F(LocalServer, RewardsOfDailyQuestsHoldScrollsThatStartAQuest) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  AcceptQuest bounty;
  bounty.questId = 701;
  EXPECT_THROW(client->ask(bounty), Error) << "requires a scroll";
  int scrolls = host->loop.call([&] {
    auto& team = *host->accounts.character(id);
    // The reward is rolled at random, so it is drawn up to 100 times until a scroll turns up. The
    // loop stops with the first draw that brings one.
    for (int day = 0; day < 100 && team.scrollQuest->GetCount(bounty.questId) == 0; ++day) {
      auto reward = rollReward(team, Data::row<RewardTable>("daily_2"));
      takeReward(team, reward);
    }
    return team.scrollQuest->GetCount(bounty.questId);
  });
  // Ends the test here if no scroll was drawn, since accepting the quest would then fail for
  // another reason.
  ASSERT_GT(scrolls, 0);
  client->ask(bounty);
  host->loop.call([&] {
    auto& team = *host->accounts.character(id);
    EXPECT_TRUE(team.quest->findQuest(bounty.questId));
    EXPECT_EQ(team.scrollQuest->GetCount(bounty.questId), scrolls - 1);
  });
}

TEST_F(LocalServer, DailyQuestsCanBeDroppedButNotRepeated) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  auto team = [&]() -> TeamInfo& { return *host->accounts.character(id); };
  auto accept = [&](int quest) {
    AcceptQuest request;
    request.questId = quest;
    client->ask(request);
  };
  auto drop = [&](int quest) {
    DropQuest request;
    request.questId = quest;
    client->ask(request);
  };
  EXPECT_THROW(drop(host->loop.call([&] { return team().quest->mainQuestId(); })), Error) << "is the story";
  accept(501);
  EXPECT_THROW(accept(501), Error) << "is active";
  EXPECT_THROW(accept(503), Error) << "is for level 5";
  drop(501);
  EXPECT_THROW(drop(501), Error);
  // By now the quest is dropped and no longer active, so the next refusal can only come from this
  // mark.
  host->loop.call([&] { team().quest->AddCompleted(501); });
  EXPECT_THROW(accept(501), Error) << "was completed today";
  EXPECT_EQ(client->ask(RefreshDailyQuestList())->info->questId, 502);
  EXPECT_THROW(client->ask(RefreshDailyQuestList()), Error) << "there is no other one for level 1";
  // Lifts the level limit that kept 503 out. The completed 501 still counts for the day, so 501,
  // 503 and 504 make three and 505 would be the fourth.
  host->loop.call([&] { team().team->level = 30; });
  accept(503);
  accept(504);
  EXPECT_THROW(accept(505), Error) << "is the fourth";
  drop(504);
  skipToNextDay();
  host->loop.skip(1);  // the server checks the day once a second
  EXPECT_NO_THROW(accept(501));
}

}  // namespace host
