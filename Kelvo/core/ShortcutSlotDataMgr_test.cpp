/*
 * Tests shortcut slots and item waits against a scripted server. The fixture fills an item table,
 * signs in and drives the slot manager, and changed() turns the request that was sent into a short
 * string to compare. Items 2 and 3 share auto group 5 while item 4 is in no group, which the
 * auto-use test relies on.
 */
#include "Kelvo/core/ShortcutSlotDataMgr.h"

#include "Kelvo/core/ItemUsageMgr.h"
#include "Kelvo/net/ScriptedServer.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

using Slot = ShortcutSlotIdx;

// The empty TestBody makes this test class concrete, so that a fixture can hold it as a plain
// member. The using lines make its helpers public.
struct Tables : WithTables {
  void TestBody() override {}
  using WithTables::put;
  using WithTables::table;
};

struct ShortcutTest : ServerTest {
  ShortcutTest() {
    for (auto [id, group] : {std::pair(2, 5), {3, 5}, {4, ShortcutType::NotAutoGroup}}) {
      auto item = make<ItemData>();
      item->id = ItemType(id);
      item->kindCategory = ItemKindCategory::Consumption;
      item->kindType = ItemKindType::HPPotion;
      item->shortcutType = group;
      tables.table<ItemTable>()->Add(item);
    }
    // Comes last, when the item table is filled and the slot manager, being a member, has been
    // fetched.
    signIn(7);
  }
  // "3>5=2!" moves item 2 from slot 3 to slot 5 with auto use on. A removed slot of -1 means that
  // no slot is emptied.
  static std::string fill(const ChangeShortcut& request) {
    return format("{0}>{1}={2}{3}", int(request.removeSlot), int(request.addSlot), request.value,
                  request.autouse ? "!" : "");
  }
  std::string changed() {
    auto request = sent<ChangeShortcut>();
    return request ? fill(*request) : "nothing";
  }
  Tables tables;
  ShortcutSlotDataMgr& slots = module<ShortcutSlotDataMgr>();
};

TEST_F(ShortcutTest, WhatLiesInASlotMoves) {
  slots.setSlot(Slot::QuickSlot3, 2);
  EXPECT_EQ(changed(), "-1>3=2");
  slots.getDataUnit(Slot::QuickSlot3)->autoUse = true;
  slots.setSlot(Slot::QuickSlot5, 2);
  EXPECT_EQ(changed(), "3>5=2!");
  EXPECT_FALSE(slots.getDataUnit(Slot::QuickSlot3));

  // A skill may lie in both presets.
  slots.setSlot(Slot::SkillSlot_1_0, 2);
  // Id 2 also lies in QuickSlot5, yet no slot is emptied: skills and items don't displace each
  // other.
  EXPECT_EQ(changed(), "-1>100=2!");
  slots.setSlot(Slot::SkillSlot_2_0, 2);
  EXPECT_EQ(changed(), "-1>200=2!");
  EXPECT_EQ(slots.GetSlotDataIndex(Slot::SkillSlot_1_2), Slot::SkillSlot_1_2);
  slots.setSkillPresetNumber(1);
  EXPECT_EQ(slots.GetSlotDataIndex(Slot::SkillSlot_1_2), Slot::SkillSlot_2_2);
  EXPECT_TRUE(slots.IsSkillRegistered(2));
  slots.removeSkillSlotsByReset();
  EXPECT_FALSE(slots.IsSkillRegistered(2));
  EXPECT_TRUE(slots.getDataUnit(Slot::QuickSlot5));
}

TEST_F(ShortcutTest, OfItemsThatDoTheSameOneIsUsedByItself) {
  server.on<ChangeShortcutAuto>([](auto& request) {
    auto reply = make<ChangeShortcutAuto::Result>();
    reply->onslot = request.onslot;
    reply->offslot = request.offslot;
    return reply;
  });
  for (int i = 0; i < 3; ++i) slots.setSlot(Slot(i), i + 2);
  for (int i = 0; i < 3; ++i) {
    slots.setSlotAutoUse(Slot(i), true);
    EXPECT_FALSE(slots.IsSlotAutoUse(Slot(i))) << "before the server agrees";
    EXPECT_TRUE(wait([&] { return slots.IsSlotAutoUse(Slot(i)); }));
  }
  // Slot 1 took over from slot 0 within group 5, while slot 2, outside the groups, left slot 1
  // alone.
  EXPECT_FALSE(slots.IsSlotAutoUse(Slot::QuickSlot0));
  EXPECT_TRUE(slots.IsSlotAutoUse(Slot::QuickSlot1));
}

TEST_F(ShortcutTest, ItemsHaveToWait) {
  FixedClock clock;
  auto& waits = module<ItemUsageMgr>();
  auto type = ItemType(2);
  EXPECT_TRUE(waits.insertCoolTime(type, 2.9f));
  EXPECT_FALSE(waits.insertCoolTime(type, 9));
  EXPECT_EQ(waits.getItemUsageData(type)->getRate(), 1);
  // A wait belongs to whoever is signed in: it is absent for 8 and found again after the return to
  // 7.
  signIn(8);
  EXPECT_FALSE(waits.hasItemUsageData(type));
  signIn(7);
  clock.pass(2);
  frame();
  EXPECT_EQ(waits.getItemUsageData(type)->getRate(), 0);
  clock.pass(1);
  frame();
  EXPECT_FALSE(waits.hasItemUsageData(type));
  EXPECT_TRUE(waits.insertCoolTime(type, 0));
  EXPECT_EQ(waits.getItemUsageData(type)->getRate(), 0);
}

}  // namespace
}  // namespace Kelvo
