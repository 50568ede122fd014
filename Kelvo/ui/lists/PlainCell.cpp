#include "Kelvo/ui/lists/PlainCell.h"

#include <algorithm>

#include "engine/ui/Plain.h"

namespace Kelvo {

bool PlainCell::change(Live<Node>& cell, const ComponentClass& type) {
  if (!cell) return false;
  auto parts = cell->components();
  bool isDrawn = !holder_ && (parts.size() > 1 || cell->childCount() > 0);
  if (isDrawn || std::any_of(parts.begin(), parts.end(), [&](auto* part) { return &part->type() == &type; }))
    return false;
  holder_ = make<Node>("");
  cell = addPlain(*holder_, "Cell", type).node();
  return true;
}

}  // namespace Kelvo
