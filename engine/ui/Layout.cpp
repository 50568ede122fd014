#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(LayoutSize, FitContent, Padding, LineLayout, GridLayout)

namespace {

// The answer of the highest priority, the larger one of two alike.
float ask(const Rect& rect, Axis axis, float (LayoutElement::*question)(Axis)) {
  float answer = -1;
  int best = 0;
  for (auto* component : rect.node().components()) {
    auto* element = component->enabled() ? dynamic_cast<LayoutElement*>(component) : nullptr;
    if (!element) continue;
    int priority = element->layoutPriority();
    if (answer >= 0 && priority < best) continue;
    float size = (element->*question)(axis);
    if (size < 0) continue;
    answer = priority > best || answer < 0 ? size : std::max(answer, size);
    best = priority;
  }
  return answer;
}

template <class F>
void eachControl(const Rect& rect, const F& action) {
  if (!rect.node().hasLayout()) return;
  for (auto* component : rect.node().components())
    if (auto* control = component->enabled() ? dynamic_cast<LayoutControl*>(component) : nullptr) action(*control);
}

// Waiting to be arranged: the uppermost rectangle of each nest of layout controls.
std::vector<Live<Rect>> marked;
Rect* atWork = nullptr;

Rect& top(Rect& rect) {
  auto* top = &rect;
  for (auto* at = rect.node().parent().get(); at && at->rect() && at->hasLayout(); at = at->parent().get())
    top = at->rect();
  return *top;
}

// One axis after the other: a text needs its width to know its height.
void arrange(Rect& rect, Axis axis) {
  eachControl(rect, [&](LayoutControl& control) { control.place(axis); });
  for (auto* child : rect.node().children())
    if (child->active() && child->rect() && child->hasLayout()) arrange(*child->rect(), axis);
}

void arrange(Rect& rect) {
  auto* before = std::exchange(atWork, &rect);
  for (auto axis : {Axis::Horizontal, Axis::Vertical}) {
    eachControl(rect, [&](LayoutControl& control) { control.fit(axis); });
    arrange(rect, axis);
  }
  atWork = before;
}

}  // namespace

float minSize(const Rect& rect, Axis axis) {
  float min = ask(rect, axis, &LayoutElement::minSize);
  if (min >= 0) return min;
  return ask(rect, axis, &LayoutElement::preferredSize) < 0 ? along(axis, rect.size()) : 0;
}

float preferredSize(const Rect& rect, Axis axis) {
  return std::max(minSize(rect, axis), ask(rect, axis, &LayoutElement::preferredSize));
}

float flexibleSize(const Rect& rect, Axis axis) {
  return std::max(0.0f, ask(rect, axis, &LayoutElement::flexibleSize));
}

void markDirty(Rect& rect) {
  if (!rect.node().activeInScene()) return;  // it will be marked when it is switched on
  auto& root = top(rect);
  if (&root == atWork || !root.node().hasLayout()) return;
  if (std::find(marked.begin(), marked.end(), Live<Rect>(root)) == marked.end()) marked.push_back(root);
}

void rebuildNow(Rect& rect) {
  std::erase(marked, Live<Rect>(rect));
  arrange(rect);
  for (int round = 0; round < 10; ++round) {
    std::vector<Live<Rect>> below;
    std::erase_if(marked, [&](auto& other) {
      if (!other || !other->node().isBelow(rect.node())) return false;
      below.push_back(other);
      return true;
    });
    if (below.empty()) break;
    for (auto& other : below)
      if (other) arrange(*other);
  }
}

void layoutMarked() {
  // What is placed may change the size of others; two that never agree go on in the next frame.
  for (int round = 0; round < 10 && !marked.empty(); ++round)
    for (auto& rect : std::exchange(marked, {}))
      if (rect && rect->node().activeInScene()) arrange(*rect);
}

void LayoutSize::change(Vector2& field, const Vector2& value) {
  field = value;
  markDirty(Rect::of(node()));
}

void FitContent::fit(Axis axis) {
  auto fit = axis == Axis::Horizontal ? width_ : height_;
  auto& rect = Rect::of(node());
  if (fit != Fit::None)
    rect.setSize(axis, fit == Fit::Min ? engine::minSize(rect, axis) : engine::preferredSize(rect, axis));
}

std::vector<Rect*> LayoutGroup::items() const {
  std::vector<Rect*> items;
  for (auto* child : node().children())
    if (child->active() && child->isAlive() && child->rect()) items.push_back(child->rect());
  return items;
}

float LayoutGroup::start(Axis axis, float used) const {
  float left = along(axis, Rect::of(node()).size()) - padding_.total(axis) - used;
  float share = axis == Axis::Horizontal ? align_.x : 1 - align_.y;
  return padding_.before(axis) + left * share;
}

// A line

