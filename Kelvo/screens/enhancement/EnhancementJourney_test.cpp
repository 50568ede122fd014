/*
 * Plays through strengthening from the player's side: many weapons at once, then a bonus stat for
 * one weapon, then that weapon alone until it breaks. The steps build on each other, because each
 * one uses the bag and the open windows that the last one left. A falling number of materials in
 * the bag is the sign that an attempt has been carried out.
 */
#include "host/ClientSession.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenWindow.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct EnhancementJourney : PlayTest {
  EnhancementJourney() : PlayTest({.fullBags = true}) {}
  static Inventory& bag() { return *Session::getTeamInfo()->inventory; }
  void setLevel(ItemSchema& item, int level) {
    // Written on both sides so that they agree on the level. The item must still be in the bag, as
    // the result of the search is dereferenced.
    onBothSides([&](TeamInfo& team) { team.inventory->findItem(item.Id)->strengthen = uint8_t(level); });
    WindowManager::Invalidate();
  }
};

TEST_F(EnhancementJourney, ItemsAreStrengthenedUntilTheyBreak) {
  enter();
  press("tabInventory");
  press("Btn_StrengthenMany");
  press("stones/Item_00");
  press("levels/Tab");  // +1
  press("Btn_ChooseForMe");
  press("ItemMultiStrengthenWindow/Btn_Strengthen");
  while (!seen("Btn_Done")) {
    auto stones = bag().countAllNumMaterials();
    press("ItemMultiStrengthenResultWindow/Btn_Strengthen");
    // Waits until this attempt has used up its stones, so that the next press can't overtake it.
    ASSERT_TRUE(wait([&] { return bag().countAllNumMaterials() < stones; })) << lastLines();
    engine.step(fingerFrame);
  }
  press("Btn_Done");
  press("closeBtn");
  // Only weapons that are identified and not locked have to end above level 0.
  for (auto& each : bag().items)
    EXPECT_TRUE(each->strengthen.value > 0 || !each->data()->isWeapon() || each->GetFlag(ItemFlag::Locked) ||
                each->unidentified())
        << toText(each->itemType());
  constexpr int success = 13, highest = 14, daily = 1004;
  auto& team = *Session::getTeamInfo();
  EXPECT_TRUE(wait([&] { return team.achievement->getProgress(success) > 0; }, 5)) << "achievements must count it";
  EXPECT_EQ(team.achievement->getProgress(highest), 1);
  EXPECT_GE(team.dailymission->getProgress(daily), team.achievement->getProgress(success));

  auto item = bag().items.getIf([](auto& one) { return one->data()->isWeapon() && one->hasOption(); });
  ASSERT_TRUE(item);
  CharacterWindow::instance()->showItemDetail(item);
  press("Btn_BonusStats");
  press("stones/Item_03");
  press("Btn_Add");
  EXPECT_TRUE(wait([&] { return item->getCurOptionCount() == 3; })) << lastLines();
  press("ItemOptionWindow/Btn_Close");

  press("Btn_Strengthen");
  press("QuickResult");
  press("stones/Item_00");
  auto isThere = [&] { return bool(bag().findItem(item->Id)); };
  auto strengthen = [&](int level) {
    // Sets the level again before each try, so every attempt starts from the same one whatever the
    // last attempt did.
    setLevel(*item, level);
    auto stones = bag().countAllNumMaterials();
    press("ItemStrengthenWindow/Btn_Strengthen");
    if (level > 3) press("Btn_Yes");  // confirms that the item may break
    EXPECT_TRUE(wait([&] { return bag().countAllNumMaterials() < stones; })) << lastLines();
    if (seen("success")) press("success");
    // When the first kind of stone runs out, the next kind is selected so that the tries can go
    // on.
    if (bag().countMaterial(ItemType::StrengthenStone_Weapon_01) == 0) press("stones/Item_01");
  };
  // A try can fail, so both loops repeat up to a cap: 20 tries to get from 0 to 1, and 70 to break
  // the weapon at 14.
  for (int tries = 0; tries < 20 && item->strengthen.value != 1; ++tries) strengthen(0);
  EXPECT_EQ(item->strengthen.value, 1);
  for (int tries = 0; tries < 70 && isThere(); ++tries) strengthen(14);
  EXPECT_FALSE(isThere());
  press("destroyed");
  press("ItemStrengthenWindow/Btn_Close");
  EXPECT_TRUE(wait([] { return !find<ItemDetailWindow>(); })) << "the details of a destroyed item must close";
}

}  // namespace
}  // namespace Kelvo
