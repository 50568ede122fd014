/*
 * Builds the Skip button over the screen and calls onSkip once the player has confirmed.
 */
#include "Kelvo/quests/TutorialOverlayWindow.h"

#include "engine/ui/Control.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TutorialOverlayWindow)

void TutorialOverlayWindow::onWake() { GUIHelper::AddButtonHandler(Btn_Skip, *this, &TutorialOverlayWindow::OnSkip); }

void TutorialOverlayWindow::OnSkip() {
  MessageWindow::ask("tutorial.confirmskip", *this, [](TutorialOverlayWindow& self) {
    // Only reports the decision. The window stays open, since its Close() refuses, and whoever set
    // onSkip has to end the tutorial.
    if (self.onSkip) self.onSkip();
  });
}

void TutorialOverlayWindow::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  auto& button = addTextButton(node, "Btn_Skip", {}, {110, look.line}, "Skip");
  pin(button.node(), {0.5f, 1}, {});
  // Each orientation has its own offset, because the panels around the button are arranged
  // differently.
  auto& place = button.node().add<PositionByOrientation>();
  place.landscape = {300, -16};  // between the wave's panel and the map
  place.portrait = {52, -12};    // above the wave's panel, beside the map
  Btn_Skip = button;
  showCloseBtn = showCloseBtnLine = false;
}

}  // namespace Kelvo
