/*
 * Talks to a running host through connections, to check whom a session admits, which requests it
 * carries out, and what remains after a lost connection, a restart or an error. guest(5) yields a
 * client signed in to account 5, create() and play() give it a character, and EnterBattleState
 * brings the hero into the announced field. Where requests can't produce or show a state, the
 * tests use the host's data on its loop. Several tests end with a plain request, to prove that the
 * session still works.
 */
#include "host/ClientSession.h"

#include "host/Characters.h"
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"

namespace host {

TEST_F(LocalServer, SignsInAndEntersAField) {
  auto client = guest(5);
  EXPECT_EQ(client->ask(GetTeamList())->teamlist.size(), 0);
  auto ann = create(*client, "Ann");
  auto team = play(*client, ann->teamId);
  EXPECT_EQ(team->Name(), "Ann");
  // The server announces the field on its own after the character is chosen, without another
  // request.
  auto field = client->next<BattleStateNotifyToClient::Result>()->fieldId;
  EXPECT_EQ(field, team->team->savedFieldId);

  auto entered = client->ask(EnterBattleState());
  // The parameters are a message within the reply, encoded with a type set of their own, so they
  // are opened separately.
  auto param = client->open(entered->buf, TypeSet::BattleParams).as<FieldBattleParam>();
  EXPECT_EQ(param->fieldId, field);
  EXPECT_EQ(entered->snapshot->timeScale, 1);
  EXPECT_FALSE(entered->snapshot->entities.isEmpty());
}

TEST_F(LocalServer, NewCharactersStartInTheTutorialOnlyOnce) {
  auto client = guest(5);
  // The last argument tells whether the player skips the tutorial.
  auto ann = create(*client, "Ann", false)->teamId, bob = create(*client, "Bob", true)->teamId;
  auto start = [&](uint64_t id) {
    client = guest(5);  // the previous connection is lost
    play(*client, id);
    auto field = client->next<BattleStateNotifyToClient::Result>()->fieldId;
    client->ask(EnterBattleState());
    return field;
  };
  EXPECT_EQ(start(ann), "tutorial");
  EXPECT_EQ(start(ann), "tutorial") << "must return to the same battle";
  // A battle is held for a player who lost the connection, but it doesn't survive a restart. Ann
  // has started the tutorial once and isn't sent there again.
  restart();
  EXPECT_EQ(start(ann), "camp");
  EXPECT_EQ(start(bob), "camp") << "has skipped it";
}

TEST_F(LocalServer, KeepsCharactersAcrossRestarts) {
  // The client is gone at the end of this line, so all that is checked after the restart comes
  // from storage.
  auto ann = create(*guest(5), "Ann");
  restart();
  auto client = guest(5);
  auto list = client->ask(GetTeamList())->teamlist;
  ASSERT_EQ(list.size(), 1);
  EXPECT_EQ(list[0]->teamId, ann->teamId);

  CreateTeam again;
  again.raceType = RaceType("Crusader");
  // "Ann" is taken in any case, with a space at the end, and with a similar letter from another
  // alphabet. "mira" is taken although this test doesn't create it. Names are invalid if they are
  // empty, have a space in the middle, contain invisible characters or look like markup.
  for (auto [name, error] : {std::pair("Ann", CreateTeam::Error::TeamNameExist),
                             {"ANN", CreateTeam::Error::TeamNameExist},
                             {"Ann ", CreateTeam::Error::TeamNameExist},
                             {"mira", CreateTeam::Error::TeamNameExist},
                             {"\u0410nn", CreateTeam::Error::TeamNameExist},  // with a Cyrillic letter
                             {"", CreateTeam::Error::InvalidName},
                             {"two words", CreateTeam::Error::InvalidName},
                             {"Ann\u200b", CreateTeam::Error::InvalidName},
                             {"Ann\u034f", CreateTeam::Error::InvalidName},
                             {"Ann\U000e0020", CreateTeam::Error::InvalidName},
                             {"\u3164", CreateTeam::Error::InvalidName},
                             {"<size=99>I", CreateTeam::Error::InvalidName}}) {
    again.teamname = name;
    EXPECT_EQ(client->ask(again)->error, error) << name;
  }
  DeleteTeam farewell;
  farewell.teamId = ann->teamId;
  EXPECT_EQ(client->ask(farewell)->teamlist.size(), 0);
  // The empty list above could come from memory alone; this shows that the deletion was stored.
  restart();
  EXPECT_EQ(guest(5)->ask(GetTeamList())->teamlist.size(), 0) << "deleted characters must not come back";
}

TEST_F(LocalServer, CharactersOfAnAccountShareCrystalsAndMileage) {
  auto client = guest(5);
  auto annId = create(*client, "Ann")->teamId, bobId = create(*client, "Bob")->teamId;
  // Both characters are now loaded from storage, where their points have to be linked again
  // instead of becoming two copies.
  restart();
  host->loop.call([&] {
    for (auto type : {RewardType::Crystal, RewardType::Mileage}) {
      auto points = [&](uint64_t id) { return host->accounts.character(id)->getPoint(type); };
      auto before = points(bobId);
      host->accounts.character(annId)->addPoint(make<PointElem>(type, 7));
      EXPECT_EQ(points(bobId), before + 7);
    }
  });
}

TEST_F(LocalServer, HeroStaysWhereThePlayerLeftEvenAfterARestart) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  client->ask(EnterBattleState());
  auto place = host->loop.call([&] {
    auto& hero = *host->fieldOf(id)->hero(id);
    // Moves the hero by about 2.2, far more than the tolerance of 0.1 below, so a hero that
    // returned to the starting point would fail the test.
    hero.setPos(hero.getPos() + Vector3{2, 0, 1});
    return hero.getPos();
  });
  // The end of the connection makes the hero leave the field and then saves the account, so the
  // position must have reached the character by then.
  disconnect(client, id);
  restart();
  client = guest(5);
  play(*client, id);
  client->ask(EnterBattleState());
  EXPECT_LT(Vector3::Distance(host->loop.call([&] { return host->fieldOf(id)->hero(id)->getPos(); }), place), 0.1f);
}

