/*
 * Runs the player's bag as a BagPane with two extra modes, selling and opening boxes. Data flows
 * through refreshInfos, which takes the lists of the current tab, drops what the active mode has
 * already taken in, and hands the rest to show. Input flows the other way: a tap puts an entry
 * into sellWidget or openAllItemBoxWidget and then asks for a redraw, so the grid follows from the
 * state of those two widgets. Without a mode, a tap opens details in the CharacterWindow above, if
 * there is one. Both tap handlers test for selling first.
 */
#include "Kelvo/screens/items/InventoryWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenWindow.h"
#include "Kelvo/screens/items/boxes/OpenAllItemBox.h"
#include "Kelvo/screens/items/boxes/OpenBoxes.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/PlainCountedTab.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/items/storage/ExpentionInvenWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InventoryWidget)

void InventoryWidget::plain(Node& node) {
  auto addTab = [&](Live<TabMenu>& tab, Live<Label>& count, const char* name) {
    // Writes through the references, so one call sets both the tab and its counter.
    std::tie(tab, count) = addCountedTab(node, name);
  };
  addTab(Tab_All, tmp_tabCountAll, "Tab_All");
  addTab(Tab_Equip, tmp_tabCountEquip, "Tab_Gear");
  addTab(Tab_Consumable, tmp_tabCountConsumable, "Tab_Use");
  addTab(Tab_Etc, tmp_tabCountEtc, "Tab_Craft");
  Tab_SortDesc = addPlain<TabMenu>(node, "LowestFirst");
  grid = addPlainGrid(node, "grid", Vector2::one * 80);
  grid->setEmptyText("", "");  // empty cells are shown instead of a text
  fmtExpandInven = addPlain<Label>(node, "room");
  PlainParts::localize(*fmtExpandInven, "inventory", "bag");
  fmtExpandCraftInven = addPlain<Label>(node, "crafts");
  fmtExpandCraftInven->setSize(look.small);
  PlainParts::addCaption(*fmtExpandCraftInven, "inventory", "crafts");
  Btn_MultiStrengthen = addPlain<Button>(node, "Btn_StrengthenMany");
  Btn_Sell = addPlain<Button>(node, "Btn_Sell");
  Btn_gold = addPlain<Button>(node, "Btn_BuyGold");
  sellWidget = addPlain<SellWidget>(node, "sale");
  skipPlainFields(node, {"tmp_gold"});  // the info bar above the window shows it
}

void InventoryWidget::onWake() {
  BagPane::onWake();
  if (Btn_Sell) GUIHelper::AddButtonHandler(Btn_Sell, *this, &InventoryWidget::OnSell);
  if (Btn_MultiStrengthen)
    GUIHelper::AddButtonHandler(Btn_MultiStrengthen, *this,
                                [](InventoryWidget&) { WindowManager::open<ItemMultiStrengthenWindow>(); });
  GUIHelper::AddButtonHandler(Btn_ExpandInventory, *this, [](InventoryWidget&) { ExpentionInvenWindow::Offer(); });
}

void InventoryWidget::init() {
  initGrid();
  setGridPosFirst();
}

void InventoryWidget::OnTabChanged(TabMenu& tab) {
  auto window = getParent<CharacterWindow>();
  // Only the gear tab links the window to the bag, and it does so before the base class handles
  // the change.
  if (window && Tab_Equip.get() == &tab) window->linkInventoryCtrl(true);
  BagPane::OnTabChanged(tab);
}

void InventoryWidget::selectSlot(ItemSlotType slotType) {
  slotType_ = slotType;
  Invalidate();
  // Runs even if the slot is the same as before, so the listener hears of each call.
  onFilterChanged(slotType);
  setGridPosFirst();
}

// --- content

int InventoryWidget::countOf(BagList::Tab tab, const TeamInfo& team) const {
  return BagList::CalcCount(tab, *team.inventory);
}

void InventoryWidget::refreshInfos(const TeamInfo& team) {
  GUIHelper::setFormat(fmtExpandInven, {team.getTotalInventoryCount(), team.team->CurrentInventorySize()});
  GUIHelper::setRate(fmtExpandCraftInven, team.getTotalCraftInventoryCount(),
                     Data::table<GameParameters>()->MaxCraftInventory);
  GUIHelper::setLong(tmp_gold, team.team->gold);

  auto items = BagList::itemsOf(tab(), team);
  auto stacks = BagList::stacksOf(tab(), team);
  if (isSelling()) {
    items.removeIf([&](auto& item) { return !sellWidget->filterItem(item); });
    // Leaves out a stack only when nothing of it remains to be put on sale. A partly chosen stack
    // stays, and countLeft supplies its smaller number: if filterMaterial gives 5 for a stack of
    // 9, the cell stays and counts 5.
    if (stacks.removeIf([&](auto& stack) { return sellWidget->filterMaterial(stack, stack->num) == 0; }) > 0)
      sellWidget->Invalidate();
  }
  if (isOpenAllBox()) {
    // Boxes already chosen leave the grid, so they can't be tapped a second time.
    stacks.removeIf([&](auto& stack) { return openAllItemBoxWidget->FindBox(*stack); });
    openAllItemBoxWidget->Invalidate();
  }
  show(items, stacks);
}

