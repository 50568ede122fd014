/*
 * Adds to CompanionWindow what vehicles need: a sale that can be opened and closed, a tutorial for
 * owners of a vehicle, and closing once the period check leaves none.
 */
#include "Kelvo/screens/pets/VehicleWindow.h"

#include "engine/ui/Control.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/pets/PetCombineWidget.h"
#include "Kelvo/screens/pets/PetDescPanel.h"
#include "Kelvo/screens/pets/PetSellWidget.h"
#include "Kelvo/screens/pets/PlainCompanionWindow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(VehicleWindow)

void VehicleWindow::plain(Node& node) {
  addPlainCompanionWindow(node, *node.get<VehicleWindow>());
  GuideInfoBtn::addPlain(node, "info_19");
}

void VehicleWindow::onWake() {
  CompanionWindow::onWake();
  setFilter(sell);
}

void VehicleWindow::Show(bool show) {
  // Details left open last time are hidden before the base class shows the window.
  if (show && desc) SceneHelper::setActive(desc->detailPanel, false);
  CompanionWindow::Show(show);
  auto team = Session::getTeamInfo();
  if (auto tutorial = TutorialMgr::Instance; tutorial && show && team && team->hasVehicle())
    tutorial->ShowTutorial(node(), TutorialInfoType::Info_19);
}

bool VehicleWindow::Close() {
  // The sale is closed first, so it isn't still open at the next Show.
  if (sell && sell->isActive()) sell->Close();
  return CompanionWindow::Close();
}

void VehicleWindow::OnSell() {
  if (!sell) return;
  // The cast gives both branches the type void, which the conditional operator needs here.
  sell->isActive() ? (void)sell->Close() : sell->Show(true);
  Invalidate();
}

void VehicleWindow::onSoldMany(const List<Owned>&) { Invalidate(); }

void VehicleWindow::processEndPeriodCheck() {
  CompanionWindow::processEndPeriodCheck();
  // Ownership is tested after the base class has done its own check.
  if (!Session::getTeamInfo()->hasVehicle()) Close();
}

}  // namespace Kelvo
