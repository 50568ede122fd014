/*
 * Lets the player pick a stone, a level and several items, and shows the stones and gold this
 * takes. The stone decides which items are listed, the level tab decides which of them are
 * suitable, and DoInvalidate works out the totals anew from the selection. Nothing is sent from
 * here: OnConfirm hands the items, the stone and the level to ItemMultiStrengthenResultWindow.
 */
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenResultWindow.h"
#include "Kelvo/screens/enhancement/strengthening/Strengthening.h"
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/screens/items/filters/TabDataGrade.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "KelvoBattleLib/model/EnhancementRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemMultiStrengthenWindow)

void ItemMultiStrengthenWindow::plain(Node& node) {
  stoneGrid = EnhancementParts::addStones(node, "stones", "picking", "stone");
  EnhancementParts::addCaption(node, "picking", "level");
  strBtns = addPlain<TabMenuGroupWidget>(node, "levels");
  strBtns->node().get<GridLayout>()->setCell({54, look.line});
  itemSelectGrid = ItemSelectGrid::addList(node, "items", "picking", "bag");
  itemSelectGrid->listGrid->setEmptyText("picking", "stonefirst");
  selectedItems = EnhancementParts::addSelectedRow(node);
  reqStoneCount = addPlain<Label>(node, "Stones");
  reqStoneCount->side = TextSide::Right;
  price = addPlain<Label>(node, "price");
  Btn_AutoSelect = addPlain<Button>(node, "Btn_ChooseForMe");
  Btn_Clear = addPlain<Button>(node, "Btn_ChooseNone");
  Btn_Confirm = addPlain<Button>(node, "Btn_Strengthen");
  node.add<OpenInfoBar>().coin = true;
  skipPlainFields(node, {"canvas_array"});
}

void ItemMultiStrengthenWindow::Show(bool show) {
  if (show) {
    // 0 means that no level has been chosen yet. A level chosen earlier is kept when the window is
    // shown again.
    if (targetStrengthen_ == 0) targetStrengthen_ = TargetStrengthenMin;
    List<Ref<TabDataStrengthen>> levels = empty;
    // Both ends are included, so the default range of 1 to 15 gives 15 tabs.
    for (int level = TargetStrengthenMin; level <= TargetStrengthenMax; ++level)
      levels.add(make<TabDataStrengthen>(level));
    // The tab to start with is given as an index counted from the lowest level: with a minimum of
    // 1, level 7 is tab 6. The callback checks self because the tabs could call it after the
    // window is gone.
    strBtns->init<TabDataStrengthen>(
        [self = Live(*this)](TabDataStrengthen& tab) {
          if (!self) return;
          self->targetStrengthen_ = tab.strengthen;
          self->Invalidate();
        },
        targetStrengthen_ - TargetStrengthenMin, levels);
  }
  // The level must be set by now. With 0, isSuitable would turn down even an item that was never
  // strengthened.
  ItemMultiWindow::Show(show);
}

// Here the stone is chosen before the items, so there is no item yet whose strengthening type
// could narrow the list.
List<ItemType> ItemMultiStrengthenWindow::getStones() const { return Strengthening::getStones(StrengthenType::None); }

// Without a stone the condition fails for each item. The list is then empty and shows the text
// that plain set for this case.
void ItemMultiStrengthenWindow::RefreshItems(List<Ref<ItemSchema>>& items) {
  auto& team = *Session::getTeamInfo();
  auto stone = selectedStone_;
  items = team.inventory->FindAllItems(
      [&](auto& item) { return stone && EnhancementRules::isStrengthenedBy(item, *stone); }, false);
  BagList::sort(items, team.level(), false);
}

// An item already at the level is not suitable: for level 5, an item at 4 passes and one at 5
// doesn't.
bool ItemMultiStrengthenWindow::isSuitable(const ItemSchema& item) const {
  return item.strengthen.value < targetStrengthen_;
}

// --- content

void ItemMultiStrengthenWindow::DoInvalidate() {
  ItemMultiWindow::DoInvalidate();
  auto items = itemSelectGrid->GetSelectedItems();
  // The steps also serve as the number of stones needed, both in the label and in the check of the
  // confirm button.
  auto total = Strengthening::getTotal(items, targetStrengthen_);
  if (selectedItems)
    selectedItems->show<ItemIconWidget>(
        *this, items, [](ItemMultiStrengthenWindow& self, const Ref<ItemSchema>& item, ItemIconWidget& icon) {
          icon.Set(item);
          icon.SetAddIcon(ItemIconWidget::AddIcon::Minus);
          // A click on an icon in this row takes the item out of the selection, which the minus
          // sign set above announces.
          icon.callback = whileAlive(self, &ItemMultiStrengthenWindow::deselect);
        });
  GUIHelper::setRate(reqStoneCount, Session::getTeamInfo()->inventory->countMaterial(stone()), total.steps);
  GUIHelper::setLong(price, total.gold);
  // Zero steps fail the first check, which has no message. A lack of stones or gold comes with a
  // message and a way to the shop. The stone is copied into the callback, since another one may be
  // selected by the time it runs.
  GUIHelper::SetInteractable(
      Btn_Confirm, {make<ButtonChecker>(total.steps > 0),
                    make<ButtonChecker>(stone(), total.steps, Toast::Key("InsufficientMaterial"),
                                        [stone = stone()] { return GoToShop::Material(stone); }),
                    make<ButtonChecker>(RewardType::Gold, total.gold, Toast::Key("InsufficientGold"), GoToShop::Gold)});
}

void ItemMultiStrengthenWindow::OnConfirm() {
  // The lock is tested on the click itself, so the result window doesn't open while the feature is
  // locked.
  if (ContentsLockManager::isLocked(ContentLockType::ItemMultiStrengthen)) return;
  ItemMultiStrengthenResultWindow::ShowWnd(itemSelectGrid->GetSelectedItems(), selectedStone_, targetStrengthen_);
}

}  // namespace Kelvo
