/*
 * Flattens the nodes below a root canvas into lists of graphics from back to front, used for
 * drawing and for touches. The constructor works out the transform above the root, then collect()
 * walks the tree depth first and hands its State down by value, so that a node affects its
 * children but not its siblings. State refers to its part by index, so the parts are sorted only
 * after the walk. removeCovered() shortens the finished lists, and isHit() follows an item's masks
 * outwards.
 */
#include "engine/ui/DrawList.h"

#include <algorithm>
#include <unordered_map>

#include "engine/ui/Image.h"
#include "engine/ui/Pen.h"

namespace engine {

namespace {

// Role of a component in the draw list. Cached per class, since the list checks thousands of components each frame.
enum Role { Other, ACanvas, AGraphic, AGroup, AMask };
Role roleOf(Component& component) {
  static std::unordered_map<const ComponentClass*, Role> roles;
  // A new entry holds Other until the casts below replace it. A class that matches several casts
  // gets the first role.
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
  // A quaternion whose x, y and z are 0 turns nothing, so scaling the axes and moving the origin
  // is enough.
  if (rot.x != 0 || rot.y != 0 || rot.z != 0) return outer * Transform::of(pos, rot, scale);
  return {outer.x * scale.x, outer.y * scale.y, outer.z * scale.z, outer * pos};
}

// Notices a shape without a texture that is opaque and covers the screen.
struct CoverPen : Pen {
  CoverPen(const Transform& transform, const Vector2& screen) : transform(transform), screen(screen) {}
  void shape(const Texture* texture, std::span<const Corner> corners) override {
    if (texture || corners.size() != 4) return;
    // Clockwise from the lower left one, as in Pen::box(). Each must be beyond its corner of the screen.
    bool all = true;
    // Corners 0 and 1 are the left ones, 0 and 3 the lower ones. On a 1080 x 1920 screen, corner 2
    // needs x > 1079.9 and y > 1919.9.
    for (int i = 0; i < 4; ++i) {
      auto at = transform * Vector3(corners[i].pos);
      constexpr float tolerance = 0.1f;  // in pixels
      all &= corners[i].colour.a >= 1 && (i < 2 ? at.x < tolerance : at.x > screen.x - tolerance) &&
             (i % 3 == 0 ? at.y < tolerance : at.y > screen.y - tolerance);
    }
    covers |= all;
  }
  void glyph(const Glyph&, const Vector2&, float, const Colour&) override {}
  const Transform& transform;
  const Vector2& screen;
  bool covers = false;
};

bool covers(const DrawList::Item& item, const Vector2& screen) {
  if (item.alpha < 1 || item.clip >= 0 || item.graphic->material) return false;
  // On a screen 1080 wide, an item 500 wide at scale 1 stops here, before the cast and the trial
  // drawing.
  if (item.graphic->rect().size().x * item.transform.x.x < screen.x / 2) return false;  // saves time for most items
  auto* image = dynamic_cast<Image*>(item.graphic);
  if (!image || image->sprite()) return false;
  CoverPen pen(item.transform, screen);
  image->draw(pen);
  return pen.covers;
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
  // Each ancestor is multiplied from the left, so the outermost one is applied last. collect()
  // adds the root's own transform.
  for (auto* at = node.parent().get(); at; at = at->parent().get())
    start.transform = Transform::of(at->pos(), at->rot(), at->scale()) * start.transform;
  // Part 0 must exist before the walk, since State starts with that index.
  parts_.push_back({Canvas::layerOf(root.sortingLayer), root.order, {}});
  collect(node, start);
  // Stable, so parts with equal layer and order stay in tree order.
  std::stable_sort(parts_.begin(), parts_.end(),
                   [](auto& a, auto& b) { return std::tie(a.layer, a.order) < std::tie(b.layer, b.order); });
}

bool DrawList::removeCovered(const Vector2& screen) {
  for (auto part = parts_.rbegin(); part != parts_.rend(); ++part) {
    auto cover =
        std::find_if(part->items.rbegin(), part->items.rend(), [&](auto& item) { return covers(item, screen); });
    if (cover == part->items.rend()) continue;
    // base() is one past the found item, hence std::prev. If item 3 of 5 is the cover, items 0 to
    // 2 go, while 3 and 4 stay.
    part->items.erase(part->items.begin(), std::prev(cover.base()));
    // This invalidates the iterators of the loop, so the function must return right after it.
    parts_.erase(parts_.begin(), std::prev(part.base()));
    return true;
  }
  return false;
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
      // A disabled canvas hides its whole subtree, including graphics already found on this node.
      if (!canvas.enabled()) return found_.resize(first);
      canvases_.push_back(state.canvas = &canvas);
      if (&canvas == &root_ || !canvas.hasOwnSorting()) continue;
      // A canvas with its own sorting escapes the masks above it, but still inherits opacity and
      // input.
      state.clip = -1;
      state.part = int(parts_.size());
      parts_.push_back({Canvas::layerOf(canvas.sortingLayer), canvas.order, {}});
    }
    if (!component->enabled()) continue;
    // Only noted for now, because a group or mask later in the component list also applies to this
    // graphic.
    if (role == AGraphic) found_.push_back(&static_cast<Graphic&>(*component));
    if (role == AMask) masked = true;
    if (role != AGroup) continue;
    auto& group = static_cast<CanvasGroup&>(*component);
    // A group of 0.5 inside another of 0.5 gives 0.25, or 0.5 if it ignores those above.
    state.alpha = group.alpha * (group.ignoresAbove ? 1 : state.alpha);
    state.input = group.input && (group.ignoresAbove || state.input);
  }
  if (masked) {
    // Done after the loop, so that a canvas on the same node has already reset the enclosing clip.
    clips_.push_back({state.transform, &Rect::of(node), state.clip});
    state.clip = int(clips_.size()) - 1;
  }
  for (size_t i = first; i < found_.size(); ++i)
    parts_[state.part].items.push_back(
        {found_[i], state.canvas, state.transform, state.alpha, state.clip, state.input});
  found_.resize(first);
  // Children follow their parent's items, which puts them in front of it within the same part.
  for (auto& child : node.children_) collect(*child, state);
}

}  // namespace engine
