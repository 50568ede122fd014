/*
 * Closes the widget that a button belongs to: a press finds the target, closes it through its
 * WidgetBase or else deactivates the node, and then raises onClose.
 */
#include "Kelvo/ui/windows/CloseWindowBtn.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CloseWindowBtn)

CloseWindowBtn& CloseWindowBtn::addPlain(Node& column, const char* name) {
  return engine::addPlain<Button>(column, name).node().add<CloseWindowBtn>();
}

void CloseWindowBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &CloseWindowBtn::OnClick);
  node().get<ButtonHandler>()->SetAutoRefreshGraphics(false);
}

void CloseWindowBtn::OnClick() {
  // The node found is kept in wnd, so later presses skip the search.
  if (!wnd)
    if (auto widget = node().getAbove<WidgetBase>()) wnd = widget->node();
  if (!wnd) return;
  if (auto widget = wnd->get<WidgetBase>())
    widget->OnCloseWindowBtn();
  else
    wnd->setActive(false);
  onClose.raise();
}

}  // namespace Kelvo
