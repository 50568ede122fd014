#pragma once
#include "engine/ui/Canvas.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"

namespace Kelvo::PlainParts {

// Adds a canvas in front of all canvases with a lower order.
inline void addCanvas(Node& node, int order) {
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = order;
  node.add<CustomRaycaster>();
}

}  // namespace Kelvo::PlainParts
