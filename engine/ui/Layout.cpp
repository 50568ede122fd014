/*
 * Computes the sizes and positions of interface rectangles from what their components request. A
 * change marks the topmost nested layout through markDirty(), and layoutMarked() or rebuildNow()
 * arranges it later, first all widths, then all heights. In each pass a parent places its children
 * before they place their own, while requestedSize() gathers sizes the other way, from the
 * innermost elements up through the groups. The marked layouts, the root being arranged and the
 * cache scope are plain globals that these functions share, so calls must not overlap on several
 * threads.
 */
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

RECORDS(LayoutSize, FitContent, Padding, LineLayout, GridLayout)

namespace {

// While a SizeCacheScope exists, layout groups cache the sizes that their children request.
struct SizeCacheScope {
  // Only the outermost scope takes a new number, and nested ones share it. Groups put the number
  // into their cache keys, so a new outermost scope invalidates all earlier results without
  // visiting any group.
  SizeCacheScope() { number += depth++ == 0; }
  ~SizeCacheScope() { --depth; }
  static inline int depth = 0;
  static inline int64_t number = 0;
};

template <class F>
void eachControl(const Rect& rect, const F& action) {
  if (!rect.node().hasLayout()) return;
  for (auto* component : rect.node().components())
    if (auto* control = component->enabled() ? dynamic_cast<LayoutControl*>(component) : nullptr) action(*control);
}

// Topmost Rects of nested layouts that need an update.
std::vector<Live<Rect>> marked;
// Root of the arrangement in progress, or null. markDirty() ignores it, since changes that a
// layout makes while arranging itself would otherwise mark it again and again.
Rect* arranging = nullptr;

// The climb ends at the first parent without a Rect or a layout. A group inside a plain panel is
// therefore a root of its own, even if the panel belongs to another group.
Rect& top(Rect& rect) {
  auto* top = &rect;
  for (auto* at = rect.node().parent().get(); at && at->rect() && at->hasLayout(); at = at->parent().get())
    top = at->rect();
  return *top;
}

using Widths = std::unordered_map<const Rect*, float>;

// `widths` are those for which the layouts have arranged their children.
void arrange(Rect& rect, Axis axis, Widths& widths) {
  // PlainLayout also changes widths in the pass for heights, after the layouts below it have already used them.
  float width = rect.size().x;
  // If a child was arranged for a width of 20 and is now 80 wide, its widths are placed again
  // before its heights. A Rect that first appears in the pass for heights has 0 as its old width,
  // so it usually counts as outdated too.
  bool isOutdated = std::exchange(widths[&rect], width) != width && axis == Axis::Vertical;
  eachControl(rect, [&](LayoutControl& control) {
    if (isOutdated) control.place(Axis::Horizontal);
    control.place(axis);
  });
  for (auto* child : rect.node().children())
    if (child->active() && child->rect() && child->hasLayout()) arrange(*child->rect(), axis, widths);
}

void arrange(Rect& rect) {
  struct Arranging {
    explicit Arranging(Rect& rect) : before(std::exchange(arranging, &rect)) {}
    ~Arranging() { arranging = before; }
    Rect* before;
  } here(rect);
  Widths widths;
  for (auto axis : {Axis::Horizontal, Axis::Vertical}) {
    // No parent group fits the root, so this happens here, before place() divides the resulting
    // size.
    eachControl(rect, [&](LayoutControl& control) { control.fit(axis); });
    SizeCacheScope scope;
    arrange(rect, axis, widths);
  }
}

}  // namespace

SizeRequest requestedSize(const Rect& rect, Axis axis) {
  SizeCacheScope scope;
  constexpr float (LayoutElement::* getters[])(Axis) = {&LayoutElement::minSize, &LayoutElement::preferredSize,
                                                        &LayoutElement::flexibleSize};
  float sizes[3] = {-1, -1, -1};
  int priorities[3] = {};
  for (auto* component : rect.node().components()) {
    auto* element = component->enabled() ? dynamic_cast<LayoutElement*>(component) : nullptr;
    if (!element) continue;
    int priority = element->layoutPriority();
    for (int i = 0; i < 3; ++i) {
      if (sizes[i] >= 0 && priority < priorities[i]) continue;
      float size = (element->*getters[i])(axis);
      if (size < 0) continue;
      // Each of the three sizes is decided separately. A higher priority replaces the size found
      // so far, and an equal one keeps the larger: 25 and 10 give 25. Negative sizes were skipped
      // above, so an element with a high priority that requests only a minimum leaves the
      // preferred size to the others.
      sizes[i] = sizes[i] < 0 || priority > priorities[i] ? size : std::max(sizes[i], size);
      priorities[i] = priority;
    }
  }
  auto [min, preferred, flexible] = sizes;
  // A flexible share alone is no request. The minimum then falls back to the current size, and
  // isRequested tells LineLayout that it may go below it.
  bool isRequested = min >= 0 || preferred >= 0;
  if (!isRequested) min = along(axis, rect.size());
  return {std::max(min, 0.0f), std::max({min, preferred, 0.0f}), std::max(flexible, 0.0f), isRequested};
}

