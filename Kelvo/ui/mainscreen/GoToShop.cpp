/*
 * Sends a player who lacks something to a page of the store. The functions for currencies, items
 * and prices pick a message key and a StoreMenuCategory for the Offer() that asks the player, and
 * its callback calls OpenStore(). Where the page depends on the goods, FindMenuCategory() looks it
 * up in StoreTable through findMenu(). ExpandInventory() stands apart and delegates to
 * ExpentionInvenWindow. No state is kept here; a battle window hidden by the store is remembered
 * in MainMenuWindow.
 */
#include "Kelvo/ui/mainscreen/GoToShop.h"

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/screens/items/storage/ExpentionInvenWindow.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/screens/store/StoreWindow.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/FunctionRef.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::GoToShop {

namespace {

// Overwrites `otherwise` with the page of each unlocked match and stops at the first one that
// passes isAbleCheckPurchasedCount(). If two matches both fail that test, the page of the second
// is returned; if the first passes, the second isn't reached. Without a table or a match, the
// given value comes back unchanged.
StoreMenuCategory findMenu(FunctionRef<bool(const StoreData&)> isIt, StoreMenuCategory otherwise) {
  auto table = Data::table<StoreTable>();
  if (!table) return otherwise;
  auto locks = StoreLockManager::Instance;
  for (auto [id, row] : table->GetAll()) {
    if (!isIt(*row) || !row->menu.any([](auto menu) { return menu != StoreMenuCategory::None; })) continue;
    // Without a lock manager, no entry is filtered out.
    if (locks && (locks->isLock(id) || locks->isDisable(id))) continue;
    otherwise = row->menu.first();
    if (StoreHelper::isAbleCheckPurchasedCount(id)) break;  // else look for an entry that is still available
  }
  return otherwise;
}

}  // namespace

// Opening the store hides the entry window of a battle, which is shown again afterwards.
Live<WidgetWindow> OpenStore(StoreMenuCategory menu) {
  if (ContentsLockManager::isLocked(ContentLockType::Store)) return nullptr;
  auto screen = MainUI::mainMenuWindow();
  auto before = screen ? screen->battleWindow() : nullptr;
  if (before && !before->isActive()) before = nullptr;
  auto store = WindowManager::open<StoreWindow>(false, menu);
  // A window that is still active wasn't hidden by the store and needs no return. Testing before
  // also covers screen, since before can only come from it.
  if (before && !before->isActive()) screen->ShowAfterwards(*before);
  return store;
}

bool Offer(const Text& msgKey, StoreMenuCategory menu, const FormatArgs& args) {
  Logger::log(format(">>> OnGoToShop : menuCategory={0}", menu));
  MessageWindow::ask(msgKey, args, [menu] { OpenStore(menu); });
  return true;
}

bool Crystal() { return Offer("gotoshop_crystal", StoreMenuCategory::Crystal); }
bool Gold() { return Offer("gotoshop_gold", StoreMenuCategory::Gold); }
bool Topaz() { return Offer("gotoshop_topaz", StoreMenuCategory::Topaz); }
bool Package() { return Offer("gotoshop_material", StoreMenuCategory::Package); }
bool Consumption(int msgKeyNum, StoreMenuCategory menu) {
  return Offer(format("gotoshop_consumption_{0}", msgKeyNum), menu);
}
bool Material(StoreMenuCategory menu) { return Offer("gotoshop_material", menu); }
bool Material(ItemType type) { return Material(FindMenuCategory(type, StoreMenuCategory::Consumption)); }

bool Point(const Text& msgKey, RewardType type) {
  if (type == RewardType::Gold) return Offer(msgKey, StoreMenuCategory::Gold);
  if (type == RewardType::Crystal) return Offer(msgKey, StoreMenuCategory::Crystal);
  return Offer(msgKey, FindMenuCategory(type, StoreMenuCategory::Consumption));
}

bool Offer(RewardType type) {
  switch (type) {
    case RewardType::Gold:
      return Gold();
    case RewardType::Crystal:
      return Crystal();
    case RewardType::Topaz:
      return Topaz();
    case RewardType::WarpPoint:
      return Consumption(2, StoreMenuCategory::Consumption);
    case RewardType::Material:
      return Material(StoreMenuCategory::Consumption);
    default:
      // Nothing is asked for other types, so the caller still has to deal with the refused click.
      return false;
  }
}
bool Offer(const StorePriceInfo& price) { return Offer(price.paymentType); }

bool ExpandInventory() {
  ExpentionInvenWindow::Offer();
  return true;
}

StoreMenuCategory FindMenuCategory(RewardType type, StoreMenuCategory otherwise) {
  return findMenu([&](auto& row) { return row.pointType == type; }, otherwise);
}
StoreMenuCategory FindMenuCategory(ItemType type, StoreMenuCategory otherwise) {
  return findMenu([&](auto& row) { return row.itemType == type; }, otherwise);
}
StoreMenuCategory FindMenuCategory(const StorePriceInfo& price, StoreMenuCategory otherwise) {
  // Only the first material counts, and it takes precedence over the payment type. An empty list
  // gives None and thus falls back to that type.
  auto material = price.materialItemTypes.get(0, ItemType::None);
  return material == ItemType::None ? FindMenuCategory(price.paymentType, otherwise)
                                    : FindMenuCategory(material, otherwise);
}

}  // namespace Kelvo::GoToShop
