/*
 * The tests fill a bag through add() or by assigning its lists directly, change it, and then look
 * at the lists. Items move between items, costumes and equips, while stacks of a type are merged,
 * set, removed or paid. References compare by identity, so an expectation tells which record was
 * kept, moved or returned, not just that its values agree. Several tests change the bag from
 * within its own callbacks, or pass a reference into a list that the call itself changes.
 */
#include "KelvoBattleLib/model/items/Inventory.h"

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace KelvoBattleLib {
namespace {

using enum ItemSlotType;
using Items = List<Ref<ItemSchema>>;
using Stacks = List<Ref<MaterialSchema>>;

class Bag : public WithItems {
 protected:
  // A new fixture is built for each test, so no entries carry over. The 7 is the owner that added
  // entries must receive.
  Inventory bag{7};
};

TEST_F(Bag, KeepsEachEntryInTheMatchingList) {
  // The third argument is the slot in which the item is worn. It sends the second hat to equips
  // rather than costumes.
  auto blade = item(1, sword), cap = item(2, hat), worn = item(3, hat, Costume_Hat);
  for (auto& thing : {blade, cap, worn, item(4, unknown)}) bag.add(thing);
  EXPECT_EQ(bag.items, Items{blade});
  EXPECT_EQ(bag.costumes, Items{cap});
  EXPECT_EQ(bag.equips, Items{worn});
  EXPECT_EQ(blade->teamId, 7u);

  bag.add(make<MaterialSchema>(0, ore, 3));
  bag.add(make<MaterialSchema>(0, potion, 2));
  bag.add(make<MaterialSchema>(0, ore, 4));
  ASSERT_EQ(bag.craftMaterials.size(), 1);
  EXPECT_EQ(bag.craftMaterials[0]->num, 7);
  EXPECT_EQ(bag.stackables[0]->type(), potion);
  EXPECT_EQ(bag.countAllNumMaterials(), 9);
  // Ore is listed twice, so the sum is 7 + 2 + 7.
  EXPECT_EQ(bag.countMaterial({ore, potion, ore}), 16);

  auto any = [](auto&) { return true; };
  // Equipped items come first, then items, then costumes, whatever the order in which they were
  // added.
  EXPECT_EQ(bag.FindAllItems(any, true), (Items{worn, blade, cap}));
  EXPECT_EQ(bag.FindAllItems(any, false), (Items{blade, cap}));
  EXPECT_EQ(bag.FindAllMaterials(any).size(), 2);
  for (auto& thing : {worn, blade, cap}) EXPECT_TRUE(bag.removeItem(thing->Id)) << thing->Id;
  EXPECT_TRUE(bag.FindAllItems(any, true).isEmpty());
}

TEST_F(Bag, SearchesUnequippedItemsFirst) {
  auto worn = item(1, sword, Equip_Weapon), unworn = item(1, sword);
  bag.add(worn);
  bag.add(unworn);
  EXPECT_EQ(bag.findItem(1), unworn);
  // Removal follows the order of the search: the unequipped record goes first, and only then does
  // the worn one with the same id become visible.
  EXPECT_TRUE(bag.removeItem(1));
  EXPECT_EQ(bag.findItem(1), worn);
  bag.remove(worn);
  EXPECT_FALSE(bag.removeItem(1));
}

TEST_F(Bag, EquipsExactlyTheGivenRecord) {
  auto one = item(1, hat), other = item(1, hat);  // a reply may contain a copy
  bag.costumes = {one, other};
  // The argument refers to an entry of the list that equip() takes the item from, so the record
  // must outlive that entry. As both hats have id 1, a removal by id would take the wrong one.
  bag.equip(bag.costumes[1], Costume_Hat);
  EXPECT_EQ(bag.costumes, Items{one});
  EXPECT_EQ(bag.getEquipItem(Costume_Hat), other);
  EXPECT_TRUE(bag.isEquiped(1));

  // Equipping a worn item again moves it to the new slot. It must not appear in equips twice, and
  // its old slot becomes empty.
  bag.equip(other, Costume_Hat_Sub);
  EXPECT_EQ(bag.equips, Items{other});
  EXPECT_FALSE(bag.unequip(Costume_Hat));
  EXPECT_EQ(bag.unequip(Costume_Hat_Sub), other);
  EXPECT_EQ(bag.costumes, (Items{one, other}));
  EXPECT_FALSE(other->equiped());

  bag.addTestEquip(sword);
  EXPECT_EQ(bag.getEquipItem(Equip_Weapon)->itemType(), sword);
}

TEST_F(Bag, EquipsOneItemPerSlot) {
  auto cap = item(1, hat), other = item(2, hat), looks = item(3, hat), blade = item(4, sword);
  for (auto& thing : {cap, other, looks, blade}) bag.add(thing);
  bag.replaceEquipped(cap);
  // With cap equipped, costumes is {other, looks}, so this passes other. It takes Costume_Hat, and
  // cap returns to costumes.
  bag.replaceEquipped(bag.costumes[0]);
  bag.replaceEquipped(looks, Costume_Hat_Sub);
  // The sword falls back to its own slot, so looks stays where it is.
  bag.replaceEquipped(blade, Costume_Hat_Sub);  // not a valid slot for it
  EXPECT_EQ(bag.equips, (Items{other, looks, blade}));
  EXPECT_EQ(bag.costumes, Items{cap});
  EXPECT_EQ(bag.getEquipItem(Costume_Hat_Sub), looks);
  EXPECT_EQ(bag.getEquipItem(Equip_Weapon), blade);
}

TEST_F(Bag, ComparesAnItemWithTheEquippedOne) {
  auto buff = make<ItemBuffOpInfo>();
  buff->abilityType = MonsterAbilityType::MaxHp;
  buff->amount = Amount::Point(5);
  row(sword).buffs = {buff};
  auto worn = item(1, sword, Equip_Weapon), other = item(2, sword);
  // An unknown type is never better, even though nothing is equipped. The known sword in the next
  // check wins against the empty slot.
  EXPECT_FALSE(bag.isBetterThanEquipped(*item(3, unknown), 1));
  EXPECT_TRUE(bag.isBetterThanEquipped(*other, 1));
  bag.add(worn);
  // Both swords have the same rating, and a tie isn't better.
  EXPECT_FALSE(bag.isBetterThanEquipped(*other, 1));
  // Plants a rating of 4 for level 1 in the cache, which the comparison uses for worn, while other
  // still gets its rating from the buff.
  worn->SetCachedRating(1, 4);
  EXPECT_TRUE(bag.isBetterThanEquipped(*other, 1));
}

TEST_F(Bag, SetItemChangesTheExistingRecord) {
  auto own = item(1, sword), sent = item(1, sword);
  bag.add(own);
  sent->strengthen = 5;
  EXPECT_TRUE(bag.setItem(sent));
  EXPECT_FALSE(bag.setItem(item(2, sword)));
  // The record stays the same one, so references to it that are held elsewhere see the new
  // strength.
  EXPECT_EQ(bag.findItem(1), own);
  EXPECT_EQ(own->strengthen.value, 5);
  Inventory::lockItem(*own, true);
  Inventory::hideCostume(*own, true);
  // Unlocking must clear its own bit only, which leaves HideCostume as the whole value.
  Inventory::lockItem(*own, false);
  EXPECT_EQ(own->flag.value, int(ItemFlag::HideCostume));
}

TEST_F(Bag, CountsAllStacksButRemovesFromTheFirst) {
  // Assigns the list directly, because add() would merge both into one stack.
  auto fill = [&](int first, int second) {
    bag.stackables = {make<MaterialSchema>(7, potion, first), make<MaterialSchema>(7, potion, second)};
  };
  auto messageOfRemoving = [&](ItemType type, int amt) -> std::string {
    try {
      bag.removeMaterial(type, amt);
    } catch (const Error& e) {
      return e.what();
    }
    return "";
  };
  fill(10, 5);
  EXPECT_TRUE(bag.hasMaterial(potion, 15) && bag.hasMaterial(potion, 0));
  // 16 exceeds 10 + 5. A negative amount is refused although the stacks hold more, and an amount
  // of 0 still needs a stack, which ore lacks.
  EXPECT_FALSE(bag.hasMaterial(potion, 16) || bag.hasMaterial(potion, -1) || bag.hasMaterial(ore, 0));
  // There are 15 in total, but the first stack holds only 10. The failed call must leave both
  // stacks as they were.
  EXPECT_EQ(messageOfRemoving(potion, 15), "[removeMaterial] insufficient material");
  EXPECT_EQ(messageOfRemoving(ore, 1), "[removeMaterial] insufficient material (no material)");
  EXPECT_EQ(bag.countMaterial(potion), 15);
  // The returned record shows what is left of the stack. At 0 it is dropped from the list, and the
  // stack of 5 remains.
  EXPECT_EQ(bag.removeMaterial(potion, 10)->num, 0);
  EXPECT_EQ(bag.stackables.size(), 1);

  // payMaterial() may take from all stacks.
  fill(10, 10);
  // Uses up one stack of 10 and takes 5 from the other.
  bag.payMaterial(potion, 15);
  ASSERT_EQ(bag.stackables.size(), 1);
  EXPECT_EQ(bag.stackables[0]->num, 5);
  // Only 5 are left, so this throws before it takes any.
  EXPECT_THROW(bag.payMaterial(potion, 6), Error);
  EXPECT_NO_THROW(bag.payMaterial(ore, 0));
  EXPECT_EQ(bag.countMaterial(potion), 5);
}

TEST_F(Bag, CountsBeyondTheMaximumOfAStack) {
  constexpr int most = std::numeric_limits<int>::max();
  bag.stackables = {make<MaterialSchema>(7, potion, most), make<MaterialSchema>(7, potion, 5)};
  // The sum doesn't fit an int, so it must be computed in 64 bits. A wrapped, negative sum would
  // also fail the next check.
  EXPECT_EQ(bag.countMaterial(potion), int64_t(most) + 5);
  EXPECT_TRUE(bag.hasMaterial(potion, most));
  // The first stack is already at the limit of int, so the addition is clamped there instead of
  // wrapping.
  EXPECT_EQ(bag.addMaterial(potion, 9)->num, most);
}

TEST_F(Bag, CanBeChangedDuringIteration) {
  using enum ItemSlotType;
  auto blade = item(1, sword, Equip_Weapon), cap = item(2, hat, Costume_Hat), band = item(3, ring, Acc_Ring_cash_1);
  for (auto& worn : {blade, cap, band}) bag.add(worn);
  // Each call shortens the list that is being walked, yet no item may be skipped.
  bag.foreachEquipItems([&](auto& worn) { bag.unequip(worn->equipedSlot); });
  EXPECT_TRUE(bag.equips.isEmpty());
  EXPECT_EQ(bag.items, (Items{blade, band}));

  Items seen = empty;
  bag.foreachAllItems([&](auto& thing) {
    seen.add(thing);
    bag.equip(thing, Equip_Weapon);  // moves it to another list; it is still visited only once
  });
  EXPECT_EQ(seen, (Items{blade, band, cap}));
  // The filter removes the items that it accepts. The result holds its own references, so all
  // three are still returned.
  auto removes = [&](auto& thing) { return bag.removeItem(thing.Id); };
  EXPECT_EQ(bag.FindAllItems(removes, true).size(), 3);

  bag.addMaterial(potion, 1);
  bag.addMaterial(ore, 1);
  int stacks = 0;
  bag.foreachAllMaterials([&](auto& stack) {
    ++stacks;
    bag.removeMaterial(stack->type(), 1);
    // Makes the list grow while it is walked. The new stacks aren't visited, so the count stays at
    // 2 and 2 * 20 potions remain.
    for (int i = 0; i < 20; ++i) bag.stackables.add(make<MaterialSchema>(7, potion, 1));
  });
  EXPECT_EQ(stacks, 2);
  auto pays = [&](auto& stack) {
    bag.payMaterial(stack.type(), 1);
    return true;
  };
  // Each of the 40 stacks holds 1 and each visit pays 1, so nothing is left, but the result still
  // lists them all.
  EXPECT_EQ(bag.FindAllMaterials(pays).size(), 40);
  EXPECT_EQ(bag.countAllNumMaterials(), 0);
}

TEST_F(Bag, SetsStacks) {
  EXPECT_FALSE(bag.setMaterial(ore, 0));
  EXPECT_EQ(bag.setMaterial(ore, 4)->teamId, 7u);
  // Replaces the count of the same record: 6, not 4 + 6.
  EXPECT_EQ(bag.setMaterial(ore, 6), bag.findMaterial(ore));
  EXPECT_EQ(bag.countMaterial(ore), 6);
  EXPECT_FALSE(bag.setMaterial(ore, 0));
  EXPECT_TRUE(bag.craftMaterials.isEmpty());

  auto first = make<MaterialSchema>(3, ore, 1);
  EXPECT_EQ(bag.addMaterial(first), first);
  // The second record is only a source for the count. The first one stays in the bag and holds 1 +
  // 1.
  EXPECT_EQ(bag.addMaterial(make<MaterialSchema>(3, ore, 1)), first);
  EXPECT_EQ(first->num, 2);
}

TEST_F(Bag, CalculatesTheSlotsThatARewardNeeds) {
  bag.addMaterial(ore, 1);
  // Only the sword needs a slot here; the hat and the unknown item add nothing.
  Items items = {item(1, sword), item(2, hat), item(3, unknown)};
  auto stack = [](ItemType type) { return make<MaterialSchema>(0, type, 1); };
  // Besides the sword's slot, the ore joins the stack in the bag and needs none, unless it is only
  // probable. The bag has no potions, and the two potion stacks count separately although they
  // share a type: 1 + 2 = 3.
  struct Case {
    Stacks added;
    bool probable;
    Inventory::Slots need;
  } cases[] = {
      {nullptr, false, {1, 0}},
      {{stack(ore)}, false, {1, 0}},
      {{stack(ore)}, true, {2, 0}},
      {{stack(potion), stack(potion)}, false, {3, 0}},
  };
  for (auto& c : cases) EXPECT_EQ(bag.calcNeedEmptyInventory(items, c.added, c.probable), c.need) << c.added.size();
  // Without a stack to join, the ore needs a slot of its own, counted under craft and not under
  // bag.
  bag.craftMaterials.clear();
  EXPECT_EQ(bag.calcNeedEmptyInventory(nullptr, {stack(ore)}, false), (Inventory::Slots{0, 1}));
}

TEST_F(Bag, RemovesNullAndUnknownEntries) {
  auto blade = item(1, sword);
  // Assigned directly, since add() ignores unknown types.
  bag.items = {item(2, unknown), nullptr, blade};
  bag.equips = {item(3, unknown)};
  bag.stackables = {make<MaterialSchema>(7, unknown, 1), nullptr};
  bag.removeInvalidItems();
  EXPECT_EQ(bag.items, Items{blade});
  EXPECT_TRUE(bag.equips.isEmpty() && bag.stackables.isEmpty());
}

TEST_F(Bag, CountsItemsThatFitACollection) {
  auto data = make<CollectionData>();
  data->id = 1;
  data->limitTier = 2;
  auto slot = make<CollectionMaterial>();
  slot->matId = "strengthenstone_01";  // names the sword in this test
  data->materials = {slot};
  auto collections = table<CollectionTable>();
  collections->Add(data);
  collections->OnPostLoadData(true);

  // Three swords are unequipped and one is worn. The worn one doesn't count, so 3 is the most that
  // fits.
  for (auto slotType : {None, None, None, Equip_Weapon}) {
    auto blade = item(1, sword, slotType);
    blade->tier = 2;
    bag.add(blade);
  }
  EXPECT_TRUE(bag.hasCollectionMaterialItem(*data, *slot, 3));
  EXPECT_FALSE(bag.hasCollectionMaterialItem(*data, *slot, 4));
  // Tier 1 doesn't meet limitTier 2, and the next line locks another sword, which leaves one of
  // the three.
  bag.items[0]->tier = 1;
  Inventory::lockItem(*bag.items[1], true);
  EXPECT_TRUE(bag.hasCollectionMaterialItem(*data, *slot, 1));
  EXPECT_FALSE(bag.hasCollectionMaterialItem(*data, *slot, 2));
  // Moves the swords to the costume list, which must be searched as well.
  std::swap(bag.items, bag.costumes);
  EXPECT_TRUE(bag.hasCollectionMaterialItem(*data, *slot, 1));
}

TEST_F(Bag, DistinguishesAbsentAndEmptyListsOnTheWire) {
  bag.items = nullptr;
  // Its lists start empty rather than absent, so an absent one must come from the bytes.
  Inventory back;
  fromBytes(toBytes(bag), back);
  EXPECT_TRUE(back.items.isAbsent());
  EXPECT_FALSE(back.equips.isAbsent());
}

}  // namespace
}  // namespace KelvoBattleLib
