#include "Kelvo/ui/lists/GridHelper.h"

namespace Kelvo::GridHelper {

void ClearGrid(Node& grid) {
  auto children = grid.children();
  for (auto& child : std::vector<Live<Node>>(children.begin(), children.end())) {
    if (child) child->setActive(false);
    if (child) destroyNow(*child);  // its hooks may have done so
  }
}

}  // namespace Kelvo::GridHelper
