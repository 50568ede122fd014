#include "engine/ui/StrayTap.h"

#include <algorithm>
#include <cmath>

#include "engine/view/Screen.h"

namespace engine::StrayTap {

namespace {
struct Click {
  Live<Node> node;
  Vector2 pos;
  double time = -INFINITY;
};
Click& last = resetAtStart();
}  // namespace

void onClick(Live<Node> node, const Vector2& pos) { last = {std::move(node), pos, frameTime.sinceStart}; }

bool isLikely(const Vector2& pos) {
  if (pause <= 0) return false;
  double earliest = frameTime.sinceStart - frameTime.unscaledDelta;  // closing a large window may take a long frame
  if (earliest >= last.time + pause || (last.node && last.node->activeInScene())) return false;
  float reach = std::min(screen.size().x, screen.size().y) / 15;  // 5 mm on a phone of 6 inches
  return Vector2::Distance(pos, last.pos) < reach;
}

}  // namespace engine::StrayTap
