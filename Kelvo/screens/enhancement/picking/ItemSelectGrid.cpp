/*
 * Draws the offered and the selected entries of several suppliers in up to two grids. The
 * suppliers hold the selection; the grid merely forwards calls to them and adds up their answers.
 * A click runs the callback that a supplier has put into the icon, which changes the supplier's
 * list and then calls onChanged() of the handler. The supplier doesn't redraw anything itself, so
 * showing the change is up to the handler. Init() has to come first, as it supplies the suppliers
 * and binds the grids.
 */
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemSelectGrid)

void ItemSelectGrid::plain(Node& node) {
  auto& grid = addPlainGrid(node, "grid", Vector2::one * 80);
  node.get<ItemSelectGrid>()->listGrid = grid;
  skipPlainFields(node, {"selectedGrid"});
}

ItemSelectGrid& ItemSelectGrid::addList(Node& column, const char* name, const Text& category, const Text& key) {
  auto& list =
      key.isEmpty() ? addPlain<SmartGrid>(column, name) : EnhancementParts::addList(column, name, category, key, {});
  list.node().get<GridLayout>()->setCell(Vector2::one * 80);
  auto& grid = list.scroll->node().add<ItemSelectGrid>();
  grid.listGrid = list;
  // The text for gear is the default; a caller whose list holds something else calls
  // setEmptyText(false) on the returned grid.
  grid.setEmptyText(true);
  return grid;
}

void ItemSelectGrid::setEmptyText(bool isGear) {
  if (listGrid) listGrid->setEmptyText("picking", isGear ? "nothingfits" : "nonetospare");
}

// --- ItemSelectGrid

void ItemSelectGrid::Init(List<Ref<IListSupplier>> suppliers) {
  suppliers_ = std::move(suppliers);
  for (auto& supplier : suppliers_) supplier->ClearSelected();
  // The grids reuse their cells, so a fade left from earlier use has to end before they are bound
  // again.
  clearTween();
  bind(listGrid, &IListSupplier::GetNotSelectedCount, &IListSupplier::SetNotSelectedIcon);
  bind(selectedGrid, &IListSupplier::GetSelectedCount, &IListSupplier::SetSelectedIcon);
  InvalidateNow();
}

// Lists the entries of all suppliers one after the other.
void ItemSelectGrid::bind(Live<SmartGrid> grid, Count count, Draw draw) {
  // A grid may be missing: addList(), for example, sets only listGrid.
  if (!grid) return;
  auto all = [count](ItemSelectGrid& self) {
    return self.suppliers_.sum([&](auto& supplier) { return ((*supplier).*count)(); });
  };
  grid->show<ItemIconWidget>(*this, all, [count, draw](ItemSelectGrid& self, int idx, ItemIconWidget& icon) {
    // Turns the index in the whole grid into an index within one supplier. With suppliers of 3 and
    // 2 entries, idx 4 isn't below 3 and becomes 1, which is below 2, so the second supplier draws
    // its entry 1.
    for (auto& supplier : List(self.suppliers_)) {
      int own = ((*supplier).*count)();
      if (idx < own) return ((*supplier).*draw)(icon, idx);
      idx -= own;
    }
  });
}

void ItemSelectGrid::Show(bool show) {
  if (show && listGrid) listGrid->Init();
  WidgetBase::Show(show);
}

bool ItemSelectGrid::Close() {
  // Otherwise cells could still be half faded when the grid is opened again.
  clearTween();
  return WidgetBase::Close();
}

void ItemSelectGrid::DoInvalidate() {
  // The suppliers go first, because the grids take their counts and icons from the lists that are
  // updated here.
  suppliers_.forEach(&IListSupplier::RefreshList);
  for (auto& grid : {listGrid, selectedGrid})
    if (grid) grid->Refresh(true);
}

int ItemSelectGrid::GetSelectedCount() const { return suppliers_.sum(&IListSupplier::GetSelectedCount); }

