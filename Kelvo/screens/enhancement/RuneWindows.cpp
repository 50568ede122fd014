/*
 * Runs the rune windows and redraws the rune slots. When RuneCreateWindow opens, it registers
 * itself with the item picker, which asks filter() what to offer and reports the choice to
 * onSelected(); that stores the stone's type and redraws. RuneUpgradeWindow only hands its
 * parameter to the base class, which draws the item.
 */
#include "Kelvo/screens/enhancement/RuneWindows.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RuneCreateWindow, RuneUpgradeWindow, RuneSlotWidget, RunePanelWidget)

// --- RuneCreateWindow

void RuneCreateWindow::plain(Node& node) {
  stone = addPlain<ItemIconWidget>(node, "stone");
  EnhancementParts::explainEmpty(*stone, "itemtypes", "runestone");
  btn = addPlain<Button>(node, "Btn_Make");
  skipPlainFields(node, {"result", "tmp_price", "slider", "tmp_desc"});
}

void RuneCreateWindow::onWake() { GUIHelper::AddButtonHandler(btn, *this, &RuneCreateWindow::OnCreate); }

void RuneCreateWindow::Show(bool show) {
  if (show) {
    // Each opening starts without a chosen stone.
    stoneType = {};
    if (select) select->SetHandler(select->Tab_Consume, nullptr, *this);
    if (select && stone)
      select->node().setParent(stone->node().parent().get(), false);  // keeps this window from covering it
  }
  // Runs on closing too, so that the picker disappears together with the window.
  if (select) select->Show(show);
  WidgetWindow::Show(show);
}

int RuneCreateWindow::filter(const Ref<MaterialSchema>& stack) {
  auto row = stack->data();
  // A stack of 12 rune stones is offered as 12. Other materials, and those without a table row,
  // give 0 and stay hidden.
  return row && row->kindType == ItemKindType::RuneStone ? stack->num : 0;
}

void RuneCreateWindow::onSelected(const Ref<MaterialSchema>& stack) {
  stoneType = stack->type();
  Invalidate();
}

void RuneCreateWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (stone) stone->Set(stoneType, true);
  if (select) select->Invalidate();
}

// --- RuneUpgradeWindow

void RuneUpgradeWindow::plain(Node& node) {
  icon = addPlain<ItemIconWidget>(node, "rune");
  btn = addPlain<Button>(node, "Btn_Improve");
  skipPlainFields(node, {"tmp_price"});
}

void RuneUpgradeWindow::Show(bool show) {
  // Set before the base class shows the window, so that the item is there for the first redraw.
  if (show) Set(getParam<Param>(), true);
  ItemUpgradeWindow::Show(show);
}

// --- rune slots

void RuneSlotWidget::setLocked(bool val) { SceneHelper::setActive(locked, val); }

void RunePanelWidget::DoInvalidate() {
  for (auto& slot : slots)
    if (slot) slot->Invalidate();
}

}  // namespace Kelvo
