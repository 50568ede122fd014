#pragma once
#include "Kelvo/battle/widgets/PlainTexts.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/SceneHelper.h"

// News of a battle, each for a moment, below those that came before.
namespace Kelvo::PlainParts {

inline Node& addNotices(Node& node) {
  auto& column = addPart(node, "notices", {}, {420, 160});
  auto& lines = column.add<LineLayout>();
  lines.setResizes(false);
  lines.setStretches(false);
  return column;
}

inline Label& addNotice(Node& notices, const Text& category, const char* key) {
  auto& label = addText(notices, key, {}, {420, 30}, look.normal);
  label.colour = look.title;
  localize(label, category, key);
  label.node().add<AutoInactiveUI>().duration = 4;
  label.node().setActive(false);
  return label;
}

}  // namespace Kelvo::PlainParts

namespace Kelvo {

// From its start, also when it is still there.
inline void showNotice(const Live<Node>& notice) {
  SceneHelper::setActive(notice, false);
  SceneHelper::setActive(notice, true);
}

}  // namespace Kelvo
