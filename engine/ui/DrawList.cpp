#include "engine/ui/DrawList.h"

#include <algorithm>
#include <unordered_map>

namespace engine {

namespace {

// Role of a component in the draw list. Cached per class, since the list checks thousands of components each frame.
enum Role { Other, ACanvas, AGraphic, AGroup, AMask };
Role roleOf(Component& component) {
  static std::unordered_map<const ComponentClass*, Role> roles;
  auto [found, isNew] = roles.try_emplace(&component.type(), Other);
  if (isNew)
    found->second = dynamic_cast<Canvas*>(&component)        ? ACanvas
                    : dynamic_cast<Graphic*>(&component)     ? AGraphic
                    : dynamic_cast<CanvasGroup*>(&component) ? AGroup
                    : dynamic_cast<Mask*>(&component)        ? AMask
                                                             : Other;
  return found->second;
}

// Returns outer * Transform::of(pos, rot, scale). Most parts of the UI aren't rotated, which is much faster.
Transform within(const Transform& outer, const Vector3& pos, const Quaternion& rot, const Vector3& scale) {
  if (rot.x != 0 || rot.y != 0 || rot.z != 0) return outer * Transform::of(pos, rot, scale);
  return {outer.x * scale.x, outer.y * scale.y, outer.z * scale.z, outer * pos};
}

}  // namespace

struct DrawList::State {
  Canvas* canvas;
  Transform transform;
  float alpha = 1;
  bool input = true;
  int clip = -1;
  int part = 0;
};

DrawList::DrawList(Canvas& root) : root_(root) {
  auto& node = root.node();
  if (!node.activeInScene()) return;
  State start{&root, {}};
  for (auto* at = node.parent().get(); at; at = at->parent().get())
    start.transform = Transform::of(at->pos(), at->rot(), at->scale()) * start.transform;
  parts_.push_back({Canvas::layerOf(root.sortingLayer), root.order, {}});
  collect(node, start);
  std::stable_sort(parts_.begin(), parts_.end(),
                   [](auto& a, auto& b) { return std::tie(a.layer, a.order) < std::tie(b.layer, b.order); });
}

bool DrawList::isHit(const Item& item, const Vector2& screen, const Camera* camera) const {
  if (!item.input || !item.graphic->hit(screen, camera)) return false;
  for (int clip = item.clip; clip >= 0; clip = clips_[size_t(clip)].above)
    if (!contains(*clips_[size_t(clip)].rect, screen, camera)) return false;
  return true;
}

void DrawList::collect(Node& node, State state) {
  if (!node.active_ || !node.isAlive()) return;
  state.transform = within(state.transform, node.pos_, node.rot_, node.scale_);
  size_t first = found_.size();
  bool masked = false;
  for (auto& component : node.components_) {
    if (!component->isAlive()) continue;
    auto role = roleOf(*component);
    if (role == ACanvas) {
      auto& canvas = static_cast<Canvas&>(*component);
      if (!canvas.enabled()) return found_.resize(first);
      canvases_.push_back(state.canvas = &canvas);
      if (&canvas == &root_ || !canvas.hasOwnSorting()) continue;
      state.clip = -1;
      state.part = int(parts_.size());
      parts_.push_back({Canvas::layerOf(canvas.sortingLayer), canvas.order, {}});
    }
    if (!component->enabled()) continue;
    if (role == AGraphic) found_.push_back(&static_cast<Graphic&>(*component));
    if (role == AMask) masked = true;
    if (role != AGroup) continue;
    auto& group = static_cast<CanvasGroup&>(*component);
    state.alpha = group.alpha * (group.ignoresAbove ? 1 : state.alpha);
    state.input = group.input && (group.ignoresAbove || state.input);
  }
  if (masked) {
    clips_.push_back({state.transform, &Rect::of(node), state.clip});
    state.clip = int(clips_.size()) - 1;
  }
  for (size_t i = first; i < found_.size(); ++i)
    parts_[state.part].items.push_back(
        {found_[i], state.canvas, state.transform, state.alpha, state.clip, state.input});
  found_.resize(first);
  for (auto& child : node.children_) collect(*child, state);
}

}  // namespace engine
