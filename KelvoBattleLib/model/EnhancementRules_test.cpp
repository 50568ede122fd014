/*
 * Runs a table of items through the enhancement rules, using one weapon stone and one strong sword
 * as the source of transfers, then changes the stone and locks the source.
 */
#include "KelvoBattleLib/model/EnhancementRules.h"

#include "KelvoBattleLib/model/ModelChecks.h"

namespace KelvoBattleLib {
namespace {

using namespace EnhancementRules;

struct Enhancements : WithItems {};

TEST_F(Enhancements, DependOnTypeAndFlagsOfTheItem) {
  ItemData stone;
  stone.kindType = ItemKindType::StrengthenStone;
  stone.strengthenTypes = {StrengthenType::Weapon};
  // Its Id differs from the 1 of the targets, because an item can't transfer strength to itself.
  auto strong = item(9, sword);
  strong->strengthen = 5;
  struct Case {
    const char* name;
    ItemType type;
    ItemFlag flag;
    int strengthen, slots;
    // Expected results of isStrengthenedBy(), canTransferStrength() with the item as target,
    // canReidentify() and canAddSlot(), in this order.
    bool strengthened, takes, reidentified, getsSlot;
  };
  const Case cases[] = {
      {"a sword", sword, {}, 4, 2, true, true, true, true},
      {"a sword as strong as the source, with all slots", sword, {}, 5, 3, true, false, true, false},
      {"an unidentified sword", sword, ItemFlag::Unidentified, 0, 0, false, false, false, false},
      {"a locked sword", sword, ItemFlag::Locked, 0, 0, false, true, false, true},
      {"a sword with NoStrengthen", sword, ItemFlag::NoStrengthen, 0, 0, false, true, true, true},
      {"a ring for crystals", ring, {}, 0, 0, false, false, false, false},
      {"a hat", hat, {}, 0, 0, false, false, false, false},
      {"an unknown item type", unknown, {}, 0, 0, false, false, false, false},
  };
  for (auto& it : cases) {
    auto thing = item(1, it.type);
    thing->SetFlag(it.flag);
    thing->strengthen = uint8_t(it.strengthen);
    thing->optionSlotGrade = uint8_t(it.slots);
    EXPECT_EQ(isStrengthenedBy(*thing, stone), it.strengthened) << it.name;
    EXPECT_EQ(canTransferStrength(*strong, *thing), it.takes) << it.name;
    EXPECT_EQ(canReidentify(*thing), it.reidentified) << it.name;
    EXPECT_EQ(canAddSlot(*thing), it.getsSlot) << it.name;
  }
  stone.strengthenTypes = {StrengthenType::Cloth};
  // The sword counts as a weapon, as the first case shows, so a stone for cloth doesn't fit.
  EXPECT_FALSE(isStrengthenedBy(*strong, stone));
  // A plain sword is a valid target, which leaves the lock on the source as the reason for the
  // refusal.
  auto weak = item(1, sword);
  strong->SetFlag(ItemFlag::Locked);
  EXPECT_FALSE(canTransferStrength(*strong, *weak)) << "a locked source item must not be destroyed";
}

}  // namespace
}  // namespace KelvoBattleLib