bool ItemSelectGrid::isSelected(uint64_t id) const {
  return suppliers_.any([&](auto& supplier) { return supplier->IsSelected(id); });
}

std::pair<List<Ref<ISchema>>, List<Ref<MaterialSchema>>> ItemSelectGrid::GetSelectedIdsAndMats() const {
  List<Ref<ISchema>> items = empty;
  List<Ref<MaterialSchema>> materials = empty;
  // Each supplier appends to just one of the two lists, so the entries follow the order of the
  // suppliers.
  for (auto& supplier : suppliers_) supplier->GetSelectedItemIds(items, materials);
  return {items, materials};
}

List<Ref<ItemSchema>> ItemSelectGrid::GetSelectedItems() const {
  return GetSelectedIdsAndMats().first.convertAll([](auto& record) { return record.template as<ItemSchema>(); });
}

List<uint64_t> ItemSelectGrid::GetSelectedItemIds() const {
  return GetSelectedIdsAndMats().first.convertAll([](auto& record) {
    auto item = record.template as<ItemSchema>();
    // Pets and vehicles aren't an ItemSchema; their id is read through the base record.
    return item ? item->Id : record.template as<TeamUniqueElementSchemaBase>()->Id;
  });
}

void ItemSelectGrid::SetDefaultSelect(int maxCount) {
  // Refreshed here because Invalidate() comes after the selection, which would otherwise be made
  // from an outdated offer.
  suppliers_.forEach(&IListSupplier::RefreshList);
  // What remains of maxCount passes from supplier to supplier: if 5 are wanted and the first
  // supplier has 3 selected, the second may select up to 2. At zero or below, a supplier adds
  // nothing.
  for (auto& supplier : suppliers_) maxCount -= supplier->SetDefaultSelect(maxCount);
  Invalidate();
}

void ItemSelectGrid::ClearSelected() {
  suppliers_.forEach(&IListSupplier::ClearSelected);
  Invalidate();
}

void ItemSelectGrid::AddSelecteds(const List<uint64_t>& ids) {
  // Each supplier gets all ids and picks those it offers. Nothing is refreshed before, so the ids
  // are compared with the items of the last RefreshList().
  for (auto& supplier : suppliers_) supplier->AddSelecteds(ids);
  Invalidate();
}

void ItemSelectGrid::RemoveSelected(uint64_t id) {
  for (auto& supplier : suppliers_) supplier->RemoveSelected(id);
  Invalidate();
}

// --- imprinting

void ItemSelectGrid::SetStartImprinting(float seconds) {
  if (!selectedGrid) return;
  // Collects the cells to fade: all of the selected grid, and those in the list whose entry is
  // selected. They are remembered so that clearTween() can stop the fade early.
  tweenObjs_ = empty;
  for (auto& cell : selectedGrid->Objs()) tweenObjs_.add(cell);
  if (listGrid)
    for (auto& cell : listGrid->Objs())
      if (cell && isSelected(cell->get<ItemIconWidget>()->ID())) tweenObjs_.add(cell);
  for (auto& cell : tweenObjs_) {
    if (!cell) continue;
    auto& fade = SceneHelper::GetOrAddComponent<AlphaTween>(*cell);
    fade.duration = seconds;
    fade.Play([fade = Live(fade)] {  // the grid reuses the cell
      fade->Reset();
      destroy(*fade);
    });
  }
}

void ItemSelectGrid::clearTween() {
  // The member is emptied before the loop, so a second call finds nothing to do. A cell whose fade
  // has ended has lost its AlphaTween and is skipped; one that is still fading gets its look back
  // and is hidden.
  for (auto& cell : std::exchange(tweenObjs_, List<Live<Node>>(empty))) {
    auto fade = cell ? cell->get<AlphaTween>() : nullptr;
    if (!fade) continue;
    fade->Reset();
    destroyNow(*fade);
    cell->setActive(false);
  }
}

// --- items, pets and vehicles

