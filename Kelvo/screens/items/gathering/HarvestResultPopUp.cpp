/*
 * Shows the result of gathering for a few seconds. `plain` builds a panel with the text for a
 * success and a plate for a failure, and `Show` switches that plate, opens the pop-up and starts
 * its closing delay.
 */
#include "Kelvo/screens/items/gathering/HarvestResultPopUp.h"

#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(HarvestResultPopUp)

void HarvestResultPopUp::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  node.add<AvoidOverlap>();
  const Vector2 size{200, look.line};
  auto& panel = addPicture(node, "Panel", {}, size, look.panel, look.round);
  pin(panel.node(), {0.5f, 1}, {0, -194});
  addText(panel.node(), "gathered", {}, size, look.normal).setText("Gathered");
  // Only this plate is switched by `Show`; the text for a success stays active.
  auto& failed = addPlate(panel.node(), "failed", look.disabled, look.round);
  addText(failed.node(), "text", {}, size, look.normal).setText("Nothing found");
  node.get<HarvestResultPopUp>()->failed = failed.node();
}

void HarvestResultPopUp::Show(bool succeed) {
  SceneHelper::setActive(failed, !succeed);
  DoShow();
  Close(closeDelay);
}

}  // namespace Kelvo
