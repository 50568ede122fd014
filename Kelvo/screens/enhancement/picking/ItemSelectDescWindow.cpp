/*
 * Shows the name and description of one item or one material and passes the shown record to a
 * callback when the player presses the button. Each Set() stores its record and nulls the other,
 * so at most one is set, and DoInvalidate() and OnSelect() branch on that.
 */
#include "Kelvo/screens/enhancement/picking/ItemSelectDescWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemSelectDescWindow)

void ItemSelectDescWindow::onWake() { GUIHelper::AddButtonHandler(Btn_Select, *this, &ItemSelectDescWindow::OnSelect); }

void ItemSelectDescWindow::Set(const Ref<ItemSchema>& item) {
  item_ = item;
  material_ = nullptr;
  Invalidate();
}

void ItemSelectDescWindow::Set(const Ref<MaterialSchema>& material) {
  item_ = nullptr;
  material_ = material;
  Invalidate();
}

void ItemSelectDescWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // Switched on each refresh, not only for items: a material shown after an item would otherwise
  // keep the item's options visible.
  SceneHelper::setActive(tmp_strengthen, bool(item_));
  SceneHelper::setActive(option, bool(item_));
  if (item_) {
    ItemDescTool::Build(item_, tmp_name, tmp_desc, option);
    GUIHelper::setParamToLocalString(tmp_strengthen, {int(item_->strengthen.value)});
  } else if (material_) {
    ItemDescTool::Build(material_->type(), tmp_name, tmp_desc);
  }
}

void ItemSelectDescWindow::OnSelect() {
  // Calling an unset std::function throws, hence the tests.
  if (item_ && onSelectedItem) onSelectedItem(item_);
  if (material_ && onSelectedMaterial) onSelectedMaterial(material_);
  Close();
}

}  // namespace Kelvo