template <class T>
void ItemSelectGrid::ListSupplier<T>::RefreshList() {
  if (handler_) handler_->RefreshItems(items_);
  // Has to follow the update of items_, so that the selection holds nothing that is no longer
  // offered.
  selecteds_.removeIf([&](auto& picked) { return !items_.contains(picked); });
}

template <class T>
void ItemSelectGrid::ListSupplier<T>::SetNotSelectedIcon(ItemIconWidget& icon, int idx) {
  auto element = items_[idx];
  icon.Set(element);
  auto checkers = handler_ ? handler_->GetCheckers(element) : empty;
  // An empty list of checkers passes. The result only picks the symbol: a selected item shows
  // Minus even if a checker fails.
  bool passes = !checkers.any([](auto& checker) { return !checker->Check(); });
  GUIHelper::longButtonOf(icon.node()).setDisable(checkers);  // creates the icon's button if the icon isn't awake yet
  // Captures the id instead of idx, since the list may have changed by the time of the click. The
  // Ref keeps the supplier alive as long as the icon has the callback.
  icon.callback = [self = Ref(this), id = element->Id](ItemIconWidget&) { self->OnListItemClicked(id); };
  using enum ItemIconWidget::AddIcon;
  icon.SetAddIcon(IsSelected(element->Id) ? Minus : passes ? Plus : Disabled);
}

template <class T>
void ItemSelectGrid::ListSupplier<T>::SetSelectedIcon(ItemIconWidget& icon, int idx) {
  auto element = selecteds_[idx];
  if (items_.contains(element))
    icon.Set(element);
  else
    icon.Clear();
  icon.callback = [self = Ref(this), id = element->Id](ItemIconWidget&) { self->OnListItemClicked(id); };
  icon.SetAddIcon(ItemIconWidget::AddIcon::Minus);
}

template <class T>
void ItemSelectGrid::ListSupplier<T>::OnListItemClicked(uint64_t id) {
  // A click toggles the selection. Deselecting needs no permission, while adding requires that the
  // item is still offered and that the handler agrees. A refused click returns before onChanged(),
  // so the handler hears only of real changes.
  if (IsSelected(id)) {
    RemoveSelected(id);
  } else {
    auto element = items_.getIf([=](auto& item) { return item->Id == id; });
    if (!element || !handler_ || !handler_->CheckToAdd(element)) return;
    selecteds_.add(element);
  }
  if (handler_) handler_->onChanged();
}

template <class T>
int ItemSelectGrid::ListSupplier<T>::SetDefaultSelect(int maxCount) {
  // Earlier selections count towards maxCount. With maxCount 3, five items and only the last one
  // selected, the first two are added and the loop stops at 3. The result is the size of the whole
  // selection, not the number added.
  for (int i = 0; i < std::min(maxCount, items_.size()) && selecteds_.size() < maxCount; ++i)
    if (!IsSelected(items_[i]->Id) && handler_ && handler_->CheckToAdd(items_[i])) selecteds_.add(items_[i]);
  return selecteds_.size();
}

template <class T>
bool ItemSelectGrid::ListSupplier<T>::IsSelected(uint64_t id) const {
  return selecteds_.any([=](auto& element) { return element->Id == id; });
}

template <class T>
void ItemSelectGrid::ListSupplier<T>::GetSelectedItemIds(List<Ref<ISchema>>& items, List<Ref<MaterialSchema>>&) const {
  for (auto& element : selecteds_) items.add(element);
}

template <class T>
void ItemSelectGrid::ListSupplier<T>::AddSelecteds(const List<uint64_t>& ids) {
  // Goes through items_ rather than ids, so unknown ids are ignored, repeated ones add nothing
  // twice, and new entries follow the order of the offer.
  for (auto& element : items_)
    if (ids.contains(element->Id) && !IsSelected(element->Id)) selecteds_.add(element);
}

