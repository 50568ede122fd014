/*
 * Spends one stone per selected item to have the server change their tiers, and lets the player
 * repeat this until the tiers are above a limit. The tier tabs set that limit, and the base window
 * drops items beyond it from the selection. OnConfirm sends the selection, and onReply stores the
 * new items and pays the stones before it touches the display. The items just sent are remembered
 * in sent_, so that their results can be shown even when they are no longer selected.
 */
#include "Kelvo/screens/enhancement/ItemMultiReidentifyWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/model/EnhancementRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemMultiReidentifyWindow)

namespace {

// Carries the tier itself, which starts at 1, while the tab group counts its tabs from 0.
struct TabDataTier : TabMenuGroupWidget::ITabData {
  explicit TabDataTier(int tier) : tier(tier) {}
  const int tier;
  Text getText() const override { return GUIHelper::getTierString(tier); }
};

}  // namespace

void ItemMultiReidentifyWindow::plain(Node& node) {
  constexpr auto texts = "picking";
  stoneGrid = EnhancementParts::addStones(node, "stones", texts, "stone");
  EnhancementParts::addCaption(node, texts, "tier");
  tierBtns = addPlain<TabMenuGroupWidget>(node, "tiers");
  tierBtns->node().get<GridLayout>()->setCell({54, look.line});
  itemSelectGrid = ItemSelectGrid::addList(node, "items", texts, "bag");
  selectedItems = EnhancementParts::addSelectedRow(node);
  reqStoneCount = addPlain<Label>(node, "Stones");
  reqStoneCount->side = TextSide::Right;
  Btn_AutoSelect = addPlain<Button>(node, "Btn_ChooseForMe");
  Btn_Clear = addPlain<Button>(node, "Btn_ChooseNone");
  Btn_Confirm = addPlain<Button>(node, "Btn_Identify");
  skipPlainFields(node, {"price", "canvas_array"});
}

List<ItemType> ItemMultiReidentifyWindow::getStones() const {
  auto rows = Data::table<ItemTable>()->getItemsByKindType(ItemKindType::ReidentifyStone);
  // Rows with a negative level are not offered.
  rows.removeIf([](auto& row) { return row->level < 0; });
  // The lowest level comes first. DoInvalidate relies on this order when it picks a stone for the
  // shop link.
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row->level; });
  return rows.convertAll([](auto& row) { return row->id; });
}

void ItemMultiReidentifyWindow::Show(bool show) {
  if (show) {
    openRequest_ = nullptr;
    sent_.clear();
    // Without a parameter, the stone from the last time stays selected.
    if (auto given = getParam<Param>()) selectedStone_ = given;
    List<Ref<TabDataTier>> tiers = empty;
    // The tab for a tier has the index tier - 1, so the initial limit of 10 selects the tab at
    // index 9.
    for (int tier = 1; tier <= ItemTierTable::MaxTier; ++tier) tiers.add(make<TabDataTier>(tier));
    tierBtns->init<TabDataTier>(
        [self = Live(*this)](TabDataTier& tab) {
          if (!self) return;
          self->tierFilter_ = tab.tier;
          self->Invalidate();
        },
        tierFilter_ - 1, tiers);
  }
  // The base selects selectedStone_ in the stone grid, so the parameter must have been read before
  // this call.
  ItemMultiWindow::Show(show);
}

void ItemMultiReidentifyWindow::RefreshItems(List<Ref<ItemSchema>>& items) {
  items = Session::getTeamInfo()->inventory->FindAllItems(
      [](auto& item) { return EnhancementRules::canReidentify(item); }, false);
  // The lowest tiers come first, and items of equal tier keep their order from the inventory.
  std::ranges::stable_sort(items, {}, [](auto& item) { return item->tier.value; });
}

// The limit itself is still suitable. At a limit of 5, an item of tier 5 can be tried again, and
// one that reaches tier 6 is deselected.
bool ItemMultiReidentifyWindow::isSuitable(const ItemSchema& item) const { return item.tier.value <= tierFilter_; }

// --- reidentifying

void ItemMultiReidentifyWindow::DoInvalidate() {
  // This must come first, because it deselects the items above the limit. The list, the stone
  // count and the button below then see only what is left.
  ItemMultiWindow::DoInvalidate();
  auto items = itemSelectGrid->GetSelectedItems();
  if (selectedItems)
    selectedItems->show<ItemMultiReidentifyListItem>(
        *this, sent_.followedBy(items),
        [](ItemMultiReidentifyWindow& self, auto& item, ItemMultiReidentifyListItem& cell) {
          cell.Set(item);
          if (cell.icon) cell.icon->callback = whileAlive(self, &ItemMultiReidentifyWindow::deselect);
        });
  // Each item costs one stone, so 12 selected items need 12 stones.
  GUIHelper::setRate(reqStoneCount, Session::getTeamInfo()->inventory->countMaterial(stone()), items.size());
  GUIHelper::setInt(price, 0);
  // Without a selected stone, the shop link leads to the first one of getStones.
  auto missing = stone() != ItemType() ? stone() : getStones().get(0);
  GUIHelper::SetInteractable(Btn_Confirm,
                             {make<ButtonChecker>(!items.isEmpty()),
                              make<ButtonChecker>(stone(), items.size(), Toast::Key("InsufficientMaterial"),
                                                  [missing] { return GoToShop::Material(missing); })});
}

void ItemMultiReidentifyWindow::OnConfirm() {
  // A second click during an open request must not send the same items again.
  if (openRequest_ || ContentsLockManager::isLocked(ContentLockType::ItemReidentify)) return;
  auto items = itemSelectGrid->GetSelectedItems();
  auto request = make<ReidentifyItem>();
  request->itemUids = items.convertAll([](auto& item) { return item->Id; });
  request->stoneType = stone();
  openRequest_ = request;
  // The callback keeps its own list of the sent items, because the selection can change before the
  // reply.
  NetMsgExtension::RequestWithLock(
      request, *this,
      [items](ItemMultiReidentifyWindow& self, ReidentifyItem::Result& reply) { self.onReply(items, reply); });
}

void ItemMultiReidentifyWindow::onReply(const List<Ref<ItemSchema>>& items, const ReidentifyItem::Result& reply) {
  auto& team = *Session::getTeamInfo();
  {
    // The block makes one helper span the whole batch, and ends it before the stones are paid.
    BattlePowerUpHelper power(false);
    for (auto& item : reply.results) team.setItem(item);
  }
  for (auto& paid : reply.removed) team.inventory->payMaterial(paid->type(), paid->num);
  // The inventory is up to date by now, so a window closed in the meantime loses only the effects.
  if (isDestroyed() || !isActive()) return;
  sent_.set(items);
  InvalidateAtTick(sent_.until());
  // The cells must be rebuilt at once, with sent_ already set, because the loop below searches
  // them for the sent items.
  InvalidateNow();
  if (!selectedItems) return;
  for (auto& cell : selectedItems->Objs())
    if (auto shown = cell->get<ItemMultiReidentifyListItem>();
        cell->active() && shown->icon && sent_.items().contains(shown->icon->item()))
      shown->PlayEffect();
}

}  // namespace Kelvo
