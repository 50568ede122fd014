/*
 * Checks item rows from text to use: how they are read and written, who may wear them, how they
 * are listed and compared, and what their ratings come to. A shared fixture registers item names
 * once, and each test then builds small tables from CSV text whose rows use those names. Item
 * methods such as canApply take no tables as arguments, so the tests first put the character,
 * model or value tables that the results depend on. Where a long row would be needed, a test
 * changes the loaded row in place through asMutable before it asks the table again.
 */
#include "KelvoBattleLib/tables/items/ItemTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/items/ItemAbilityTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using enum ApplyResult;
using testing::ElementsAre;

// Adds item types for these tests.
class Items : public WithTables {
 protected:
  // Runs once before the first test of the suite. The names must be known before a table is read,
  // because an unknown item name makes its row fail.
  static void SetUpTestSuite() {
    readItemTypes(
        "name,number\ntest_sword,90001\ntest_sword_s,90002\ntest_ring,90003\ntest_hat,90004\ntest_ore,90005\n"
        "test_shield,90006\n");
  }

  // These numbers must match the name list above, since the tests look up by number the rows that
  // the CSV text gives by name.
  static constexpr auto sword = ItemType(90001), swordS = ItemType(90002), ring = ItemType(90003),
                        hat = ItemType(90004), ore = ItemType(90005), shield = ItemType(90006);
};

// The second text is the expected output, with defaults written out. Of the four input lines two
// become rows: the line without an id and the line for None are dropped. Names are matched without
// regard to case, and the empty entry in a;;b disappears. The buffs stand in the second and fifth
// of seven column triples, but are read as a list of two and so written back in the first two
// triples.
TEST_F(Items, ReadTheirColumns) {
  // The tail of a row from sellPriceType on, for an item that sets none of these columns; 1000 is
  // TempMaxLevel.
  std::string none3(3, ','), defaults = "," + std::string("Gold,0,0,0,1000,0,0,0,FALSE,FALSE,FALSE,FALSE,FALSE,None\n");
  auto table = loadTable<ItemTable>(
      "test_ore\n"
      "TEST_SWORD,true,A,,,,,a;;b,,3,,,,MaxHp,10%,2,,,,,,,Strength,5\n"
      ",true\nNone\n",
      "test_ore,FALSE,None,0,Equippment,Equip,,,None,0" + std::string(21, ',') + ",,0,0,None,None" + defaults +
          "test_sword,TRUE,A,0,Equippment,Equip,,a;b,None,3,MaxHp,10%,2,Strength,5,0" + std::string(15, ',') +
          ",,0,0,None,None" + defaults);
  ASSERT_EQ(table->Count(), 2);
  EXPECT_EQ(table->Get(sword)->strId, "test_sword");
  EXPECT_EQ(table->Get(sword)->buffs.size(), 2);
  EXPECT_EQ(table->Get(ore)->reqLvMax, ItemData::TempMaxLevel);

  // The 44 commas lead to the column with index 44: ten columns up to rank, 21 for seven buffs,
  // then 13 from rewardId to numRestoreStone. The five flag columns follow, of which the first,
  // third and fifth are set, and then abilityGrade. The grade column is empty, so the S can only
  // come from abilityGrade.
  auto flagged = readLines<ItemData>("test_ore" + std::string(44, ',') + "true,,TRUE,,true,S\n")[0];
  EXPECT_EQ(flagged->flag, int(ItemFlag::NoWrapping) | int(ItemFlag::NoSell) | int(ItemFlag::NoStrengthen));
  EXPECT_EQ(flagged->GetAbilityGrade(), GradeType::S);
  expectOnWire<ItemData, ItemModelData>();
}

// Clients load binary tables without ItemType.csv.
TEST_F(Items, NamesComeWithTheBinaryTable) {
  ItemTable table;
  auto late = make<ItemData>();
  late->id = ItemType(90099);
  late->strId = "test_late";
  table.Add(late);
  // False stands for data that was not read from raw files. The id 90099 is not in the fixture's
  // list, so its name can be parsed only because the table supplied it from strId.
  table.OnPostLoadData(false);
  EXPECT_EQ(parseEnum<ItemType>("test_late"), late->id);
}

