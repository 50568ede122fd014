/*
 * Shows what a craft has yielded, as a grid of icons and a text with the numbers of attempts and
 * results. Both setters fill the grid and hand the total to show(). An effect started by
 * startEff() delays closing: a click during it is only remembered, and the routine closes the
 * window when its time is up.
 */
#include "Kelvo/screens/enhancement/crafting/ItemCraftResultWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemCraftResultWindow)

void ItemCraftResultWindow::plain(Node& node) {
  node.name = "MadeWindow";  // the name gives it the plain look of a window
  tmp_resultCount = addPlain<Label>(node, "tries");
  PlainParts::localize(*tmp_resultCount, "ItemCraftWindow", "results");
  grid = addPlainGrid(node, "made", Vector2::one * 96);
  grid->setEmptyText("ItemCraftWindow", "nothingmade");
  btnClose = addPlain<Button>(node, "Btn_Done").node();
  skipPlainFields(node, {"multiResult", "singleResult", "icon", "tmp_itemName"});
}

void ItemCraftResultWindow::onWake() { GUIHelper::AddButtonHandler(btnClose, *this, &ItemCraftResultWindow::OnClick); }

void ItemCraftResultWindow::show(int tryCount, int resultCount) {
  SceneHelper::setActive(singleResult, false);
  SceneHelper::setActive(multiResult, true);
  GUIHelper::setParamToLocalString(tmp_resultCount, {tryCount, resultCount});
}

void ItemCraftResultWindow::clearPrevData(int tryCount) {
  if (grid) grid->Clear();
  show(tryCount, 0);
}

void ItemCraftResultWindow::setItems(int tryCount, const List<Ref<ItemSchema>>& items) {
  if (grid) grid->show<ItemIconWidget>(items);
  show(tryCount, items.size());
}

void ItemCraftResultWindow::setMaterials(int tryCount, const List<Ref<MaterialSchema>>& materials) {
  if (grid) grid->show<ItemIconWidget>(materials);
  // Counts pieces, not stacks: stacks of 3 and 5 make two icons but a result of 8. setItems()
  // counts each item as one.
  show(tryCount, materials.sum([](auto& stack) { return stack->num; }));
}

void ItemCraftResultWindow::OnClick() {
  if (isEffecting())
    isClosing_ = true;
  else
    Close();
}

void ItemCraftResultWindow::startEff(float delay) {
  // The older routine must not run on, or it could act on a click before the new delay has passed.
  stop(effect_);
  effect_ = start(doStartEff(delay));
}

Routine ItemCraftResultWindow::doStartEff(float delay) {
  // A click remembered from an earlier, stopped effect must not close the window after this one.
  isClosing_ = false;
  co_await seconds(delay);
  if (std::exchange(isClosing_, false)) Close();
}

}  // namespace Kelvo
