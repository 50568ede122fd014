/*
 * Fills a window with the details of one NPC and sends the hero there when its button is pressed.
 * Set() stores the target that linkAction() later uses.
 */
#include "Kelvo/world/npcs/NpcInfoWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NpcInfoWindow)

// Leaves out values that no NPC has yet.
void NpcInfoWindow::plain(Node& node) {
  skipPlainFields(node, {"tmp_level", "tmp_tribe", "tmp_attproperty", "tmp_specialability"});
}

void NpcInfoWindow::onWake() {
  WidgetWindow::onWake();
  GUIHelper::AddButtonHandler(btnAction, *this, &NpcInfoWindow::linkAction);
}

void NpcInfoWindow::Set(Live<LobbyNpc> lobbyNpc) {
  Show(true);
  CloseBtn::OnShowWindow(*this, true);  // makes the shared close button close this window
  targetNpc_ = lobbyNpc;
  auto& point = *lobbyNpc->npcPoint();
  if (portrait) portrait->Set(point.race, false, false);
  tmp_name->setText(lobbyNpc->getTagName());
  // Can be null in the plain layout, for which plain() leaves out this label and the three below.
  if (tmp_level) tmp_level->setText(format("{0}", point.level));
  for (auto& unknown : {tmp_tribe, tmp_attproperty, tmp_specialability})
    if (unknown) unknown->setText("-----");
  // Normal NPCs get no button, so for them the window is there for information alone.
  btnAction->node().setActive(point.npcType != NpcType::Normal);
}

void NpcInfoWindow::linkAction() {
  // The NPC may have been removed while the window was open.
  if (!targetNpc_) return;
  if (auto control = MainUI::heroControlWidget()) control->moveToNpc(targetNpc_);
  Close();
}

}  // namespace Kelvo