TEST_F(LocalServer, AllowsOneClientPerAccountAndOnlyWithATicket) {
  auto client = guest(5);
  PlainClient other(host->gameAddress.str());
  AuthToGameServer come;
  come.userNid = 5;
  come.otp = 7;
  GetTeamList tooEarly;
  other.send(tooEarly);  // dropped, but the connection stays open
  EXPECT_EQ(other.ask(come)->errmsg, "login fail");
  // The failed attempt to use the same account must not disturb the client that is signed in.
  client->ask(GetTeamList());
  // A valid sign-in replaces the earlier one, whose client first receives the reason and then
  // finds its connection closed.
  auto second = guest(5);
  EXPECT_EQ(client->next<ServerError>()->msg, "DisconnectByDuplicated");
  EXPECT_THROW(client->read(), std::exception);
  second->ask(GetTeamList());
  // Playing requires a ticket, even with the account that Auth opens.
  Auth auth;
  auth.userNid = 5;
  auth.packetver = SerializerHelper::version;
  PlainClient third(host->gameAddress.str());
  // The empty result means success, yet the client doesn't become a player, and its request for
  // the characters isn't answered.
  EXPECT_EQ(third.ask(auth)->result, "");
  EXPECT_THROW(third.ask(GetTeamList()), std::exception);
  host->loop.call([&] {
    auto ticket = host->issueTicket(5);
    // An attempt with the wrong account must not use up the ticket, which the next line still
    // redeems.
    EXPECT_FALSE(host->takeTicket(6, ticket));
    EXPECT_TRUE(host->takeTicket(5, ticket));
    EXPECT_FALSE(host->takeTicket(5, ticket)) << "is valid once";
  });
}