void LineLayout::place(Axis axis) {
  auto items = this->items();
  for (auto* item : items) eachControl(*item, [&](LayoutControl& control) { control.fit(axis); });
  float inner = along(axis, Rect::of(node()).size()) - padding_.total(axis);
  if (axis != axis_) {
    for (auto* item : items) {
      float size = along(axis, item->size());
      if (sizes_) size = std::clamp(engine::preferredSize(*item, axis), 0.0f, std::max(0.0f, inner));
      if (fills_ || (sizes_ && engine::flexibleSize(*item, axis) > 0))
        size = std::max({0.0f, inner, ask(*item, axis, &LayoutElement::minSize)});
      item->put(axis, start(axis, size), size);
    }
    return;
  }

  inner -= spacing_ * float(std::max(0, int(items.size()) - 1));
  std::vector<float> sizes;
  float used = 0, min = 0, flexible = 0;
  for (auto* item : items) {
    sizes.push_back(sizes_ ? engine::preferredSize(*item, axis) : along(axis, item->size()));
    used += sizes.back();
    min += engine::minSize(*item, axis);
    flexible += engine::flexibleSize(*item, axis);
  }
  if (sizes_ && (used > inner || flexible > 0)) {
    // Too little space takes from what is above the minimum, too much goes to the flexible ones.
    float tight = used > min ? std::clamp((used - inner) / (used - min), 0.0f, 1.0f) : 0;
    float share = flexible > 0 ? std::max(0.0f, inner - used) / flexible : 0;
    used = 0;
    for (size_t i = 0; i < items.size(); ++i) {
      sizes[i] -= (sizes[i] - engine::minSize(*items[i], axis)) * tight;
      sizes[i] += engine::flexibleSize(*items[i], axis) * share;
      used += sizes[i];
    }
  }
  float at = start(axis, used + spacing_ * float(std::max(0, int(items.size()) - 1)));
  for (size_t i = 0; i < items.size(); ++i) {
    items[i]->put(axis, at, sizes[i]);
    at += sizes[i] + spacing_;
  }
}

float LineLayout::sum(Axis axis, float (*size)(const Rect&, Axis)) const {
  float sum = 0, largest = 0;
  auto items = this->items();
  for (auto* item : items) {
    float own = sizes_ ? size(*item, axis) : along(axis, item->size());
    sum += own;
    largest = std::max(largest, own);
  }
  if (axis == axis_ && !items.empty()) largest = sum + spacing_ * float(items.size() - 1);
  return largest + padding_.total(axis);
}

float LineLayout::flexibleSize(Axis axis) {
  float sum = 0, largest = 0;
  for (auto* item : items()) {
    float own = engine::flexibleSize(*item, axis);
    sum += own;
    largest = std::max(largest, own);
  }
  return axis == axis_ ? sum : largest;
}

// A grid

void GridLayout::setLines(GridLines fixed, int count) {
  fixed_ = fixed;
  change(count_, count);
}

GridLayout::Size GridLayout::size(int items) const {
  auto fitting = [&](Axis axis) {
    float inner = along(axis, Rect::of(node()).size()) - padding_.total(axis);
    float step = along(axis, cell_) + along(axis, spacing_);
    return step > 0 ? std::max(1, int((inner + along(axis, spacing_) + 0.001f) / step)) : 1;
  };
  auto lines = [&](int each) { return std::max(1, (items + each - 1) / each); };
  int count = std::max(1, count_);
  if (fixed_ == GridLines::Columns) return {count, lines(count)};
  if (fixed_ == GridLines::Rows) return {lines(count), count};
  if (startAxis_ == Axis::Horizontal) {
    int columns = fitting(Axis::Horizontal);
    return {columns, lines(columns)};
  }
  int rows = fitting(Axis::Vertical);
  return {lines(rows), rows};
}

float GridLayout::used(Axis axis, int cells) const {
  return float(cells) * (along(axis, cell_) + along(axis, spacing_)) - along(axis, spacing_);
}

void GridLayout::place(Axis axis) {
  auto items = this->items();
  int count = int(items.size());
  auto [columns, rows] = size(count);
  bool byRows = startAxis_ == Axis::Horizontal, across = axis == Axis::Horizontal;
  int line = byRows ? columns : rows;  // filled before the next one
  int cells = across == byRows ? std::min(line, count) : (count + line - 1) / line;
  float first = start(axis, used(axis, cells));
  for (int i = 0; i < count; ++i) {
    int at = across == byRows ? i % line : i / line;
    items[i]->put(axis, first + float(at) * (along(axis, cell_) + along(axis, spacing_)), along(axis, cell_));
  }
}

float GridLayout::minSize(Axis axis) {
  int count = int(items().size());
  if (count == 0) return padding_.total(axis);
  auto [columns, rows] = size(count);
  bool across = axis == Axis::Horizontal;
  // A grid that fills its rectangle needs no more than one line of it.
  bool fills = fixed_ == GridLines::Flexible && across == (startAxis_ == Axis::Horizontal);
  return padding_.total(axis) + used(axis, fills ? 1 : across ? columns : rows);
}

}  // namespace engine
