/*
 * Checks which actions checkControl offers, by writing them into one string with the reason for a
 * refusal in brackets and comparing it with the expected text. The fixture loads the game tables,
 * signs in a Crusader of level 5 and gives the team a new bag. Items are built by name, changed by
 * a small function and passed to offered. A second test covers the price for identifying.
 */
#include "Kelvo/screens/items/details/ItemControls.h"

#include "host/World.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"

namespace Kelvo {
namespace {

struct ItemControls : KelvoTest {
  ItemControls() {
    host::loadWorld("build/world", "data/shields.json");
    team = signIn(7);
    team->raceType = RaceType("Crusader");
    team->team->level = 5;
    team->inventory = make<Inventory>(7);
  }
  // Data is reached through static functions, so the tables are taken out of use when the test
  // ends.
  ~ItemControls() override { Data::use(nullptr); }

  // Returns the offered actions, with the reasons why some are refused.
  std::string offered(const IBelongItem& entry) {
    std::string all;
    // Follows the order of the enum, so the expected strings do too. Each action ends with a
    // space, also the last one.
    for (auto& control : enumNames<ItemControl>().entries()) {
      auto state = checkControl(ItemControl(control.value), entry, *team);
      if (!state.shown) continue;
      all += control.name;
      if (state.refused) all += '(' + (state.offer ? "shop" : state.refusal.key.str()) + ')';
      all += ' ';
    }
    return all;
  }
  // Each item gets its own Id, which isWorn looks up, so wearing one sword leaves the others
  // unworn.
  Ref<ItemSchema> item(std::string_view name, std::function<void(ItemSchema&)> change = {}) {
    auto made = make<ItemSchema>(++lastId, 7);
    made->type = int(parseEnum<ItemType>(name));
    team->inventory->addItem(made);
    if (change) change(*made);
    return made;
  }
  // Not added to the bag, as the rules for a stack look only at the entry, its table row and the
  // team.
  static MaterialSchema stack(std::string_view name) { return {7, parseEnum<ItemType>(name), 1}; }
  Ref<TeamInfo> team;
  uint64_t lastId = 0;
};

// The item with an expiredTick counts as waiting for room in the bag, which leaves only
// MoveToInventory because it isn't locked.
TEST_F(ItemControls, OffersActionsByTypeAndState) {
  const std::string sword = "Crusader_Weapon_02";
  auto flag = [](ItemFlag flag) { return [=](ItemSchema& item) { item.SetFlag(flag); }; };
  const struct {
    std::string name;
    std::function<void(ItemSchema&)> change;
    const char* offered;
  } items[] = {
      {sword, {}, "Equip Sell Strengthen Option Lock Fix "},
      {"Crusader_Weapon_03", {}, "Equip(equipitem.Err_NeedMoreLevel) Sell Strengthen Option Lock Fix "},
      {"Saint_Weapon_01", {}, "Equip(equipitem.Err_WeaponType) Sell Strengthen Option Lock Fix "},
      {sword, flag(ItemFlag::Locked), "Equip Sell(item_locked) Strengthen(item_locked) Option Lock Fix "},
      {sword, flag(ItemFlag::NoSell), "Equip Sell(invalid_itemflag_nosell) Strengthen Option Lock Fix "},
      {sword, flag(ItemFlag::Unidentified), "IdentifyNormal(shop) IdentifyHigh(shop) Lock Fix "},
      {sword, [](auto& item) { item.strengthen = 15; },
       "Equip Sell Strengthen(itemstrengthen.maxstrengthen) Option Lock Fix "},
      {sword, [](auto& item) { item.expiredTick = 4'000'000'000; }, "MoveToInventory "},
      {"Village_Set_01", {}, "Equip Sell Lock HideCostume "},
  };
  for (auto& [name, change, expected] : items) EXPECT_EQ(offered(*item(name, change)), expected) << name;

  auto worn = item(sword);
  team->inventory->equip(worn, ItemSlotType::Equip_Weapon);
  EXPECT_EQ(offered(*worn), "UnEquip Sell(sellitem.equipped) Strengthen Option Lock Fix ");

  EXPECT_EQ(offered(stack("Sunleaf")), "Sell Fix ");
  EXPECT_EQ(offered(stack("HPPotion_01")), "Use Sell Fix ");
  // The player's level 5 is below what this potion requires.
  EXPECT_EQ(offered(stack("HPPotion_02")), "Use(useitem.reqlv) Sell Fix ");
}

TEST_F(ItemControls, IdentifyingNeedsEnoughStones) {
  auto sword = item("Crusader_Weapon_02", [](auto& item) { item.SetFlag(ItemFlag::Unidentified); });
  auto& stones = Data::table<ItemUpgradeTable>()->GetIdentifyCostType(false);
  // Adds exactly the needed number, which passes because lacksStones tests for less. The high way
  // stays refused, as these stones don't cover its price.
  team->inventory->addMaterial(stones[0], identifyCost(*sword, *team, false).needed);
  EXPECT_EQ(offered(*sword), "IdentifyNormal IdentifyHigh(shop) Lock Fix ");
}

}  // namespace
}  // namespace Kelvo
