/*
 * Shows the player's inventory by tabs and lets two handlers, one for items and one for materials,
 * decide what is offered. refreshItems() filters the bag by tab and handler into lists, from which
 * fillCell() draws, items before materials. Clicks end in onSelected() of the matching handler,
 * for materials usually after the split widget has asked for a number. The widget keeps no record
 * of what was selected. A kind without a handler isn't listed, so SetHandler() has to be called
 * before anything appears.
 */
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/screens/items/PlainCountedTab.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemSelectWidget)

void ItemSelectWidget::plain(Node& node) {
  for (auto& [tab, count, name] : {std::tuple(&Tab_All, &tmp_tabCountAll, "Tab_All"),
                                   {&Tab_Equip, &tmp_tabCountEquip, "Tab_Gear"},
                                   {&Tab_Costume, &tmp_tabCountCostume, "Tab_Looks"},
                                   {&Tab_Consume, &tmp_tabCountConsumable, "Tab_Use"},
                                   {&Tab_Etc, &tmp_tabCountEtc, "Tab_Craft"}})
    std::tie(*tab, *count) = addCountedTab(node, name);
  grid = addPlainGrid(node, "grid", Vector2::one * 80);
  grid->setEmptyText("picking", "nothingofthis");
  splitWidget = addPlain<ItemSplitWidget>(node, "split");
  splitWidget->node().setActive(false);
}

void ItemSelectWidget::onWake() {
  List<Live<TabMenu>> tabs = {Tab_All, Tab_Equip, Tab_Costume, Tab_Consume, Tab_Etc};
  // Tabs that the scene doesn't have are left out of the group. A change of tab only invalidates;
  // refreshItems() then reads the selected tab.
  tabs.removeIf([](auto& tab) { return !tab; });
  tabs_ = TabMenuGroup::create(tabs);
  tabs_->OnTabChanged.add(*this, [](ItemSelectWidget& self, TabMenu&) { self.Invalidate(); });
}

void ItemSelectWidget::SetHandler(Live<TabMenu> selectedTab, Live<Handler<ItemSchema>> items,
                                  Live<Handler<MaterialSchema>> materials) {
  // The handlers are stored before the tab is selected and the cells are bound, because both
  // filtering and drawing rely on them.
  itemHandler_ = items;
  materialHandler_ = materials;
  if (tabs_) tabs_->setSelected(selectedTab);
  // An open split widget would deliver its number to the new handler, though the stack was offered
  // by the old one.
  if (splitWidget) splitWidget->Close();
  if (grid) {
    grid->show<ItemIconWidget>(*this, &ItemSelectWidget::count, &ItemSelectWidget::fillCell);
  }
  refreshItems();
}

void ItemSelectWidget::Show(bool show) {
  if (show && grid) grid->Init();
  WidgetBase::Show(show);
}

void ItemSelectWidget::DoInvalidate() { refreshItems(); }

// --- offered items

bool ItemSelectWidget::isOn(const Live<TabMenu>& tab, Ptr<const ItemData> row) const {
  // A record without a table row appears on no tab, not even on Tab_All. Without a tab, everything
  // else passes. The last line treats whatever isn't Tab_Consume as the tab for materials.
  if (!row) return false;
  if (!tab || tab == Tab_All) return true;
  if (tab == Tab_Equip) return row->isEquip();
  if (tab == Tab_Costume) return row->isCostume();
  return tab == Tab_Consume ? row->isConsumption() : row->isMaterial();
}

bool ItemSelectWidget::doFilterItem(const Live<TabMenu>& tab, const Ref<ItemSchema>& item) const {
  return itemHandler_ && isOn(tab, item->data()) && itemHandler_->filter(item) != 0;
}

bool ItemSelectWidget::doFilterMaterial(const Live<TabMenu>& tab, const Ref<MaterialSchema>& material) const {
  // For a material, filter() returns the number on offer, which may differ from the size of the
  // stack; 0 hides it.
  return materialHandler_ && isOn(tab, material->data()) && materialHandler_->filter(material) != 0;
}