// The unknown name is in the id column of the first line and in representativeId, at index 8, of
// the second. Either one discards the whole row and reports one failure, rather than leaving a
// half-filled item.
TEST_F(Items, StopReadingAtAnUnknownName) {
  for (auto* line : {"no_such_item\n", "test_ore,,,,,,,,no_such_item\n"}) {
    int failures = 0;
    EXPECT_TRUE(readRows<ItemData>(line, "", [&](auto&) { ++failures; }, {.headers = false}).isEmpty()) << line;
    EXPECT_EQ(failures, 1) << line;
  }
}

// A default item counts as equipment of kind Equip, so only the slot needs setting at first. The
// checks use different fields: a cash slot is enough for isCashAccessory, while isAccessory also
// needs the kind Accessory.
TEST_F(Items, AreClassifiedByKindAndSlot) {
  ItemData item;
  item.slot = ItemSlotType::Equip_Shield;
  EXPECT_TRUE(item.isShield() && item.isCloth() && !item.isWeapon() && item.HasOptionSlot());
  item.slot = ItemSlotType::Acc_Belt_cash_1;
  EXPECT_TRUE(item.isCashAccessory() && !item.isAccessory() && !item.HasOptionSlot());
  item.kindType = ItemKindType::Accessory;
  EXPECT_TRUE(item.isAccessory());
  item.slot = ItemSlotType::Wedding_Ring;
  EXPECT_FALSE(item.isAccessory());
  EXPECT_FALSE(item.canUse());
  // The kind is still Accessory and the upgrade table has no rows, so it is this id that makes the
  // item usable.
  item.id = ItemType::Percent_Up_Inherite;
  put(make<ItemUpgradeTable>());
  EXPECT_TRUE(item.canUse());

  // The same rate as exp gives a different checkError result by category: false for equipment,
  // true for a consumption item.
  item.exp = Amount::Rate(0.1f);
  EXPECT_FALSE(item.checkError());
  item.kindCategory = ItemKindCategory::Consumption;
  EXPECT_TRUE(item.checkError());
}