TEST_F(LocalServer, DisconnectsClientsThatDoNotSignInWithinAMinute) {
  PlainClient idler(loginAddressOf(*host));
  auto player = guest(5);
  // checkSignIn() counts its calls down from 60, so the minute passes in steps of one second, with
  // one more as a margin.
  for (int second = 0; second < 61; ++second) host->loop.skip(1);
  EXPECT_THROW(idler.read(), std::system_error);
  // This session is about as old, but has an account, which stops the countdown.
  player->ask(GetTeamList());
}

TEST_F(LocalServer, RefusesClientsOfOtherVersions) {
  PlainClient client(loginAddressOf(*host));
  Auth auth;
  // All three attempts use the same connection, so a refusal has to leave it open. The protocol is
  // judged first: the tables matter only when its version is right.
  auth.userNid = 5;
  auth.packetver = "another protocol";
  EXPECT_EQ(client.ask(auth)->result, "gotoappmarket");
  auth.packetver = SerializerHelper::version;
  auth.datahash = "other tables";
  EXPECT_EQ(client.ask(auth)->result, "newdata");
  auth.datahash = Data::current()->hash;
  EXPECT_EQ(client.ask(auth)->result, "");
}

TEST_F(LocalServer, IgnoresRequestsWithAWrongKey) {
  auto client = guest(5);
  // Keeps the real key for later and signs the next request with a wrong one.
  int key = std::exchange(client->authKey, 1);
  CreateTeam wish;
  wish.teamname = "Thief";
  // Sent without waiting, because a dropped request gets no reply.
  client->send(wish);
  client->authKey = key;
  // The empty list shows two things: no character was created, and the session still accepts
  // requests with the right key.
  EXPECT_EQ(client->ask(GetTeamList())->teamlist.size(), 0);
  Auth other;  // a client on the game port can't change its account
  other.userNid = 6;
  other.packetver = SerializerHelper::version;
  EXPECT_THROW(client->ask(other), std::exception);
}

TEST_F(LocalServer, RefusesPlayerRequestsWithoutACharacter) {
  auto client = guest(5);
  BuyItem request;
  client->send(request);
  // No handler is found for a guest, which is refused with an error but doesn't end the session.
  EXPECT_EQ(client->next<ServerError>()->msg, "not_in_battlestate");
  EXPECT_EQ(client->ask(GetTeamList())->teamlist.size(), 0);
}

TEST_F(LocalServer, RequestThatFailsHalfWayChangesNothing) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  // A single sum of gold and materials, so the test needn't know which of them the reward
  // contains.
  auto ownedGoods = [&] {
    return host->loop.call([&] {
      auto& ann = *host->findTeam(id)->team;
      return ann.team->gold + ann.inventory->countAllNumMaterials();
    });
  };
  host->loop.call([&] {
    auto& session = *host->findTeam(id);
    // The duel brings Ann into the ranking and the end of the week makes her reward due. Her
    // opponent is a character made just for this, with an empty account.
    host->rankings.addDuel(*session.team, *newCharacter(Account(), "Ben", RaceType("Saint"), {}));
    host->rankings.endWeek();
    host->save(*session.account);
  });
  auto before = ownedGoods();
  host->loop.post([this] { host->guilds.all()[0]->info->members.add(nullptr); });  // causes an error after the reward
  EXPECT_THROW(client->ask(ArenaInfo_ClaimReward()), Error);
  EXPECT_EQ(ownedGoods(), before);
  // The same request now succeeds, so the revert has removed the null member and restored the
  // right to the reward as well.
  client->ask(ArenaInfo_ClaimReward());
  EXPECT_GT(ownedGoods(), before) << "the guild must be as before, too";

  host->loop.call([&] {
    auto& session = *host->findTeam(id);
    // Progress towards a goal also queues news for the client, which the revert has to discard
    // together with the progress.
    Goals::count(*session.team, AchievementTaskType::CraftAny);
    host->revert(session.account);
    EXPECT_FALSE(Goals::takeNews().contains(id)) << "the client must not hear of it";
  });
}

