/*
 * Fills the two sides of the storage window from the player's team and turns taps into calls to
 * the window that encloses them. The shared base draws cells, counts and room for whichever side a
 * pane names. The storage side also requests its content from the server and writes it into the
 * team, from which both panes draw. Selecting a tab in the storage selects it in the bag as well,
 * but not the other way round.
 */
#include "Kelvo/screens/items/storage/StoragePanes.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/PlainCountedTab.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/items/storage/ExpentionInvenWindow.h"
#include "Kelvo/screens/items/storage/StorageWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(StorageInventoryWidget, StorageWidget)

// --- plain template

void StoragePane::plainTabs(Node& node, StoragePane& pane) {
  // Pairs the two member pointers of a tab with its node name and its text, so that one loop can
  // build all four tabs for either pane.
  struct Entry {
    Live<TabMenu> BagPane::* tab;
    Live<Label> BagPane::* count;
    const char *name, *text;
  };
  for (auto& [tab, count, name, text] :
       {Entry{&BagPane::Tab_All, &BagPane::tmp_tabCountAll, "Tab_All", "All"},
        {&BagPane::Tab_Equip, &BagPane::tmp_tabCountEquip, "Tab_Equip", "Gear"},
        {&BagPane::Tab_Consumable, &BagPane::tmp_tabCountConsumable, "Tab_Consumable", "Use"},
        {&BagPane::Tab_Etc, &BagPane::tmp_tabCountEtc, "Tab_Etc", "Craft"}}) {
    std::tie(pane.*tab, pane.*count) = addCountedTab(node, name, text);
  }
  pane.Tab_SortDesc = addPlain<TabMenu>(node, "LowestFirst");
  pane.grid = addPlainGrid(node, "grid", Vector2::one * 80);
  pane.grid->setEmptyText("", "");      // empty cells are shown instead of a text
  skipPlainFields(node, {"Btn_gold"});  // the gold above the window opens the same page of the store
}

void StorageInventoryWidget::plain(Node& node) {
  plainTabs(node, *this);
  fmtExpandInven = PlainParts::addLocalizedText(node, "inventory", "bag");
  Btn_ExpandInventory = addPlain<Button>(node, "Btn_MoreRoom");
  // The sale widget isn't built in this layout, which is why the methods below test it before use.
  skipPlainFields(node, {"tmp_gold", "sellWidget"});
}

void StorageWidget::plain(Node& node) {
  plainTabs(node, *this);
  tmp_inventoryCount = PlainParts::addLocalizedText(node, "inventory", "storage");
  Btn_ExpandWarehouse = addPlain<Button>(node, "Btn_MoreRoom");
  skipPlainFields(node, {"Btn_Transfer"});
}

// --- StoragePane

void StoragePane::init() {
  initGrid();
  showAll();
}

// Also runs when the storage has been loaded, so a tab or scroll position chosen while waiting is
// reset then.
void StoragePane::showAll() {
  tabs_->setSelected(Tab_All);
  setGridPosFirst();
  Invalidate();
}

void StoragePane::selectSlot(ItemSlotType slotType) {
  Invalidate();
  if (onFilterChanged) onFilterChanged(slotType);
  setGridPosFirst();
}

int StoragePane::countOf(BagList::Tab tab, const TeamInfo& team) const {
  return StorageList::CalcCount(side(), tab, team);
}

void StoragePane::refreshInfos(const TeamInfo& team) {
  showRoom(team);
  show(StorageList::itemsOf(side(), tab(), team), StorageList::stacksOf(side(), tab(), team), false);
}

// The hold event is switched off before the early return, so this applies to cells without an
// entry too. The equipped mark has to be cleared after the base has filled the icon, or the base
// could set it again.
bool StoragePane::fillCell(int cell, ItemIconWidget& icon) {
  icon.SetDisableHoldEvent();
  if (!BagPane::fillCell(cell, icon)) return false;
  icon.SetEquipedMark(false);
  return true;
}

// The item is reported as read by its id even if no storage window encloses the pane. Only the
// details need that window.
void StoragePane::OnItemClicked(const Ref<ItemSchema>& item) {
  LocalSavedNotifier::of<ItemSchema>().Read(std::to_string(item->Id));
  if (auto window = getParent<StorageWindow>()) window->showDetail(item, side());
}

void StoragePane::OnMaterialClicked(const Ref<MaterialSchema>& stack) {
  if (auto window = getParent<StorageWindow>()) window->showDetail(stack, side());
}