// Only the Knight's model row has the final TRUE, which lets it use shields, and Wolf lacks the
// true that marks playable races. The last model line has no item name and so continues the
// entries of test_hat.
TEST_F(Items, CanBeWornByTheirRaces) {
  put<ChrModelTable>("Knight,,,,,,,,,,,,,,,,,,,,,,,,,SwordTH,TRUE\nArcher,,,,,,,,,,,,,,,,,,,,,,,,,BowTH\n");
  put<ChrTable>("Knight,true\nArcher,true\nWolf\n");
  put<ItemModelTable>(
      "test_sword,Knight;Archer;Wolf,Icon/a/b,Icon/a/c,Head,Weapon,Weapon/a/b\n"
      "test_ring,Knight\ntest_hat,,,,,Wing,Wing/a/b\n,Archer,,,,Wing,Wing/a/c\n");
  auto table = put<ItemTable>(
      "test_sword,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,Equip_Weapon,SwordTH,,,,5,10\n"
      "test_ring,,,,,Accessory\ntest_hat,,,,Costume,Costume\ntest_ore,,,,Material,Material\n"
      "test_shield,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,Equip_Shield\n");
  RaceType knight("Knight"), archer("Archer"), wolf("Wolf"), nobody("Nobody");
  const struct {
    ItemType item;
    RaceType race;
    int level;
    bool gotcha;
    ApplyResult result;
  } cases[] = {
      {sword, knight, 5, false, Success},
      {sword, knight, 10, false, Success},
      {sword, knight, 4, false, Err_NeedMoreLevel},
      {sword, knight, 11, false, Err_NeedLowerLevel},
      {sword, knight, 11, true, Success},
      {sword, archer, 5, false, Err_WeaponType},
      {sword, nobody, 5, false, Err_RaceType},
      {shield, knight, 5, false, Success},  // has no model
      {shield, archer, 5, false, Err_NoShieldCharacter},
      {ring, archer, 5, false, Success},
      {hat, archer, 5, false, Success},
      {hat, knight, 5, false, Err_RaceType},
      {ore, knight, 5, false, Err_NotEquip},
  };
  for (auto& c : cases)
    EXPECT_EQ(table->Get(c.item)->canApply(c.race, c.level, c.gotcha), c.result)
        << nameOf(c.item) << ' ' << c.race.rtype() << ' ' << c.level;
  // For the same level canApply returns Err_NeedLowerLevel, so callers that need to tell the two
  // cases apart must use canApply.
  EXPECT_EQ(table->Get(sword)->canAbleLevel(11), Err_NeedMoreLevel);

  EXPECT_EQ(table->Get(sword)->equipInfos()[0]->icon1.path(), "Icon/a/b.png");
  EXPECT_TRUE(table->Get(shield)->equipInfos().isAbsent());
  auto parts = table->Get(sword)->getEquip(knight);
  // One model entry gives two parts: the weapon with its path comes first, then Head, although
  // Head stands in the earlier column.
  ASSERT_EQ(parts.size(), 2);
  EXPECT_EQ(parts[0]->resrcPath.path(), "Weapon/a/b.template");
  EXPECT_EQ(parts[1]->partType, PartType::Head);
  EXPECT_TRUE(table->Get(hat)->getEquip(archer).isAbsent());  // an entry for all races ends the search
  // Wolf is in the model's race list but is left out because it isn't playable.
  EXPECT_EQ(table->Get(sword)->getAvailableRaces(), (List<RaceType>{knight, archer}));
  EXPECT_EQ(table->Get(sword)->getAvailableRacesFlag(), uint32_t(GetHeroFlag(knight) | GetHeroFlag(archer)));
  EXPECT_EQ(table->Get(ore)->getAvailableRacesFlag(), ~0u);
  // Equipment without a model gives no race bits, even though canApply accepts this shield for a
  // Knight. An item that can't be worn gives all bits instead.
  EXPECT_EQ(table->Get(shield)->getAvailableRacesFlag(), 0u);
}

// A representative without a row is logged, and the rest of the table still loads.
TEST_F(Items, FindTheirOtherGrades) {
  LogLines log;
  auto table = put<ItemTable>("test_sword,,B\ntest_sword_s,,S,,,,,,test_sword\ntest_ring,,,,,,,,test_hat\n");
  EXPECT_THAT(log.take(),
              ElementsAre("E [ItemData] representativeData == null ItemType:test_ring representativeId:test_hat"));
  auto& base = *table->Get(sword);
  // The grades here are B and S. U finds S, the highest one not above it; A falls to B. Nothing is
  // as low as C, so the item itself is returned.
  EXPECT_EQ(&base.GetSubGradeFloor(GradeType::U), table->Get(swordS).get());
  EXPECT_EQ(&base.GetSubGradeFloor(GradeType::A), &base);
  EXPECT_EQ(&base.GetSubGradeFloor(GradeType::C), &base);
  EXPECT_TRUE(base.IsSubgrade(swordS));
  // The relation goes one way: the base knows its other grades, but they don't list the base.
  EXPECT_FALSE(table->Get(swordS)->IsSubgrade(sword));
}