void markDirty(Rect& rect) {
  if (!rect.node().activeInScene()) return;  // activating the node marks it again
  auto& root = top(rect);
  if (&root == arranging || !root.node().hasLayout()) return;
  if (std::find(marked.begin(), marked.end(), Live<Rect>(root)) == marked.end()) marked.push_back(root);
}

// Starts at `rect` itself, not at its topmost layout, and lets exceptions reach the caller. Marked
// layouts below it, including those marked meanwhile, are taken from the list for up to ten
// rounds; what remains waits for layoutMarked().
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

// Each round takes the whole list first, so marks made while arranging go to a fresh list and are
// handled in the next round.
void layoutMarked() {
  // Arranging a layout may change the size of others. Layouts that never settle continue in the next frame.
  for (int round = 0; round < 10 && !marked.empty(); ++round)
    for (auto& live : std::exchange(marked, {})) {
      Ref<Rect> rect = live.get();  // keeps it in memory if it is destroyed meanwhile
      if (!rect || !rect->node().activeInScene()) continue;
      // Caught for each layout separately, so that a failing one doesn't keep the others from
      // being updated.
      try {
        arrange(*rect);
      } catch (...) {
        Logger::exception("In the layout of " + rect->node().name);
      }
    }
}

void LayoutSize::change(Vector2& field, const Vector2& value) {
  field = value;
  markDirty(Rect::of(node()));
}

void FitContent::fit(Axis axis) {
  auto fit = axis == Axis::Horizontal ? width_ : height_;
  auto& rect = Rect::of(node());
  if (fit != Fit::None) rect.setSize(axis, fit == Fit::Min ? minSize(rect, axis) : preferredSize(rect, axis));
}

std::vector<Rect*> LayoutGroup::items() const {
  std::vector<Rect*> items;
  for (auto* child : node().children())
    if (child->active() && child->isAlive() && child->rect()) items.push_back(child->rect());
  return items;
}

// The vertical share is inverted because an alignment of 1 means top, while the distance counts
// from the upper edge. `left` is negative if the children are too long: 20 used of 10 at a
// horizontal alignment of 1 starts at -10.
float LayoutGroup::start(Axis axis, float used) const {
  float left = along(axis, Rect::of(node()).size()) - padding_.total(axis) - used;
  float share = axis == Axis::Horizontal ? align_.x : 1 - align_.y;
  return padding_.before(axis) + left * share;
}

SizeRequest LayoutGroup::cachedRequest(Axis axis) {
  SizeCacheScope scope;
  // The cached result depends on the width, since callers may try several widths to find the height.
  constexpr int widthBits = 24;
  // The width counts in sixteenths, so 50 becomes 800, and the mask keeps it out of the bits of
  // the scope number. In scope 3 the key is 3 * 2^24 + 800. Keys are not negative, so the initial
  // -1 matches none.
  auto width = toInt(16 * Rect::of(node()).size().x) & ((1 << widthBits) - 1);
  auto key = (SizeCacheScope::number << widthBits) | width;
  if (cachedKey_ == key && cachedAxis_ == axis) return cached_;
  auto sum = this->sum(axis);
  cached_ = {sum.min + padding_.total(axis), sum.preferred + padding_.total(axis), sum.flexible};
  cachedAxis_ = axis;
  cachedKey_ = key;
  return cached_;
}

// LineLayout

SizeRequest LineLayout::requestedSize(const Rect& item, Axis axis) const {
  auto request = engine::requestedSize(item, axis);
  if (!resizes_) request.min = request.preferred = along(axis, item.size());
  return request;
}

void LineLayout::place(Axis axis) {
  auto items = this->items();
  std::vector<SizeRequest> requests;
  for (auto* item : items) {
    // An item must fit itself before it is measured, since without a request its current size is
    // what it reports.
    eachControl(*item, [&](LayoutControl& control) { control.fit(axis); });
    requests.push_back(requestedSize(*item, axis));
  }
  float inner = std::max(0.0f, along(axis, Rect::of(node()).size()) - padding_.total(axis));
  if (axis != axis_) {
    for (size_t i = 0; i < items.size(); ++i) {
      // Across the line, items are sized independently. In a column of 60 with 10 of padding,
      // `inner` is 50: a stretched item gets 50, but one that requests a minimum of 70 gets 70 and
      // overflows.
      bool stretches = stretches_ || (resizes_ && requests[i].flexible > 0);
      float size = stretches ? inner : resizes_ ? std::min(inner, requests[i].preferred) : requests[i].preferred;
      // Without a request the minimum is merely the current size, and applying it would keep the
      // item from shrinking.
      if (resizes_ && requests[i].isRequested) size = std::max(size, requests[i].min);
      items[i]->put(axis, start(axis, size), size);
    }
    return;
  }

  // The cast comes before the subtraction, so an empty group gives -1 and is clamped to 0, where
  // size_t would wrap around.
  float gaps = spacing_ * float(std::max(0, int(items.size()) - 1));
  SizeRequest all;
  for (auto& request : requests)
    all = {all.min + request.min, all.preferred + request.preferred, all.flexible + request.flexible};
  // If space is short, items shrink towards their minimum. Spare space goes to the flexible items.
  float lacks = all.preferred + gaps - inner, tight = 0, share = 0;
  if (resizes_ && lacks > 0 && all.preferred > all.min) tight = std::min(1.0f, lacks / (all.preferred - all.min));
  if (resizes_ && lacks < 0 && all.flexible > 0) share = -lacks / all.flexible;
  float at = start(axis, all.preferred - (all.preferred - all.min) * tight + all.flexible * share + gaps);
  for (size_t i = 0; i < items.size(); ++i) {
    auto& request = requests[i];
    float size = request.preferred - (request.preferred - request.min) * tight + request.flexible * share;
    items[i]->put(axis, at, size);
    at += size + spacing_;
  }
}

