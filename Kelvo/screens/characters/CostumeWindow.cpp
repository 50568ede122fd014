/*
 * Lists the costumes that aren't worn, previews a clicked one on a model, and lets the player wear
 * or sell it. Input changes some state, such as the selected tab, the open details or the sale,
 * and then calls Invalidate(); DoInvalidate() derives the slots, the list and the preview from
 * that state. A click on a costume opens its details, or adds it to the sale while sellWidget is
 * active. The tried costume isn't stored here: it is whatever the detail window shows while
 * active.
 */
#include "Kelvo/screens/characters/CostumeWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/screens/items/ItemTabNotifierWidget.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CostumeWindow)

using ItemSlotTypeUtil::FromMainToAppearance;
using SceneHelper::setActive;

// The model with the worn costumes, and the wardrobe next to it.
void CostumeWindow::plain(Node& node) {
  using namespace PlainParts;
  CloseWindowBtn::addPlain(node);
  auto addColumn = [&](const char* name) -> Node& {
    auto& column = create(name, &node);
    column.add<Rect>();
    column.add<LayoutSize>().setPreferred({CostumePanelWidget::plainWidth, -1});
    column.add<PlainLayout>();
    addBackground(column);
    return column;
  };
  auto& worn = addColumn("worn");
  modelViewer = addPlain<ModelViewer>(worn, "model");
  const Vector2 size{look.column, 230};
  modelViewer->texSize = size;
  modelViewer->node().add<LayoutSize>().setPreferred(size);
  equipedCostumes = addPlain<CostumePanelWidget>(worn, "forAbilities");
  subCostumes = addPlain<CostumePanelWidget>(worn, "forLooks");
  // The panel has just created its slots with the main types, and this moves them to the matching
  // appearance types, such as Costume_Hat to Costume_Hat_Sub.
  for (auto& slot : subCostumes->CostumeItemSlot)
    slot->slotType = ItemSlotType(int(slot->slotType) + FromMainToAppearance);
  Tab_costumeType = addPlain<TabMenu>(worn, "Wear on top");
  std::swap(Tab_costumeType->on, Tab_costumeType->off);
  filterWidget = addPlain<ItemFilterOptionWidget>(node, "filter");
  filterWidget->widgetType = ItemFilterOptionWidget::WidgetType::CostumeSell;
  filterWidget->node().setActive(false);

  auto& wardrobe = addColumn("wardrobe");
  tabs = addPlain<TabMenuGroupWidget>(wardrobe, "kinds");
  tabs->node().get<GridLayout>()->setCell({92, look.line});
  auto& tab = *tabs->node().getBelow<TabMenu>(true).front();
  // TabData::initNotifier() can give a slot type only to an ItemTabNotifierWidget, so the tab's
  // own badge is replaced. It is destroyed first, or the tab would have two.
  if (tab.notifier) destroyNow(tab.notifier->node());
  tab.notifier = addPlain<ItemTabNotifierWidget>(tab.node(), "notifier");
  grid = addPlainGrid(wardrobe, "grid", Vector2::one * 80);
  grid->setEmptyText("", "");  // needs no text, since it shows empty cells
  Tab_SortDesc = addPlain<TabMenu>(wardrobe, "LowestFirst");
  Btn_Sell = addPlain<Button>(wardrobe, "Btn_Sell");
  sellWidget = addPlain<SellWidget>(wardrobe, "sale");
  auto& details = create("details", &wardrobe);  // next to the model, which previews the shown costume
  details.add<Rect>().fill();
  detailWindowPivot = details;
  node.add<OpenInfoBar>().coin = true;
}

// --- tabs

struct CostumeWindow::TabData : TabMenuGroupWidget::ITabData {
  explicit TabData(ItemSlotType slotType) : slotType(slotType) {}
  const ItemSlotType slotType;
  Text getText() const override { return LocalStringMgr::getString("slotnames", toText(slotType)); }
  void initNotifier(TabMenu&, Live<NotifierWidget> badge) override {
    if (auto* own = dynamic_cast<ItemTabNotifierWidget*>(badge.get())) own->slotType = slotType;
  }
  static List<Ref<TabData>> all() {
    // None comes first and stands for all costumes. Show() starts with index 0, which is this tab.
    List<Ref<TabData>> tabs = {make<TabData>(ItemSlotType::None)};
    for (int slot = int(ItemSlotType::Costume_Set); slot <= int(ItemSlotType::Costume_HeadUp); ++slot)
      tabs.add(make<TabData>(ItemSlotType(slot)));
    return tabs;
  }
};

void CostumeWindow::selectSlot(ItemSlotType slotType) {
  selectedTab_ = slotType;
  Invalidate();
  if (onFilterChanged) onFilterChanged(slotType);
  // DoInvalidate() uses this flag up, so the list jumps to its start once after a change of tab
  // and keeps its position on other refreshes.
  setGridPosFirst();
}

// --- lifecycle

