#pragma once
#include "engine/ui/Rect.h"

namespace engine {

// Size that a component asks of the layout group above its node. Of several on one node, the highest priority counts; a
// negative size says nothing.
struct LayoutElement {
  virtual ~LayoutElement() = default;
  virtual float minSize(Axis) { return -1; }
  virtual float preferredSize(Axis) { return -1; }  // always fresh, of inactive ones too
  virtual float flexibleSize(Axis) { return -1; }   // a share of the space that is left over
  virtual int layoutPriority() { return 0; }
};

// Sizes on which the elements of a node agree, by these rules. A node without any keeps the size that it has.
struct Wish {
  float min = 0, preferred = 0, flexible = 0;
  bool said = true;  // false: no element has given a size
};
Wish wishOf(const Rect& rect, Axis axis);
inline float minSize(const Rect& rect, Axis axis) { return wishOf(rect, axis).min; }
inline float preferredSize(const Rect& rect, Axis axis) { return wishOf(rect, axis).preferred; }  // not below the least

// Layout groups place their children, and contents size their own rectangles, once before a frame is drawn: when they
// have changed themselves, their children or elements have come, gone, moved or been switched, or an element said so.
void markDirty(Rect& rect);   // what `rect` tells, or holds, has changed
void rebuildNow(Rect& rect);  // the groups of `rect` and below it, inside the call
void layoutMarked();          // a frame does it before it draws

// A component that decides about the size of its node or the places of its children. Both hooks run for the widths of
// all first, then for the heights: a text needs its width to know its height.
class LayoutControl : public Component {
 public:
  virtual void fit(Axis) {}    // its own rectangle
  virtual void place(Axis) {}  // the children

  void onEnable() override { Rect::of(node()); }  // it needs one

 protected:
  template <class T>
  void change(T& field, const T& value) {
    field = value;
    markDirty(Rect::of(node()));
  }
};

// Sizes that the template or the code decides.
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

// Gives the node the size that its text, picture or layout group asks for.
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

// Places the active children of its node.
class LayoutGroup : public LayoutControl, public LayoutElement {
 public:
  const Padding& padding() const { return padding_; }
  void setPadding(const Padding& padding) { change(padding_, padding); }
  // Where the children stand in space that is left over: 0 left or low, 1 right or high.
  void setAlign(const Vector2& align) { change(align_, align); }

  float minSize(Axis axis) override { return wish(axis).min; }
  float preferredSize(Axis axis) override { return wish(axis).preferred; }
  float flexibleSize(Axis axis) override { return wish(axis).flexible; }

 protected:
  virtual Wish sum(Axis axis) const = 0;  // of the children, without padding
  std::vector<Rect*> items() const;
  // Where the children begin, seen from the left or upper edge.
  float start(Axis axis, float used) const;

  Padding padding_;
  Vector2 align_{0, 1};

 private:
  Wish wish(Axis axis);
  Wish known_;  // groups within groups ask the same again and again
  Axis knownAxis_{};
  int64_t knownAt_ = -1;
};

// In a line: a row, or a column from top to bottom.
class LineLayout : public LayoutGroup {
 public:
  void place(Axis axis) override;

  Axis axis() const { return axis_; }
  void setAxis(Axis axis) { change(axis_, axis); }
  float spacing() const { return spacing_; }
  void setSpacing(float spacing) { change(spacing_, spacing); }
  // Gives the children the sizes that they ask for; else they keep theirs.
  void setResizes(bool on) { change(resizes_, on); }
  // Makes them as wide as the column, or as high as the row.
  void setStretches(bool on) { change(stretches_, on); }
  FIELDS(named("axis", axis_), named("padding", padding_), named("align", align_), named("spacing", spacing_),
         named("resizes", resizes_), named("stretches", stretches_))

 private:
  Wish sum(Axis axis) const override;
  Wish wishOf(const Rect& item, Axis axis) const;
  Axis axis_ = Axis::Vertical;
  float spacing_ = 0;
  bool resizes_ = true, stretches_ = true;
};

// In cells of one size.
ENUM(GridLines, Flexible, Columns, Rows);  // whose number is fixed; flexible ones fill the rectangle
class GridLayout : public LayoutGroup {
 public:
  void place(Axis axis) override;

  Vector2 cell() const;
  void setCell(const Vector2& cell) { change(cell_, cell); }
  // As many columns as fit, and widens their cells until they fill the rectangle. They are fixed for who asks.
  void setStretches(bool on) { change(stretches_, on); }
  const Vector2& spacing() const { return spacing_; }
  void setSpacing(const Vector2& spacing) { change(spacing_, spacing); }
  GridLines fixed() const { return stretches_ ? GridLines::Columns : fixed_; }
  int count() const;  // of the fixed lines
  void setLines(GridLines fixed, int count);
  Axis startAxis() const { return startAxis_; }  // along which a line is filled before the next one
  void setStartAxis(Axis axis) { change(startAxis_, axis); }
  FIELDS(named("cell", cell_), named("spacing", spacing_), named("fixed", fixed_), named("count", count_),
         named("startAxis", startAxis_), named("padding", padding_), named("align", align_),
         named("stretches", stretches_))

 private:
  struct Size {
    int columns, rows;
  };
  Wish sum(Axis axis) const override;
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
