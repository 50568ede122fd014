#pragma once
#include "engine/ui/Rect.h"

namespace engine {

// Sizes that a component requests from the layout group of its parent. If a node has several such components, the one
// with the highest priority counts. A negative size requests nothing.
struct LayoutElement {
  virtual ~LayoutElement() = default;
  virtual float minSize(Axis) { return -1; }
  virtual float preferredSize(Axis) { return -1; }  // always up to date, even if the node is inactive
  virtual float flexibleSize(Axis) { return -1; }   // relative share of the remaining space
  virtual int layoutPriority() { return 0; }
};

// Combined sizes of all LayoutElements of a node, by the rules above. A node without any keeps its current size.
struct SizeRequest {
  float min = 0, preferred = 0, flexible = 0;
  bool isRequested = true;  // false if no element has requested a size
};
SizeRequest requestedSize(const Rect& rect, Axis axis);
inline float minSize(const Rect& rect, Axis axis) { return requestedSize(rect, axis).min; }
// Never less than minSize().
inline float preferredSize(const Rect& rect, Axis axis) { return requestedSize(rect, axis).preferred; }

// Layouts are updated once per frame, before drawing, if their settings have changed, if children or elements were
// added, removed, reordered, activated or deactivated, or if an element called markDirty().
void markDirty(Rect& rect);   // the requested size or the children of `rect` have changed
void rebuildNow(Rect& rect);  // immediately updates the layouts of `rect` and its descendants
void layoutMarked();          // updates all marked layouts; called each frame before drawing

// Base class of components that determine the size of their node or the positions of its children. Both hooks run for
// all widths first, then for all heights, since the height of a text depends on its width.
class LayoutControl : public Component {
 public:
  virtual void fit(Axis) {}    // resizes its own node
  virtual void place(Axis) {}  // arranges the children

  void onEnable() override { Rect::of(node()); }  // adds a Rect if the node has none

 protected:
  template <class T>
  void change(T& field, const T& value) {
    field = value;
    markDirty(Rect::of(node()));
  }
};

// Sizes set by the template or by code.
class LayoutSize : public Component, public LayoutElement {
 public:
  float minSize(Axis axis) override { return along(axis, min_); }
  float preferredSize(Axis axis) override { return along(axis, preferred_); }
  float flexibleSize(Axis axis) override { return along(axis, flexible_); }
  int layoutPriority() override { return priority_; }
  void setMin(const Vector2& size) { change(min_, size); }
  void setPreferred(const Vector2& size) { change(preferred_, size); }
  void setFlexible(const Vector2& share) { change(flexible_, share); }
  FIELDS(named("min", min_), named("preferred", preferred_), named("flexible", flexible_), named("priority", priority_))

 private:
  void change(Vector2& field, const Vector2& value);
  Vector2 min_{-1, -1}, preferred_{-1, -1}, flexible_{-1, -1};
  int priority_ = 1;
};

// Resizes the node to the size that its text, image or layout group requests.
ENUM(Fit, None, Min, Preferred);
class FitContent : public LayoutControl {
 public:
  void fit(Axis axis) override;
  void setFit(Axis axis, Fit fit) { change(axis == Axis::Horizontal ? width_ : height_, fit); }
  FIELDS(named("width", width_), named("height", height_))

 private:
  Fit width_ = Fit::None, height_ = Fit::None;
};

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  FIELDS(left, right, top, bottom)
  float total(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
  float before(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
};

// Base class of layouts that arrange the active children of their node.
class LayoutGroup : public LayoutControl, public LayoutElement {
 public:
  const Padding& padding() const { return padding_; }
  void setPadding(const Padding& padding) { change(padding_, padding); }
  // Aligns the children in the remaining space: 0 is left or bottom, 1 is right or top.
  void setAlign(const Vector2& align) { change(align_, align); }

  float minSize(Axis axis) override { return cachedRequest(axis).min; }
  float preferredSize(Axis axis) override { return cachedRequest(axis).preferred; }
  float flexibleSize(Axis axis) override { return cachedRequest(axis).flexible; }

 protected:
  virtual SizeRequest sum(Axis axis) const = 0;  // combined sizes of the children, without padding
  std::vector<Rect*> items() const;
  // Returns the distance of the first child from the left or upper edge. `used` is the length of all children.
  float start(Axis axis, float used) const;

  Padding padding_;
  Vector2 align_{0, 1};

 private:
  SizeRequest cachedRequest(Axis axis);
  SizeRequest cached_;  // since nested groups request it repeatedly
  Axis cachedAxis_{};
  int64_t cachedKey_ = -1;
};

// Arranges the children in a row, or in a column from top to bottom.
class LineLayout : public LayoutGroup {
 public:
  void place(Axis axis) override;

  Axis axis() const { return axis_; }
  void setAxis(Axis axis) { change(axis_, axis); }
  float spacing() const { return spacing_; }
  void setSpacing(float spacing) { change(spacing_, spacing); }
  // Resizes the children to their requested sizes. Otherwise they keep their own.
  void setResizes(bool on) { change(resizes_, on); }
  // Stretches the children to the width of the column, or to the height of the row.
  void setStretches(bool on) { change(stretches_, on); }
  FIELDS(named("axis", axis_), named("padding", padding_), named("align", align_), named("spacing", spacing_),
         named("resizes", resizes_), named("stretches", stretches_))

 private:
  SizeRequest sum(Axis axis) const override;
  SizeRequest requestedSize(const Rect& item, Axis axis) const;
  Axis axis_ = Axis::Vertical;
  float spacing_ = 0;
  bool resizes_ = true, stretches_ = true;
};

// Arranges the children in a grid with cells of equal size.
ENUM(GridLines, Flexible, Columns, Rows);  // which lines have a fixed count; Flexible uses as many as fit
class GridLayout : public LayoutGroup {
 public:
  void place(Axis axis) override;

  Vector2 cell() const;
  void setCell(const Vector2& cell) { change(cell_, cell); }
  // Uses as many columns as fit, and widens their cells to fill the rectangle. fixed() then returns Columns.
  void setStretches(bool on) { change(stretches_, on); }
  const Vector2& spacing() const { return spacing_; }
  void setSpacing(const Vector2& spacing) { change(spacing_, spacing); }
  GridLines fixed() const { return stretches_ ? GridLines::Columns : fixed_; }
  int count() const;  // number of fixed columns or rows
  void setLines(GridLines fixed, int count);
  Axis startAxis() const { return startAxis_; }  // direction in which a line is filled before the next one
  void setStartAxis(Axis axis) { change(startAxis_, axis); }
  FIELDS(named("cell", cell_), named("spacing", spacing_), named("fixed", fixed_), named("count", count_),
         named("startAxis", startAxis_), named("padding", padding_), named("align", align_),
         named("stretches", stretches_))

 private:
  struct Size {
    int columns, rows;
  };
  SizeRequest sum(Axis axis) const override;
  Size size(int items) const;
  float used(Axis axis, int cells) const;
  int fitting(Axis axis) const;

  Vector2 cell_{100, 100}, spacing_;
  GridLines fixed_ = GridLines::Flexible;
  int count_ = 1;
  Axis startAxis_ = Axis::Horizontal;
  bool stretches_ = false;
};

}  // namespace engine