bool InventoryWidget::isPicked(const Ref<IBelongItem>& entry) const {
  // clickBelongItemSave is written on taps in the other modes too, so it counts as a pick only
  // while boxes are being opened.
  return BagPane::isPicked(entry) || (isOpenAllBox() && entry == openAllItemBoxWidget->clickBelongItemSave);
}

int InventoryWidget::countLeft(const Ref<MaterialSchema>& stack) const {
  return isSelling() ? sellWidget->filterMaterial(stack, stack->num) : stack->num;
}

bool InventoryWidget::fillCell(int cell, ItemIconWidget& icon) {
  // The base class fills the cell first; if it reports false, the icon isn't made draggable.
  if (!BagPane::fillCell(cell, icon)) return false;
  auto window = node().getAbove<WidgetWindow>();  // has no layout that would move the dragged copy
  icon.SetDraggable(grid->scroll, window ? window->node().rect() : nullptr);
  return true;
}

// --- input

bool InventoryWidget::isSelling() const { return sellWidget && sellWidget->isActive(); }
bool InventoryWidget::isOpenAllBox() const { return openAllItemBoxWidget && openAllItemBoxWidget->isActive(); }

void InventoryWidget::OnItemClicked(const Ref<ItemSchema>& item) {
  // Stored before the mode is looked at, because isPicked compares entries with it.
  if (openAllItemBoxWidget) openAllItemBoxWidget->clickBelongItemSave = item;
  // Marks the item as seen under the id that the badge on the costume tabs looks up, even if the
  // tap leads to nothing else, as with a locked item during a sale.
  LocalSavedNotifier::of<ItemSchema>().Read(std::to_string(item->Id));
  if (isSelling()) {
    if (item->GetFlag(ItemFlag::Locked)) return;
    sellWidget->addItem(item);
    Invalidate();
  } else if (isOpenAllBox()) {
    // Single items aren't added to the boxes to open; only the mark of the picked entry moves.
    refresh();
  } else if (auto window = getParent<CharacterWindow>()) {
    window->showItemDetail(item);
  }
}

void InventoryWidget::OnMaterialClicked(const Ref<MaterialSchema>& material) {
  if (openAllItemBoxWidget) openAllItemBoxWidget->clickBelongItemSave = material;
  auto row = material->data();
  auto window = getParent<CharacterWindow>();
  if (isSelling()) {
    if (row && row->GetFlag(ItemFlag::NoSell)) return Toast::ShowMsg(Toast::Key("invalid_itemflag_nosell"));
    int left = sellWidget->filterMaterial(material, material->num);
    // May be called after the bag is gone, since the split window waits for the player. The Live
    // reference turns false then, and nothing is added.
    auto add = [self = Live(*this)](const Ref<MaterialSchema>& stack, int count) {
      if (!self) return;
      self->sellWidget->addMaterial(stack, count);
      self->Invalidate();
    };
    // Asks for a number only if there is a choice: with 5 left the split window opens, with 1 left
    // it is added at once, and with 0 nothing happens. Without a window above, all that is left
    // goes in.
    if (left > 1 && window)
      window->showSplit(material, left, add);
    else if (left > 0)
      add(material, left);
  } else if (isOpenAllBox()) {
    // A tap on something else, or on a box that fails the level test, adds nothing, but the redraw
    // below still moves the mark.
    if (row && row->kindType == ItemKindType::Box && OpenBoxes::fitsLevel(*row))
      openAllItemBoxWidget->Add(material->type());
    Invalidate();
  } else if (window) {
    window->showMaterialDetail(material);
  }
}

void InventoryWidget::OnSell() {
  auto window = getParent<CharacterWindow>();
  if (!sellWidget || !window) return;  // costumes are sold elsewhere
  if (isSelling()) {
    sellWidget->Close();
    return;
  }
  window->CloseDetailWindow();
  sellWidget->Show(true);
  sellWidget->sellTo = "inventory";
  // Captures nothing, so it doesn't depend on how long this bag lives.
  sellWidget->onSell = [] { CharacterWindow::InvalidateWnd(); };
  // The two modes must not overlap: refreshInfos would apply both filters, and taps would go to
  // the sale alone.
  if (isOpenAllBox()) openAllItemBoxWidget->Close();
  window->Invalidate();
}

}  // namespace Kelvo