static List<Ref<ItemSchema>> itemsOf(const Inventory& inventory) {
  return inventory.FindAllItems([](auto&) { return true; }, false);
}
static List<Ref<MaterialSchema>> materialsOf(const Inventory& inventory) {
  return inventory.FindAllMaterials([](auto&) { return true; });
}

int ItemSelectWidget::CalcCount(const Live<TabMenu>& tab, const Inventory& inventory) const {
  // Differs from isOn(), where no tab means everything: here it is the count for a tab that
  // doesn't exist.
  if (!tab) return 0;
  return itemsOf(inventory).count([&](auto& item) { return doFilterItem(tab, item); }) +
         materialsOf(inventory).count([&](auto& material) { return doFilterMaterial(tab, material); });
}

void ItemSelectWidget::refreshItems() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  auto& bag = *team->inventory;
  auto tab = tabs_ ? tabs_->selected() : nullptr;
  items_ = itemsOf(bag);
  items_.removeIf([&](auto& item) { return !doFilterItem(tab, item); });
  materials_ = materialsOf(bag);
  materials_.removeIf([&](auto& material) { return !doFilterMaterial(tab, material); });
  // Runs parallel to materials_, with the same index. The handler needs no test: without one,
  // doFilterMaterial() has removed every stack and the lambda isn't called.
  materialNums_ = materials_.convertAll([&](auto& material) { return materialHandler_->filter(material); });
  // Counted from the whole bag, since items_ and materials_ now hold only the entries of the
  // selected tab.
  for (auto& [label, of] : {std::pair(tmp_tabCountAll, Tab_All),
                            {tmp_tabCountEquip, Tab_Equip},
                            {tmp_tabCountCostume, Tab_Costume},
                            {tmp_tabCountConsumable, Tab_Consume},
                            {tmp_tabCountEtc, Tab_Etc}})
    GUIHelper::setInt(label, CalcCount(of, bag));
  if (grid) grid->Refresh(true);
}

void ItemSelectWidget::fillCell(int idx, ItemIconWidget& icon) {
  auto self = Live(*this);
  // Cells are reused, and the branches for materials and empty cells don't set the mark
  // themselves.
  icon.SetSelected(false);
  // With 3 items, idx 4 becomes place 1 in materials_. An index past both lists gives an empty
  // cell.
  if (items_.has(idx)) {
    auto item = items_[idx];
    icon.Set(item);
    icon.SetSelected(item == ItemDetailWindow::selectedBelong);
    icon.SetInventoryLook(*Session::getTeamInfo(), *item);
    icon.callback = [self, item](ItemIconWidget&) {
      if (self) self->OnItemClicked(item);
    };
  } else if (int place = idx - items_.size(); materials_.has(place)) {
    auto stack = materials_[place];
    icon.Set(stack, materialNums_[place]);
    icon.callback = [self, stack](ItemIconWidget&) {
      if (self) self->OnMaterialClicked(stack);
    };
  } else {
    icon.Clear(ItemIconWidget::State::Empty2);
  }
}

// --- selecting

void ItemSelectWidget::OnItemClicked(const Ref<ItemSchema>& item) {
  // Locked items can be listed, but clicking them does nothing.
  if (itemHandler_ && !item->GetFlag(ItemFlag::Locked)) itemHandler_->onSelected(item);
}

void ItemSelectWidget::OnMaterialClicked(const Ref<MaterialSchema>& stack) {
  if (!materialHandler_) return;
  // Without a split widget the handler gets the stack itself; otherwise pick() gives it a new
  // record with the chosen number.
  if (!splitWidget) return materialHandler_->onSelected(stack);
  auto pick = [self = Live(*this)](const Ref<MaterialSchema>& from, int num) {
    // The player may answer later, so both the widget and the handler are tested again.
    if (self && self->materialHandler_) self->materialHandler_->onSelected(make<MaterialSchema>(0, from->type(), num));
  };
  int offered = materialHandler_->filter(stack);
  // Skips the question and takes the whole offer: if filter() returns 5, the handler gets 5 at
  // once.
  if (materialHandler_->isSelectedOnlyOne(stack)) return pick(stack, offered);
  splitWidget->Set(stack, offered, offered, pick);
  splitWidget->Show(true);
}

}  // namespace Kelvo
