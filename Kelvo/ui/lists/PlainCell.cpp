/*
 * Replaces an empty cell template by one built from the component class, and leaves templates with
 * content alone.
 */
#include "Kelvo/ui/lists/PlainCell.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"

namespace Kelvo {

bool PlainCell::change(Live<Node>& cell, const ComponentClass& type) {
  if (!cell) return false;
  auto parts = cell->components();
  // Once holder_ exists, the template was made here and may be replaced for another class.
  bool isDrawn = !holder_ && (parts.size() > 1 || cell->childCount() > 0);
  if (isDrawn || std::any_of(parts.begin(), parts.end(), [&](auto* part) { return &part->type() == &type; }))
    return false;
  // Must be asked before the replacement, because the new template hangs under holder_, outside
  // the window.
  bool isInWindow = bool(cell->getAbove<PlainWindow>());
  holder_ = make<Node>("");
  cell = addPlain(*holder_, "Cell", type).node();
  if (isInWindow)  // buttons of cells aren't highlighted inside a window
    for (auto& button : cell->getBelow<Button>(true))
      if (auto image = button->node().get<Image>(); image && image->bare == look.button) image->bare = look.otherButton;
  return true;
}

}  // namespace Kelvo
