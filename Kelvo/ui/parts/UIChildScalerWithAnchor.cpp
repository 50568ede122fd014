/*
 * Takes the parent's size in onWake() as the reference, and adapts the node on activation if that
 * size has changed.
 */
#include "Kelvo/ui/parts/UIChildScalerWithAnchor.h"

#include "engine/ui/Rect.h"

namespace Kelvo {

static Rect* parentOf(const Node& node) { return node.parent() ? node.parent()->rect() : nullptr; }

void UIChildScalerWithAnchor::onWake() {
  auto* parent = parentOf(node());
  if (!parent) return;
  initSize_ = parent->size();
  initAnchoredPos_ = Rect::of(node()).anchoredPos();
}

void UIChildScalerWithAnchor::onEnable() {
  auto* parent = parentOf(node());
  if (!parent || parent->size() == updatedSize_ || initSize_ == Vector2::zero) return;
  updatedSize_ = parent->size();
  // A parent that grew from 100 to 150 gives 1.5, which moves an offset of 20 to 30.
  auto rate = updatedSize_ / initSize_;
  Rect::of(node()).setAnchoredPos(rate * initAnchoredPos_);
  node().setScale({rate.x, rate.y, 1});
}

}  // namespace Kelvo