template <class T>
void ItemSelectGrid::ListSupplier<T>::RemoveSelected(uint64_t id) {
  selecteds_.removeIf([=](auto& element) { return element->Id == id; });
}

// The bodies of the template are in this .cpp, so other files can link only the types instantiated
// here.
template class ItemSelectGrid::ListSupplier<ItemSchema>;
template class ItemSelectGrid::ListSupplier<PetSchema>;
template class ItemSelectGrid::ListSupplier<VehicleSchema>;

// --- materials

using Materials = ItemSelectGrid::ListSupplierMaterial;

void Materials::RefreshList() {
  if (handler_) handler_->RefreshItems(items_);
  for (auto& picked : selecteds_) {
    // Selected stacks are separate records and are matched by type. If 8 were selected and the
    // stack has shrunk to 5, 5 stay selected; if the stack is gone, the number becomes 0 and the
    // entry is removed below.
    auto stack = items_.getIf([&](auto& offered) { return offered->subId == picked->subId; });
    picked->num = stack ? std::min(picked->num, stack->num) : 0;
  }
  selecteds_.removeIf([](auto& picked) { return picked->num <= 0; });
}

int Materials::GetSelectedNum(int itemType) const {
  auto picked = selecteds_.getIf([=](auto& material) { return material->subId == itemType; });
  return picked ? picked->num : 0;
}

// The cast keeps the low 32 bits, so an int type that was widened to uint64_t comes back
// unchanged.
bool Materials::IsSelected(uint64_t id) const { return GetSelectedNum(int(uint32_t(id))) > 0; }

void Materials::GetSelectedItemIds(List<Ref<ISchema>>&, List<Ref<MaterialSchema>>& materials) const {
  materials.addAll(selecteds_);
}

void Materials::SetNotSelectedIcon(ItemIconWidget& icon, int idx) {
  auto stack = items_[idx];
  // The list shows what is left to select: 6 for a stack of 10 with 4 selected. The lower bound
  // covers a stack that has shrunk below the selected number.
  icon.Set(stack, std::max(0, stack->num - GetSelectedNum(stack->subId)));
  GUIHelper::longButtonOf(icon.node()).setDisable(handler_ ? handler_->GetCheckers(stack) : empty);
  icon.callback = [self = Ref(this), stack](ItemIconWidget&) { self->OnListItemClicked(stack); };
}

void Materials::SetSelectedIcon(ItemIconWidget& icon, int idx) {
  auto picked = selecteds_[idx];
  icon.Set(items_.getIf([&](auto& stack) { return stack->subId == picked->subId; }), picked->num);
  icon.callback = [self = Ref(this), picked](ItemIconWidget&) {
    // A click here gives back the whole selected part, not a single piece.
    self->selecteds_.removeAll(picked);
    if (self->handler_) self->handler_->onChanged();
  };
  icon.SetAddIcon(ItemIconWidget::AddIcon::Minus);
}

void Materials::OnListItemClicked(const Ref<MaterialSchema>& stack) {
  // With 10 in the stack and 4 selected, 6 are left and the split widget asks how many. With 9
  // selected, the last one is added without asking.
  int left = stack->num - GetSelectedNum(stack->subId);
  if (left <= 0) return;
  if (left == 1) return AddToSelected(stack->subId, 1);
  split_->Set(stack, 1, left, [self = Ref(this)](const Ref<MaterialSchema>& asked, int num) {
    self->AddToSelected(asked->subId, num);
  });
  split_->Show(true);
}

void Materials::AddToSelected(int itemType, int num) {
  // There is one entry per type, which is why GetSelectedNum() can stop at the first match. A new
  // entry is a record of its own, so raising its number doesn't touch the offered stack.
  if (auto picked = selecteds_.getIf([=](auto& material) { return material->subId == itemType; }))
    picked->addNum(num);
  else
    selecteds_.add(make<MaterialSchema>(0, itemType, num));
  if (handler_) handler_->onChanged();
}

}  // namespace Kelvo
