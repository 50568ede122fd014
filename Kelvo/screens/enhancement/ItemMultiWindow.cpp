/*
 * Holds the selection logic shared by windows that use one stone kind on many items. Show fills
 * both grids, which report back through the handler methods, and each change ends in Invalidate.
 * DoInvalidate then removes items that no longer qualify and redraws the grids. Derived classes
 * supply the stones, the test for an item and the request, and should read the selection only
 * after the base refresh.
 */
#include "Kelvo/screens/enhancement/ItemMultiWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemMultiWindow)

void ItemMultiWindow::onWake() {
  // OnConfirm is virtual, so the click reaches the derived window's version.
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &ItemMultiWindow::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_Clear, *this, [](ItemMultiWindow& self) {
    self.itemSelectGrid->ClearSelected();
    self.Invalidate();
  });
  GUIHelper::AddButtonHandler(Btn_AutoSelect, *this, [](ItemMultiWindow& self) {
    self.itemSelectGrid->SetDefaultSelect(self.MaxSelectCount);
    self.Invalidate();
  });
}

void ItemMultiWindow::Show(bool show) {
  if (show) {
    itemSelectGrid->Init({make<ItemSelectGrid::ListSupplier<ItemSchema>>(*this)});
    // The grid must have its stones before one of them can be selected.
    stoneGrid->Init(getStones(), *this);
    if (selectedStone_) stoneGrid->setSelectItem(selectedStone_->id);
    MainUI::stackAbove(canvas_array);
  }
  WidgetWindow::Show(show);
}

ItemType ItemMultiWindow::stone() const { return selectedStone_ ? selectedStone_->id : ItemType::None; }

List<Ref<ButtonHandler::IChecker>> ItemMultiWindow::GetCheckers(const Ref<ItemSchema>& item) {
  return {make<ButtonChecker>(isSuitable(*item))};
}

// Adds the limit on the count to the test of GetCheckers. With a maximum of 50, an item is
// accepted at 49 selected and refused at 50.
bool ItemMultiWindow::CheckToAdd(const Ref<ItemSchema>& item) {
  return isSuitable(*item) && itemSelectGrid->GetSelectedCount() < MaxSelectCount;
}

void ItemMultiWindow::deselect(ItemIconWidget& icon) {
  itemSelectGrid->RemoveSelected(icon.ID());
  Invalidate();
}

// The grid deselects a stone when none is left. The window keeps it, so that the player sees what is missing.
void ItemMultiWindow::onChanged() {
  auto chosen = stoneGrid->GetSelected();
  // An empty choice while the bag still holds the stone comes from the player, and is taken over.
  bool isTakenBack = chosen == ItemType::None && !Session::getTeamInfo()->inventory->hasMaterial(stone(), 1);
  if (!isTakenBack) selectedStone_ = Data::GetItemData(chosen);
  Invalidate();
}

// Deselects items that have reached the level, because it was lowered or they were just improved. The others stay
// selected for the next attempt.
void ItemMultiWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  for (auto& item : itemSelectGrid->GetSelectedItems())
    if (!isSuitable(*item)) itemSelectGrid->RemoveSelected(item->Id);
  // The grids are redrawn after the removals, so they show the reduced selection.
  itemSelectGrid->InvalidateNow();
  stoneGrid->InvalidateNow();
}

}  // namespace Kelvo
