/*
 * Collects items and parts of stacks to sell, shows them with their total price and sells them to
 * the buyer in sellTo through one or more requests. Adding and removing entries ends in
 * Invalidate(), and DoInvalidate() derives the grid, the totals and the state of the buttons from
 * the list. OnSell() checks for special items and leads to DoSell(), which hands a snapshot of the
 * list to sellNext(). From there sellNext() and onSold() take turns until nothing of the snapshot
 * is left to sell.
 */
#include "Kelvo/screens/items/selling/SellWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/selling/SellHelper.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SellWidget)

using Element = ItemMaterialList::Element;

// matNum is left out, so the copy held by an icon or a running sale still matches after the number
// in the list has changed.
static bool isSame(const Element& a, const Element& b) { return a.item == b.item && a.mat == b.mat; }
// Limits one request, not the list: with a limit of 100, a list of 250 entries is accepted and
// shown as (250/100).
static int maxAtOnce() { return Data::table<GameParameters>()->MaxSellItemCount; }

void SellWidget::plain(Node& node) {
  node.add<LayoutSize>().setFlexible({0.7f, -1});  // leaves more room for the bag beside it
  for (auto& [label, key] :
       {std::pair(&tmp_sellCount, "picked"), {&tmp_sellTotalGold, "gold"}, {&tmp_sellTotalTopaz, "topaz"}}) {
    *label = addPlain<Label>(node, key);
    PlainParts::localize(**label, "inventory", key);
  }
  tmp_sellTotalTopaz->side = TextSide::Right;  // shares a line with another label
  tmp_sellTotalTopaz->setSize(look.small);
  grid = addPlainGrid(node, "grid", Vector2::one * 80);
  grid->setEmptyText("inventory", "tapforsale");
  Btn_Sell = addPlain<Button>(node, "Btn_SellThese");
  Btn_Clear = addPlain<Button>(node, "Btn_PutBack");
  node.setActive(false);
}

void SellWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Sell, *this, &SellWidget::OnSell);
  GUIHelper::AddButtonHandler(Btn_Clear, *this, &SellWidget::Clear);
}

void SellWidget::Show(bool show) {
  // DoSell() does nothing while openRequest_ is set, so a request left from an earlier showing
  // must not block the new sale.
  if (show) {
    list.Clear();
    openRequest_ = nullptr;
  }
  WidgetBase::Show(show);
}

bool SellWidget::Close() {
  // The handler is asked first, so nothing has been closed yet when it refuses.
  if (onClose && !onClose()) return false;
  bool isClosed = WidgetBase::Close();
  if (isClosed) WindowManager::Invalidate();
  return isClosed;
}

void SellWidget::DoInvalidate() {
  bool hasSome = count() > 0;
  // Selling needs a selection and a buyer, which DoSell() checks again. Clearing needs just a
  // selection.
  GUIHelper::SetInteractable(Btn_Sell, hasSome && !sellTo.isEmpty());
  GUIHelper::SetInteractable(Btn_Clear, hasSome);
  if (grid) grid->show<ItemIconWidget>(*this, list.elements, &SellWidget::fillCell);

  // Three pieces with a sellPrice of 50 in Gold add 150 to gold. The cast comes before the
  // multiplication, so large stacks are computed in 64 bits. Entries without a table row and
  // prices of another type add nothing.
  int64_t gold = 0, topaz = 0;
  for (auto& entry : list.elements) {
    auto row = Data::GetItemData(entry.itemType());
    if (!row) continue;
    auto price = int64_t(entry.num()) * row->sellPrice;
    if (row->sellPriceType == RewardType::Gold) gold += price;
    if (row->sellPriceType == RewardType::Topaz) topaz += price;
  }
  GUIHelper::setFormat(tmp_sellTotalGold, {WithComma::Convert(gold)});
  GUIHelper::setFormat(tmp_sellTotalTopaz, {WithComma::Convert(topaz)});
  GUIHelper::setFormat(tmp_sellCount, {format("({0}/{1})", count(), maxAtOnce())});
}

void SellWidget::fillCell(const Element& entry, ItemIconWidget& icon) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // A set mat marks the entry as a stack, shown with the picked number and not with the size of
  // the stack in the bag.
  if (entry.mat) {
    icon.Set(entry.mat->type(), entry.matNum);
  } else {
    icon.Set(entry.item);
    if (entry.item->data()) icon.SetInventoryLook(*team, *entry.item);
  }
  // The callback holds a copy of the entry, because the list may have changed by the time of the
  // tap, and a Live reference, because the widget may be gone.
  icon.callback = [self = Live(*this), entry](ItemIconWidget&) {
    if (self) self->OnIconClicked(entry);
  };
}

