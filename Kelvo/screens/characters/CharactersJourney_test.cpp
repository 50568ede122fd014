/*
 * Plays the character screens the way a user does: it presses buttons by name and then checks the
 * session's inventory and the windows that are open. Both tests begin with enter(). Changes that
 * take time are polled with wait(), and its conditions look up items and windows anew at each
 * call, so they never test an old state.
 */
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/CostumeWindow.h"
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace Kelvo {
namespace {

struct CharactersJourney : PlayTest {
  CharactersJourney() : PlayTest({.fullBags = true}) {}
  static Ref<ItemSchema> worn(ItemSlotType slot) { return Session::getTeamInfo()->inventory->getEquipItem(slot); }
  // Presses the button once and then polls the condition, so a slow change isn't answered with a
  // second press. On failure the message holds the button's name and the last log lines.
  void pressUntil(const char* button, const std::function<bool()>& isSo) {
    press(button);
    EXPECT_TRUE(wait(isSo, 10)) << button << lastLines();
  }
  void back() {
    input().keyDown(Key::Back);
    // The condition is true at once, so this wait checks nothing. It only separates the press of
    // the key from its release.
    wait([] { return true; });
    input().keyUp(Key::Back);
    wait([] { return true; });
  }
};

TEST_F(CharactersJourney, ChangesWeaponAndClothes) {
  enter();
  press("tabInventory");
  auto weapon = worn(ItemSlotType::Equip_Weapon);
  ASSERT_TRUE(weapon);
  press("Equip_Weapon");
  pressUntil("Btn_TakeOff", [] { return !worn(ItemSlotType::Equip_Weapon); });
  // The very weapon that was taken off must come back, not just some weapon.
  pressUntil("Btn_Wear", [&] { return worn(ItemSlotType::Equip_Weapon) == weapon; });
  auto isOpen = [] { return CharacterWindow::instance()->isActive(); };
  back();
  EXPECT_TRUE(isOpen()) << "the back key must close only the details";
  back();
  EXPECT_FALSE(isOpen());

  press("tabMainMenu");
  press("Btn_Costume");
  // This tab starts selected, which means wearing for abilities. One press deselects it, so the
  // next costume goes to an appearance slot.
  press("Wear on top");
  press("CostumeWindow/Item_00");
  pressUntil("Btn_Wear", [] {
    return Session::getTeamInfo()->inventory->equips.any(
        [](auto& item) { return int(item->equipedSlot.value) >= int(ItemSlotType::Costume_Set_Sub); });
  });
}

TEST_F(CharactersJourney, OpensOtherPlayersByName) {
  enter();
  MainUI::showOtherChrInfoByName("Nobody");
  EXPECT_TRUE(wait([] { return bool(seen("Toast")); })) << "a toast must say that the player doesn't exist";
  MainUI::showOtherChrInfoByName("Odo");
  auto window = [] { return WindowManager::getOverlay<OtherChrInfoWindow>(false); };
  // The lookup gives null until the window exists, hence the null check. This must be an ASSERT,
  // because the lines below dereference the window.
  ASSERT_TRUE(wait([&] { return window() && window()->isActive(); })) << lastLines();
  EXPECT_EQ(window()->teamName(), "Odo");
  press("Btn_Marry");
  EXPECT_TRUE(wait([] { return bool(seen("ProposeRequestWindow")); })) << lastLines();
  EXPECT_FALSE(window()->isActive());
  back();
  MainUI::showOtherChrInfoByName("Odo");
  press("Btn_Whisper");
  EXPECT_TRUE(wait([] { return MainUI::chatWindow()->isFullOpened(); })) << lastLines();

  MainUI::showOtherChrInfoByName("Odo");
  WindowManager::open<CostumeWindow>(true);
  MainUI::showOtherChrInfoByName("Nobody");  // its reply arrives after the other window has opened
  // The toast serves as a marker. Once the later request has been answered, the earlier one for
  // Odo has had its turn too, so the next check isn't made too early. This relies on replies
  // arriving in the order of the requests.
  ASSERT_TRUE(wait([] { return bool(seen("Toast")); }));
  EXPECT_FALSE(window()->isActive()) << "a late reply must not open the window over another one";
}

}  // namespace
}  // namespace Kelvo
