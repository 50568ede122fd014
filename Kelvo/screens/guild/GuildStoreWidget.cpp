/*
 * Shows the goods of a guild store and lets the player buy them. Each redraw asks goods() for the
 * entries, filters them by the current locks and hands them to the panel; picking one opens the
 * confirm window. The castle store overrides goods() and shares the rest.
 */
#include "Kelvo/screens/guild/GuildStoreWidget.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildStoreWidget, GuildCastleStoreWidget)

void GuildStoreWidget::plain(Node& node) {
  node.name = "store";
  auto& grid = addPlainGrid(node, "goods", {400, 100});
  auto& panel = grid.scroll->node().add<StorePanel>();
  panel.grid = grid;
  node.get<GuildStoreWidget>()->storePanel = panel;
  // Only this page spends the player's skylight. The others show that of the guild.
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = points.skylight = true;
}

void GuildStoreWidget::onWake() {
  if (storePanel)
    storePanel->onPicked.add(*this, [](GuildStoreWidget&, Ptr<const StoreData> entry) {
      StoreConfirmWindow::Show(entry, GuildWindow::instance);
    });
}

void GuildStoreWidget::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (!storePanel) return;
  auto goods = this->goods();
  // Without a lock manager, the goods are shown unfiltered.
  if (auto locks = StoreLockManager::Instance) goods = locks->checkLocked(goods);
  storePanel->Set(goods);
}

StorePanel::Goods GuildStoreWidget::goods() const {
  auto window = getParent<GuildInfoWindow>();
  // The guild is missing if the widget is outside a GuildInfoWindow or the window has no guild
  // yet. The store is then empty.
  auto guild = window ? window->guild() : nullptr;
  return guild ? Data::table<StoreTable>()->findGuildStore(guild->Level()) : StorePanel::Goods(empty);
}
// Needs neither a parent window nor a guild level, unlike the base class.
StorePanel::Goods GuildCastleStoreWidget::goods() const { return Data::table<StoreTable>()->findGuildCastleStore(); }

}  // namespace Kelvo
