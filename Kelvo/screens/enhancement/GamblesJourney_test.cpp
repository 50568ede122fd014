/*
 * Plays one long session with full bags through the windows that combine, extract, identify,
 * reidentify, add slots and pass on levels. The steps share one bag, so what an early step uses up
 * is gone for the later ones. After an action the test waits for the bag to change before it goes
 * on, and it leaves a window before it opens the next.
 */
#include "host/ClientSession.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemInheritWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct GamblesJourney : PlayTest {
  GamblesJourney() : PlayTest({.fullBags = true}) {}
  static Inventory& bag() { return *Session::getTeamInfo()->inventory; }
  static int64_t count(const char* name) { return bag().countMaterial(parseEnum<ItemType>(name)); }
  // Opens the details of the material, where Btn_Use then leads to the window it is meant for.
  static void use(const char* name) {
    CharacterWindow::instance()->showMaterialDetail(bag().findMaterial(parseEnum<ItemType>(name)));
  }
};

TEST_F(GamblesJourney, AllEnhancementWindowsWork) {
  enter();
  press("tabMainMenu");
  press("Btn_Combine");
  // Both potions are counted together, as the automatic choice may take either.
  auto potions = count("HPPotion_01") + count("HPPotion_02");
  press("Btn_ChooseForMe");
  press("ItemCombineWindow/Btn_Combine");
  ASSERT_TRUE(wait([&] { return count("HPPotion_01") + count("HPPotion_02") < potions; })) << lastLines();
  // Combining can succeed or fail, so either card will do.
  ASSERT_TRUE(wait([] { return seen("wonMany") || seen("failed"); }));
  tap(Vector2{20, 20});  // outside of the card
  ASSERT_TRUE(wait([] { return !seen("wonMany") && !seen("failed"); }));
  press("ItemCombineWindow/Btn_Close");

  press("tabMainMenu");  // the menu closed when the window opened
  press("Btn_Extract");
  press("things/Item_00");
  press("Btn_TakeApart");
  // Taken before the answer, because the request is sent after Btn_Yes.
  auto items = bag().items.size();
  press("Btn_Yes");
  ASSERT_TRUE(wait([&] { return bag().items.size() < items; })) << lastLines();
  ASSERT_TRUE(wait([] { return bool(seen("result")); }));
  tap(Vector2{20, 20});
  press("ExtractWindow/Btn_Close");

  MainUI::instance->ShowNpcService(MainUI::NpcService::Identify, "appraiser");
  auto unidentified = [] { return bag().items.count([](auto& item) { return item->unidentified(); }); };
  auto before = unidentified();
  // The steps below need something to identify, and this tells a lack of it from a broken window.
  ASSERT_GT(before, 0);
  press("things/Item_00");
  press("Btn_Chances");
  ASSERT_TRUE(wait([] { return bool(seen("ChancesWindow")); }));
  tap(Vector2{20, 20});
  press("DetailsWindow/Btn_Identify");
  ASSERT_TRUE(wait([&] { return unidentified() == before - 1; })) << lastLines();
  press("DetailsWindow/Btn_Close");
  press("ItemIdentifyWindow/Btn_Close");

  press("tabInventory");
  use("ReidentifyStone_01");
  press("Btn_Use");
  press("Btn_ChooseForMe");
  // The automatic choice may take several items, so any drop in the stones counts. The slot stone
  // below must drop by exactly one.
  auto stones = count("ReidentifyStone_01");
  press("ItemMultiReidentifyWindow/Btn_Identify");
  ASSERT_TRUE(wait([&] { return count("ReidentifyStone_01") < stones; })) << lastLines();
  press("closeBtn");

  use("SlotStone_02");
  press("Btn_Use");
  press("stones/Item_01");
  press("items/Item_00");
  stones = count("SlotStone_02");
  press("ItemSlotAddWindow/Btn_Try");
  ASSERT_TRUE(wait([&] { return count("SlotStone_02") == stones - 1; })) << lastLines();
  press("closeBtn");

  use("Percent_Up_InheriteAll");
  press("Btn_Use");
  press("sources/Item_00");
  press("targets/Item_00");
  items = bag().items.size();
  // Fetched while the window is still open, since the level is checked after the request.
  auto target = WindowManager::get<ItemInheritWindow>(false)->target();
  press("ItemInheritWindow/Btn_PassOn");
  // The source is used up, so the bag has one item less, and the target must have a level
  // afterwards.
  ASSERT_TRUE(wait([&] { return bag().items.size() == items - 1; })) << lastLines();
  EXPECT_GT(target->strengthen.value, 0);
  press("Btn_Ok");
  EXPECT_TRUE(wait([] { return !seen("ItemInheritWindow"); }));
}

}  // namespace
}  // namespace Kelvo