TEST_F(Items, AreListedByGroupRaceAndKind) {
  put<ChrModelTable>("Knight\nArcher\n");
  put<ChrTable>("Knight,true\nArcher,true\n");
  put<ItemModelTable>("test_sword,Knight\ntest_shield,Archer\n");
  auto table = put<ItemTable>(
      "test_ring,true,,,,,,g\ntest_sword,,,,,,,g;h;g\ntest_sword_s,,,,,,,h,test_sword\ntest_shield,,,,,,,g\n"
      "test_ore,,,,Material,StrengthenStone,Weapon;Cloth,g\ntest_hat,,,,Material,StrengthenStone\n"
      "HPPotion_01,,,,Material,GaurdDurable\n");
  auto ids = [](auto items) { return items.convertAll([](auto& item) { return item->id; }); };
  using List = List<ItemType>;
  RaceType knight("Knight"), archer("Archer");
  // The disabled ring is missing, and the sword appears twice because its groups column names g
  // twice. In h the sword's S grade is left out, as it has a base item.
  EXPECT_EQ(ids(table->getItemsByGroup("g")), (List{sword, sword, shield, ore}));
  EXPECT_EQ(ids(table->getItemsByGroup("h")), (List{sword}));
  EXPECT_TRUE(table->getItemsByGroup("i").isAbsent());
  EXPECT_TRUE(table->getItemsByGroupAndRace("i", knight).isAbsent());
  // The ore is dropped here because it can't be worn, although RaceTypeChecker alone accepts it.
  EXPECT_EQ(ids(table->getItemsByGroupAndRace("g", knight)), (List{sword, sword}));
  EXPECT_EQ(ids(table->getItemsByGroupAndRace("g", archer)), (List{shield}));
  // Equal addresses show that the list for a race is built once and then reused.
  EXPECT_EQ(&table->getItemsByGroupAndRace("g", knight), &table->getItemsByGroupAndRace("g", knight));
  EXPECT_TRUE(ItemGroup::RaceTypeChecker(knight).Check(*table->Get(ore)));
  EXPECT_FALSE(ItemGroup::RaceTypeChecker(knight).Check(*table->Get(shield)));

  EXPECT_EQ(table->getGuardStones(), (List{ItemType::HPPotion_01}));
  // The ore has two strengthen types but appears once under None. The hat is also a
  // StrengthenStone, but names no type and so is found only by kind.
  for (auto type : {StrengthenType::None, StrengthenType::Weapon, StrengthenType::Cloth})
    EXPECT_EQ(ids(table->getItemsByStrengthenType(type)), (List{ore}));
  EXPECT_TRUE(table->getItemsByStrengthenType(StrengthenType::Accessory).isEmpty());
  EXPECT_EQ(ids(table->getItemsByKindType(ItemKindType::StrengthenStone)), (List{ore, hat}));
  EXPECT_TRUE(table->getItemsByKindType(ItemKindType::Box).isEmpty());
}

