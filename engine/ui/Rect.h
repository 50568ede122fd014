#pragma once
#include <array>

#include "engine/scene/Node.h"
#include "engine/view/Box.h"

namespace engine {

class Camera;
ENUM(Axis, Horizontal, Vertical);
constexpr float along(Axis axis, const Vector2& v) { return axis == Axis::Horizontal ? v.x : v.y; }
constexpr float& along(Axis axis, Vector2& v) { return axis == Axis::Horizontal ? v.x : v.y; }

// A node that takes a rectangle of its parent's. The anchors are shares of the parent's rectangle; `sizeDelta` is what
// the own one is larger than the space between them, `anchoredPos` where its pivot lies, seen from the anchors.
//
// Node::pos is the same place, seen from the parent's pivot: setting either moves the other. Whatever is set reads back
// at once, also by the children.
class Rect final : public Component {
 public:
  static Rect& of(Node& node);  // its rectangle, which it gets when it has none

  const Vector2& anchorMin() const { return anchorMin_; }
  const Vector2& anchorMax() const { return anchorMax_; }
  const Vector2& pivot() const { return pivot_; }
  const Vector2& anchoredPos() const { return anchoredPos_; }
  const Vector2& sizeDelta() const { return sizeDelta_; }
  void setAnchors(const Vector2& min, const Vector2& max);
  void setPivot(const Vector2& pivot);
  void setAnchoredPos(const Vector2& pos);
  void setSizeDelta(const Vector2& delta);
  void setSize(Axis axis, float size);  // keeps the anchors
  void setSize(const Vector2& size);
  void fill(const Vector2& margin = {});  // the whole parent but a margin
  // Along one axis, from the left or the upper edge of the parent on.
  void put(Axis axis, float start, float size);

  Box box() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }  // seen from the own pivot
  const Vector2& size() const { return size_; }
  std::array<Vector3, 4> worldCorners() const;  // from the lower left one, clockwise

  void sync(ISynchronizer& s);

 private:
  friend class Node;
  friend void copyRoots(const Node& scene);
  Rect* above() const;
  Vector2 origin() const;  // of anchoredPos, seen from the parent's pivot
  void place(bool childrenToo = false);
  void moved();  // by Node::pos

  Vector2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, anchoredPos_, sizeDelta_{100, 100};
  Vector2 size_;  // follows from these and the parent
};

// Where a place of the screen lies on the rectangle's plane, seen from its pivot. Without a camera the canvas lies on
// the screen. False when the plane is nowhere under the place.
bool screenToLocal(const Rect& rect, const Vector2& screen, const Camera* camera, Vector2& local);
bool contains(const Rect& rect, const Vector2& screen, const Camera* camera);

}  // namespace engine