TEST_F(LocalServer, TestFailsIfAMessageNeverArrives) {
  auto client = guest(5);
  // Checks the test client itself: next() must give up and name the missing message instead of
  // waiting forever. The short timeout keeps the test fast.
  client->timeout = std::chrono::milliseconds(50);
  try {
    client->next<GetTeamList::Result>();
    FAIL();
  } catch (const Error& failure) {
    EXPECT_EQ(failure.message(), "GetTeamList::Result hasn't arrived");
  }
}

TEST_F(LocalServer, SurvivesInvalidClients) {
  for (int i = 0; i < 100; ++i) {
    PlainClient bad(loginAddressOf(*host));
    // From 1 to 100 equal bytes, with i * 37 reduced to 8 bits: for i = 7, that is eight bytes of
    // 259 - 256 = 3.
    std::vector<uint8_t> noise(size_t(i) + 1, uint8_t(i * 37));
    bad.sendBytes(noise);
  }
  // After all the noise, a regular client must still be able to sign in.
  guest(5);
}

TEST_F(LocalServer, PlayersLeaveQueuesByRequestOrByChangingTheField) {
  auto ann = guest(5), ben = guest(6);
  for (auto& [client, name] : {std::pair(ann.get(), "Ann"), {ben.get(), "Ben"}}) {
    play(*client, create(*client, name)->teamId);
    client->ask(EnterBattleState());
  }
  DungeonQueue_Enqueue showdown;
  DungeonRoomGetList list;
  showdown.dungeonId = list.dungeonId = "showdownsingle";
  ann->ask(ArenaQueue_Enqueue());
  ann->ask(showdown);
  // A player who queues for this dungeon appears to others as a room, so Ben can see whether Ann
  // is still waiting.
  EXPECT_EQ(ben->ask(list)->rooms.size(), 1);
  ann->ask(WarpToField());
  ann->ask(EnterBattleState());
  EXPECT_EQ(ben->ask(list)->rooms.size(), 0);
  // If Ann were still in the arena queue now, or Ben after his dequeue, the two could be matched
  // and Ben would be sent to a battle. The earlier announcement of his field is cleared, since it
  // would look the same.
  ben->others.clear();
  ben->ask(ArenaQueue_Enqueue());
  ben->ask(ArenaQueue_Dequeue());
  ann->ask(ArenaQueue_Enqueue());
  // Its reply is of no interest, but messages that arrive before it are collected in `others`.
  ben->ask(ArenaInfo_History());
  for (auto& news : ben->others) EXPECT_NE(news->typeCode(), BattleStateNotifyToClient::Result::Code);
}

// Only the client knows how much gold the player has won in the mini-game during the download.
TEST_F(LocalServer, PaysEachAccountOneCatchOfFishADay) {
  // Starts at the beginning of a day, so that the half hour below can't cross into the next one.
  skipToNextDay();
  auto client = guest(5);
  auto annId = create(*client, "Ann")->teamId, bobId = create(*client, "Bob")->teamId;
  // Chooses the character with a reported catch and returns the gold that was really paid for it.
  auto gain = [&](uint64_t teamId, int reported) {
    auto gold = [&] { return host->accounts.character(teamId)->getPoint(RewardType::Gold); };
    auto before = host->loop.call(gold);
    SelectTeam choice;
    choice.teamId = teamId;
    choice.fishingPoint = reported;
    client->ask(choice);
    return host->loop.call(gold) - before;
  };
  EXPECT_EQ(gain(annId, -5), 0);
  EXPECT_EQ(gain(bobId, 3000), 3000);
  constexpr double hour = 3600;
  pass(hour / 2, 60);
  // Bob's 3000 count for the whole account, so Ann gets the remaining 2000 of 5000, however much
  // is reported.
  EXPECT_EQ(gain(annId, 999'999), 2000);
  // Together with the half hour, this leads an hour and a half into the next day, when the full
  // 5000 are available again.
  pass(25 * hour, hour);  // the game counts the time since the day began
  EXPECT_EQ(gain(annId, 999'999), 5000);
}

}  // namespace host