// --- StorageInventoryWidget

void StorageInventoryWidget::onWake() {
  BagPane::onWake();
  GUIHelper::AddButtonHandler(Btn_ExpandInventory, *this,
                              [](StorageInventoryWidget&) { ExpentionInvenWindow::Offer(); });
}

void StorageInventoryWidget::showRoom(const TeamInfo& team) {
  GUIHelper::setFormat(fmtExpandInven, {team.getTotalInventoryCount(), team.team->CurrentInventorySize()});
  GUIHelper::setLong(tmp_gold, team.team->gold);
}

// Starts from Tab_All, so an unknown name ends there. With "Tab_Etc" the loop finds the craft tab,
// which has the same node name in both panes.
void StorageInventoryWidget::ChangeTab(std::string_view name) {
  auto tab = Tab_All;
  for (auto& other : tabs_->tabs())
    if (other && other->node().name == name) tab = other;
  tabs_->setSelected(tab);
  // The handler is called directly, so the bag reacts as it does to a tap.
  if (tab) OnTabChanged(*tab);
}

bool StorageInventoryWidget::isSelling() const { return sellWidget && sellWidget->isActive(); }

// During a sale the sale widget works out what is left: with 4 of a stack of 10 in the sale, 6 are
// shown. Otherwise it is the full amount.
int StorageInventoryWidget::countLeft(const Ref<MaterialSchema>& stack) const {
  return isSelling() ? sellWidget->filterMaterial(stack, stack->num) : stack->num;
}

void StorageInventoryWidget::onSplitConfirm(const Ref<MaterialSchema>& stack, int count) {
  if (sellWidget) sellWidget->addMaterial(stack, count);
  // Redraws the cells, because the amount left has just changed.
  Invalidate();
}

// --- StorageWidget

void StorageWidget::onWake() {
  BagPane::onWake();
  GUIHelper::AddButtonHandler(Btn_ExpandWarehouse, *this, [](StorageWidget&) { ExpentionWarehouseWindow::Offer(); });
  if (Btn_Transfer)
    GUIHelper::AddButtonHandler(Btn_Transfer, *this, [](StorageWidget& self) {
      if (auto window = self.getParent<StorageWindow>()) window->CloseDetailWindow();
    });
}

// Shows what the team already holds and then asks the server if this widget hasn't loaded yet or
// the known storage is empty. With 12 loaded entries, reopening sends nothing, but an empty
// storage is requested on each opening.
void StorageWidget::init() {
  StoragePane::init();
  auto team = Session::getTeamInfo();
  if (team && (!isLoadWarehouse_ || team->getTotalWarehouseCount() == 0)) load();
}

// The reply is the complete content and replaces what the team held.
void StorageWidget::load() {
  Logger::log("Request LoadWarehouse");
  NetMsgExtension::RequestWithLock(make<LoadWarehouse>(), *this, [](StorageWidget& self, LoadWarehouse::Result& reply) {
    Logger::log("Response LoadWarehouse");
    auto& team = *Session::getTeamInfo();
    // The record is created only if there is none, so references to an existing one stay valid.
    if (!team.warehouse) team.warehouse = make<WarehouseInfo>(team.Id());
    auto& storage = *team.warehouse;
    // Without this, a repeated load would add the same entries a second time.
    storage.Clear();
    for (auto& item : reply.items) storage.addItem(item);
    for (auto& stack : reply.mats) storage.addMaterial(stack->type(), stack->num);
    // The team belongs to the session and is updated even if the widget is gone by now. Only the
    // steps below need the widget.
    if (self.isDestroyed()) return;
    // From here on the window also redraws when the inventory changes.
    self.isLoadWarehouse_ = true;
    self.showAll();
  });
}

void StorageWidget::showRoom(const TeamInfo& team) {
  GUIHelper::setFormat(tmp_inventoryCount, {team.getTotalWarehouseCount(), team.team->CurrentWarehouseSize()});
}

// Selects the same tab in the bag. A tab selected in the bag doesn't affect the storage.
void StorageWidget::OnTabChanged(TabMenu& tab) {
  // This can't go round in circles: the bag's ChangeTab ends in the handler of the base class,
  // which this class extends only for the storage.
  BagPane::OnTabChanged(tab);
  auto window = getParent<StorageWindow>();
  if (window && window->inventoryWidget) window->inventoryWidget->ChangeTab(tab.node().name);
}

}  // namespace Kelvo
