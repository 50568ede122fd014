/*
 * Plays parties through from the clients' side: requests go to a local server, and the tests read
 * the notifications that come back. Skipping a second of the server's loop triggers the periodic
 * states. Where a request has no answer of its own, a Ping after it shows that the server has
 * dealt with it. State inside the server is read through the loop's call.
 */
#include "host/people/Parties.h"

#include "host/fields/Dungeon.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"

namespace host {

// Follows one party from its creation through a shared dungeon to a change of leader, a departure
// and an invitation that nobody can answer. The steps build on each other: the variables state,
// call and answer are used again later, so their order matters.
TEST_F(LocalServer, PartyMembersPlayTogether) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId, miraId = host->bots.find("Mira")->id();
  for (auto [client, id] : {std::pair(ann.get(), annId), {ben.get(), benId}}) {
    play(*client, id);
    client->ask(EnterBattleState());
  }
  // Waits until the party has these members. Invited characters have no state.
  auto reads = [](PlainClient& client, std::vector<uint64_t> members) {
    // Lists that don't match are skipped, because each invitation and each joining sends one. The
    // order must match as well, since the leader comes first.
    while (true) {
      auto news = client.next<PartyStateNotify>();
      std::vector<uint64_t> joined;
      for (auto& one : news->members)
        if (one->state) joined.push_back(one->teamId);
      if (joined == members) return true;
    }
  };
  auto send = [](PlainClient& client, auto request) { client.send(request); };
  send(*ann, PartyCreate());
  EXPECT_TRUE(reads(*ann, {annId}));
  PartyInvite call;
  call.targetId = benId;
  send(*ann, call);
  PartyJoin answer;
  answer.partyId = ben->next<PartyInvite::Notify>()->partyId;
  EXPECT_FALSE(ben->ask(answer)->expired);
  // Mira is a bot and answers by herself after a while, so the test sends no answer for her and
  // just waits until she appears with a state.
  call.targetId = miraId;
  send(*ann, call);
  EXPECT_TRUE(reads(*ann, {annId, benId, miraId}));
  host->loop.skip(1);  // states are sent once a second
  auto state = ann->next<PartyMemberStateNotify>();
  EXPECT_GT(state->state->getHp(), 0);
  EXPECT_EQ(state->state->fieldId, "camp");
  EXPECT_EQ(state->state->buffs, 1) << "the bonus of the party";

  // Ben enters without sending EnterBattleState, so he has no unit yet. His state then has an
  // empty field id, for which the loop below waits.
  NormalDungeon_StartBattle cave;
  cave.dungeonId = "hollow";
  ben->ask(cave);
  host->loop.skip(1);
  while (state->teamId != benId || !state->state->fieldId.isEmpty()) state = ann->next<PartyMemberStateNotify>();
  EXPECT_TRUE(state->state->online()) << "Ben's client is only loading the dungeon";
  ann->ask(cave);
  for (auto* client : {ann.get(), ben.get()}) client->ask(EnterBattleState());
  auto areInSameField = [&] { return host->loop.call([&] { return host->fieldOf(annId) == host->fieldOf(benId); }); };
  EXPECT_TRUE(areInSameField());
  // Two seconds are needed: sendStates sends the states of the party before the dungeon's list.
  // Once the loop below has read up to that list, Mira's next state comes from the following
  // second.
  for (int i = 0; i < 2; ++i) host->loop.skip(1);
  while (ann->next<PartyStateNotify>()->partyType != PartyType::Dungeon) continue;
  while (state->teamId != miraId) state = ann->next<PartyMemberStateNotify>();
  EXPECT_TRUE(state->state->online()) << "Mira is still in the camp, although no player is there";
  host->loop.post([&] { host->fieldOf(annId)->dungeon()->giveUp(); });
  ben->next<NormalDungeon_Result::Result>();
  // Ann starts a new battle while Ben stays behind. As soon as her client is ready, onReady ends
  // the list of the old one.
  ann->ask(cave);
  send(*ann, EnterBattleState());
  EXPECT_EQ(ann->next<PartyMemberLeaveNotify>()->partyType, PartyType::Dungeon)
      << "the temporary party of the dungeon must end";
  EXPECT_FALSE(areInSameField()) << "Ben is still in the finished battle";

  PartySetMaster crown;
  crown.teamId = benId;
  send(*ann, crown);
  // The swap puts Ben first and Ann in his former place; Mira keeps hers.
  EXPECT_TRUE(reads(*ben, {benId, annId, miraId}));
  send(*ben, PartyLeave());
  EXPECT_EQ(ann->next<PartyMemberLeaveNotify>()->teamId, benId);
  EXPECT_TRUE(reads(*ann, {annId, miraId}));
  // Ben's old answer names a party that still exists, but his invitation was used up when he
  // joined.
  EXPECT_TRUE(ben->ask(answer)->expired);

  call.targetId = benId;
  send(*ann, call);
  ben->next<PartyInvite::Notify>();
  // Ben is only a guest now. The next sendStates finds him offline and declines for him, which
  // tells Ann.
  disconnect(ben, benId);
  host->loop.skip(1);
  EXPECT_EQ(ann->next<PartyInviteRejectUser::Notify>()->targetName, "Ben") << "he can't answer any more";
}

