#include "Kelvo/ui/lists/GridHelper.h"

#include "engine/ui/ScrollView.h"

namespace Kelvo::GridHelper {

void ClearGrid(Node& grid) {
  auto children = grid.children();
  for (auto& child : std::vector<Live<Node>>(children.begin(), children.end())) {
    if (child) child->setActive(false);
    if (child) destroyNow(*child);  // its hooks may have done so
  }
}

void show(Live<Component> grid, bool on) {
  if (!grid) return;
  auto view = grid->node().getAbove<ScrollView>();
  (view ? view->node() : grid->node()).setActive(on);
}

}  // namespace Kelvo::GridHelper
