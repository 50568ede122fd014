/*
 * Shows a list of material types with their counts in the bag and keeps at most one of them
 * selected. Init stores the offered types and the callbacks, RefreshCounts reads the counts, and
 * fillCell draws a cell from types_ and counts_, which share their index. A click toggles the
 * selection, requests a redraw and then notifies the handler, whereas a redraw may deselect
 * without notifying it.
 */
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(MaterialSelectGrid)

void MaterialSelectGrid::plain(Node& node) {
  constexpr float icon = 72;
  auto& grid = addPlainGrid(node, "grid", Vector2::one * icon);
  node.get<MaterialSelectGrid>()->listGrid = grid;
  node.add<FitContent>();
  Rect::of(node).setSize({look.column, icon + 2 * look.gap});
  Rect::of(grid.scroll->node()).fill();
  skipPlainFields(node, {"selectedIcon"});
}

void MaterialSelectGrid::Init(List<ItemType> types, Live<Handler> handler, std::function<void(ItemType)> gotoshop) {
  types_ = std::move(types);
  handler_ = handler;
  gotoshop_ = std::move(gotoshop);
  selected_ = ItemType::None;
  if (listGrid) {
    listGrid->show<ItemIconWidget>(
        *this, [](MaterialSelectGrid& self) { return self.types_.size(); }, &MaterialSelectGrid::fillCell);
  }
  if (selectedIcon) selectedIcon->Clear();
  RefreshCounts();
}

void MaterialSelectGrid::Show(bool show) {
  if (show && listGrid) listGrid->Init();
  WidgetBase::Show(show);
}

void MaterialSelectGrid::RefreshCounts() {
  auto team = Session::getTeamInfo();
  counts_ = types_.convertAll([&](ItemType type) { return team ? toInt(team->inventory->countMaterial(type)) : 0; });
  // With counts {2, 0}, selecting the second type lasts only until the next call of this method.
  if (counts_.get(types_.indexOf(selected_)) == 0) selected_ = ItemType::None;
  if (!listGrid) return;
  listGrid->Refresh(true);
  listGrid->setPos(0);
}

void MaterialSelectGrid::fillCell(int idx, ItemIconWidget& icon) {
  auto type = types_[idx];
  int count = counts_.get(idx);
  icon.SetToPick(type, count, type == selected_);
  // Captures the type rather than the index, so that a click still means the material that was
  // drawn.
  icon.callback = [self = Live(*this), type](ItemIconWidget&) {
    if (self) self->OnListItemClicked(type);
  };
  List<Ref<ButtonHandler::IChecker>> checkers = empty;
  // With gotoshop_, a count of 0 fails this check, so a click goes to the shop instead of
  // selecting the material.
  if (gotoshop_)
    checkers.add(make<ButtonChecker>(count > 0, ToastKey(), [gotoshop = gotoshop_, type] {
      gotoshop(type);
      return true;
    }));
  GUIHelper::SetInteractable(Live<Node>(icon.node()), checkers);
}

void MaterialSelectGrid::setSelectItem(ItemType type) {
  if (types_.contains(type)) OnListItemClicked(type);
}

void MaterialSelectGrid::OnListItemClicked(ItemType type) {
  // Must precede onChanged(), so that a handler that calls GetSelected() gets the new selection.
  selected_ = type == selected_ ? ItemType::None : type;
  Invalidate();
  if (handler_) handler_->onChanged();
}

void MaterialSelectGrid::DoInvalidate() {
  RefreshCounts();
  if (!selectedIcon) return;
  if (selected_ == ItemType::None) return selectedIcon->Clear();
  selectedIcon->Set(selected_, true);
  selectedIcon->SetAddIcon(ItemIconWidget::AddIcon::Minus);
  selectedIcon->callback = [self = Live(*this)](ItemIconWidget&) {
    // Passing the current selection makes the toggle clear it.
    if (self) self->OnListItemClicked(self->selected_);
  };
}

}  // namespace Kelvo