TEST_F(Items, BestOnesAreFoundForACharacter) {
  put<ChrTable>("Knight,true\n");
  auto table = put<ItemTable>(
      "test_ring,,,,,Accessory,,,,,Strength,20\ntest_sword,,,,,Accessory,,,,,Strength,20\n"
      "test_sword_s,,,,,Accessory,,,,,Strength,30\ntest_hat,true,,,,Accessory,,,,,Strength,40\n"
      "test_shield,,,,,Accessory,,,,,Strength,1\n");
  // Slots are set in place because their column lies far to the right. The hat has the highest
  // Strength but is disabled, so it must not be chosen.
  for (auto [id, row] : table->GetAll()) asMutable(Ptr(row.get())).slot = ItemSlotType::Acc_Ring;
  asMutable(table->Get(shield)).slot = ItemSlotType::Acc_Belt;
  asMutable(table->Get(swordS)).reqLvMin = 50, asMutable(table->Get(sword)).reqLvMin = 5,
  asMutable(table->Get(ring)).reqLvMin = 5;
  RaceType knight("Knight");
  // At level 5 the ring and the sword tie, and the ring is returned. The better sword needs level
  // 50, so 49 still gives the ring.
  const std::pair<int, ItemType> best[] = {{5, ring}, {49, ring}, {50, swordS}};
  for (auto [level, id] : best) EXPECT_EQ(table->GetBestItemForLevel(ItemSlotType::Acc_Ring, knight, level)->id, id);
  EXPECT_FALSE(table->GetBestItemForLevel(ItemSlotType::Acc_Ring, knight, 4));
  EXPECT_FALSE(table->GetBestItemForLevel(ItemSlotType::Acc_Ring, RaceType("Nobody"), 5));

  auto owned = [](uint64_t id, ItemType type, int flags = 0) {
    auto item = make<ItemSchema>(id, 1);
    item->type = int(type), item->flag = flags;
    return item;
  };
  TeamTable team;
  team.raceType = "Knight", team.level = 20;
  Inventory bag(1);
  bag.equips.add(owned(1, ring))->equipedSlot = ItemSlotType::Acc_Ring;
  List<ItemSlotType> slots = {ItemSlotType::Acc_Belt, ItemSlotType::Acc_Ring, ItemSlotType::Acc_Necklace};
  auto choose = [&](List<Ref<ItemSchema>> items) { return table->foreachMaxItem(team, bag, items, slots); };
  auto like = owned(2, sword), tooHigh = owned(3, swordS), belt = owned(4, shield);
  // The sword only equals the worn ring, and the S sword needs level 50 while the team has 20, so
  // the ring slot is omitted. Of two equal belts the first is taken; no necklace is offered.
  EXPECT_EQ(choose({like, tooHigh, belt, owned(5, shield)}), (List<uint64_t>{4}));
  // The gotcha flag lifts the level requirement, and the item still rates above the worn ring. Ids
  // follow the order of slots, not of the items passed in.
  EXPECT_EQ(choose({owned(6, swordS, int(ItemFlag::Gotcha)), belt}), (List<uint64_t>{4, 6}));
  // An unidentified item is not proposed, even if it would otherwise win.
  EXPECT_EQ(choose({owned(7, swordS, int(ItemFlag::Gotcha) | int(ItemFlag::Unidentified))}), List<uint64_t>(empty));

  EXPECT_EQ(table->CompareTo(20, *belt, *tooHigh, true), -1);
  EXPECT_EQ(table->CompareTo(20, *belt, *tooHigh, false), 1);
  EXPECT_EQ(table->CompareTo(20, *like, *bag.equips[0], true), -1);  // the ratings are equal, so the type decides
  EXPECT_EQ(table->CompareTo(20, *like, *like, false), 0);
}

// A box must give something for certain: an item with probability 1, a pick type that yields at
// least one, or points. Equipment needs no reward, so the ring causes no message.
TEST_F(Items, BoxesAndTicketsAreChecked) {
  auto rewards = make<RewardTable>();
  auto reward = [&](const char* id, float prob, RewardPickType pick) {
    auto data = make<RewardData>();
    data->id = id, data->pickType = pick;
    auto item = make<RewardItem>();
    item->prob = prob;
    data->items.add(item);
    rewards->Add(data);
    return data;
  };
  reward("sure", 1, RewardPickType::EachProb);
  reward("one", 0.5f, RewardPickType::EachProbMin1);
  reward("luck", 0.5f, RewardPickType::EachProb);
  reward("gold", 0.5f, RewardPickType::EachProb)->points.add(make<RewardPoint>());
  put(rewards);
  auto table =
      put<ItemTable>("test_hat,,,,,Box\ntest_ore,,,,,TicketChaosDungeon\ntest_ring,,,,,Equip\ntest_sword,,,,,Box\n");
  auto opens = [&](const char* id) {
    asMutable(table->Get(hat)).rewardId = asMutable(table->Get(sword)).rewardId = id;
  };
  LogLines log;
  opens("luck");
  // Checking goes on after an error, so one call reports both boxes and the ticket.
  EXPECT_FALSE(table->CheckTableError());
  EXPECT_THAT(log.take(), ElementsAre("E test_hat Box has reward (luck), which is not guaranteed. (Use EachProbMin1 or "
                                      "change prob to 1)",
                                      "E test_ore NoChaosDungeon", testing::StartsWith("E test_sword")));
  opens("none");
  EXPECT_FALSE(table->CheckTableError());
  EXPECT_EQ(log.take()[0], "E test_hat Box has invalid rewardId (none)");
  // The ticket would keep failing without a dungeon, so its kind is changed before the cases that
  // must pass.
  asMutable(table->Get(ore)).kindType = ItemKindType::Material;
  for (auto* id : {"sure", "one", "gold"}) {
    opens(id);
    EXPECT_TRUE(table->CheckTableError()) << id;
  }
}

