/*
 * Works out on the client what a store may offer and what stands in the way of a purchase. Limits
 * are counted by the session for accounts and by the team for characters, and
 * GetPurchasableCountByLimit hands that count to StoreRules. checkStoreGroup uses the result,
 * along with the locks, to choose the step of a chain. A failed check goes to onError, which shows
 * a question or a toast.
 */
#include "Kelvo/screens/store/StoreHelper.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/screens/store/StoreProbabilityWindow.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

// Everything before a purchase. The rest is in StorePurchases.cpp.
namespace Kelvo::StoreHelper {

// --- available goods

int GetPurchaseCount(const StoreData& entry) {
  auto team = Session::getTeamInfo();
  if (entry.restrictType == StoreRestrictType::Account && Session::instance)
    return Session::instance->GetUserPurchaseCount(entry.id, entry.restrictResetType);
  if (entry.restrictType == StoreRestrictType::Character && team)
    return team->GetPurchaseCount(entry.id, entry.restrictResetType);
  // Goods without a limit count 0, and so do limited ones while the session or team isn't there.
  return 0;
}

int GetPurchasableCountByLimit(const StoreData& entry) {
  return Session::getTeamInfo() ? StoreRules::countLeft(entry, GetPurchaseCount(entry)) : -1;
}

bool isAbleCheckPurchasedCount(const Text& storeId) {
  auto entry = Data::row<StoreTable>(storeId);
  return entry && GetPurchasableCountByLimit(*entry) > 0;
}

bool isLearned(const StoreData& entry) {
  auto recipe = entry.category == StoreCategory::CraftRecipe ? Data::row<CraftTable>(entry.itemType) : nullptr;
  return recipe && recipe->IsAvailable(Ptr<const TeamInfo>(Session::getTeamInfo().get()));
}

Goods checkStoreGroup(const Goods& entries) {
  // This server group gets the list unchanged: no test of race and level, and all steps of a
  // chain.
  if (VersionCheckModule::serverGroup() == "REVIEW") return entries;
  struct Step {
    Ptr<const StoreData_GroupUnit> unit;
    Ptr<const StoreData> entry;
  };
  Goods offered = empty;
  Dict<int, std::vector<Step>> chains = empty;
  auto team = Session::getTeamInfo();
  auto groups = Data::table<StoreTable_Group>();
  for (auto& entry : entries) {
    if (!StoreRules::isAvailableFor(*entry, Session::raceType(), team ? team->level() : 1)) continue;
    // Steps of a chain are collected by group and added after the loop, so they follow all single
    // goods in the result.
    if (auto unit = groups ? groups->findGroupUnit(entry->id) : nullptr)
      chains.getOrAdd(unit->groupId).push_back({unit, entry});
    else
      offered.add(entry);
  }
  auto locks = StoreLockManager::Instance;
  for (auto [group, steps] : chains) {
    std::ranges::stable_sort(steps, {}, [](auto& step) { return step.unit->order; });
    for (auto& [unit, entry] : steps) {
      // A step that has a successor is passed over once its limit is used up or it is disabled.
      // With A, B and C in a chain and A used up, B is offered and the loop stops. If B is used up
      // too, C is offered even with nothing left, because it has no successor.
      bool hasNext = steps.size() > 1 && !unit->childStoreId.isEmpty();
      if (hasNext && (GetPurchasableCountByLimit(*entry) < 1 || (locks && locks->isDisable(entry->id)))) continue;
      offered.add(entry);
      if (hasNext) break;
    }
  }
  return offered;
}

// --- before the purchase

BuyItem::ResultType check(const StorePriceInfo& price, int amount) {
  auto team = Session::getTeamInfo();
  return team ? StoreRules::checkPrice(*team, price, amount) : BuyItem::ResultType::Inactivated;
}

bool refuseLocked(const Text& storeId) {
  auto locks = StoreLockManager::Instance;
  if (!locks || (!locks->isLock(storeId) && !locks->isDisable(storeId))) return false;
  MessageWindow::ShowOk("storelock.locked");
  return true;
}

void SetBuyConfirmButtonAndPrices(Live<PriceWidget> price, Live<Button> Btn_Confirm, Live<PriceWidget> price2,
                                  Live<Button> Btn_Confirm2, const StoreData& entry, int amount) {
  auto offer = [&](int priceIdx, Live<PriceWidget> widget, Live<Button> button) {
    auto& info = entry.GetPrice(priceIdx);
    // The first price is shown even if its payment type is None; the second is hidden then.
    bool isThere = priceIdx == 0 || info.paymentType != RewardType::None;
    SceneHelper::setActive(button, isThere);
    SceneHelper::setActive(widget, isThere);
    if (!isThere) return;
    if (widget) widget->SetStorePrice(entry, priceIdx, amount);
    // The checker is made for this amount, so this function has to run again when the amount
    // changes.
    GUIHelper::SetInteractable(button, List<Ref<ButtonHandler::IChecker>>{make<ButtonChecker>(info, amount)});
  };
  offer(0, price, Btn_Confirm);
  offer(1, price2, Btn_Confirm2);
}

void SetTitle(Live<Label> label, const StoreData& entry) {
  auto name = StoreDescTool::BuildName(entry);
  // Without a line break find returns npos, and substr then takes the whole name.
  if (label) label->setText(name.view().substr(0, name.view().find('\n')));
}

void onError(BuyItem::ResultType err, Ptr<const StorePriceInfo> price) {
  using enum BuyItem::ResultType;
  auto name = toText(err);
  if (err == InsufficientGold || err == InsufficientCrystal) {
    auto menu = err == InsufficientGold ? StoreMenuCategory::Gold : StoreMenuCategory::Crystal;
    MessageWindow::ask(name, [menu] { ShowStoreWindowForPoint(menu); });
    return;
  }
  // The later branches are tried only if the texts have no entry named after the error. For
  // MaxInventorySize, a toast "store.MaxInventorySize" would win over "inventory.expandmax". What
  // matches nothing keeps the general text with the error's number.
  auto toast = Toast::KeyWithParam("store.usefail", {int(err)});
  if (LocalStringMgr::hasString("toasts", "store." + name))
    toast = Toast::Key("store." + name);
  else if (price && err == InsufficientMaterial && price->materialItemTypes.contains(ItemType::Ticket_CostumeSet))
    toast = Toast::KeyWithParam("store.InsufficientMaterial.TicketCostumeSet", {int(err)});
  else if (err == MaxInventorySize)
    toast = Toast::Key("errormsgs", "inventory.expandmax");
  Toast::ShowMsg(toast);
}

void ShowStoreWindowForPoint(StoreMenuCategory menu) {
  // If the store can't be opened, both windows stay, so the player doesn't lose the offer.
  if (!GoToShop::OpenStore(menu)) return;
  StoreConfirmWindow::CloseWnd();
  StoreProbabilityWindow::CloseWnd();
}

}  // namespace Kelvo::StoreHelper
