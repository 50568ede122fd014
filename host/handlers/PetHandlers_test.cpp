#include "host/Goals.h"
#include "host/HostChecks.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, SellsAndCombinesOnlySparePets) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  host->loop.call([&] {
    auto& team = *host->sessions.front()->team;
    for (int i = 0; i < 12; ++i) team.addPet(make<PetSchema>(100 + i, team.Id(), i < 10 ? "wolfcub" : "littlewisp"));
    team.team->selectedPetId = 100;
    team.findPet(101)->SetFlag(PetVehicleFlag::Locked);
    team.findPet(102)->searchEndTime = 1;
  });
  auto sell = [&](List<uint64_t> ids) {
    SellPet offer;
    offer.petIds = ids;
    return client->ask(offer)->points[0]->point;
  };
  for (auto& ids : {List<uint64_t>{103, 100}, {103, 101}, {103, 102}, {103, 103}, {103, 99}, {}})
    EXPECT_THROW(sell(ids), Error) << ids.size();
  EXPECT_EQ(sell({103, 104}), 200);

  auto combine = [&](List<uint64_t> ids) {
    CombinePet request;
    request.materialPets = ids;
    return client->ask(request)->reward->pets.size();
  };
  EXPECT_THROW(combine({105, 106, 107}), Error);
  EXPECT_THROW(combine({105, 106, 107, 110}), Error) << "pets of different grades can't be combined";
  EXPECT_THROW(combine({105, 106, 107, 102}), Error) << "a pet on a search can't be combined";
  EXPECT_EQ(combine({105, 106, 107, 108}), 1);

  auto feed = [&](const char* food, int count) {
    LevelUpPet request;
    request.petId = 109;
    request.itemUids = empty;
    request.materials = {make<MaterialSchema>(0, parseEnum<ItemType>(food), count)};
    return client->ask(request)->pet->exp.value;
  };
  EXPECT_THROW(feed("Pet_Biscuit", 51), Error);
  EXPECT_THROW(feed("Pet_Biscuit", -1), Error);
  EXPECT_THROW(feed("HPPotion_01", 1), Error);
  EXPECT_EQ(feed("Pet_Biscuit", 2), 40);
  EXPECT_EQ(feed("PetExp_1", 1), 60) << "must be a quarter of the experience of level 2";

  SendSearchPet search;
  search.petIds = {109};
  auto back = client->ask(search)->searchEndTimes[0]->searchEndTime;
  EXPECT_NEAR(TimeUtil::GetRemainUSec(back), 30 * 60, 5);

  ChangePetName wish;
  wish.petId = 109;
  for (const auto& name : {std::string("<b>Rex"), std::string(13, 'x'), std::string("  ")}) {
    wish.nameToChange = name;
    EXPECT_THROW(client->ask(wish), Error) << "names must not contain markup, exceed the limit or be blank";
  }
  wish.nameToChange = "Rex the wolf";
  client->ask(wish);
}

}  // namespace host