TEST_F(Items, AreRated) {
  put<AbilityLevelValueTable>("Strength,,0,0.5\n,S,0,1\n");
  put<AbilityTierValueTable>("Strength,,0,0.25\n");
  put<GotchaEfficiencyTable>("None,1,0.5,,0.1\nMaxHp,1,0.9,0,0.1\n,7\n");
  auto table = put<ItemTable>(
      "test_sword,,A,,,,,,,,Strength,100,0,FireResist,0.0019,0,MaxHp,1000,2,,,,,,,,,,,,,,,,,,,,,10\n"
      "test_hat,,,,Costume,Costume\n");
  ItemSchema item;
  item.type = int(sword);
  // MaxHp is left out because it requires strengthening level 2. FireResist counts a thousandfold,
  // so 0.0019 adds 1.9.
  EXPECT_EQ(table->CalcRating(item, 10), 101);  // 100 + 1.9, truncated
  item.strengthen = 1, item.tier = 1;
  // Changing strengthen or tier doesn't refresh the rating; ClearCachedRating must be called
  // afterwards.
  EXPECT_EQ(table->CalcRating(item, 10), 101);  // the cached rating
  item.ClearCachedRating();
  // The factor is 1 plus 0.5 for strengthening level 1 and 0.25 for tier 1.
  EXPECT_EQ(table->CalcRating(item, 10), 176);  // 100 * 1.75 + 1.9, truncated
  EXPECT_EQ(table->CalcRating(item, 3), 176);
  item.flag = int(ItemFlag::Gotcha), item.strengthen = 2;
  // The result changes without clearing the cache, so a gotcha item below its level isn't rated
  // from it. MaxHp now counts, with its own efficiency of 0.9; the others use the None row's 0.5.
  // The value table has no entry for strengthening level 2, so only the tier's 0.25 is added.
  EXPECT_EQ(table->CalcRating(item, 7), 1000 * 0.9f + 63);  // the second part is (100 * 1.25 + 1.9) / 2, truncated

  LogLines log;
  item.type = int(hat), item.ClearCachedRating();
  // A costume without buffs gets a fixed rating.
  EXPECT_EQ(table->CalcRating(item, 7), 100);
  item.type = 5, item.ClearCachedRating();
  // An unknown type is logged and rated 0, so it doesn't stop the comparison.
  EXPECT_EQ(table->CalcRating(item, 7), 0);
  EXPECT_THAT(log.take(), ElementsAre("E Wrong itemtype, current is 5"));
}

TEST(ItemBuffOpInfo, HasAmountsByGrade) {
  auto buff = *JsonSerialize::deserializeFromJson<ItemBuffOpInfo>(
      R"({"abilityType":"ExpBonus","amount":{"type":"RATE","val":9},)"
      R"("grades":[{"val":1},{"val":2},{"val":3},{"val":4},{"val":5}]})");
  EXPECT_EQ(buff.amount->type, Amount::Type::RATE);
  // Grade C reads index 0 and RS index 4. U lies past the five entries and None gives index -1, so
  // both fall back to the amount of 9.
  const std::pair<GradeType, float> cases[] = {
      {GradeType::C, 1}, {GradeType::RS, 5}, {GradeType::U, 9}, {GradeType::None, 9}};
  for (auto [grade, amount] : cases) EXPECT_EQ(buff.GetGradeAmount(grade)->val, amount);
}

}  // namespace
}  // namespace KelvoBattleLib
