/*
 * Plays the pet and vehicle screens as a player would: it presses controls by name, then waits
 * until the client's team data shows what the server made of it. Where a test needs pets, vehicles
 * or elapsed time, onBothSides runs the same change on the client's and the server's team, so that
 * the two agree before the next request. Steps build on each other within a test, so ASSERT stops
 * it where later steps would make no sense, and lastLines() adds the recent log to a failure.
 */
#include "engine/ui/TextInput.h"
#include "host/Characters.h"
#include "host/ClientSession.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/screens/pets/PetWindow.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/screens/pets/VehicleWindow.h"
#include "Kelvo/screens/store/StoreResultWindow.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace Kelvo {
namespace {

// team() asks the session anew on each call, so a polled condition doesn't hold on to an old
// record. It dereferences the result without a check and therefore needs a session that has a
// team.
struct PetJourney : PlayTest {
  PetJourney() : PlayTest({.fullBags = true}) {}
  static TeamInfo& team() { return *Session::getTeamInfo(); }
};

TEST_F(PetJourney, SummonsNamesAndSendsOutAPet) {
  enter();
  press("tabMainMenu");
  press("Btn_Pet");
  press("Btn_Summon");
  ASSERT_TRUE(wait([] { return team().hasPet(); })) << lastLines();
  // The result window is closed only if it is there, while the summon window must be open at this
  // point.
  if (auto cards = WindowManager::get<StoreResultWindow>(false)) cards->Close();
  WindowManager::get<PetSummonWindow>(false)->Close();
  auto pet = team().getFirstPet();
  press("Btn_TakeAlong");
  ASSERT_TRUE(wait([&] { return team().team->selectedPetId == pet->Id; })) << lastLines();
  // Looked up again on each call, because the pet's body appears in the world some time after the
  // selection has changed.
  auto body = [] { return WorldProxy::instance ? WorldProxy::instance->heroPet() : nullptr; };
  ASSERT_TRUE(wait([&] { return bool(body()); })) << "the pet must follow the hero" << lastLines();
  press("Btn_NewName");
  press("newName/input");
  type("Rex");
  press("Btn_Confirm");
  ASSERT_TRUE(wait([&] { return pet->customName == "Rex"; })) << lastLines();
  EXPECT_EQ(body()->getName(), "Rex");
  press("Lock");
  ASSERT_TRUE(wait([&] { return pet->GetFlag(PetVehicleFlag::Locked); })) << lastLines();

  press("Btn_LeaveHere");
  ASSERT_TRUE(wait([&] { return team().team->selectedPetId == 0; })) << lastLines();
  press("Btn_Search");
  press("list/Item_00");
  press("Btn_Send");
  ASSERT_TRUE(wait([&] { return pet->isSearching(); })) << lastLines();
  // Puts the end of the search far into the past on both sides, so that the next press on the pet
  // collects its finds without a real wait.
  onBothSides([](TeamInfo& team) { team.getFirstPet()->searchEndTime = 1; });
  // Seeded on the server's own loop, where the finds are drawn. The gold expected below depends on
  // this fixed seed.
  server->loop.call([] { Reward::randomStatic().Initialize(1); });  // finds something
  auto gold = team().getPoint(RewardType::Gold);
  press("list/Item_00");
  ASSERT_TRUE(wait([&] { return !pet->isSearching(); })) << lastLines();
  EXPECT_GT(team().getPoint(RewardType::Gold), gold);
  EXPECT_TRUE(seen("found"));
  EXPECT_THAT(log.take(), testing::Not(testing::Contains(testing::HasSubstr("NoSeq")))) << "has no animation";
}

// The finds of a searching pet would be lost with it, so the client doesn't offer to use it up, and the server refuses.
TEST_F(PetJourney, SearchingPetCantBeUsedUp) {
  // Id of the pet that goes searching; the five cubs get the ids 100 to 104.
  constexpr int out = 100;
  enter();
  onBothSides([](TeamInfo& team) {
    for (int i = 0; i < 5; ++i) team.addPet(make<PetSchema>(out + i, team.Id(), "wolfcub"));
  });
  WindowManager::open<PetWindow>();
  press("Btn_Search");
  press("list/Item_00");
  press("Btn_Send");
  ASSERT_TRUE(wait([] { return team().findPet(out)->isSearching(); })) << lastLines();

  // Static, so that the error callback can count without a capture. It is reset because a static
  // keeps its value if the test runs again in the same process.
  static int refusals;
  refusals = 0;
  auto ask = [](auto request, auto fill) {
    fill(*request);
    // Sent directly, past the windows, to reach the server's own check. An accepted request counts
    // nothing, so the wait for four refusals would then fail.
    NetMsgExtension::Request(request, nullptr, [](const ReqError&) { ++refusals; });
  };
  // One searching pet among three idle ones must be enough to refuse the whole combination.
  ask(make<CombinePet>(), [](auto& request) { request.materialPets = {out, out + 1, out + 2, out + 3}; });
  ask(make<SellPet>(), [](auto& request) { request.petIds = {out}; });
  ask(make<ExtractItem>(), [](auto& request) {
    request.type = ExtractType::Pet;
    request.ids = {out};
  });
  ask(make<RebuyItem>(), [](auto& request) {
    request.type = RewardItemType::Pet;
    request.rebuySourceId = out;
    request.rebuyCount = 1;
  });
  EXPECT_TRUE(wait([] { return refusals == 4; })) << refusals << lastLines();

  press("Btn_Combine");
  press("Btn_ChooseForMe");
  press("Btn_MakeOne");
  // Of five cubs four are used up and one is made, which leaves 2. As pet 100 is out, the
  // automatic choice has to take exactly 101 to 104; this also shows that the refused requests
  // used up nothing.
  ASSERT_TRUE(wait([] { return team().petList.size() == 5 - 4 + 1; })) << lastLines();
  ASSERT_TRUE(wait([] { return WindowManager::isOpened<StoreResultWindow>(true); }));
  engine::find<StoreResultWindow>()->Close();
  press("combine/Btn_Back");

  onBothSides([](TeamInfo& team) { team.findPet(out)->searchEndTime = 1; });
  // The combined pet may have changed the order of the list, so the cell is found by the pet's id
  // instead of its position.
  for (auto& cell : WindowManager::get<PetWindow>(false)->list->Objs())
    if (cell->active() && cell->get<PetBtn>()->info()->Id == out) press("list/" + cell->name);
  EXPECT_TRUE(wait([] { return !team().findPet(out)->isSearching(); })) << lastLines();
}

TEST_F(PetJourney, RidingHeroChangesVehiclesAtOnce) {
  enter();
  onBothSides([](TeamInfo& team) {
    for (auto& [id, type] : {std::pair(21, "pony"), {22, "stag"}})
      team.addVehicle(make<VehicleSchema>(id, team.Id(), type));
    team.team->selectedVehicleId = 21;
  });
  // Compares the vehicle under the hero, not the selected id, so it shows that the change has
  // reached the world.
  auto rides = [](const char* type) { return hero()->vehicle() && hero()->vehicle()->id == type; };
  MainUI::heroControlWidget()->rideVehicle(true);
  // Checked without a wait: mounting must take effect within the call.
  ASSERT_TRUE(rides("pony"));
  WindowManager::open<VehicleWindow>();
  press("list/Item_00");
  press("Btn_TakeAlong");
  EXPECT_TRUE(wait([&] { return rides("stag"); })) << lastLines();
  press("Btn_LeaveHere");
  EXPECT_TRUE(wait([] { return !hero()->isRiding(); })) << lastLines();
  EXPECT_EQ(team().team->selectedVehicleId, 0);
  // Only 21 and 22 were added, so 23 matches no vehicle. The control must cope with such an id and
  // not show itself as selected.
  team().team->selectedVehicleId = 23;  // a vehicle that he no longer has
  MainUI::heroControlWidget()->rideVehicle(true);
  EXPECT_FALSE(MainUI::heroControlWidget()->vehicle->selected());

  press("Btn_Sell");
  type(Key::Back);
  EXPECT_TRUE(seen("VehicleWindow") && !seen("Btn_SellThese")) << "the back key must close only the sale";
}

TEST_F(PetJourney, CombinesAndSellsSparePets) {
  enter();
  // The lambda runs once for each side, so each team gets its own records with equal ids. Pet 100
  // is taken along and must survive the combining.
  onBothSides([](TeamInfo& team) {
    for (int i = 0; i < 10; ++i) team.addPet(make<PetSchema>(100 + i, team.Id(), "wolfcub"));
    team.team->selectedPetId = 100;
  });
  WindowManager::open<PetWindow>();
  press("Btn_Combine");
  press("Btn_ChooseForMe");
  press("Btn_MakeOne");
  // Nine of the ten pets are free, enough for two groups of four: eight go, two are made, and 4
  // remain.
  ASSERT_TRUE(wait([] { return team().petList.size() == 10 - 8 + 2; })) << lastLines();
  ASSERT_TRUE(wait([] { return WindowManager::isOpened<StoreResultWindow>(true); }));
  engine::find<StoreResultWindow>()->Close();
  press("combine/Btn_Back");

  auto gold = team().getPoint(RewardType::Gold);
  press("Btn_Sell");
  press("LowestFirst");
  press("list/Item_01");  // the first one is equipped
  press("Btn_SellThese");
  // One of the four pets left after combining is sold.
  ASSERT_TRUE(wait([] { return team().petList.size() == 3; })) << lastLines();
  EXPECT_TRUE(wait([&] { return team().getPoint(RewardType::Gold) > gold; })) << lastLines();
}

TEST_F(PetJourney, FeedsAPetWithItemsFoundInBattle) {
  enter();
  onBothSides([](TeamInfo& team) {
    team.addPet(make<PetSchema>(11, team.Id(), "wolfcub"));
    auto sword = make<ItemSchema>(800, team.Id());
    sword->type = int(parseEnum<ItemType>("Crusader_Weapon_02"));
    team.inventory->unequip(ItemSlotType::Equip_Weapon);
    team.inventory->addItem(sword);
    team.inventory->equip(sword, ItemSlotType::Equip_Weapon);
  });
  auto setting = make<AutoFeedSetting>();
  setting->petId = 11;
  AutoFeedManager::Instance->StartAutoFeed(setting);
  // Posted to the server's loop, which works with the session. Nothing waits for it here, so the
  // result is awaited through the pet's experience below.
  server->loop.post([this] {
    auto& session = *server->sessions.front();
    auto news = make<RewardNotify>();
    news->deadMonsterUid = 5;
    news->reward = make<RewardInfo>();
    auto blade = news->reward->items.add(make<ItemSchema>(900, session.team->Id()));
    blade->type = int(parseEnum<ItemType>("Crusader_Weapon_01"));
    // The server's team takes the sword before the client hears of it, so that item 900 is known
    // there when the client asks to feed it.
    host::takeReward(*session.team, news->reward);
    session.Send(news);
  });
  ASSERT_TRUE(wait([] { return team().findPet(11)->exp > 0; })) << lastLines();
  // Experience alone wouldn't show what was eaten; the found sword must also have left the bag.
  EXPECT_FALSE(team().findItem(900));
}

}  // namespace
}  // namespace Kelvo
