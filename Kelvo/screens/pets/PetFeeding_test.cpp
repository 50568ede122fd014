/*
 * Tests how pets and vehicles are fed, first automatically with dropped equipment and then by hand
 * in the feeding panels. The Feeding fixture gives the manager a setting and keeps hold of the
 * same object, so a test changes the rules just by writing to it. FeedingTest puts panels on the
 * canvas and reads their gauge as text. Server handlers reply with made-up experience, and tests
 * wait for that value to know that a reply has been applied.
 */
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/screens/pets/AutoFeedingOptionWidget.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/screens/pets/CompanionTest.h"
#include "Kelvo/screens/pets/PetLevelUpWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace Kelvo {
namespace {

// The hero wears a sword for level 5.
struct Feeding : CompanionTest {
  Feeding() {
    manager.StartAutoFeed(setting);
    auto sword = addItem("Crusader_Weapon_02");
    team->inventory->equip(sword, ItemSlotType::Equip_Weapon);
  }
  // Makes an item with a new id but doesn't put it in the bag; the optional function adjusts it
  // first.
  Ref<ItemSchema> find(const char* name, std::function<void(ItemSchema&)> change = {}) {
    auto item = make<ItemSchema>(++lastId, 7);
    item->type = int(typeOf(name));
    if (change) change(*item);
    return item;
  }
  // Hands over the drop as a reward with automatic feeding on, and without the messages about what
  // was received.
  void kill(const Ref<ItemSchema>& drop) {
    auto reward = make<RewardInfo>();
    reward->items.add(drop);
    Session::applyReward(reward, {.showGetItem = false, .showGetPoint = false, .autoFeed = true});
  }
  AutoFeedManager& manager = module<AutoFeedManager>();
  Ref<AutoFeedSetting> setting = make<AutoFeedSetting>();
};

TEST_F(Feeding, FeedsOnlyItemsThatTheSettingAllows) {
  // Only the first sword is below the worn one, so it is the item that the later rows vary. A
  // strengthened sword needs the strengthen option and one with a tier needs the tier option;
  // neither option stands in for the other. An unidentified sword is refused even with both.
  const struct {
    const char* name;
    bool isEaten;
    std::function<void(ItemSchema&)> change;
    bool strengthen = false, tier = false;
  } cases[] = {
      {"Crusader_Weapon_01", true, {}},
      {"Crusader_Weapon_02", false, {}},  // same level as the worn sword
      {"Crusader_Weapon_03", false, {}},
      {"Ring_01", false, {}},  // no ring is worn
      {"Crusader_Weapon_01", false, [](auto& item) { item.SetFlag(ItemFlag::Locked); }},
      {"Crusader_Weapon_01", false, [](auto& item) { item.SetFlag(ItemFlag::Unidentified); }, true, true},
      {"Crusader_Weapon_01", false, [](auto& item) { item.strengthen = 1; }, false, true},
      {"Crusader_Weapon_01", true, [](auto& item) { item.strengthen = 1; }, true},
      {"Crusader_Weapon_01", false, [](auto& item) { item.tier = 1; }, true},
      {"Crusader_Weapon_01", true, [](auto& item) { item.tier = 1; }, false, true},
  };
  for (auto& it : cases) {
    setting->strengthen = it.strengthen;
    setting->tier = it.tier;
    // The difference of the pointers is the index of the row from 0, so a failure for the ring
    // prints 3.
    EXPECT_EQ(AutoFeedManager::IsItemToFeed(*find(it.name, it.change), *setting), it.isEaten) << &it - cases;
  }
}

TEST_F(Feeding, FeedsTheSelectedPetAfterAKill) {
  server.on<LevelUpPet>([](auto& request) {
    auto reply = make<LevelUpPet::Result>();
    reply->pet = make<PetSchema>(request.petId, 7, "wolfcub");
    // The pet starts with no experience, so 77 can only come from this reply.
    reply->pet->exp = 77;
    return reply;
  });
  server.on<LevelUpVehicle>([](auto& request) {
    auto reply = make<LevelUpVehicle::Result>();
    reply->vehicle = make<VehicleSchema>(request.vehicleId, 7, "pony");
    reply->vehicle->exp = 77;
    return reply;
  });
  auto cub = addPet(11);
  auto pony = addVehicle(21);
  auto& bag = *team->inventory;
  setting->petId = 11;
  auto blade = find("Crusader_Weapon_01");
  kill(blade);
  ASSERT_TRUE(wait([&] { return cub->exp == 77; }));
  EXPECT_FALSE(bag.findItem(blade->Id));
  kill(find("Ring_01"));
  // The one item left is the ring. The fed sword is gone, and the worn one isn't counted among the
  // items of the bag.
  EXPECT_EQ(bag.items.size(), 1) << "rings must not be used as food";

  auto beside = find("Crusader_Weapon_01");  // not in the bag, as if that were full
  // The result is the pet or vehicle that gets the item, or null if there is none.
  EXPECT_EQ(manager.OnGetEquip(beside), cub);
  setting->petId = 99;
  setting->vehicleId = 21;
  EXPECT_FALSE(manager.OnGetEquip(beside))
      << "must not feed the mount while a pet is set, even if that pet doesn't exist any more";
  // The vehicle gets its turn only when no pet is set at all.
  setting->petId = 0;
  EXPECT_EQ(manager.OnGetEquip(beside), pony);
  ASSERT_TRUE(wait([&] { return pony->exp == 77; })) << "a mount must accept the same food";
  // The ring and the later calls must not have caused another request for a pet.
  EXPECT_EQ(server.take<LevelUpPet>().size(), 1u);
  manager.OnLogOut();
  // After logging out there is no setting any more, so nothing can be fed.
  EXPECT_FALSE(manager.GetSetting() || manager.OnGetEquip(beside));
}

TEST_F(Feeding, RemovingThePetKeepsTheStoredSetting) {
  addPet(11);
  auto holder = make<Node>("");
  // The template is built off screen and the test uses a copy of it, so it also covers whether the
  // copy refers to its own parts.
  auto& widget = *copy(addPlain<AutoFeedingWidget>(*holder, "feeding").node(), &canvas.node()).get<AutoFeedingWidget>();
  setting->petId = 11;
  widget.OnApply(setting);
  EXPECT_TRUE(widget.tab_pet->selected());
  EXPECT_FALSE(widget.tab_vehicle->selected());
  settle();
  // Pressing the tab that is selected removes the pet. That ends automatic feeding, so
  // GetSetting() returns nothing, while the stored data still knows the pet.
  press(widget.tab_pet->node());
  EXPECT_FALSE(widget.tab_pet->selected());
  EXPECT_FALSE(widget.GetSetting());
  EXPECT_EQ(ClientSaveData::AutoFeed()->petId, 11u) << "the last selected pet must stay stored";
}

TEST_F(Feeding, SelectsAtMostOnePetOrVehicle) {
  addPet(11);
  addVehicle(21);
  auto& picker = CompanionTest::ScreenTest::open<AutoFeedingOptionWidget>("ui/windows/AutoFeedingOptionWidget");
  setting->petId = 11;
  setting->vehicleId = 21;
  setting->tier = true;
  Ref<AutoFeedSetting> chosen;
  auto confirm = [&](bool isPet) {
    picker.Show(true);
    // Copies the result, so that it can't change with the picker's own object in the next round.
    picker.Init(isPet, *setting, [&](auto& made) { chosen = make<AutoFeedSetting>(*made); });
    settle();
    // Each round presses this tab once and expects it to be on afterwards. That works only if the
    // picker starts from the setting each time and doesn't write its choices back to it.
    press(picker.tab_strengthen->node());
    press(picker.Btn_Confirm->node());
    return format("{0} {1} {2} {3}", chosen->petId, chosen->vehicleId, int(chosen->strengthen), int(chosen->tier));
  };
  // The setting names both a pet and a vehicle. The picker keeps the one it was opened for and
  // returns 0 for the other, while the tier option passes through unchanged.
  EXPECT_EQ(confirm(true), "11 0 1 1");
  EXPECT_EQ(confirm(false), "0 21 1 1");
  EXPECT_FALSE(picker.pet->node().active());
  // No pet has this id, so the picker must not return it, even though the setting contains it.
  setting->petId = 99;
  EXPECT_EQ(confirm(true), "0 0 1 1");
  picker.Show(true);
  picker.Init(true, *setting, {});
  settle();
  // With no pet chosen, pressing the first one in the grid must bring up its part of the picker.
  press(*picker.petGrid->Objs()[0]);
  EXPECT_TRUE(picker.pet->node().active());
}

// --- feeding panels, which nothing opens yet

struct FeedingTest : CompanionTest {
  template <class Panel>
  Panel& add() {
    auto holder = make<Node>("");
    auto& node = copy(addPlain<Panel>(*holder, "levelup").node(), &canvas.node());
    PlainParts::stretch(node, {0, 0}, {1, 1});
    return *node.template get<Panel>();
  }
  template <class T>
  static std::string levels(const CompanionLevelUpWidget<T>& panel) {
    // Gives the level before feeding, the level after it and the experience, such as "1-2 20 /
    // 80".
    return format("{0}-{1} {2}", panel.tmp_levelBefore->text(), panel.tmp_levelAfter->text(),
                  panel.tmp_expLabel->text());
  }
  void glide() {
    // Twelve frames of 0.1 seconds give the gauge 1.2 seconds to reach its final value.
    for (int i = 0; i < 12; ++i) frame(0.1f);
  }
};

TEST_F(FeedingTest, GaugeShowsTheLevelAfterFeeding) {
  auto cub = addPet(11);  // its first two levels take 40 and 80 experience
  addStack("Pet_Biscuit", 3);
  addItem("Ring_01");
  auto& panel = add<PetLevelUpWidget>();
  panel.Set(cub);
  glide();
  EXPECT_EQ(levels(panel), "1-1 0 / 40");
  auto& offered = panel.selectGrid->listGrid->Objs();
  for (int i = 0; i < 3; ++i) press(*offered[0]);
  glide();
  // Three biscuits of 20 make 60: the first level takes 40, and the remaining 20 count towards the
  // 80 of the second.
  EXPECT_EQ(levels(panel), "1-2 20 / 80");
  EXPECT_EQ(panel.selectGrid->units().size(), 0);
  press(*panel.selectedGrid->Objs()[0]);
  press(*panel.selectedGrid->Objs()[0]);
  glide();
  // Two biscuits went back, so one is left with its 20, which isn't enough for the second level.
  EXPECT_EQ(levels(panel), "1-1 20 / 40");
  EXPECT_EQ(panel.selectGrid->units().size(), 2);
  press(panel.btn_Reset->node());
  glide();
  EXPECT_EQ(levels(panel), "1-1 0 / 40");
  panel.OnClickBtn_Ok();
  // Confirming an empty selection must not send a request.
  EXPECT_TRUE(server.take<LevelUpPet>().empty());

  // Far more than the last level needs, so the panel must refuse further food and say why through
  // isMaxExp.
  cub->exp = 1'000'000;
  panel.Set(cub);
  settle();
  press(*offered[0]);
  EXPECT_TRUE(panel.selectGrid->accumList.isEmpty());
  EXPECT_TRUE(panel.selectGrid->isMaxExp);
  glide();
  EXPECT_EQ(levels(panel), "30-30 MAX");
}

TEST_F(FeedingTest, SelectsFoodByRulesUntilTheMaximumLevel) {
  ClientSaveData::HeroDependency::Set(7, "ItemFilterOptionWidget", "Consumable/Exp_1;\n", "VehicleLevelUp");
  auto pony = addVehicle(21);
  addStack("PetExp_1", 6);
  addStack("Pet_Biscuit", 2);
  auto& panel = add<VehicleLevelUpWidget>();
  panel.Set(pony);
  settle();
  press(panel.filterWidget->btn_autoTake->node());
  // The rule matches the six PetExp_1 and not the biscuits.
  EXPECT_EQ(panel.selectGrid->accumList.size(), 6);
  // The same food is worth more on a higher level: the first four count 10 each, and the two that
  // follow count 20 each.
  EXPECT_EQ(panel.AccumExp(), 4 * 10 + 2 * 20) << "must be fractions of the experience for a level";
  pony->exp = 1'000'000;
  panel.Set(pony);
  panel.onClickAutoAllExp();
  EXPECT_TRUE(panel.selectGrid->accumList.isEmpty());
  EXPECT_TRUE(panel.selectGrid->isMaxExp);
}

TEST_F(FeedingTest, FoodOfARefusedRequestStaysSelected) {
  auto cub = addPet(11);
  auto& bag = *team->inventory;
  for (int i = 0; i < 40; ++i) addItem("Ring_01");
  auto biscuit = typeOf("Pet_Biscuit");
  // Two stacks of the same material, seven biscuits in all, to test that food can be taken across
  // stacks.
  bag.stackables = {make<MaterialSchema>(7, biscuit, 3), make<MaterialSchema>(7, biscuit, 4)};
  std::atomic<int> asked = 0;
  server.on<LevelUpPet>([&](auto& request) -> Ref<NetMsgResult> {
    // Refuses the second request only. Accepted ones return 50 times their number, so the
    // experience tells which reply was applied last.
    if (++asked == 2) {
      auto refusal = make<ServerError>();
      refusal->msg = "unknownerror";
      refusal->reqPacketIdx = request.packetIdx;
      return refusal;
    }
    auto reply = make<LevelUpPet::Result>();
    reply->pet = make<PetSchema>(11, 7, "wolfcub");
    reply->pet->exp = 50 * asked;
    return reply;
  });
  auto& panel = add<PetLevelUpWidget>();
  panel.Set(cub);
  auto& grid = *panel.selectGrid;
  // Loops over copies, because AddAccum takes the food out of the lists that are being read. Five
  // of the seven biscuits and all forty rings are selected.
  for (auto& unit : List(grid.units()).tail(5)) grid.AddAccum(unit);
  for (auto& item : List(grid.items())) grid.AddAccum(item);
  settle();
  EXPECT_EQ(grid.units().size(), 2);
  press(panel.btn_Ok->node());
  ASSERT_TRUE(wait([&] { return cub->exp == 50; })) << "must be the value of the last reply";
  // A request holds 20 items and the rings go first. The first one was accepted, so 20 rings and 5
  // biscuits are left, and the refusal must have stopped the requests after it.
  EXPECT_EQ(grid.accumList.size(), 25);
  EXPECT_EQ(bag.items.size(), 20);
  EXPECT_TRUE(panel.levelUpEff->active());

  // Discards the requests of the first attempt, so that only those of the second are counted
  // below.
  server.take<LevelUpPet>();
  panel.OnClickBtn_Ok();
  // The second attempt sends the third and fourth requests, and the reply to the fourth gives 4
  // times 50.
  ASSERT_TRUE(wait([&] { return cub->exp == 200; }));
  auto pages = server.take<LevelUpPet>();
  ASSERT_EQ(pages.size(), 2u);
  EXPECT_EQ(pages[0]->itemUids.size(), 20);
  ASSERT_EQ(pages[1]->materials.size(), 1);
  // The five biscuits come from both stacks but must be sent as a single entry.
  EXPECT_EQ(pages[1]->materials[0]->num, 5);
  EXPECT_TRUE(grid.accumList.isEmpty() && bag.items.isEmpty());
  EXPECT_EQ(bag.countMaterial(biscuit), 2);
}

TEST_F(FeedingTest, SelectingAnotherPetDoesntChangeWhichOneIsFed) {
  auto cub = addPet(11), other = addPet(12);
  // More than the 20 items that fit in one request, so feeding takes two.
  for (int i = 0; i < 25; ++i) addItem("Ring_01");
  server.on<LevelUpPet>([](auto& request) {
    auto reply = make<LevelUpPet::Result>();
    reply->pet = make<PetSchema>(request.petId, 7, "wolfcub");
    reply->pet->exp = 50;
    return reply;
  });
  auto& panel = add<PetLevelUpWidget>();
  panel.Set(cub);
  for (auto& item : List(panel.selectGrid->items())) panel.selectGrid->AddAccum(item);
  panel.OnClickBtn_Ok();
  // Changes the selection while the feeding of the first pet is still under way.
  panel.Set(other);
  ASSERT_TRUE(wait([&] { return cub->exp == 50; }));
  EXPECT_EQ(other->exp, 0);
  // The effect belongs to the pet that was fed, so it must not appear while the panel shows the
  // other one.
  EXPECT_FALSE(panel.levelUpEff->active());
}

}  // namespace
}  // namespace Kelvo
