/*
 * Lets the player pick an item type by typing a part of its name. The names of all tradable items
 * are built once per language and kept in `list_` in a form that can be compared; each change of
 * the input filters them into `filteredList_`, from which the grid draws its cells. A click on a
 * cell passes its item through OnSelected to the listeners of `callback`. The grid stays hidden
 * behind a hint until enough letters are typed.
 */
#include "Kelvo/screens/exchange/ExchangeSearchItemBtnsWidget.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainIconRow.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeSearchItemBtn, ExchangeSearchItemBtnsWidget)

using SceneHelper::setActive;

// --- ExchangeSearchItemBtn

void ExchangeSearchItemBtn::plain(Node& node) {
  using namespace PlainParts;
  PlainIconRow row(node, 56, 1);
  selected = addPlate(node, "selected", chosen, look.round).node();
  icon = row.addIcon();
  tmp_name = row.addLine("name", 0, look.normal);
  skipPlainFields(node, {"availableClasses"});
}

void ExchangeSearchItemBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ExchangeSearchItemBtn::OnSearch);
}

// Cells are filled again for other items, so all state is replaced and drawn at once.
void ExchangeSearchItemBtn::Set(Ptr<const ItemData> itemData, bool isSelected, Callback<Ptr<const ItemData>> callback) {
  itemData_ = itemData;
  callback_ = std::move(callback);
  setActive(selected, isSelected);
  InvalidateNow();
}

void ExchangeSearchItemBtn::OnSearch() {
  if (callback_) callback_(itemData_);
}

void ExchangeSearchItemBtn::DoInvalidate() {
  if (!itemData_) return;
  if (icon) icon->Set(itemData_->id, false);
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildName(itemData_->id));
  // Hidden here because a layout other than the plain one may contain it.
  if (availableClasses) availableClasses->node().setActive(false);
}

// --- ExchangeSearchItemBtnsWidget

void ExchangeSearchItemBtnsWidget::plain(Node& node) {
  input = addPlain<TextInput>(node, "Name");
  auto& hint = addPlain<Label>(node, "hint");
  hint.colour = look.faint;
  PlainParts::localize(hint, "exchange", "typemore");
  typeMore = hint.node();
  grid = addPlainGrid(node, "grid", {look.column, 72});
}

void ExchangeSearchItemBtnsWidget::onWake() {
  if (input) input->onChanged.add(*this, &ExchangeSearchItemBtnsWidget::OnInputChanged);
}

void ExchangeSearchItemBtnsWidget::showPanel() {
  node().setActive(true);
  OnSearchItemType(false);
  Invalidate();
}

// Needs at least two characters: "a" still shows the hint, "ab" shows the results.
bool ExchangeSearchItemBtnsWidget::typeEnough() const { return input && input->text().length() > 1; }

void ExchangeSearchItemBtnsWidget::OnSelected(Ptr<const ItemData> itemData) {
  Invalidate();
  // A null item, as passed by OnClear, is reported as an empty ItemType.
  callback.raise(itemData ? itemData->id : ItemType());
}

void ExchangeSearchItemBtnsWidget::OnInputChanged(const Text&) {
  OnSearchItemType(true);
  Invalidate();
  if (grid) grid->setPos(0);
}

void ExchangeSearchItemBtnsWidget::OnSearchItemType(bool changed) {
  // Names depend on the language, so a change of language makes the stored ones useless. If the
  // item table wasn't there at the last attempt, the list is still empty and is built now.
  bool isBuilt = !list_.empty() && language_ == LocalStringMgr::CurLang();
  if (!isBuilt) build();
  // A rebuild needs a new filtering even if the text is the same. Otherwise, reopening the panel
  // keeps the earlier results.
  if (!isBuilt || changed) filter();
  if (!grid) return;
  grid->show<ExchangeSearchItemBtn>(
      *this, [](ExchangeSearchItemBtnsWidget& self) { return self.filteredList_.size(); },
      [](ExchangeSearchItemBtnsWidget& self, int idx, ExchangeSearchItemBtn& cell) {
        cell.Set(self.filteredList_[idx], false, whileAlive(self, &ExchangeSearchItemBtnsWidget::OnSelected));
      });
}

// Converts a text to lower case, including letters with accents.
static std::string comparable(std::string_view text) {
  auto result = lower(text);
  // In UTF-8, the capitals from U+00C0 to U+00DE are the byte C3 followed by 80 to 9E, and their
  // small forms lie 0x20 higher: "É" is C3 89 and becomes C3 A9, "é". 97 is left out because it is
  // the multiplication sign, and 9F because it is "ß", already a small letter.
  for (size_t i = 1; i < result.size(); ++i)
    if (uint8_t letter = uint8_t(result[i]);
        result[i - 1] == '\xc3' && letter >= 0x80 && letter < 0x9f && letter != 0x97)
      result[i] = char(letter + 0x20);
  return result;
}

void ExchangeSearchItemBtnsWidget::build() {
  list_.clear();
  language_ = LocalStringMgr::CurLang();
  auto items = Data::table<ItemTable>();
  if (!items) return;
  for (auto [type, row] : items->GetAll())
    if (!row->disabled && !row->GetFlag(ItemFlag::NoTrade))
      list_.push_back({row.get(), comparable(ItemDescTool::BuildName(type, false, true))});
  // Sorts by level, then by id: level 3 with id 9 comes before level 5 with id 1. The filter keeps
  // this order.
  std::ranges::sort(list_, {}, [](auto& entry) { return std::pair(entry.itemData->level, entry.itemData->id); });
}

void ExchangeSearchItemBtnsWidget::filter() {
  // The input gets the same conversion as the stored names, so case doesn't matter. With too short
  // a text, `typed` is empty and all entries pass.
  auto typed = typeEnough() ? comparable(input->text()) : "";
  filteredList_ = empty;
  for (auto& entry : list_)
    if (typed.empty() || entry.name.find(typed) != std::string::npos) filteredList_.add(entry.itemData);
}

void ExchangeSearchItemBtnsWidget::DoInvalidate() {
  bool enough = typeEnough();
  if (grid) grid->node().setActive(enough);
  setActive(typeMore, !enough);
  // Refreshes the grid only after it has been made active above, and not at all while the hint
  // replaces it.
  if (grid && enough) grid->Refresh(true);
}

}  // namespace Kelvo
