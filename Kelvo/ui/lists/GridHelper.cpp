#include "Kelvo/ui/lists/GridHelper.h"

namespace Kelvo::GridHelper {

void ClearGrid(Node& grid) {
  auto children = grid.children();
  for (auto& child : std::vector<Live<Node>>(children.begin(), children.end())) {
    if (child) child->setActive(false);
    if (child) destroyNow(*child);  // deactivating it may have destroyed it
  }
}

}  // namespace Kelvo::GridHelper
