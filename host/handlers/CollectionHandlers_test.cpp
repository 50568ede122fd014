/*
 * Tests collections from the client's side: one test goes through the refusals, the filling and
 * the completion of a pet collection, the other checks that completion raises the hero's maximum
 * HP. Pets, items and gold are put straight into the team inside host->loop.call, while the gifts
 * go through the client like a player's. The steps depend on their order, since accepted gifts use
 * up pets and fill places.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, CollectionsTakeOnlyWhatTheyLack) {
  constexpr int pets = 4;  // needs two wolf cubs and a little wisp
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  host->loop.call([&] {
    auto& team = *host->sessions.front()->team;
    // Pets 100 to 103 are wolf cubs and 104 is the little wisp. Apart from the selected 100, that
    // leaves one cub more than the collection needs.
    for (int i = 0; i < 5; ++i) team.addPet(make<PetSchema>(100 + i, team.Id(), i < 4 ? "wolfcub" : "littlewisp"));
    team.team->selectedPetId = 100;
    team.team->gold = 5000;
  });
  auto give = [&](int place, List<uint64_t> ids) {
    CollectionImprint request;
    request.collectionId = pets;
    request.matIdx = place;
    request.itemIds = ids;
    return client->ask(request)->counts;
  };
  auto complete = [&] {
    CollectionComplete request;
    request.collectionId = pets;
    client->ask(request);
  };
  EXPECT_THROW(give(0, {100}), Error) << "the selected pet must stay";
  EXPECT_THROW(give(0, {104}), Error) << "another kind of pet";
  EXPECT_THROW(give(0, {101, 101}), Error) << "the same pet twice";
  EXPECT_THROW(give(0, {101, 102, 103}), Error) << "one too many";
  EXPECT_THROW(give(2, {101}), Error) << "no such place";
  EXPECT_EQ(give(0, {101, 102}), (List<int>{2, 0}));
  EXPECT_THROW(give(0, {103}), Error) << "the place is full";
  EXPECT_THROW(complete(), Error);
  EXPECT_EQ(give(1, {104}), (List<int>{2, 1}));
  complete();
  EXPECT_THROW(complete(), Error) << "a second time";
  host->loop.call([&] {
    auto& team = *host->sessions.front()->team;
    // Of the five pets, 101, 102 and 104 were given, which leaves 100 and 103. The refused
    // requests must not have taken any.
    EXPECT_EQ(team.petList.size(), 2);
    // Three imprints at 200 and the completion at 500 leave 5000 - 600 - 500 = 3900, so the
    // refused requests must have cost nothing.
    EXPECT_EQ(team.team->gold, 5000 - 3 * 200 - 500);
  });
}

TEST_F(LocalServer, CompletedCollectionStrengthensTheHero) {
  constexpr int earrings = 1;  // gives 1% of HP
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  auto& session = host->loop.call([this]() -> ClientSession& { return *host->sessions.front(); });
  host->loop.call([&] {
    session.team->team->gold = 450;
    for (auto [id, type] : {std::pair(1, "Earring_01"), {2, "Earring_02"}}) {
      auto earring = make<ItemSchema>(id, session.team->Id());
      earring->type = int(parseEnum<ItemType>(type));
      session.team->inventory->addItem(earring);
    }
  });
  // Asks the session for its hero each time, since completing the collection refreshes it.
  auto maxHp = [&] { return host->loop.call([&] { return session.hero().getMaxHp(); }); };
  auto before = maxHp();
  CollectionImprint give;
  give.collectionId = earrings;
  for (int place : {0, 1}) {
    give.matIdx = place;
    // The earrings have the ids 1 and 2, so place 0 takes item 1 and place 1 takes item 2.
    give.itemIds = {uint64_t(place + 1)};
    client->ask(give);
    EXPECT_FALSE(host->loop.call([&] { return session.team->inventory->findItem(place + 1); }));
  }
  CollectionComplete complete;
  complete.collectionId = earrings;
  client->ask(complete);
  EXPECT_GT(maxHp(), before);
}

}  // namespace host
