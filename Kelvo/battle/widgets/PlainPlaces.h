#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo::PlainParts {

// Places a node at a distance from the upper left corner, given for a landscape screen of 1280 by 720 and for a
// portrait one. For other sizes, the position is interpolated.
inline void placeByOrientation(Node& node, const Vector2& pivot, const Vector2& landscape, const Vector2& portrait) {
  constexpr float length = 1280, breadth = 720;
  Vector2 share{(landscape.x - portrait.x) / (length - breadth), (portrait.y - landscape.y) / (length - breadth)};
  auto& rect = Rect::of(node);
  rect.setAnchors({share.x, 1 - share.y}, {share.x, 1 - share.y});
  rect.setPivot(pivot);
  rect.setAnchoredPos({portrait.x - breadth * share.x, breadth * share.y - landscape.y});
}

// For modes with a single area and no waves.
inline void removeWavePanel(DungeonUI& ui) {
  destroyNow(*ui.wavePanel);
  skipPlainFields(ui.node(), {"wavePanel", "tmp_wave", "waveSlider"});
}

}  // namespace Kelvo::PlainParts
