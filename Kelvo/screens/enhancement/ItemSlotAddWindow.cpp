/*
 * Lets the player pick several items and one type of stone, and requests one attempt to add a slot
 * to each of the items. A change of the selection invalidates the window; DoInvalidate() then
 * rebuilds the row of chosen items, the stone counter and the price from the two grids. A click on
 * the confirm button leads through OnConfirm() and CoOnConfirm() to onReply(), and isRequesting_
 * holds the selection still in between. After a reply, sent_ keeps the requested items in the row
 * for a few seconds, even those that the grid has dropped.
 */
#include "Kelvo/screens/enhancement/ItemSlotAddWindow.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "KelvoBattleLib/model/EnhancementRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(ItemSlotAddWindow)

using Result = ItemSlotAddResultListItem::Result;

void ItemSlotAddWindow::plain(Node& node) {
  constexpr auto texts = "picking";
  slotAddMatGrid = EnhancementParts::addStones(node, "stones", texts, "stone");
  itemSelectGrid = ItemSelectGrid::addList(node, "items", texts, "bag");
  reqSlotExpandCount = addPlain<Label>(node, "At once");
  reqSlotExpandCount->side = TextSide::Right;
  selectedItems = EnhancementParts::addSelectedRow(node);
  Btn_AutoSelect = addPlain<Button>(node, "Btn_ChooseForMe");
  Btn_Clear = addPlain<Button>(node, "Btn_ChooseNone");
  PlainParts::addBuyButton(node, "Btn_Try", *this, &ItemSlotAddWindow::Btn_Confirm, &ItemSlotAddWindow::priceWidget);
  node.add<OpenInfoBar>().coin = true;
  // This template has no second icon for the stone, so slotAddItem stays unset and showCosts() has
  // to check it before use.
  skipPlainFields(node, {"slotAddItem"});
}

void ItemSlotAddWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &ItemSlotAddWindow::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_Clear, *this, [](ItemSlotAddWindow& self) {
    self.itemSelectGrid->ClearSelected();
    self.Invalidate();
  });
  GUIHelper::AddButtonHandler(Btn_AutoSelect, *this, [](ItemSlotAddWindow& self) {
    // Passes the same limit that CheckToAdd() applies, 15 by default.
    self.itemSelectGrid->SetDefaultSelect(self.MaxSlotItemCount);
    self.Invalidate();
  });
}

void ItemSlotAddWindow::Show(bool show) {
  if (show) {
    // A flag left over from an earlier opening would make OnConfirm() and CheckToAdd() refuse
    // everything.
    isRequesting_ = false;
    sent_.clear();
    auto stones = Data::table<ItemTable>()->getItemsByKindType(ItemKindType::SlotExpand);
    // The sort is stable, so stones of equal level keep the order in which the table returned
    // them.
    std::ranges::stable_sort(stones, {}, [](auto& row) { return row->level; });
    // Read before Init() and set again after it, so that the stone chosen earlier is still
    // selected when the window opens again.
    auto chosen = slotAddMatGrid->GetSelected();
    slotAddMatGrid->Init(stones.convertAll([](auto& row) { return row->id; }), *this);
    slotAddMatGrid->setSelectItem(chosen);
    itemSelectGrid->Init({make<ItemSelectGrid::ListSupplier<ItemSchema>>(*this)});
  }
  WidgetWindow::Show(show);
}

// --- selectable items

void ItemSlotAddWindow::RefreshItems(List<Ref<ItemSchema>>& items) {
  auto& team = *Session::getTeamInfo();
  // GetCheckers() and CheckToAdd() use the same rule, so the list holds no item that they would
  // refuse because of its slots.
  items = team.inventory->FindAllItems([](auto& item) { return EnhancementRules::canAddSlot(item); }, false);
  BagList::sort(items, team.level(), false);
}

List<Ref<ButtonHandler::IChecker>> ItemSlotAddWindow::GetCheckers(const Ref<ItemSchema>& item) {
  return {make<ButtonChecker>(EnhancementRules::canAddSlot(*item))};
}

bool ItemSlotAddWindow::CheckToAdd(const Ref<ItemSchema>& item) {
  // While a request runs nothing may be added, because onReply() reads the selection again and
  // takes it for the one that was sent. With a limit of 15, an item can join 14 others but not 15.
  return !isRequesting_ && EnhancementRules::canAddSlot(*item) && itemSelectGrid->GetSelectedCount() < MaxSlotItemCount;
}

int ItemSlotAddWindow::ownedStones() const {
  return toInt(Session::getTeamInfo()->inventory->countMaterial(slotAddMatGrid->GetSelected()));
}

// --- content

void ItemSlotAddWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // Deselects items that have all slots; the others stay selected for the next attempt.
  itemSelectGrid->InvalidateNow();
  // Refreshed at once, like the grid above, because showCosts() reads its selection in this same
  // redraw.
  slotAddMatGrid->InvalidateNow();
  if (selectedItems)
    selectedItems->show<ItemSlotAddResultListItem>(
        *this, sent_.followedBy(itemSelectGrid->GetSelectedItems()),
        [](ItemSlotAddWindow& self, auto& item, ItemSlotAddResultListItem& cell) {
          cell.Set(item);
          // Items of the running request or of the last result keep their effect; otherwise a
          // redraw would cut off what play() has started. Once sent_ expires, the next redraw
          // clears them too.
          if (!self.isRequesting_ && !self.sent_.items().contains(item)) cell.PlayEffect(Result::None);
          if (!cell.icon) return;
          cell.icon->callback = whileAlive(self, [](ItemSlotAddWindow& self, ItemIconWidget& icon) {
            // The ids are already in the request, so removing an item now would make the row
            // differ from it.
            if (self.isRequesting_) return;
            self.itemSelectGrid->RemoveSelected(icon.ID());
            self.Invalidate();
          });
        });
  showCosts();
}

