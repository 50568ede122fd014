/*
 * Checks the rules on small tables that each test writes itself, without any window or server. The
 * fixture supplies a character, a row for a ring that can be worn, locked and rated, and helpers
 * to add pets and rings. Tests with several cases run them on the same character, so each case has
 * to replace the table, the belongings and the given counts of the one before.
 */
#include "Kelvo/screens/characters/collections/CollectionRules.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

using namespace CollectionRules;
using testing::ElementsAre;

struct Collecting : WithCharacter {
  Collecting() {
    auto row = make<ItemData>();
    row->id = keepsake;
    row->kindCategory = ItemKindCategory::Equippment;
    row->kindType = ItemKindType::Accessory;
    row->slot = ItemSlotType::Acc_Ring;
    table<ItemTable>()->Add(row);
  }
  // Sets the table's rows: id, type, price of completing it, and the slots as "kind,count,cost,…".
  void putCollections(std::initializer_list<std::tuple<int, const char*, int, const char*>> rows) {
    std::string csv;
    // The run of commas leaves the columns between the price and the first slot empty. The bonuses
    // lie among them, which is why the test of bonuses writes its rows by hand.
    for (auto& [id, type, cost, materials] : rows)
      csv += format("{0},,{1},,{2},,,,,,,,,,,{3}\n", id, type, cost, materials);
    put<CollectionTable>(csv);
  }
  const CollectionData& collection(int id) { return *table<CollectionTable>()->Get(id); }
  void addPets(const char* kind, int count) {
    while (count-- > 0) character->addPet(make<PetSchema>(++lastId, 7, kind));
  }
  Ref<ItemSchema> addKeepsake(float rating = 0) {
    auto ring = item(++lastId, keepsake);
    // Rated for the character's level because GetItemList() sorts with that same level.
    ring->SetCachedRating(character->level(), rating);
    character->inventory->addItem(ring);
    return ring;
  }
  static constexpr auto keepsake = ItemType::RestoreStone;  // has its own row here, so that each one is a separate item
  uint64_t lastId = 100;
};

TEST_F(Collecting, BadgeNeedsTheFullNumberOfItemsButOnlyOnePet) {
  // Each slot requires 3. In the first case only 1 is missing and 2 are owned, yet there is no
  // badge, because hasMaterial() asks for all 3 regardless of those given. A single pet is enough
  // for the same slot. The last case owns nothing, but 3 of 3 are given, so no slot is open.
  const struct {
    const char* name;
    const char *type, *kind;
    int given, owned;
    bool hasBadge;
    int have;
  } cases[] = {
      {"two of three are missing one", "Item", "RestoreStone", 2, 2, false, 2},
      {"three at once", "Item", "RestoreStone", 0, 3, true, 3},
      {"one pet will do", "Pet", "cat", 0, 1, true, 1},
      {"no pet", "Pet", "cat", 0, 0, false, 0},
      {"trophies never count", "Monster", "RestoreStone", 0, 3, false, 3},
      {"a full one can be completed", "Monster", "RestoreStone", 3, 0, true, 0},
  };
  for (auto& [name, type, kind, given, owned, hasBadge, have] : cases) {
    putCollections({{1, type, 0, format("{0},3", kind).c_str()}});
    // Pets and rings would otherwise pile up from case to case; the given counts are overwritten
    // below.
    character->petList = empty;
    character->inventory->items = empty;
    for (int i = 0; i < owned; ++i)
      if (Text(kind) == "cat")
        addPets(kind, 1);
      else
        addKeepsake();
    character->setCollectionImprinteds(1, {given});
    EXPECT_EQ(hasCompletable(*character, collection(1)), hasBadge) << name;
    EXPECT_EQ(CalcHaveCount(*character, collection(1), *collection(1).materials[0]), have) << name;
  }
  // The last case left the slot full, so hasCompletable() would still be true if it didn't check
  // for completion first.
  character->addCollectionsCompleted(1);
  EXPECT_FALSE(hasCompletable(*character, collection(1)));
}