void CostumeWindow::onWake() {
  // The layer of the sale and the sell button share one handler, which works as a toggle: it
  // closes an open sale and opens a closed one.
  if (sellWidget) Layer::add(sellWidget->node(), *this, &CostumeWindow::OnSell);
  GUIHelper::AddButtonHandler(Btn_Sell, *this, &CostumeWindow::OnSell);
  auto toggle = [&](Live<TabMenu> tab, auto action) {
    if (tab) tab->callback.add(*this, action);
  };
  // Needs no Invalidate(), since DoInvalidate() fills both panels, even the hidden one.
  toggle(Tab_costumeType, [](CostumeWindow& self, TabMenu& tab) { self.showWorn(!tab.selected()); });
  toggle(Tab_SortDesc, [](CostumeWindow& self, TabMenu& tab) {
    tab.setSelected(!tab.selected());
    self.Invalidate();
  });
  if (filterWidget) filterWidget->containAction = whileAlive(*this, &CostumeWindow::AutoContainer);
  // A closed window ignores the change, since Show(true) takes new snapshots anyway.
  Session::onModifiedInventory.add(*this, [](CostumeWindow& self) {
    if (self.isActive()) self.OnRevert();
  });
  if (!grid) return;
  grid->SetEmptyChecker([self = Live(*this)] { return self && self->list_.isEmpty(); });
  grid->show<ItemIconWidget>(
      *this, [](CostumeWindow& self) { return self.list_.cellCount(self.itemEmptyCount); }, &CostumeWindow::fillCell);
}

void CostumeWindow::Show(bool show) {
  // Comes first, because isSelling() depends on it: a window that is opened again must not start
  // in the middle of a sale.
  setActive(sellWidget, false);
  if (show) {
    showWorn(true);
    if (auto details = detailWindow(false)) {
      // Details left over from the last visit are hidden without their callback, which would call
      // OnRevert() once more.
      details->onClosed = {};
      details->node().setActive(false);
    }
    OnRevert();
    if (tabs)
      tabs->init<TabData>(
          [self = Live(*this)](TabData& tab) {
            if (self) self->selectSlot(tab.slotType);
          },
          0, TabData::all());
  }
  WidgetWindow::Show(show);
}

// Two snapshots, since the preview has an item list of its own. Team id 0 keeps the model from using the hero's items.
void CostumeWindow::OnRevert() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  monsterInfo_ = team->CreateHero(nullptr);
  previewingInfo_ = team->CreateHero(nullptr);
  previewingInfo_->teamId = 0;
  Invalidate();
}

void CostumeWindow::showWorn(bool forAbilities) {
  if (Tab_costumeType) Tab_costumeType->setSelected(forAbilities);
  setActive(equipedCostumes, forAbilities);
  setActive(subCostumes, !forAbilities);
}

void CostumeWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // Stays null until OnRevert() has found a team. previewingInfo_ is set together with it, so
  // tryOn() needs no check of its own.
  if (!monsterInfo_) return;
  auto onSlot = [self = Live(*this)](ItemSlotWidget& slot) {
    if (self && slot.item()) self->selectItem(slot.item(), slot.slotType);
  };
  for (auto& panel : {equipedCostumes, subCostumes})
    if (panel) panel->Set(monsterInfo_, true, onSlot);
  if (filterWidget) {  // shown in place of the model
    setActive(filterWidget, isSelling());
    // Hides the parent of the model, which in the plain layout is the whole column with both slot
    // panels.
    if (modelViewer) setActive(modelViewer->node().parent(), !isSelling());
  }
  refreshInfos();
  LocalSavedNotifier::of<ItemSchema>().InvalidateWidgets();  // a new costume may have been sold
  // Uses the detail window's current item, so closing the details and refreshing is enough to undo
  // a preview.
  tryOn();
  if (std::exchange(gridPosReset_, false) && grid) grid->setPos(0);
}

// --- list

static auto isOf(ItemSlotType tab) {
  // Items without a table row are left out. For None any costume passes, but a ring doesn't; for
  // another tab the slot in the table must match exactly.
  return [tab](const ItemSchema& item) {
    auto row = item.data();
    return row && !item.equiped() && (tab == ItemSlotType::None ? row->isCostume() : row->slot == tab);
  };
}

int CostumeWindow::CalcCount(ItemSlotType tab, const Inventory& inventory) {
  // Uses the same filter as the list, but also counts costumes that are already in the sale, which
  // the list leaves out.
  return inventory.FindAllItems(isOf(tab), false).size();
}

void CostumeWindow::refreshInfos() {
  auto& team = *Session::getTeamInfo();
  auto costumes = team.inventory->FindAllItems(isOf(selectedTab_), false);
  // A costume that has been added to the sale no longer passes, so it disappears from the list. A
  // locked one stays visible, although it can't be added.
  if (isSelling()) costumes.removeIf([&](auto& item) { return !sellWidget->filterItem(item); });
  BagList::sort(costumes, team.level());
  list_.set(costumes, empty, false);
  if (grid) grid->Refresh(true);
}

