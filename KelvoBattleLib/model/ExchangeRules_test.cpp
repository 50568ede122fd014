/*
 * Tests which items and stacks can be offered, first by changing one property of a sword at a
 * time, then by changing the tables.
 */
#include "KelvoBattleLib/model/ExchangeRules.h"

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/tables/content/ExchangeTables.h"

namespace KelvoBattleLib {
namespace {

using ExchangeRulesTest = WithItems;

TEST_F(ExchangeRulesTest, OfferOnlyUnboundItemsNotInUse) {
  struct Case {
    const char* what;
    void (*change)(ItemSchema&);
    // Refusal is the default, so only the cases that can be offered state a result.
    bool offered = false;
  };
  // The first entry has to name Case, because the element type of the list is deduced from it. The
  // lambdas capture nothing and so convert to function pointers.
  for (auto& [what, change, offered] :
       {Case{"as it is", [](ItemSchema&) {}, true},
        {"improved", [](ItemSchema& item) { item.strengthen = 5, item.SetFlag(ItemFlag::Gotcha); }, true},
        {"worn", [](ItemSchema& item) { item.equipedSlot = ItemSlotType::Equip_Weapon; }},
        {"not tradable", [](ItemSchema& item) { item.SetFlag(ItemFlag::NoTrade); }},
        {"bound", [](ItemSchema& item) { item.SetFlag(ItemFlag::Belong); }},
        {"unidentified", [](ItemSchema& item) { item.SetFlag(ItemFlag::Unidentified); }},
        {"locked", [](ItemSchema& item) { item.SetFlag(ItemFlag::Locked); }},
        {"rented", [](ItemSchema& item) { item.periodEndTime = 1; }}}) {
    // Each case gets a fresh sword, so changes don't add up.
    auto owned = item(1, sword);
    change(*owned);
    EXPECT_EQ(ExchangeRules::canOffer(*owned), offered) << what;
  }
}

TEST_F(ExchangeRulesTest, ForcedTradableAppliesToItemsButNotToStacks) {
  auto free = [&](ItemType type) {
    auto forced = make<ExchangeForcedTradableData>();
    forced->id = type;
    table<ExchangeForcedTradableTable>()->Add(forced);
  };
  MaterialSchema stack(7, potion, 3);
  EXPECT_TRUE(ExchangeRules::canOffer(stack));
  // A type without a table row is refused.
  EXPECT_FALSE(ExchangeRules::canOffer(MaterialSchema(7, unknown, 3)));
  // Both types are now marked NoTrade and also listed as forced tradable, so the two rules
  // compete.
  for (auto type : {sword, potion}) {
    row(type).SetFlag(ItemFlag::NoTrade, true);
    free(type);
  }
  EXPECT_TRUE(ExchangeRules::canOffer(*item(1, sword)));
  // The same stack was accepted above. Only the tables have changed since, and the forced entry
  // doesn't outweigh NoTrade for stacks.
  EXPECT_FALSE(ExchangeRules::canOffer(stack));
}

}  // namespace
}  // namespace KelvoBattleLib
