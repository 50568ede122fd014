/*
 * Tests the requests for pets and mounts through a client, against a host that runs in the same
 * process. The fixture prepares one selected, one locked and one searching animal, so that each
 * test can try the forbidden cases beside the allowed ones. Tests send requests through the client
 * and look at the results, or set up special states, by calls on the host's loop. Time is moved on
 * by the test clock instead of waiting, and the random generator is seeded where the outcome
 * matters.
 */
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "host/people/Mails.h"
#include "host/Sales.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace host {
namespace {

// Ann has ten wolf cubs from id 100, two wisps from id 110, and eight ponies from id 200. The first of each kind is
// selected, the second one locked. The third cub is on a search.
struct PetRequests : LocalServer {
  PetRequests() {
    play(*client, create(*client, "Ann")->teamId);
    host->loop.call([this] {
      for (int i = 0; i < 12; ++i)
        team().addPet(make<PetSchema>(100 + i, team().Id(), i < 10 ? "wolfcub" : "littlewisp"));
      for (int i = 0; i < 8; ++i) team().vehicleList.add(make<VehicleSchema>(200 + i, team().Id(), "pony"));
    });
    client->ask(EnterBattleState());
    selectPet(100);
    selectMount(200);
    LockPet lockPet;
    LockVehicle lockMount;
    lockPet.id = 101;
    lockMount.id = 201;
    lockPet.islocked = lockMount.islocked = true;
    client->ask(lockPet);
    client->ask(lockMount);
    search(102);
  }
  // Belongs to the host, so tests use it inside calls on the host's loop.
  TeamInfo& team() const { return *host->sessions.front()->team; }
  void selectPet(uint64_t id) const {
    ChangePet request;
    request.petId = id;
    client->ask(request);
  }
  void selectMount(uint64_t id) const {
    ChangeVehicle request;
    request.vehicleId = id;
    client->ask(request);
  }
  // Returns when the pet will be back.
  uint32_t search(uint64_t id) const {
    SendSearchPet request;
    request.petIds = {id};
    return client->ask(request)->searchEndTimes[0]->searchEndTime;
  }
  void give(const char* item, int count) const {
    host->loop.call([&] { team().inventory->setMaterial(parseEnum<ItemType>(item), count); });
  }
  // Initialized before the body of the constructor runs, which already sends requests with it.
  std::unique_ptr<PlainClient> client = guest(5);
};

TEST_F(PetRequests, SellAndCombineOnlySparePets) {
  auto sell = [&](List<uint64_t> ids) {
    SellPet offer;
    offer.petIds = ids;
    return client->ask(offer)->points[0]->point;
  };
  // The second ids stand for a pet that is selected, locked, on a search, listed twice, and
  // unknown; the last list is empty. Pet 103 could be sold by itself, so each of these shows that
  // one bad id spoils the whole request.
  for (auto& ids : {List<uint64_t>{103, 100}, {103, 101}, {103, 102}, {103, 103}, {103, 99}, {}})
    EXPECT_THROW(sell(ids), Error) << ids.size();
  // Two cubs at 100 each. It also shows that the refused sales above didn't take pet 103.
  EXPECT_EQ(sell({103, 104}), 200);

  auto combine = [&](List<uint64_t> ids) {
    CombinePet request;
    request.materialPets = ids;
    return client->ask(request)->reward->pets.size();
  };
  // Three cubs don't fill an attempt, which takes four.
  EXPECT_THROW(combine({105, 106, 107}), Error);
  EXPECT_THROW(combine({105, 106, 107, 110}), Error) << "pets of different grades can't be combined";
  EXPECT_THROW(combine({105, 106, 107, 102}), Error) << "a pet on a search can't be combined";
  EXPECT_EQ(combine({105, 106, 107, 108}), 1);
  // Of twelve pets, two were sold and four combined into one, which leaves seven. The refused
  // requests used up none.
  EXPECT_EQ(host->loop.call([&] { return team().petList.size(); }), 12 - 2 - 4 + 1);
}

TEST_F(PetRequests, SellAndCombineOnlySpareMounts) {
  auto sell = [&](List<uint64_t> ids) {
    SellVehicle offer;
    offer.vehicleId = ids;
    return client->ask(offer)->points[0]->point;
  };
  // The partners of mount 202 are the selected one, the locked one and itself.
  for (auto& ids : {List<uint64_t>{202, 200}, {202, 201}, {202, 202}}) EXPECT_THROW(sell(ids), Error);
  EXPECT_EQ(sell({202}), 100);
  CombineVehicle request;
  request.materialVehicles = {203, 204, 205, 206};
  EXPECT_EQ(client->ask(request)->reward->vehicles.size(), 1);
  // Of eight mounts, one was sold and four became one, which leaves four.
  EXPECT_EQ(host->loop.call([&] { return team().vehicleList.size(); }), 8 - 1 - 4 + 1);
}

TEST_F(PetRequests, FeedAPetWithItsOwnFood) {
  give("Pet_Biscuit", 50);
  give("PetExp_1", 1);
  give("HPPotion_01", 1);
  // Feeds cub 109, which is neither selected, locked nor away, and returns its experience after
  // the meal.
  auto feed = [&](const char* food, int count) {
    LevelUpPet request;
    request.petId = 109;
    request.itemUids = empty;
    request.materials = {make<MaterialSchema>(0, parseEnum<ItemType>(food), count)};
    return client->ask(request)->pet->exp.value;
  };
  // One more than the 50 in the bag. The next two try a negative number and a potion, which isn't
  // food.
  EXPECT_THROW(feed("Pet_Biscuit", 51), Error);
  EXPECT_THROW(feed("Pet_Biscuit", -1), Error);
  EXPECT_THROW(feed("HPPotion_01", 1), Error);
  EXPECT_EQ(feed("Pet_Biscuit", 2), 40);
  // The item adds 20 to the 40 from the biscuits.
  EXPECT_EQ(feed("PetExp_1", 1), 60) << "must be a quarter of the experience of level 2";
  // Two of 50 biscuits have been eaten. The refused meals before must not have taken any.
  EXPECT_THROW(feed("Pet_Biscuit", 49), Error) << "only 48 are left";
  // Sets the experience far beyond the last level directly, since feeding up to it would take too
  // long.
  host->loop.call([&] { team().findPet(109)->exp = 1'000'000'000; });
  EXPECT_THROW(feed("Pet_Biscuit", 1), Error) << "the pet is fully grown";
}

TEST_F(PetRequests, SendAPetOnASearchThatEndsOnce) {
  // The search takes 30 minutes, so about 1800 seconds remain. The tolerance of 5 allows for the
  // time that the request itself takes.
  EXPECT_NEAR(TimeUtil::GetRemainUSec(search(103)), 30 * 60, 5);
  EXPECT_THROW(search(103), Error) << "the pet is away";
  EXPECT_THROW(selectPet(103), Error) << "the pet is away";
  EXPECT_THROW(search(100), Error) << "the pet is with its master";
  RecvSearchPet receive;
  receive.petId = 103;
  EXPECT_THROW(client->ask(receive), Error) << "the search isn't over";
  // Moves the clock on by the whole duration. This also ends the search of pet 102, which the
  // fixture started earlier.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(30 * 60 * ticksPerSecond); });
  auto gold = [&] { return host->loop.call([&] { return team().team->gold; }); };
  auto before = gold();
  // The seed makes the number and value of the finds repeatable. A reply without a reward counts
  // as 0 gold.
  auto finds = [&](uint32_t seed) {
    host->loop.call([=] { Reward::randomStatic().Initialize(seed); });
    auto reward = client->ask(receive)->reward;
    return reward ? reward->points->Gold() : 0;
  };
  auto found = finds(1);
  EXPECT_GT(found, 0);
  // The gold in the reply must be exactly what the team received.
  EXPECT_EQ(gold(), before + found);
  EXPECT_THROW(finds(1), Error) << "the pet is back already";
  receive.petId = 102;
  // This search is over as well, but with this seed the pet returns with nothing, and that isn't
  // an error.
  EXPECT_EQ(finds(5), 0) << "some find nothing";
}

TEST_F(PetRequests, RenameAPetForATicket) {
  ChangePetName wish;
  wish.petId = 109;
  wish.nameToChange = "Rex the wolf";
  EXPECT_THROW(client->ask(wish), Error) << "there is no ticket";
  give("Pet_Rename", 1);
  // The limit is 12 characters: "Rex the wolf" has exactly 12 and is accepted below, while 13 are
  // too many.
  for (const auto& name : {std::string("<b>Rex"), std::string(13, 'x'), std::string("  ")}) {
    wish.nameToChange = name;
    EXPECT_THROW(client->ask(wish), Error) << "names must not contain markup, exceed the limit or be blank";
  }
  wish.nameToChange = "Rex the wolf";
  // Succeeds with the only ticket, so the three refused names can't have used it up.
  client->ask(wish);
  EXPECT_EQ(host->loop.call([&] { return team().findPet(109)->customName; }), "Rex the wolf");
  EXPECT_THROW(client->ask(wish), Error) << "the ticket is used up";
}

TEST_F(PetRequests, StrengthenTheHeroByTheSelectedPetAndMount) {
  auto ability = [&](MonsterAbilityType type) {
    return host->loop.call([&] { return host->sessions.front()->hero().abilities().getAbility(type); });
  };
  using enum MonsterAbilityType;
  // Measured while the pet and the mount from the fixture are both selected, to compare with the
  // values after each is deselected.
  auto attack = ability(PhysicalAttack), health = ability(MaxHp);
  selectPet(0);
  EXPECT_LT(ability(PhysicalAttack), attack);
  selectMount(0);
  EXPECT_LT(ability(MaxHp), health);
}

TEST_F(PetRequests, RideAMount) {
  RideVehicle ride;
  // This mount is locked and not selected, and neither keeps the hero from riding it.
  ride.vehicleId = 201;
  client->send(ride);
  EXPECT_EQ(client->next<RideVehicle::Result>()->vehicleType, "pony");
  auto speed = [&] { return host->loop.call([&] { return host->sessions.front()->hero().getMoveSpeed(); }); };
  // Measured while riding, before the mount is fed.
  float before = speed();
  give("Guild_Oats", 1);
  UseItem feed;
  feed.itemType = parseEnum<ItemType>("Guild_Oats");
  feed.count = 1;
  client->ask(feed);
  // The oats make the mount a fifth faster, so a speed of 10 would become 12.
  EXPECT_FLOAT_EQ(speed(), before * 1.2f);
}

TEST_F(PetRequests, BorrowedPetsAndMountsLeaveInTime) {
  auto& hero = host->sessions.front()->hero();
  auto left = [&] { return team().petList.size() + team().vehicleList.size(); };
  host->loop.call([&] {
    // One minute from now, so the first call of removeExpired must leave all 20 animals alone.
    // After the clock has moved on by two minutes, the second must take these three, which leaves
    // 17.
    auto end = uint32_t(TimeUtil::GetCurrentUSec() + 60);
    for (auto& pet : {team().findPet(100), team().findPet(110)}) pet->periodEndTime = end;
    team().findVehicle(200)->periodEndTime = end;
    hero.rideOn("pony");
    removeExpired(*host, team());  // called every minute
    EXPECT_EQ(left(), 20);
    TimeUtil::GetTickProvider()->AddTestTick(2 * ticksPerMinute);
    removeExpired(*host, team());
    EXPECT_EQ(left(), 17);
    // The selected pet and the ridden mount are among the expired ones, so they must also
    // disappear from the field, not just from the lists.
    EXPECT_FALSE(hero.isRiding());
    EXPECT_FALSE(hero.world().findMyPet(team().Id()));
  });
  std::string gone;
  // One notification arrives for each loss, pets before mounts. In the expected text, 1 stands for
  // pets and 2 for mounts, followed by the id.
  for (int i = 0; i < 3; ++i) {
    auto news = client->next<PeriodExpireInfoNotify>();
    gone += format("{0}:{1} ", news->expireType, news->expiredId);
  }
  EXPECT_EQ(gone, "1:100 1:110 2:200 ");
  for (auto* title : {"P/wolfcub", "V/pony"})
    EXPECT_TRUE(latestMails(*client).any([&](auto& mail) { return mail->title == title; })) << title;
}

TEST_F(PetRequests, SwappedPetAndMountLeaveTheHero) {
  auto& hero = host->sessions.front()->hero();
  host->loop.call([&] {
    // Changes the types of the selected pet and mount directly, so that the purchases below have
    // something to swap. The hero rides the mount, to see that it is dismounted.
    team().findPet(100)->type = "moonwolf";
    team().findVehicle(200)->type = "snowstag";
    hero.rideOn("snowstag");
    team().cash->cash_free = 100;
  });
  for (auto [type, id] : {std::pair(RewardItemType::Pet, 100), {RewardItemType::Vehicle, 200}}) {
    RebuyItem request;
    request.type = type;
    request.rebuySourceId = id;
    request.rebuyCount = 1;
    client->ask(request);
  }
  // Neither the old pet nor the old mount may stay in the field once its type has been swapped.
  host->loop.call([&] {
    EXPECT_FALSE(hero.world().findMyPet(team().Id()));
    EXPECT_FALSE(hero.isRiding());
  });
}

}  // namespace
}  // namespace host
