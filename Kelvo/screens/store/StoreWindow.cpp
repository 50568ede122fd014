/*
 * Builds the store from pairs of a tab and a page, one pair for each menu category, and decides
 * which one is shown. Showing the window sorts the tabs once and picks a menu with goods.
 * Invalidation then hides the tabs of empty menus and fills the selected page only. Each change of
 * the menu, by tab or by code, goes through `choose`, so that `selected_`, the tab group and the
 * active page agree. A picked item goes on to the confirmation or to the panel for a new name.
 */
#include "Kelvo/screens/store/StoreWindow.h"

#include <algorithm>
#include <climits>

#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/screens/store/StoreChangeNameWindow.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StorePanel.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StoreMenu, StoreWindow)

using enum StoreMenuCategory;

// The menus of this store. All others belong to NPCs, guilds and separate windows.
static constexpr StoreMenuCategory plainMenus[] = {
    Recommendation, Package,   DayPackage,  WeekPackage, Sale,  Event,  Costume, CostumeEncore,
    Cosmetic,       Equipment, Crystal,     Gold,        Topaz, Summon, Pet,     Vehicle,
    LegendSummon,   Material,  OptionStone, Consumption, Arena, Mileage};

// The page lies outside the tab's node and is assigned by `StoreWindow::plain`, so the field is
// left out here.
void StoreMenu::plain(Node& node) {
  TabMenu::plain(node);
  skipPlainFields(node, {"panel"});
}

void StoreWindow::plain(Node& node) {
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = points.topaz = points.mileage = points.arenapoint = true;
  for (auto category : plainMenus) {
    auto& menu = addPlain<StoreMenu>(node, format("Tab_{0}", category));
    menu.category = category;
    auto& grid = addPlainGrid(node, format("goods_{0}", category), {400, 100});
    grid.setEmptyText("store", "soldout");
    auto& panel = grid.scroll->node().add<StorePanel>();
    panel.grid = grid;
    // Pages start hidden; `choose` activates one at a time.
    panel.node().setActive(false);
    menu.panel = panel;
  }
}

void StoreWindow::onWake() {
  for (auto& panel : node().getBelow<StorePanel>(true)) panel->onPicked.add(*this, &StoreWindow::onStoreItemSelected);
}

// --- tabs

static bool isSelling(const Live<StoreMenu>& menu) { return !StorePanel::GetStoreItemList(menu->category).isEmpty(); }

void StoreWindow::orderTabs() {
  std::vector<std::pair<int, Live<StoreMenu>>> ordered;
  constexpr int behindTheOthers = 100;
  for (auto& menu : node().getBelow<StoreMenu>(true)) {
    auto row = Data::row<StoreMenuTable>(menu->category);
    // A menu without a row goes behind those with an order below 100. Adding the number of menus
    // found so far keeps such menus in node order: after four others, one gets 104.
    ordered.push_back({row ? row->order : behindTheOthers + int(ordered.size()), menu});
  }
  std::ranges::stable_sort(ordered, {}, [](auto& entry) { return entry.first; });
  for (auto& [order, menu] : ordered) {
    // Moving each node to the end in turn leaves them in sorted order.
    menu->node().setIndex(INT_MAX);
    menus_.add(menu);
  }
  if (changeName) changeName->node().setIndex(INT_MAX);  // in front of the tabs
  tabs_ = TabMenuGroup::create(menus_);
  tabs_->OnTabChanged.add(*this, [](StoreWindow& self, TabMenu& tab) { self.choose(static_cast<StoreMenu&>(tab)); });
}

void StoreWindow::choose(Live<StoreMenu> menu) {
  selected_ = menu;
  tabs_->setSelected(menu);
  for (auto& other : menus_) SceneHelper::setActive(other->panel, false);
  SceneHelper::setActive(menu->panel, true);
  // `DoInvalidate` fills only the page of `selected_`, so the selection must be set before this.
  Invalidate();
}

void StoreWindow::selectMenu(StoreMenuCategory category) {
  // If no selling menu matches, the selection stays as it was. `Show` relies on this when it
  // passes None.
  if (auto menu = menus_.getIf([=](auto& menu) { return menu->category == category && isSelling(menu); })) choose(menu);
}

// --- lifecycle

// A dead hero may have come from the dieHelp pop-up, so this opens it again.
static void reopenDieHelp() {
  auto hero = MainUI::hero();
  auto world = MainUI::worldProxy();
  auto& popups = MainUI::popups;
  auto isOpen = [](auto& popup) { return popup && popup->isActive(); };
  // The pop-up is only for a hero in a field world who is dead and not already being revived.
  if (!hero || !hero->IsDead() || hero->isReviving() || !world || !world->simul()->param()->IsField()) return;
  if (isOpen(popups.die) || isOpen(popups.dieHelp) || isOpen(popups.dungeonDie) || !popups.dieHelp) return;
  popups.dieHelp->Show();
}

void StoreWindow::Show(bool show) {
  if (show) {
    if (!tabs_) orderTabs();
    // Without a parameter this keeps the last menu. The parameter is cleared afterwards, so that
    // the next opening doesn't repeat it.
    selectMenu(param.has_value() ? getParam<Param>() : None);
    clearParam();
    // The last menu may have nothing left to sell.
    auto isEmpty = [this] { return !selected_ || !isSelling(selected_); };
    // Each fallback runs only if the selection still has no goods: first the menu from the build
    // settings, then the first selling one in tab order. If nothing is for sale, the selection
    // doesn't change.
    if (isEmpty()) selectMenu(KelvoBuildSetting::currentSetting().firstStoreMenu);
    if (isEmpty())
      if (auto first = menus_.getIf(isSelling)) choose(first);
    if (changeName) changeName->Show(false);
    onClosed = reopenDieHelp;
  }
  WidgetWindow::Show(show);
}

bool StoreWindow::Close() {
  // False tells that the store itself stays open. The next call then closes it.
  if (!changeName || !changeName->isActive()) return WidgetWindow::Close();
  changeName->Close();
  return false;
}

void StoreWindow::onEnable() { start(redrawEachMinute()); }

// Sales and limits depend on the time.
Routine StoreWindow::redrawEachMinute() {
  for (;;) {
    co_await realSeconds(60);
    Invalidate();
  }
}

void StoreWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  for (auto& menu : menus_) {
    auto goods = StorePanel::GetStoreItemList(menu->category);
    SceneHelper::setActive(menu, !goods.isEmpty());
    // If the selected menu sells out, its tab disappears, but its page stays and gets the empty
    // list, for which the grid has a text.
    if (menu == selected_ && menu->panel) menu->panel->Set(goods);
  }
}

void StoreWindow::onStoreItemSelected(Ptr<const StoreData> data) {
  if (data->category == StoreCategory::ChangeTeamName && changeName)
    changeName->Show(data);
  else
    StoreConfirmWindow::Show(data, *this);
}

}  // namespace Kelvo
