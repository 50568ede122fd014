/*
 * Ties an upgrade window to its item picker: the picker is shown and hidden together with the
 * window, and a refresh passes the current pet to the icon and sets the button by upgradable().
 */
#include "Kelvo/screens/pets/PetUpgradeWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetUpgradeWindow)

void PetUpgradeWindow::onWake() { GUIHelper::AddButtonHandler(btn, *this, &PetUpgradeWindow::OnBtn); }

void PetUpgradeWindow::Show(bool show) {
  if (select) {
    // Makes the picker a sibling one place after this window.
    select->node().setParent(node().parent().get(), false);
    select->node().setIndex(node().index() + 1);
    select->Show(show);
  }
  WidgetWindow::Show(show);
}

void PetUpgradeWindow::DoInvalidate() {
  if (select) select->InvalidateNow();
  if (icon) icon->Set(mainPet);
  GUIHelper::SetInteractable(btn, upgradable());
}

}  // namespace Kelvo
