/*
 * Applies one visibility or invalidation to a list of nodes, skipping null entries.
 */
#include "Kelvo/ui/controls/UIStateSelector.h"

#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

void showParts(const List<Live<Node>>& parts, bool on) {
  // Looping over a separate List object keeps the loop valid if Show() leads to the caller's list
  // being replaced.
  for (auto& part : List(parts)) {
    if (!part) continue;
    if (auto widget = part->get<WidgetBase>())
      widget->Show(on);
    else
      part->setActive(on);
  }
}

void invalidateParts(const List<Live<Node>>& parts) {
  for (auto& part : List(parts))
    if (auto widget = part ? part->get<WidgetBase>() : nullptr) widget->Invalidate();
}

}  // namespace Kelvo