// --- selected items

bool SellWidget::filterItem(const Ref<ItemSchema>& item) const { return !item->noSell() && !list.hasItem(*item); }

// An item that is already listed isn't added twice.
void SellWidget::addItem(const Ref<ItemSchema>& item) {
  if (item->noSell()) return Toast::ShowMsg(Toast::Key("invalid_itemflag_nosell"));
  if (!list.hasItem(*item)) list.AddItem(item, 0);
  Invalidate();
}

// Returns how many of `count` pieces aren't listed yet, and cuts the entry if it exceeds them.
// With 4 listed, a count of 5 gives 1. A count of 2 lowers the entry to 2 and gives 0.
int SellWidget::filterMaterial(const Ref<MaterialSchema>& material, int count) {
  auto row = material->data();
  if (!row || row->GetFlag(ItemFlag::NoSell)) return 0;
  int listed = list.getNumOfItem(material);
  if (count >= listed) return count - listed;
  // Some items of the stack may have been used in the meantime.
  list.elements.find([&](auto& entry) { return entry.mat == material; })->matNum = count;
  return 0;
}

// Takes the number as given. The NoSell flag and the stock are checked by filterMaterial(), not
// here.
void SellWidget::addMaterial(const Ref<MaterialSchema>& material, int count) {
  list.AddMaterial(material, count, true, 0);
  Invalidate();
}

void SellWidget::OnIconClicked(const Element& entry) {
  // The entry shares its item with the bag, so a lock set after picking counts too. The item is
  // null for a stack.
  if (entry.item && entry.item->GetFlag(ItemFlag::Locked)) return;
  remove(entry);
  if (onClicked) onClicked();
  WindowManager::Invalidate();
}

// Does nothing to the list if the entry has already left it, which onSold() relies on.
void SellWidget::remove(const Element& entry) {
  list.elements.removeIf([&](auto& other) { return isSame(entry, other); });
  Invalidate();
}

void SellWidget::Clear() {
  list.Clear();
  Invalidate();
  WindowManager::Invalidate();
}

// --- selling

void SellWidget::OnSell() {
  // The question may be answered after the widget is gone, so the call is bound to its lifetime.
  auto sell = whileAlive(*this, &SellWidget::DoSell);
  SellHelper::CheckSellingSpecialItem(sell, "confirm.sellspecial", SellHelper::checkItems(list));
}

void SellWidget::DoSell() {
  // List and buyer may have changed while the question was open.
  if (sellTo.isEmpty() || count() == 0 || openRequest_) return;
  SoundPlayer::play("selling");
  sellNext(list);
}

// Sells as many entries as fit into one request. They leave the list when the reply arrives, so that an interrupted
// sale can be continued.
void SellWidget::sellNext(const ItemMaterialList& sale) {
  auto request = make<SellItems>();
  request->sellTo = sellTo;
  // `end` is the index after the last packed entry. It can exceed the number of lines in the
  // request, because stacks of one type are merged into one.
  int end = sale.pack(&request->items, &request->mats, 0, maxAtOnce());
  openRequest_ = request;
  NetMsgExtension::RequestWithLock(
      request, *this, [request, sale, end](SellWidget& self, SellItems::Result&) { self.onSold(*request, sale, end); });
}

void SellWidget::onSold(const SellItems& sold, ItemMaterialList sale, int end) {
  auto& bag = *Session::getTeamInfo()->inventory;
  for (auto id : sold.items) bag.removeItem(id);
  for (auto& part : sold.mats) bag.payMaterial(part->type(), part->num);
  Session::fireInventoryModified();
  // The bag is updated before this check, since the items are sold whether or not the widget still
  // exists.
  if (isDestroyed()) return;
  // The indices fit the snapshot only until it is filtered below. With 250 entries and 100 per
  // request, entries 0 to 99 leave the list here, the filter then drops them from the snapshot
  // too, and 150 remain.
  for (int i = 0; i < end; ++i) remove(sale.elements[i]);
  sale.elements.removeIf([&](auto& entry) {  // entries that were removed in the meantime aren't sold
    return !list.elements.any([&](auto& other) { return isSame(entry, other); });
  });
  // onSell is called once, after the last request, and not for each part of the sale.
  if (sale.Count() > 0) return sellNext(sale);
  if (onSell) onSell();
}

}  // namespace Kelvo
