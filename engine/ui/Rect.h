#pragma once
#include <array>

#include "engine/scene/Node.h"
#include "engine/view/Box.h"

namespace engine {

class Camera;
ENUM(Axis, Horizontal, Vertical);
constexpr float along(Axis axis, const Vector2& v) { return axis == Axis::Horizontal ? v.x : v.y; }
constexpr float& along(Axis axis, Vector2& v) { return axis == Axis::Horizontal ? v.x : v.y; }

// Gives a node a rectangle relative to that of its parent. The anchors are fractions of the parent's rectangle.
// `sizeDelta` is added to the size of the area between them, and `anchoredPos` is the position of the pivot relative to
// the anchors.
//
// Node::pos() is the same position relative to the parent's pivot: setting either one changes the other. All values,
// including those of children, are up to date immediately.
class Rect final : public Component {
 public:
  static Rect& of(Node& node);  // adds a Rect if the node has none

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
  void fill(const Vector2& margin = {});  // fills the parent, except for a margin
  // Sets position and size along one axis. `start` is the distance from the left or upper edge of the parent.
  void put(Axis axis, float start, float size);

  Box box() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }  // relative to its own pivot
  const Vector2& size() const { return size_; }
  std::array<Vector3, 4> worldCorners() const;  // clockwise from the lower left corner

  void sync(ISynchronizer& s);

 private:
  friend class Node;
  friend void copyRoots(const Node& scene);
  Rect* above() const;
  Vector2 origin() const;  // origin of anchoredPos, relative to the parent's pivot
  void place(bool childrenToo = false);
  void moved();  // called when Node::pos() has changed

  Vector2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, anchoredPos_, sizeDelta_{100, 100};
  Vector2 size_;  // computed from the values above and the parent
};

// Converts a screen position to a position on the rectangle's plane, relative to its pivot. Without a camera, the
// canvas is an overlay. Returns false if the plane isn't under that position.
bool screenToLocal(const Rect& rect, const Vector2& screen, const Camera* camera, Vector2& local);
bool contains(const Rect& rect, const Vector2& screen, const Camera* camera);

}  // namespace engine
