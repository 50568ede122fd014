#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/enhancement/ItemStrengthenWindow.h"
#include "Kelvo/screens/items/ItemDetailWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct EnhancementJourney : PlayTest {
  EnhancementJourney() : PlayTest({.fullBags = true}) {}
  static Inventory& bag() { return *Session::getTeamInfo()->inventory; }
  void showDetails(const std::function<bool(const ItemSchema&)>& isIt) {
    enter();
    press("tabInventory");
    item = bag().items.getIf([&](auto& one) { return isIt(*one); });
    ASSERT_TRUE(item);
    CharacterWindow::instance()->showItemDetail(item);
  }
  Ref<ItemSchema> item;
};

TEST_F(EnhancementJourney, AnItemIsStrengthenedUntilItBreaks) {
  showDetails([](auto& one) { return one.strengthen.value == 5 && one.data()->isWeapon(); });
  press("Btn_Strengthen");
  press("Tab_Quick");
  auto isThere = [&] { return bool(bag().findItem(item->Id)); };
  int highest = 0;
  for (int attempt = 0; attempt < 200 && isThere(); ++attempt) {
    auto stones = bag().countAllNumMaterials();
    press("stones/Cell");
    press("StrengthenWindow/Btn_Strengthen");
    press("Btn_Yes");
    ASSERT_TRUE(wait([&] { return bag().countAllNumMaterials() < stones; })) << lastLines();
    highest = std::max(highest, int(item->strengthen.value));
  }
  EXPECT_FALSE(isThere());
  EXPECT_GT(highest, 5);
}

}  // namespace
}  // namespace Kelvo