TEST_F(LocalServer, OnlyTheLeaderDecidesWhoBelongsToTheParty) {
  auto ann = guest(5), ben = guest(6), cat = guest(7);
  std::vector<uint64_t> ids;
  for (auto& [client, name] : {std::pair(ann.get(), "Ann"), {ben.get(), "Ben"}, {cat.get(), "Cat"}}) {
    ids.push_back(create(*client, name)->teamId);
    play(*client, ids.back());
    client->ask(EnterBattleState());
  }
  // Returns the answer without sending it, so that each caller can choose whether and when the
  // guest accepts.
  auto invite = [&](PlainClient& guest, uint64_t id) {
    PartyInvite call;
    call.targetId = id;
    ann->send(call);
    PartyJoin answer;
    answer.partyId = guest.next<PartyInvite::Notify>()->partyId;
    return answer;
  };
  PartyCreate found;
  ann->send(found);
  EXPECT_FALSE(ben->ask(invite(*ben, ids[1]))->expired);
  host->loop.call([&] {
    for (int i : {0, 1})
      EXPECT_EQ(host->fieldOf(ids[i])->hero(ids[i])->getInfo().partyId, host->parties.idOf(ids[0]))
          << "skills recognise allies by it";
  });
  lead(*ben, ids[1], "forest");
  EXPECT_EQ(ben->next<PartyStateNotify>()->members.size(), 2) << "the client needs the list again in each field";
  // Ben is a member but not the leader, so ban returns without any message. The Ping makes sure
  // that it has been handled before the party is checked.
  PartyBan ban;
  ban.teamId = ids[0];
  ben->send(ban);
  ben->ask(Ping());
  EXPECT_NE(host->loop.call([&] { return host->parties.idOf(ids[0]); }), 0u);

  // A withdrawn invitation can't be accepted any more, but Cat can be invited again afterwards, as
  // the second call shows.
  auto answer = invite(*cat, ids[2]);
  PartyInviteCancel regret;
  regret.targetId = ids[2];
  ann->send(regret);
  cat->next<PartyInviteCancel::Notify>();
  EXPECT_TRUE(cat->ask(answer)->expired);
  invite(*cat, ids[2]);
  PartyLeave bye;
  // Ann's leaving makes Ben the leader, and his leaving empties the party while Cat is still
  // invited. That is when remove cancels the open invitations.
  for (auto* client : {ann.get(), ben.get()}) client->send(bye);
  EXPECT_TRUE(cat->next<PartyInviteCancel::Notify>()) << "nobody is left to play with";
}

TEST_F(LocalServer, PartyAndItsGuestsAreSevenAtMost) {
  // Bots that agreed or refused during the test would change the number of guests, on which the
  // result depends.
  Bots::thinkingTime = 1000;  // nobody answers
  auto ann = guest(5), ben = guest(6), cat = guest(7);
  for (auto& [client, name] : {std::pair(ann.get(), "Ann"), {ben.get(), "Ben"}, {cat.get(), "Cat"}})
    play(*client, create(*client, name)->teamId);
  PartyCreate found;
  ann->send(found);
  auto invite = [&](uint64_t id) {
    PartyInvite call;
    call.targetId = id;
    ann->send(call);
  };
  for (auto& bot : host->bots.all)
    if (bot.online) invite(bot.id());
  // The order matters: Ben must get the last free place, so that Cat is the one for whom there is
  // none.
  for (auto* name : {"Ben", "Cat"}) invite(host->accounts.character(Text(name))->Id());
  EXPECT_TRUE(ben->next<PartyInvite::Notify>());
  // Ann's Ping comes back after her invitations have been handled. Cat's then collects whatever
  // was sent to her until that time, so an invitation would be among the others.
  ann->ask(Ping());
  cat->ask(Ping());
  for (auto& news : cat->others) EXPECT_NE(news->typeCode(), PartyInvite::Notify::Code);
}

// Ben is next in line but has disconnected, and stays a member. When Ann leaves, Cid must
// therefore move to the front.
TEST_F(LocalServer, NextLeaderOfAPartyIsOnline) {
  std::vector<std::unique_ptr<PlainClient>> clients;
  std::vector<uint64_t> ids;
  for (auto* name : {"Ann", "Ben", "Cid"}) {
    // The argument is evaluated before the client is added, so the numbers are 5, 6 and 7.
    auto& client = *clients.emplace_back(guest(5 + clients.size()));
    ids.push_back(create(client, name)->teamId);
    play(client, ids.back());
    client.ask(EnterBattleState());
  }
  PartyCreate found;
  clients[0]->send(found);
  for (int i : {1, 2}) {
    PartyInvite call;
    call.targetId = ids[i];
    clients[0]->send(call);
    PartyJoin answer;
    answer.partyId = clients[i]->next<PartyInvite::Notify>()->partyId;
    EXPECT_FALSE(clients[i]->ask(answer)->expired);
  }
  disconnect(clients[1], ids[1]);
  PartyLeave bye;
  clients[0]->send(bye);
  while (clients[2]->next<PartyMemberLeaveNotify>()->teamId != ids[0]) continue;
  EXPECT_EQ(clients[2]->next<PartyStateNotify>()->members[0]->teamId, ids[2]);
}

}  // namespace host