void ItemSlotAddWindow::showCosts() {
  auto stone = slotAddMatGrid->GetSelected();
  int owned = ownedStones();
  // A default ItemType means that no stone is selected.
  if (slotAddItem && stone != ItemType())
    slotAddItem->Set(stone, owned);
  else if (slotAddItem)
    slotAddItem->Clear();
  auto items = itemSelectGrid->GetSelectedItems();
  // Each item counts for one stone. With 20 stones and 4 items the label reads 4/15; with 3 stones
  // it reads 4/3, and the 3 is red.
  int available = std::min(owned, MaxSlotItemCount);
  if (reqSlotExpandCount)
    reqSlotExpandCount->setText(
        format(available < items.size() ? "{0}/<color=#ff0000>{1}</color>" : "{0}/{1}", items.size(), available));
  // Adds up what the next slot of each item costs: an item with optionSlotGrade 2 adds costGold of
  // row 3. An item without a next row adds nothing.
  int64_t cost = 0;
  for (auto& item : items)  // each slot has its own price
    if (auto next = Data::row<SlotAddProbTable>(item->optionSlotGrade.value + 1)) cost += next->costGold;
  if (priceWidget) priceWidget->Set(RewardType::Gold, cost);
}

// --- adding slots

void ItemSlotAddWindow::OnConfirm() {
  if (isRequesting_ || ContentsLockManager::isLocked(ContentLockType::ItemSlotAdds)) return;
  auto request = make<ItemSlotAdds>();
  request->sloatAddMaterialType = slotAddMatGrid->GetSelected();
  request->itemIds = itemSelectGrid->GetSelectedItemIds();
  // Tested before the comparison with the number of items, which 0 stones would fail as well, so
  // that having none gets its own message.
  if (ownedStones() == 0) return Toast::ShowMsg(Toast::Key("slotadd.nomaterial"));
  if (ownedStones() < request->itemIds.size()) return Toast::ShowMsg(Toast::Key("slotadd.notenoughmaterial"));
  start(CoOnConfirm(request));
}

void ItemSlotAddWindow::play(const List<Ref<ItemSchema>>& items, Result result) {
  if (!selectedItems) return;
  // Finds cells by the item in their icon, so the row has to show these items already. Inactive
  // cells are skipped.
  for (auto& cell : selectedItems->Objs())
    if (auto shown = cell->get<ItemSlotAddResultListItem>();
        cell->active() && shown->icon && items.contains(shown->icon->item()))
      shown->PlayEffect(result);
}

// Takes the request by value, because the coroutine still needs it after the wait, when a
// reference to the caller's variable would dangle. The flag is set before the redraw so that the
// selection is fixed from here on, and the redraw comes before play(), which needs the cells
// filled. Waiting a frame lets the Try effect appear before the request goes out.
Routine ItemSlotAddWindow::CoOnConfirm(Ref<ItemSlotAdds> request) {
  isRequesting_ = true;
  sent_.clear();
  InvalidateNow();
  play(itemSelectGrid->GetSelectedItems(), Result::Try);
  co_await nextFrame();
  NetMsgExtension::RequestWithLock(
      request, *this,
      [request](ItemSlotAddWindow& self, ItemSlotAdds::Result& reply) { self.onReply(*request, reply); },
      [](ItemSlotAddWindow& self, const ReqError&) {
        // A failure leaves the selection as it was; only the Try effect is removed, and the player
        // can confirm again.
        self.isRequesting_ = false;
        if (!self.isDestroyed()) self.play(self.itemSelectGrid->GetSelectedItems(), Result::None);
      });
}

// The reply contains the items that gained a slot, and the number of stones left.
void ItemSlotAddWindow::onReply(const ItemSlotAdds& request, const ItemSlotAdds::Result& reply) {
  isRequesting_ = false;
  auto& bag = *Session::getTeamInfo()->inventory;
  List<Ref<ItemSchema>> better = empty;
  // Items for which setItem() returns true get the Success effect. They are looked up in the bag
  // again because play() compares them with the items in the cells.
  for (auto& elem : reply.results)
    if (bag.setItem(elem->item)) better.add(bag.findItem(elem->item->Id));
  bag.setMaterial(request.sloatAddMaterialType, reply.slotaddMaterialCount);
  // The bag is updated even if the window has been closed meanwhile; only the steps below need it
  // open.
  if (isDestroyed() || !isActive()) return;
  // Must happen before the redraw, which deselects items that now have all slots. Taken later, the
  // list would lack them and their cells would vanish without showing the result.
  sent_.set(itemSelectGrid->GetSelectedItems());
  // Requests a redraw for the moment when the sent items expire; without it they would stay in the
  // row until something else changed.
  InvalidateAtTick(sent_.until());
  InvalidateNow();
  // Comes after the redraw, which fills the cells that play() searches.
  play(better, Result::Success);
}

}  // namespace Kelvo
