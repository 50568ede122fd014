/*
 * Computes a node's rectangle from its anchors and its parent's size, and keeps it in step with
 * the node's position. The setters store their values and call place(), which derives position and
 * size and passes a change of size on to the children. moved() goes the other way, from a new
 * position back to the anchored one. The functions at the end find the point of a rectangle that
 * lies under a screen position.
 */
#include "engine/ui/Rect.h"

#include "engine/ui/Layout.h"
#include "engine/view/Camera.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

Rect& Rect::of(Node& node) { return node.rect() ? *node.rect() : node.add<Rect>(); }

void Rect::sync(ISynchronizer& s) {
  s.all("anchorMin, anchorMax, pivot, pos, size", anchorMin_, anchorMax_, pivot_, anchoredPos_, sizeDelta_);
  if (s.reading()) place(true);
}

void Rect::setAnchors(const Vector2& min, const Vector2& max) {
  anchorMin_ = min;
  anchorMax_ = max;
  place();
}

void Rect::setPivot(const Vector2& pivot) {
  if (pivot.Equals(pivot_)) return;
  pivot_ = pivot;
  // The size stays the same, but children are positioned relative to this pivot and must follow.
  // With a width of 200 and the pivot going from 0.5 to 0, the origin of a left-anchored child
  // goes from -100 to 0.
  place(true);
}

void Rect::setAnchoredPos(const Vector2& pos) {
  anchoredPos_ = pos;
  place();
}

void Rect::setSizeDelta(const Vector2& delta) {
  sizeDelta_ = delta;
  place();
}

void Rect::setSize(Axis axis, float size) {
  // Just the difference is added, because the anchors may contribute to the size: if they span
  // 100, a size of 30 needs a delta of -70.
  along(axis, sizeDelta_) += size - along(axis, size_);
  place();
}

void Rect::setSize(const Vector2& size) {
  sizeDelta_ += size - size_;
  place();
}

void Rect::fill(const Vector2& margin) {
  anchorMin_ = {0, 0};
  anchorMax_ = {1, 1};
  sizeDelta_ = margin * -2;
  anchoredPos_ = margin * (Vector2::one - pivot_ * 2);
  place();
}

void Rect::put(Axis axis, float start, float size) {
  bool across = axis == Axis::Horizontal;
  along(axis, anchorMin_) = along(axis, anchorMax_) = across ? 0 : 1;
  along(axis, sizeDelta_) = size;
  // y points up, so distances from the upper edge are negative. With start 40, size 20 and pivot
  // 0.5, the pivot is at 50 horizontally and at -50 vertically.
  along(axis, anchoredPos_) = across ? start + size * pivot_.x : -start - size * (1 - pivot_.y);
  place();
}

Rect* Rect::above() const { return node().parent_ ? node().parent_->rect_ : nullptr; }

Vector2 Rect::origin() const {
  auto* parent = above();
  if (!parent) return {};
  return (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_ - parent->pivot_) * parent->size_;
}

// Also updates the children if the size has changed, or always if `childrenToo` is true.
void Rect::place(bool childrenToo) {
  auto* parent = above();
  auto size = parent ? parent->size_ * (anchorMax_ - anchorMin_) + sizeDelta_ : sizeDelta_;
  auto pos = origin() + anchoredPos_;
  node().pos_ = {pos.x, pos.y, node().pos_.z};
  if (!childrenToo && size.Equals(size_)) return;
  size_ = size;
  if (node().hasLayout() || (node().parent_ && node().parent_->hasLayout_)) markDirty(*this);
  // size_ must be set before this loop, since the children read it.
  for (auto& child : node().children_)
    if (child->rect_) child->rect_->place();
}

void Rect::moved() { anchoredPos_ = Vector2(node().pos_) - origin(); }

std::array<Vector3, 4> Rect::worldCorners() const {
  auto low = box().min(), high = box().max();
  return {node().toWorld(low), node().toWorld({low.x, high.y, 0}), node().toWorld(high),
          node().toWorld({high.x, low.y, 0})};
}

bool screenToLocal(const Rect& rect, const Vector2& screen, const Camera* camera, Vector2& local) {
  auto& node = rect.node();
  auto ray = camera ? camera->screenRay(screen) : Ray(screen, Vector3::forward);
  auto across = node.worldRot() * Vector3::forward;
  float speed = Vector3::Dot(ray.direction(), across);
  if (std::abs(speed) < 1e-6f) return false;  // the plane is seen edge-on
  float distance = Vector3::Dot(node.worldPos() - ray.origin(), across) / speed;
  // An overlay has no viewpoint, so its planes may lie on either side of the ray's start.
  if (camera && distance < 0) return false;
  local = node.toLocal(ray.GetPoint(distance));
  return true;
}

bool contains(const Rect& rect, const Vector2& screen, const Camera* camera) {
  Vector2 local;
  return screenToLocal(rect, screen, camera, local) && rect.box().contains(local);
}

}  // namespace engine
