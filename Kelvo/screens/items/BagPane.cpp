/*
 * Shows belongings in a grid and keeps the tabs, their counts and the sort direction in step with
 * it. An invalidation runs refresh, which sets the counts and then hands over to refreshInfos of
 * the derived class. The entries come in through show, which stores them in list_ and refreshes
 * the grid; fillCell then turns a cell number into an icon with its tap handler.
 */
#include "Kelvo/screens/items/BagPane.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BagPane)

using Tab = BagList::Tab;

void BagPane::onWake() {
  if (Btn_gold)
    GUIHelper::AddButtonHandler(Btn_gold, *this, [](BagPane&) { GoToShop::OpenStore(StoreMenuCategory::Gold); });
  if (Tab_SortDesc)
    Tab_SortDesc->callback.add(*this, [](BagPane& self, TabMenu& tab) {
      // This control isn't part of tabs_, so its state is flipped by hand, which makes it a switch
      // for the direction.
      tab.setSelected(!tab.selected());
      self.Invalidate();
    });
}

void BagPane::initGrid() {
  // The tabs are created only once. Calling this again keeps the selected tab and doesn't add a
  // second handler.
  if (!tabs_) {
    tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_All, Tab_Equip, Tab_Consumable, Tab_Etc});
    tabs_->setSelected(Tab_All);
    tabs_->OnTabChanged.add(*this, [](BagPane& self, TabMenu& tab) { self.OnTabChanged(tab); });
  }
  if (!grid) return;
  grid->SetEmptyChecker([self = Live(*this)] { return self && self->list_.isEmpty(); });
  grid->show<ItemIconWidget>(
      *this, [](BagPane& self) { return self.list_.cellCount(self.itemEmptyCount); }, &BagPane::fillCell);
}

Tab BagPane::tab() const {
  auto selected = tabs_ ? tabs_->selected() : nullptr;
  return selected == Tab_Equip        ? Tab::Equip
         : selected == Tab_Consumable ? Tab::Consumable
         : selected == Tab_Etc        ? Tab::Etc
                                      : Tab::All;
}

void BagPane::OnTabChanged(TabMenu&) {
  setGridPosFirst();
  Invalidate();
}

void BagPane::DoInvalidate() {
  refresh();
  // The grid moves only after refresh has put in the new entries. The request is cleared at the
  // same time, so later updates keep the scroll position.
  if (std::exchange(gridPosReset_, false) && grid) grid->setPos(0);
}

void BagPane::refresh() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  for (auto& [label, tab] : {std::pair(tmp_tabCountAll, Tab::All),
                             {tmp_tabCountEquip, Tab::Equip},
                             {tmp_tabCountConsumable, Tab::Consumable},
                             {tmp_tabCountEtc, Tab::Etc}})
    GUIHelper::setInt(label, countOf(tab, *team));
  refreshInfos(*team);
}

void BagPane::show(const BagList::Items& items, const BagList::Stacks& stacks, bool fixedFirst) {
  list_.set(items, stacks, fixedFirst);
  if (grid) grid->Refresh(true);
}

int BagPane::countLeft(const Ref<MaterialSchema>& stack) const { return stack->num; }
bool BagPane::isPicked(const Ref<IBelongItem>& entry) const { return entry == ItemDetailWindow::selectedBelong; }

bool BagPane::fillCell(int cell, ItemIconWidget& icon) {
  auto team = Session::getTeamInfo();
  auto entry = list_.at(cell, Tab_SortDesc && Tab_SortDesc->selected());
  // Comes before the early return, so that a cell loses its mark when it becomes empty.
  icon.SetSelected(entry && isPicked(entry));
  if (!team || !entry) {
    icon.Clear(ItemIconWidget::State::Empty2);
    return false;
  }
  auto self = Live(*this);
  if (entry->isStackable()) {
    auto stack = entry.as<MaterialSchema>();
    // The number comes from countLeft, so a derived class can show something other than the size
    // of the stack.
    icon.Set(stack, countLeft(stack));
    if (auto row = stack->data(); row && row->kindType == ItemKindType::Box)
      icon.SetApplyResult(row->canAbleLevel(team->level()));
    // Holds the entry instead of the cell number, so a tap still reports the entry shown even if
    // list_ has changed since.
    icon.callback = [self, stack](ItemIconWidget&) {
      if (self) self->OnMaterialClicked(stack);
    };
  } else {
    auto item = entry.as<ItemSchema>();
    icon.Set(item);
    icon.SetInventoryLook(*team, *item);
    icon.callback = [self, item](ItemIconWidget&) {
      if (self) self->OnItemClicked(item);
    };
  }
  return true;
}

}  // namespace Kelvo