void CostumeWindow::fillCell(int cell, ItemIconWidget& icon) {
  auto team = Session::getTeamInfo();
  // The direction is applied while reading, so the list isn't sorted again. With three costumes,
  // the cells from index 3 on are empty in both directions.
  auto item = list_.at(cell, Tab_SortDesc && Tab_SortDesc->selected()).as<ItemSchema>();
  // Runs before the early return, so that a reused cell that is now empty loses its old mark.
  icon.SetSelected(item && item == shownItem());
  if (!team || !item) return icon.Clear(ItemIconWidget::State::Empty2);
  icon.Set(item);
  icon.SetInventoryLook(*team, *item);
  icon.callback = [self = Live(*this), item](ItemIconWidget&) {
    if (self) self->OnItemClicked(item);
  };
}

List<Ref<ItemSchema>> CostumeWindow::dress(List<Ref<ItemSchema>> worn, const Ref<ItemSchema>& tried) {
  auto row = tried ? tried->data() : nullptr;
  if (row) {
    // Compares the slots in the table, not the slots in which the items are worn. A set worn for
    // abilities and one worn for looks both have the table slot Costume_Set, so trying on a third
    // set removes both.
    worn.removeIf([&](auto& item) { return item->data() && item->data()->slot == row->slot; });
    worn.add(tried);
  }
  // Leaves out a costume that is covered by one in the appearance slot: of sets in Costume_Set and
  // Costume_Set_Sub, only the second remains.
  return ItemSlotTypeUtil::RemoveStatEquipment(worn);
}

void CostumeWindow::tryOn() {
  previewingInfo_->items = dress(Session::getTeamInfo()->inventory->equips, shownItem());
  if (modelViewer) modelViewer->LoadCharacter(previewingInfo_, "LobbyAni_stand");
}

// --- details

Live<ItemDetailWindow> CostumeWindow::detailWindow(bool load) { return detailWindow_.Get(load); }

Ref<ItemSchema> CostumeWindow::shownItem() {
  // Passes false so that a mere question doesn't load the window. A closed detail window may still
  // exist, hence the check that it is active.
  auto details = detailWindow(false);
  return details && details->isActive() ? details->GetSelected().as<ItemSchema>() : nullptr;
}

void CostumeWindow::OnItemClicked(const Ref<ItemSchema>& item) {
  LocalSavedNotifier::of<ItemSchema>().Read(std::to_string(item->Id));
  if (!isSelling()) {
    bool forLooks = Tab_costumeType && !Tab_costumeType->selected();
    // The table holds the main slot, so the offset is added when the appearance panel is shown: a
    // hat then goes to Costume_Hat_Sub instead of Costume_Hat.
    selectItem(item, ItemSlotType(int(item->data()->slot) + (forLooks ? FromMainToAppearance : 0)));
  } else if (!item->GetFlag(ItemFlag::Locked)) {
    sellWidget->addItem(item);
    Invalidate();
  }
}

void CostumeWindow::selectItem(const Ref<ItemSchema>& item, ItemSlotType slot) {
  auto details = detailWindow();
  if (!details) return;
  auto self = Live(*this);
  details->param = Ref<IBelongItem>(item);
  details->extraParams = {slot};
  details->showGrade = true;
  details->onSellCallback = [self](const Ref<IBelongItem>& sold) {
    if (self) self->OnSellCallback(sold.as<ItemSchema>());
  };
  // Closing the details takes new snapshots and refreshes, which removes the tried costume from
  // the model.
  details->onClosed = [self] {
    if (self) self->OnRevert();
  };
  details->Show(true);
  // Marks the cell and updates the model, since both depend on the item that the details now show.
  Invalidate();
}

// --- selling

bool CostumeWindow::isSelling() const { return sellWidget && sellWidget->isActive(); }

void CostumeWindow::OnSell() {
  if (!sellWidget) return;
  if (isSelling()) {
    sellWidget->Close();
    return;
  }
  // Closed before the sale opens, since from then on clicks add to the sale instead of changing
  // the details.
  if (auto details = detailWindow(false)) details->Close();
  sellWidget->Show(true);
  sellWidget->sellTo = "costume";
  sellWidget->onSell = whileAlive(*this, &CostumeWindow::Invalidate);
  Invalidate();
}

void CostumeWindow::OnSellCallback(const Ref<ItemSchema>& item) {
  // The sale must be open first, because OnItemClicked() adds an item only while selling. The
  // second check is needed since OnSell() does nothing without a sellWidget; the click would then
  // just open the details again.
  if (!isSelling()) OnSell();
  if (item && isSelling()) OnItemClicked(item);
}

void CostumeWindow::AutoContainer() {
  if (!sellWidget || !filterWidget) return;
  // Skips locked costumes, as a click does. Items go straight into the sale's list, so one refresh
  // after the loop is enough for all of them.
  for (auto& item : filterWidget->GetItemList(Session::getTeamInfo()->inventory->costumes))
    if (!item->GetFlag(ItemFlag::Locked) && sellWidget->filterItem(item)) sellWidget->list.AddItem(item, 0);
  sellWidget->Invalidate();
  Invalidate();
}

}  // namespace Kelvo
