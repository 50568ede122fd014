/*
 * Offers single material units and items as one list and collects what the player taps. A tap goes
 * through OnListItemClicked to AddAccum, which asks the handler whether there is room, and then
 * everything is redrawn. Each redraw first runs the update callback, which may replace the offered
 * food, and then refreshes the cells. Init must come before any tap, as it supplies the handler.
 */
#include "Kelvo/screens/pets/MaterialAccumGrid.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MaterialAccumGrid)

void MaterialAccumGrid::plain(Node& node) {
  auto& grid = addPlainGrid(node, "grid", Vector2::one * 80);
  node.get<MaterialAccumGrid>()->listGrid = grid;
}

void MaterialAccumGrid::Init(Live<Handler> handler, Callback<> listUpdate) {
  handler_ = handler;
  listUpdate_ = std::move(listUpdate);
  if (listGrid) {
    // The size is read through a callback, so new food needs only a refresh and no new setup.
    listGrid->show<ItemIconWidget>(
        *this, [](MaterialAccumGrid& self) { return self.units_.size() + self.items_.size(); },
        &MaterialAccumGrid::fill);
  }
  ResetAccum();
}

void MaterialAccumGrid::SetListUpdate(const List<Ref<ItemSchema>>& items, const List<Ref<MaterialSchema>>& units) {
  items_ = items;
  units_ = units;
}

void MaterialAccumGrid::ResetAccum() {
  isMaxExp = false;
  accumList.clear();
  InvalidateNow();
}

void MaterialAccumGrid::Show(bool show) {
  if (show && listGrid) {
    listGrid->Init();
    listGrid->setPos(0);
  }
  WidgetBase::Show(show);
}

void MaterialAccumGrid::DoInvalidate() {
  if (listUpdate_) listUpdate_();
  if (listGrid) listGrid->Refresh(true);
}

// --- cells

void MaterialAccumGrid::Show(ItemIconWidget& icon, const Ref<IBelongItem>& food) {
  if (auto item = food.as<ItemSchema>()) return icon.Set(item);
  icon.Set(food.as<MaterialSchema>(), 1);
  SceneHelper::setActive(icon.tmp_num, false);
}

Ref<IBelongItem> MaterialAccumGrid::foodOf(const ItemIconWidget& icon) {
  if (icon.material()) return icon.material();
  return icon.item();
}

// Materials come first, then items.
void MaterialAccumGrid::fill(int idx, ItemIconWidget& icon) {
  // With 3 units, index 1 gives -2 and shows units_[1], while index 4 gives 1 and shows items_[1].
  int itemIdx = idx - units_.size();
  if (itemIdx < 0) {
    Show(icon, units_[idx]);
  } else if (items_.has(itemIdx)) {
    Show(icon, items_[itemIdx]);
    if (auto team = Session::getTeamInfo()) icon.SetInventoryLook(*team, *items_[itemIdx]);
  }
  icon.callback = whileAlive(*this, &MaterialAccumGrid::OnListItemClicked);
}

void MaterialAccumGrid::OnListItemClicked(const ItemIconWidget& icon) {
  auto food = foodOf(icon);
  if (!food || !food->data()) return;
  isMaxExp = !AddAccum(food);
  InvalidateNow();
}

bool MaterialAccumGrid::AddAccum(const Ref<IBelongItem>& food) {
  if (!accumList.contains(food)) {
    // The handler judges the list as it was before this food, so a full selection refuses it. Food
    // that is already chosen isn't added twice but still counts as success.
    if (!handler_->OnAccum(accumList)) return false;
    accumList.add(food);
  }
  // This call lets the handler calculate with the new food. Its answer is ignored, so isMaxExp
  // becomes true only when a later tap is refused.
  handler_->OnAccum(accumList);
  handler_->AccumFinish();
  return true;
}

}  // namespace Kelvo
