#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"

#include <climits>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainIconRow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ShortcutManageSlot, ShortcutManageItem, ShortcutManageWindow)

// Returns the item in a slot, or null if the bag has none of it.
static Ptr<const ItemData> heldIn(ShortcutSlotIdx slot) {
  auto slots = ShortcutSlotDataMgr::Instance;
  auto unit = slots ? slots->getDataUnit(slot) : nullptr;
  auto team = Session::getTeamInfo();
  bool held = unit && team && team->inventory->countMaterial(ItemType(unit->targetId)) > 0;
  return held ? Data::GetItemData(ItemType(unit->targetId)) : nullptr;
}

// --- ShortcutManageSlot

void ShortcutManageSlot::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {look.icon, look.icon}, look.row);
  icon = addPicture(node, "icon", {}, Vector2::one * (look.icon - look.gap), {0, 0, 0, 0});
  smallicon = addPicture(node, "smallicon", {-18, 18}, {16, 16}, {0, 0, 0, 0});
  auto& automatic = addPicture(node, "auto", {18, 18}, {12, 12}, {0.35f, 0.9f, 0.45f});
  automatic.round = 6;
  autoObj = automatic.node();
  auto& mark = addPlate(node, "chosen", chosen);
  mark.round = look.round;
  selectObj = mark.node();
  btnSelect = node.add<Button>();
}

void ShortcutManageSlot::onWake() {
  GUIHelper::AddButtonHandler(btnSelect, *this, [](ShortcutManageSlot& self) {
    if (self.parentWindow_) self.parentWindow_->onClick_SlotSelect(self.slot_);
  });
}

void ShortcutManageSlot::initSlot(ShortcutManageWindow& parent, int slotNum) {
  parentWindow_ = parent;
  slot_ = ShortcutSlotIdx(slotNum);
  Refresh();
}

void ShortcutManageSlot::Refresh() {
  SceneHelper::setActive(selectObj, parentWindow_ && parentWindow_->getCurSelectSlotNum() == slot_);
  auto item = heldIn(slot_);
  SceneHelper::setActive(icon, bool(item));
  if (item) GUIHelper::setSprite(icon, ItemDescTool::getIcon(*item));
  SceneHelper::setActive(autoObj, item && ShortcutSlotDataMgr::Instance->IsSlotAutoUse(slot_));
  auto skill = item ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  auto mark = ItemDescTool::getSlotIconPath(skill ? skill->buffType : 0);
  SceneHelper::setActive(smallicon, !mark.isAbsent());
  if (!mark.isAbsent()) GUIHelper::setSprite(smallicon, mark);
}

void ShortcutManageItem::Set(const Ref<MaterialSchema>& entry) {
  icon->Set(entry);
  tmp_name->setText(ItemDescTool::BuildName(entry->itemType()));
}

void ShortcutManageItem::plain(Node& node) {
  PlainIconRow row(node, 48, 1);
  icon = row.addIcon();
  tmp_name = row.addLine("name", 0, look.normal);
}

// --- ShortcutManageWindow

// Arranges the slots as in the bar, with a row for each page.
void ShortcutManageWindow::plain(Node& node) {
  using namespace PlainParts;
  constexpr int rows = 3, slotsOfRow = 6;
  constexpr float step = look.icon + look.gap;
  auto& slots = addPart(node, "slots", {}, {slotsOfRow * step - look.gap, rows * step - look.gap});
  auto& cells = slots.add<GridLayout>();
  cells.setCell({look.icon, look.icon});
  cells.setSpacing({look.gap, look.gap});
  cells.setLines(GridLines::Columns, slotsOfRow);
  for (int i = 0; i < rows * slotsOfRow; ++i)
    shortcutManageSlots.add(addPlain<ShortcutManageSlot>(slots, "Slot" + std::to_string(i)));
  grid = addPlain<SmartGrid>(node, "items");
}

void ShortcutManageWindow::onWake() {
  thresholds_.init(*this, hpPortionRate, mpPortionRate);
  GUIHelper::AddButtonHandler(bgClose, *this, [](ShortcutManageWindow& self) { self.Close(); });
  auto change = [&](Live<Button> button, void (*action)(ShortcutSlotDataMgr&, ShortcutSlotIdx)) {
    GUIHelper::AddButtonHandler(button, *this, [action](ShortcutManageWindow& self) {
      if (auto slots = ShortcutSlotDataMgr::Instance) action(*slots, self.curSelectSlotNum_);
      self.refreshSlots();
    });
  };
  change(btnRemoveSlot, [](auto& slots, auto slot) { slots.removeSlotBySlotNum(slot, true); });
  change(btnAutouse, [](auto& slots, auto slot) { slots.setSlotAutoUse(slot, true); });
  change(btnAutouseStop, [](auto& slots, auto slot) { slots.setSlotAutoUse(slot, false); });
  if (auto slots = ShortcutSlotDataMgr::Instance)
    slots->onShortcutChanged.add(*this, [](ShortcutManageWindow& self) {
      if (self.isActiveAndEnabled()) self.refreshSlots();
    });
}

void ShortcutManageWindow::Show(bool show) {
  WidgetWindow::Show(show);
  if (show) initShortcutManage();
}

void ShortcutManageWindow::initShortcutManage() {
  node().setIndex(INT_MAX);  // in front of its siblings
  setGridPosFirst();
  for (int i = 0; i < shortcutManageSlots.size(); ++i) shortcutManageSlots[i]->initSlot(*this, i);
  DoInvalidate();
  refreshSlots();
}

void ShortcutManageWindow::onDisable() { thresholds_.send(); }

void ShortcutManageWindow::loadItems() {
  List<Ref<MaterialSchema>> able = empty;
  if (auto team = Session::getTeamInfo())
    for (auto& entry : team->inventory->stackables)
      if (auto item = Data::GetItemData(entry->itemType()); item && item->isShortcutAble()) able.add(entry);
  grid->show<ShortcutManageItem>(*this, able, [](ShortcutManageWindow& self, auto& entry, auto& cell) {
    cell.Set(entry);
    SmartGridItem::Set(cell.node(), int(entry->itemType()), self, [](ShortcutManageWindow& self, int itemType) {
      if (auto slots = ShortcutSlotDataMgr::Instance) slots->setSlot(self.curSelectSlotNum_, itemType);
    });
  });
}

void ShortcutManageWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  loadItems();
  thresholds_.reload();
  if (std::exchange(gridPosReset_, false)) grid->setPos(0);
}

void ShortcutManageWindow::onClick_SlotSelect(ShortcutSlotIdx slot) {
  curSelectSlotNum_ = slot;
  refreshSlots();
}

void ShortcutManageWindow::refreshSlots() {
  for (auto& slot : shortcutManageSlots) slot->Refresh();
  refreshButtons();
}

void ShortcutManageWindow::refreshButtons() {
  auto item = heldIn(curSelectSlotNum_);
  bool mayRun = item && item->shortcutType != ShortcutType::NotAutoGroup;
  bool runs = mayRun && ShortcutSlotDataMgr::Instance->IsSlotAutoUse(curSelectSlotNum_);
  SceneHelper::setActive(btnAutouse, !runs);
  SceneHelper::setActive(btnAutouseStop, runs);
  GUIHelper::SetInteractable(btnAutouse, mayRun);
  GUIHelper::SetInteractable(btnRemoveSlot, bool(item));
}

}  // namespace Kelvo