SizeRequest LineLayout::sum(Axis axis) const {
  SizeRequest sum, largest;
  auto items = this->items();
  for (auto* item : items) {
    auto request = requestedSize(*item, axis);
    sum = {sum.min + request.min, sum.preferred + request.preferred, sum.flexible + request.flexible};
    largest = {std::max(largest.min, request.min), std::max(largest.preferred, request.preferred),
               std::max(largest.flexible, request.flexible)};
  }
  if (axis != axis_ || items.empty()) return largest;
  float gaps = spacing_ * float(items.size() - 1);
  return {sum.min + gaps, sum.preferred + gaps, sum.flexible};
}

// GridLayout

void GridLayout::setLines(GridLines fixed, int count) {
  fixed_ = fixed;
  change(count_, count);
}

// Returns how many cells of the configured size fit.
int GridLayout::fitting(Axis axis) const {
  float inner = along(axis, Rect::of(node()).size()) - padding_.total(axis);
  float step = along(axis, cell_) + along(axis, spacing_);
  // n cells have n - 1 gaps, so one gap is added to the space before dividing: a width of 100 with
  // cells of 30 and gaps of 5 gives 105 / 35 = 3. The small addend keeps a rounding error from
  // losing the last cell.
  return step > 0 ? std::max(1, toInt((inner + along(axis, spacing_) + 0.001f) / step)) : 1;
}

int GridLayout::count() const { return stretches_ ? fitting(Axis::Horizontal) : count_; }

Vector2 GridLayout::cell() const {
  if (!stretches_) return cell_;
  auto columns = float(fitting(Axis::Horizontal));
  float inner = Rect::of(node()).size().x - padding_.total(Axis::Horizontal);
  // Two columns with a gap of 5 in a width of 100 become 105 / 2 - 5 = 47.5 wide.
  return {std::max(1.0f, (inner + spacing_.x) / columns - spacing_.x), cell_.y};
}

// The number of lines is rounded up, so 7 items in 3 columns need 3 rows. Both results are at
// least 1, since place() divides by one of them.
GridLayout::Size GridLayout::size(int items) const {
  auto lines = [&](int each) { return std::max(1, (items + each - 1) / each); };
  int count = std::max(1, this->count());
  auto fixed = this->fixed();
  if (fixed == GridLines::Columns) return {count, lines(count)};
  if (fixed == GridLines::Rows) return {lines(count), count};
  if (startAxis_ == Axis::Horizontal) {
    int columns = fitting(Axis::Horizontal);
    return {columns, lines(columns)};
  }
  int rows = fitting(Axis::Vertical);
  return {lines(rows), rows};
}

float GridLayout::used(Axis axis, int cells) const {
  return float(cells) * (along(axis, cell()) + along(axis, spacing_)) - along(axis, spacing_);
}

void GridLayout::place(Axis axis) {
  auto items = this->items();
  int count = int(items.size());
  auto [columns, rows] = size(count);
  bool byRows = startAxis_ == Axis::Horizontal, across = axis == Axis::Horizontal;
  int line = byRows ? columns : rows;  // cells per line
  // Along a line, a single line that isn't full counts only its items, so that start() aligns what
  // is really there. In the other direction this is the number of lines, rounded up.
  int cells = across == byRows ? std::min(line, count) : (count + line - 1) / line;
  float first = start(axis, used(axis, cells));
  for (int i = 0; i < count; ++i) {
    int at = across == byRows ? i % line : i / line;
    items[i]->put(axis, first + float(at) * (along(axis, cell()) + along(axis, spacing_)), along(axis, cell()));
  }
}

SizeRequest GridLayout::sum(Axis axis) const {
  int count = int(items().size());
  if (count == 0) return {};
  auto [columns, rows] = size(count);
  bool across = axis == Axis::Horizontal;
  // A grid that adapts to its rectangle needs room for only one cell along its start axis, at its original size.
  bool fills = (stretches_ || fixed_ == GridLines::Flexible) && across == (startAxis_ == Axis::Horizontal);
  // Lines depend on the current rectangle if the grid adapts: 7 cells of 30 by 20 with gaps of 5
  // and 10 in a width of 100 form 3 rows and need a height of 80.
  float size = fills ? along(axis, cell_) : used(axis, across ? columns : rows);
  return {size, size, 0};
}

}  // namespace engine