TEST_F(Collecting, CompletableCollectionsAreListedFirst) {
  putCollections({{1, "Pet", 0, "cow,1"},
                  {2, "Pet", 0, "cow,2"},
                  {3, "Pet", 0, "cat,1"},
                  {4, "Pet", 0, "cat,2"},
                  {5, "Pet", 0, "cat,1"},
                  {6, "Pet", 0, "cow,1"},
                  {7, "Item", 0, "RestoreStone,1"}});
  addPets("cat", 1);
  character->setCollectionImprinteds(2, {1});
  character->setCollectionImprinteds(4, {1});
  character->addCollectionsCompleted(1);
  auto ids = [&](bool includeCompleted) {
    return listed(*character, CollectionType::Pet, includeCompleted).convertAll([](auto& row) { return row->id; });
  };
  // The cat fits 3, 4 and 5, and 4 leads them because it also has an item given. Then comes 2,
  // which was begun but finds no cow, then the untouched 6, and at the end the completed 1.
  // Collection 7 is of another type.
  EXPECT_THAT(ids(true), ElementsAre(4, 3, 5, 2, 6, 1));
  EXPECT_THAT(ids(false), ElementsAre(4, 3, 5, 2, 6));
}

TEST_F(Collecting, PriceCoversOnlyAvailableItems) {
  // The price of completion, 1000, is included only when all slots can be filled: two of three
  // cats cost 2 * 10 = 20. With the only slot full there is nothing to give, and 1000 remains. One
  // cat for two slots is counted in both, 10 + 10 + 1000.
  const struct {
    const char* name;
    const char* materials;
    List<int> given;
    int cats;
    int64_t price;
  } cases[] = {
      {"all", "cat,2,10", {}, 5, 1020},
      {"two of three", "cat,3,10", {}, 2, 20},
      {"one slot finds nothing", "cat,1,10,cow,1,10", {}, 1, 10},
      {"only the end is missing", "cat,1,10", {1}, 5, 1000},
      {"both slots count on the same cat", "cat,1,10,cat,1,10", {}, 1, 1020},
      {"more than 32 bits hold", "cat,3,2000000000", {}, 3, 6'000'001'000},
  };
  for (auto& [name, materials, given, cats, price] : cases) {
    putCollections({{1, "Pet", 1000, materials}});
    character->petList = empty;
    addPets("cat", cats);
    character->setCollectionImprinteds(1, given);
    EXPECT_EQ(CalcTotalPrice(*character, {&collection(1)}), price) << name;
  }
  // A completed collection is skipped entirely, even though its slot could still find cats.
  character->addCollectionsCompleted(1);
  EXPECT_EQ(CalcTotalPrice(*character, {&collection(1)}), 0);
}

TEST_F(Collecting, SlotsTakeTheLeastValuableItemsFirst) {
  putCollections({{1, "Item", 0, "RestoreStone,1,0,RestoreStone,2"}});
  auto good = addKeepsake(9), worn = addKeepsake(), locked = addKeepsake(), poor = addKeepsake(1),
       poorest = addKeepsake();
  // Worn and locked rings are rated 0 like the poorest one, so they would compete for the first
  // places if they weren't left out.
  worn->equipedSlot = ItemSlotType::Acc_Ring;
  locked->SetFlag(ItemFlag::Locked);
  // The first slot needs 1 and has it, so it finds nothing. The second needs 2 and gets those
  // rated 0 and 1, while the one rated 9 is kept.
  character->setCollectionImprinteds(1, {1, 0});
  EXPECT_TRUE(FindItems(*character, collection(1), 0).isEmpty());
  EXPECT_THAT(FindItems(*character, collection(1), 1), ElementsAre(poorest->Id, poor->Id));
}

TEST_F(Collecting, PointsAndPercentagesOfAnAbilityAreListedSeparately) {
  put<CollectionTable>(
      "1,,Pet,,,,,,,MaxHp,10,,,,,cat,1\n2,,Pet,,,,,,,MaxMp,5,MaxHp,3%,,,cat,1\n3,,Pet,,,,,,,MaxHp,5%,,,,,cat,1\n");
  // Id 9 has no row and must be skipped. Since 2 comes first, its MaxMp and MaxHp percentage open
  // the list; collection 3 adds its 5% to the 3% for a total of 8%, and the 10 points of
  // collection 1 stay separate.
  for (int id : {2, 9, 1, 3}) character->addCollectionsCompleted(id);
  std::string text;
  for (auto& buff : buffsOf(*character->collection)) {
    text += format("{0} {1}:", buff.ability, *buff.total());
    for (auto& share : buff.shares) text += format(" {0}", share.collectionId);
    text += "\n";
  }
  EXPECT_EQ(text, "MaxMp 5.0: 2\nMaxHp 8%: 2 3\nMaxHp 10.0: 1\n");
}

}  // namespace
}  // namespace Kelvo
