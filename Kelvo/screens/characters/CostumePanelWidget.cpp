/*
 * Shows the worn costumes of a character in a grid of slots. plain() creates the slots, Set()
 * hands each one the character and the click handler, and DoInvalidate() passes a refresh on to
 * them.
 */
#include "Kelvo/screens/characters/CostumePanelWidget.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CostumePanelWidget)

// Uses the main costume slots. A window that shows the appearance slots changes the slot types.
void CostumePanelWidget::plain(Node& node) {
  auto& grid = node.add<GridLayout>();
  grid.setCell({80, 80});
  grid.setSpacing({look.gap, look.gap});
  grid.setLines(GridLines::Columns, 5);  // same as the equipment panel
  grid.setAlign({0.5f, 1});
  CostumeItemSlot = empty;
  // Relies on the enum values being consecutive. The nine slots fill one line of five and one of
  // four.
  for (int type = int(ItemSlotType::Costume_Set); type <= int(ItemSlotType::Costume_HeadUp); ++type) {
    auto& slot = addPlain<CostumeSlotWidget>(node, toText(ItemSlotType(type)));
    slot.slotType = ItemSlotType(type);
    CostumeItemSlot.add(slot);
  }
}

TabMenu& CostumePanelWidget::addPlainSwitch(Node& column) {
  auto& tab = addPlain<TabMenu>(column, "Costumes");
  // Swaps the two looks, so the tab is highlighted while it is not selected.
  std::swap(tab.on, tab.off);
  return tab;
}

void CostumePanelWidget::Set(const Ref<MonsterInfo>& who, bool allowCheckStat, Callback<ItemSlotWidget&> onClick) {
  // The slots are weak references, so one that is gone is skipped.
  for (auto& slot : CostumeItemSlot)
    if (slot) slot->SetMonster(who, 0, allowCheckStat, onClick);
  Invalidate();
}

void CostumePanelWidget::DoInvalidate() {
  for (auto& slot : CostumeItemSlot)
    if (slot) slot->DoInvalidate();
}

}  // namespace Kelvo
