/*
 * Checks item records: query conditions, option slots, flags, copying, the expiration field, JSON,
 * periods and visible costumes. Tests after the first run on the WithItems fixture and build their
 * own records. Several of them show what happens to a type without a design row.
 */
#include "KelvoBattleLib/model/items/ItemRecords.h"

#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/tables/content/ExchangeTables.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/util/Json.h"

namespace KelvoBattleLib {
namespace {

using enum ItemSlotType;

TEST(Schemas, EscapeKeysInTheirConditions) {
  EXPECT_EQ(MaterialSchema(7, -5, 1).QueryWhere(), R"("teamId" = 7 AND "subId" = -5)");
  EXPECT_EQ(WarehouseMaterialSchema(7, ItemType(5), 1).QueryWhere(), R"("char_id" = 7 AND "subId" = 5)");
  EXPECT_EQ(TeamUniqueElementSchemaBase::BuildMultipleIds({3, 1}), R"("Id" IN (3, 1))");
  // Quotes inside a string key are doubled, so the whole key stays one literal instead of ending
  // early.
  EXPECT_EQ(TeamCombinedElementSchemaBase_String(7, "a' OR '1'='1").QueryWhere(),
            R"("teamId" = 7 AND "subId" = 'a'' OR ''1''=''1')");
}

using ItemRecords = WithItems;

TEST_F(ItemRecords, OptionsFillTheFirstFreeSlot) {
  auto owned = item(1, sword);
  owned->option0 = 10;
  owned->option2 = 12;
  // The rating cached here must be dropped by addOption(), since it was computed without the new
  // option.
  owned->SetCachedRating(5, 1);
  EXPECT_EQ(owned->addOption(11), 1);
  float rating = 0;
  EXPECT_FALSE(owned->GetCachedRating(5, rating));
  EXPECT_EQ(owned->addOption(13), 3);
  // Slots 0 and 2 were taken, so 11 went to slot 1 and 13 to slot 3; now all four are full.
  EXPECT_EQ(owned->addOption(14), -1);
  // Neither call removes anything: slot 2 holds 12, not 11, and there is no slot 4.
  owned->removeOption(2, 11);
  owned->removeOption(4, 13);
  EXPECT_EQ(owned->getCurOptionCount(), 4);
  owned->removeOption(2, 12);
  EXPECT_EQ(owned->GetOption(2), 0);
  EXPECT_EQ(owned->GetOption(-1), 0);
}

TEST_F(ItemRecords, IncludeTheFlagsOfTheirRow) {
  auto owned = item(1, sword);
  // The flag is set on the design row only. belong() takes it from there, while the item's own
  // flag stays unset.
  row(sword).SetFlag(ItemFlag::Belong, true);
  EXPECT_TRUE(owned->belong());
  EXPECT_FALSE(owned->GetFlag(ItemFlag::Belong, true));
  EXPECT_FALSE(item(1, unknown)->belong());

  owned->SetFlag(ItemFlag::NoTrade);
  EXPECT_TRUE(owned->noTrade());
  // An entry for the type in this table overrides the NoTrade flag, which is still set on the
  // item.
  auto forced = make<ExchangeForcedTradableData>();
  forced->id = sword;
  table<ExchangeForcedTradableTable>()->Add(forced);
  EXPECT_FALSE(owned->noTrade());

  EXPECT_FALSE(owned->noInherit());
  EXPECT_TRUE(item(1, ring)->noInherit());
}

TEST_F(ItemRecords, CopyEverythingExceptTheirKeys) {
  auto to = item(1, sword), from = item(2, hat, Costume_Hat);
  from->teamId = 9;
  from->expiredTick = 5;
  // This rating belongs to the sword and must not survive once the record becomes a hat.
  to->SetCachedRating(5, 1);
  to->CopyFrom(*from);
  EXPECT_EQ(to->Id, 1u);
  EXPECT_EQ(to->teamId, 0u);
  EXPECT_EQ(to->expiredTick.value, 5u);
  EXPECT_EQ(to->data()->id, hat);
  float rating = 0;
  EXPECT_FALSE(to->GetCachedRating(5, rating));

  // Unlike CopyFrom(), this keeps the Id of the source. Neither the 9 passed here nor the item's
  // team 9 ends up in teamId.
  WarehouseItemSchema stored(9, *from);
  EXPECT_EQ(stored.Id, 2u);
  EXPECT_EQ(stored.teamId, 0u);
  EXPECT_EQ(stored.itemType(), hat);
}

TEST_F(ItemRecords, StoreFixedAndExpiringInOneField) {
  struct Case {
    uint32_t word;
    bool isFixed, expires;
  };
  for (auto& c : {Case{0, false, false}, {1, true, false}, {2, false, true}}) {
    auto owned = item(1, sword);
    // 0 means neither, 1 means fixed, and 2 already counts as an expiration time. SetFixed(false)
    // leaves no expiration time in any of the three cases.
    owned->expiredTick = c.word;
    EXPECT_EQ(owned->isFixed(), c.isFixed) << c.word;
    EXPECT_EQ(owned->HasExpiration(), c.expires) << c.word;
    owned->SetFixed(false);
    EXPECT_EQ(owned->ExpirationTime(), 0u);
  }
  EXPECT_EQ(MaterialSchema(0, -5, 1).ID(), uint64_t(-5));
}

// Rewards in mails use this form.
TEST_F(ItemRecords, WriteTheirMembersToJson) {
  auto owned = item(5, sword);
  owned->optionSlotGrade = 3;
  owned->periodEndTime = 9;
  EXPECT_EQ(toJson(*owned),
            R"({"Id":5,"teamId":0,"type":1,"strengthen":0,"tier":0,"option0":0,"option1":0,"option2":0,"option3":0,)"
            R"("flag":0,"optionSlotGrade":3,"equipedSlot":0,"expiredTick":0,"periodEndTime":9})");
  EXPECT_EQ(toJson(MaterialSchema(7, ore, 3)), R"({"teamId":7,"subId":4,"num":3,"expiredTick":0,"type":4})");

  MaterialSchema stack;
  // The type may be given by name, although it is written as a number above, and fields may be
  // missing.
  fromJson(R"({"subId":5,"num":2,"type":"HPPotion_01"})", stack);
  EXPECT_EQ(stack.type(), potion);
  EXPECT_EQ(stack.num, 2);
}

TEST_F(ItemRecords, PeriodEndsAfterItsLastSecond) {
  FixedClock clock;
  PetSchema pet;
  EXPECT_FALSE(IPeriodItemUtil::hasPeriod(pet) || IPeriodItemUtil::isEndPeriod(pet));
  // A period that ends in the current second is still running; it is over one second later. An end
  // time of 0 means no period at all.
  pet.periodEndTime = TimeUtil::GetCurrentUSec();
  EXPECT_TRUE(IPeriodItemUtil::hasPeriod(pet));
  EXPECT_FALSE(IPeriodItemUtil::isEndPeriod(pet));
  clock.pass(1);
  EXPECT_TRUE(IPeriodItemUtil::isEndPeriod(pet));
}

TEST_F(ItemRecords, AppearanceCostumeHidesTheOneBelow) {
  using namespace ItemSlotTypeUtil;
  EXPECT_TRUE(IsCostumeSlot(Costume_Hat) && IsCostumeSlot(Costume_Hat_Sub));
  EXPECT_TRUE(IsCostumeSlotOnly(Costume_Hat) && !IsCostumeSlotOnly(Costume_Hat_Sub));
  EXPECT_TRUE(IsCostumeAppearanceSlotOnly(Costume_Hat_Sub) && !IsCostumeAppearanceSlotOnly(Costume_Hat));

  auto beneath = item(1, hat, Costume_Hat), above = item(2, hat, Costume_Hat_Sub), unworn = item(3, sword);
  // The first hat is hidden by the one in its appearance slot, and item 4 is dropped because its
  // type has no row.
  List<Ref<ItemSchema>> items = {beneath, item(4, unknown), above, unworn};
  EXPECT_EQ(RemoveStatEquipment(items), (List<Ref<ItemSchema>>{above, unworn}));
  // A hidden appearance costume still covers the main slot, so both hats disappear.
  above->SetFlag(ItemFlag::HideCostume);
  EXPECT_EQ(RemoveStatEquipment(items), List<Ref<ItemSchema>>{unworn});
  EXPECT_EQ(RemoveStatEquipment({beneath}), List<Ref<ItemSchema>>{beneath});
  EXPECT_TRUE(RemoveStatEquipment(nullptr).isAbsent());
}

}  // namespace
}  // namespace KelvoBattleLib
