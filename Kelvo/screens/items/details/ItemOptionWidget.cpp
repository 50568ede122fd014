/*
 * Shows the options of an item, either slot by slot or as a compact list. ItemOptionWidget has a
 * fixed element for each slot and makes it show an option, a free slot or nothing. ItemOptionGrid
 * collects the options that aren't 0 and lets its grid fill cells from that list. Both hand the
 * option to an ItemOptionElem, which looks up its ability and amount in the option table. The
 * ItemDescTool functions write the name and description for the item's type, then pass the item to
 * one of the two.
 */
#include "Kelvo/screens/items/details/ItemOptionWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/enhancement/ItemOptionWindow.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemOptionElem, ItemOptionWidget, ItemOptionGrid)

void ItemOptionGrid::plain(Node& node) { node.get<ItemOptionGrid>()->grid = addPlain<SmartGrid>(node, "grid"); }

void ItemOptionElem::plain(Node& node) {
  node.get<ItemOptionElem>()->tmp_val = addPlain<Label>(node, "value");
  skipPlainFields(node, {"deleteBtn", "eff", "empty"});
}

void ItemOptionElem::onWake() {
  if (deleteBtn) GUIHelper::AddButtonHandler(deleteBtn, *this, &ItemOptionElem::removeOption);
}

void ItemOptionElem::Set(int slot, int option) {
  // Kept for removeOption(), which has to name both the slot and the option.
  opt = option;
  curSlot = slot;
  MonsterAbilityType type = MonsterAbilityType::None;
  Ref<Amount> amount;
  // getBuff() returns its results through `type` and `amount`. Without the table they stay None
  // and null, and the type label is emptied.
  if (auto options = Data::table<ItemOptionListTable>()) options->getBuff(option, type, amount);
  if (tmp_type) tmp_type->setText(amount ? MonsterDescTool::BuildAbilityTypeName(type) : "");
  if (tmp_val) tmp_val->setText(MonsterDescTool::BuildAmount(amount));
  SceneHelper::setActive(icon, true);
  SceneHelper::setActive(deleteBtn, true);
  MonsterDescTool::setAbilityIcon(icon, type);
}

// Leaves opt and curSlot at their last values; the button that would use them is hidden.
void ItemOptionElem::Clear() {
  for (auto& label : {tmp_type, tmp_val})
    if (label) label->setText("");
  SetEnableEff(false);
  SceneHelper::setActive(icon, false);
  SceneHelper::setActive(deleteBtn, false);
}

void ItemOptionElem::SetEnableEff(bool on) { SceneHelper::setActive(eff, on); }

void ItemOptionElem::removeOption() {
  // Copies the slot and option, because the element may show something else by the time the player
  // answers.
  MessageWindow::ask("option.delete", [slot = curSlot, option = opt] {
    if (auto window = WindowManager::get<ItemOptionWindow>(true)) window->removeOption(slot, option);
  });
}

void ItemOptionWidget::plain(Node& node) {
  for (int i = 0; i < ItemSchema::MaxTotalSlotCount; ++i)
    options.add(addPlain<ItemOptionElem>(node, "option" + std::to_string(i)));
}

void ItemOptionWidget::Set(const Ref<ItemSchema>& item) {
  auto rules = Data::table<ItemUpgradeTable>();
  // Without the table the limit is 0: no slot counts as free, but existing options still appear.
  Set(item->option0, item->option1, item->option2, item->option3,
      rules ? rules->getMaxOptionNum(OptionSlotNum(item->optionSlotGrade.value)) : 0);
}

void ItemOptionWidget::Set(int option0, int option1, int option2, int option3, int maxSlotNum) {
  int slot = 0;
  for (int option : {option0, option1, option2, option3}) {
    // A slot without an element is skipped but still counted, so later options keep their slot
    // numbers.
    if (auto elem = options.get(slot)) DoSet(slot, *elem, option, maxSlotNum);
    ++slot;
  }
}

void ItemOptionWidget::DoSet(int slotNum, ItemOptionElem& elem, int option, int maxSlotNum) {
  // With a limit of 2 and options 5, 0, 0, 0, slot 0 shows its option, slot 1 is free if
  // showEmptySlot is set, and slots 2 and 3 are hidden. An option beyond the limit is still shown.
  bool isFree = option == 0 && slotNum < maxSlotNum && showEmptySlot;
  elem.node().setActive(option != 0 || isFree);
  SceneHelper::setActive(elem.empty, isFree);
  if (option != 0)
    elem.Set(slotNum, option);
  else
    elem.Clear();
}

void ItemOptionGrid::Set(const Ref<ItemSchema>& item) {
  options_ = empty;
  for (int slot = 0; slot < ItemSchema::MaxTotalSlotCount; ++slot)
    if (int option = item->GetOption(slot)) options_.add(option);
  // options_ is filled before this check, so count() is right even without a grid.
  if (!grid) return;
  grid->show<ItemOptionElem>(
      *this, [](ItemOptionGrid& self) { return self.options_.size(); },
      [](ItemOptionGrid& self, int idx, ItemOptionElem& cell) { cell.Set(idx, self.options_[idx]); });
}

void ItemDescTool::Build(const Ref<ItemSchema>& item, Live<Label> name, Live<Label> desc,
                         Live<ItemOptionWidget> option) {
  Build(item->itemType(), name, desc);
  if (option) option->Set(item);
}

void ItemDescTool::Build(const Ref<ItemSchema>& item, Live<Label> name, Live<Label> desc, Live<ItemOptionGrid> option) {
  Build(item->itemType(), name, desc);
  if (option) option->Set(item);
}

}  // namespace Kelvo
