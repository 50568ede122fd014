/*
 * Shows a long list with a few cells: the content gets the height of the whole list, cells exist
 * just around the visible range, and padding stands in for the entries before and after them. New
 * data goes through SetData() to Refresh(), which measures the entries, resizes the content, picks
 * the range and has the provider fill the cells. onFrame() refreshes again when the first visible
 * entry or the view size changes, and requests older entries after a pull. Init() has to come
 * before the first refresh, because Refresh() overwrites the padding that Init() saves.
 */
#include "Kelvo/ui/lists/SmartGridEx.h"

#include <algorithm>

#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(SmartGridEx)

void SmartGridEx::plain(Node& node) {
  wrapInScrollView(node);
  auto& layout = node.add<LineLayout>();
  layout.setSpacing(look.gap);
  layout.setPadding({look.gap, look.gap, look.gap, look.gap});
  fromBottom = true;
  for (auto* part : {&cell, &nothing}) {
    *part = create(part == &cell ? "Cell" : "Nothing", &node);
    Rect::of(**part);
    (*part)->setActive(false);
  }
}

// Runs once, whichever caller comes first, since data can be set before onBegin().
void SmartGridEx::Init() {
  if (std::exchange(inited_, true)) return;
  initPadding_ = layoutGroup().padding();
  initPos_ = rect().anchoredPos();
  initSize_ = rect().size();
  scroll_ = node().getAbove<ScrollView>();
  if (!cell && node().childCount() > 0) cell = node().child(0);
  SceneHelper::setActive(cell, false);
}

LineLayout& SmartGridEx::layoutGroup() const { return SceneHelper::GetOrAddComponent<LineLayout>(node()); }

void SmartGridEx::onBegin() {
  Init();
  Refresh(true);
}

void SmartGridEx::onFrame() {
  if (isLoadingMoreData_ || !scroll_) return;
  Refresh(rect().size().x != seenSize_.x || viewHeight() != seenSize_.y);
  if (remainCount_ < 1 || !onLoadMoreDataCallback_ || rect().anchoredPos().y >= onLoadPosition_) return;
  // Set before the callback runs, because a callback that sets new data at once clears the flag
  // again in bind(). Set afterwards, it would block the following frames.
  isLoadingMoreData_ = true;
  scroll_->setEnabled(false);
  auto callback = onLoadMoreDataCallback_;  // the callback may set other data
  callback(calcLineCount());
}

// Data

void SmartGridEx::needCell(const ComponentClass& type) {
  Init();
  if (!plainCell_.change(cell, type)) return;
  // When change() returns true, the existing cells are dropped, and reserveObj() copies new ones
  // from the current template.
  for (auto& obj : std::exchange(objs_, {}))
    if (obj) destroyNow(*obj);
}

void SmartGridEx::SetData(Ref<IDataGetter> provider, bool refresh) {
  provider_ = std::move(provider);
  Refresh(refresh);
}

void SmartGridEx::setVisible(bool isSeen) {
  Init();
  (scroll_ ? scroll_->node() : node()).setActive(isSeen);
}

void SmartGridEx::bind(Ref<IDataGetter> provider, std::function<void(int)> moreDataCallback, int remainCount) {
  onLoadMoreDataCallback_ = std::move(moreDataCallback);
  remainCount_ = remainCount;
  // Keeps onFrame() from requesting entries until resize() has computed the real limit, which
  // doesn't happen while the list is empty.
  onLoadPosition_ = float(INT32_MIN);
  isLoadingMoreData_ = false;
  SetData(std::move(provider), true);
}

// Heights

bool SmartGridEx::isMeasured() const {
  // Compares just the count, the width and the two end entries, which is cheap enough for each
  // getLength() call. Other changes don't show here, so Refresh(true) calls measure() regardless.
  int count = calcLineCount();
  return int(lengths_.size()) == count && width_ == rect().size().x &&
         (count == 0 || (provider_->Get(0) == first_ && provider_->Get(count - 1) == last_));
}

void SmartGridEx::measure() {
  auto item = tempLayout();
  int count = calcLineCount();
  if (width_ != rect().size().x) heights_.clear();  // texts may wrap differently now
  width_ = rect().size().x;
  // Collecting into a new map drops entries that left the list. A stored height is reused while
  // its entry stays in the list and the width stays the same.
  std::unordered_map<const Object*, Height> heights;
  lengths_.clear();
  float length = 0;
  for (int i = 0; i < count; ++i) {
    auto entry = provider_->Get(i);
    if (entry && item) {
      auto known = heights_.find(entry.get());
      float height = known != heights_.end() ? known->second.height : item->getLayoutSize(*entry).y;
      heights[entry.get()] = {entry, height};
      length += height;
    }
    // Added for a null entry too, which counts as height 0, so that lengths_ has one value per
    // index. Heights of 20, 50 and 80 give 20, 70 and 150.
    lengths_.push_back(length);
  }
  heights_ = std::move(heights);
  first_ = count > 0 ? provider_->Get(0) : nullptr;
  last_ = count > 0 ? provider_->Get(count - 1) : nullptr;
}

// A negative index gives 0 and one beyond the end gives the total, so top() works for the first
// entry and for the position after the last.
float SmartGridEx::getLength(int dataIdx) {
  if (dataIdx < 0 || !provider_) return 0;
  if (!isMeasured()) measure();
  return lengths_.empty() ? 0 : lengths_[std::min(dataIdx, int(lengths_.size()) - 1)];
}

int SmartGridEx::calcStartViewLine() {
  int count = calcLineCount();
  if (!scroll_ || count == 0) return 0;
  float hidden = rect().size().y - initPadding_.total(Axis::Vertical) - viewHeight();
  if (hidden <= 0) return 0;
  float target = (1 - std::max(0.0f, scroll_->normalized().y)) * hidden;
  getLength(0);               // measures all entries
  int low = 0, high = count;  // finds the first entry that ends beyond the target
  // With heights of 20, 50 and 80 and a spacing of 10, the entries end at 20, 80 and 170. For a
  // target of 85, entry 1 ends too early and entry 2 is the result.
  while (low < high) {
    int middle = (low + high) / 2;
    if (lengths_[middle] + spacing() * float(middle) > target)
      high = middle;
    else
      low = middle + 1;
  }
  return low < count ? low : 0;
}

// Returns how many cells are needed until the first visible entry has scrolled out of view.
int SmartGridEx::calcViewLineCount() {
  int count = calcLineCount(), start = calcStartViewLine();
  if (!tempLayout()) return 0;
  // With heights repeating 20, 50, 80, a spacing of 10 and a view of 200, start 0 gives an end of
  // 30 + 200 = 230. Entries 1 to 4 begin before that, the last at 210, so five cells are needed.
  float end = top(start + 1) + viewHeight();
  int next = start + 1;
  while (next < count && top(next) < end) ++next;
  return std::min(next, count) - start;
}

// Cells

void SmartGridEx::Refresh(bool force) {
  Init();
  int count = calcLineCount();
  SceneHelper::setActive(nothing, count == 0);
  if (count == 0) {
    objStartIdx_ = 0;
    for (auto& obj : objs_) SceneHelper::setActive(obj, false);
    return;
  }
  if (force) measure();
  // The cells last until the first visible entry has left the view, so smaller movements need no
  // work.
  if (!force && calcStartViewLine() == lastStartLine_) return;

  // The visible range is computed from the content height, so the resize comes first.
  if (keepInitialSize) resize();
  int start = calcStartViewLine(), view = calcViewLineCount();
  reserveObj(view);
  objStartIdx_ = lastStartLine_ = start;
  seenSize_ = {rect().size().x, viewHeight()};
  auto provider = provider_;  // a cell may set another provider
  for (int i = 0; i < std::min(view, int(objs_.size())) && provider == provider_; ++i) {
    // An entry that throws is logged, and the remaining ones are still shown.
    try {
      if (objs_[i]) provider->Set(start + i, *objs_[i]);
    } catch (...) {
      Logger::exception("While " + SceneHelper::getPath(node(), ".") + " showed entry " + std::to_string(start + i));
    }
  }

  // The layout places active cells one after another, so padding in front moves them to their positions.
  float length = top(count) - spacing(), room = rect().size().y - initPadding_.total(Axis::Vertical);
  // Two entries of 20 and 50 with a spacing of 10 are 80 long. In a room of 200, aligning them to
  // the bottom puts 120 in front.
  float before = top(start) + (fromBottom && length < viewHeight() ? std::max(0.0f, room - length) : 0);
  auto padding = initPadding_;
  padding.top += before;
  // Fills up the rest of the content. If six entries take 350 and the first five are shown, these
  // take 260 and leave 90, the last entry of 80 and its gap.
  padding.bottom += std::max(0.0f, room - before - (top(start + view) - spacing() - top(start)));
  layoutGroup().setPadding(padding);
  rebuildNow(rect());
}

void SmartGridEx::resize() {
  auto item = tempLayout();
  float width = (item ? std::max(0.0f, item->minSize(Axis::Horizontal)) : 0) + initPadding_.total(Axis::Horizontal);
  float height = top(calcLineCount()) - spacing() + initPadding_.total(Axis::Vertical);
  if (rect().anchorMin().x == rect().anchorMax().x) rect().setSize(Axis::Horizontal, std::max(width, initSize_.x));
  rect().setSize(Axis::Vertical, std::max(height, initSize_.y));
  constexpr float pull = 60;  // distance beyond the upper end
  // With a pivot of 1 the limit is -60; with a pivot of 0.5 and a height of 1000 it is -560.
  onLoadPosition_ = (rect().pivot().y - 1) * rect().size().y - pull;
  if (scroll_) scroll_->setEnabled(true);
}

void SmartGridEx::reserveObj(int need) {
  std::erase_if(objs_, [](auto& obj) { return !obj; });
  // Spare cells are hidden rather than destroyed, so a later refresh can use them again.
  for (int i = 0; i < int(objs_.size()); ++i) objs_[i]->setActive(i < need);
  while (cell && int(objs_.size()) < need) {
    auto& made = copy(*cell, &node());
    Rect::of(made);  // adds a Rect if missing, since the layout skips nodes without one
    made.name = format("Item_{0:00}", objs_.size());
    made.setScale(localScale);
    made.setPos({});
    made.setActive(true);
    objs_.insert(reverse ? objs_.begin() : objs_.end(), made);
  }
}

// Scroll position

void SmartGridEx::setPos(int idx) {
  if (!scroll_ || calcLineCount() == 0) return;
  auto now = scroll_->normalized();
  if (idx <= 0) return scroll_->setNormalized({now.x, 0});
  float at = (getLength(idx - 1) + spacing() * float(idx - 1)) / rect().size().y;
  rect().setAnchoredPos(initPos_);
  scroll_->setNormalized({now.x, std::clamp(at, 0.0f, 1.0f)});
}

// Cell i shows entry objStartIdx_ + i, so the third cell of a range that starts at 40 gives 42.
int SmartGridEx::FindIndex(const Node& cell) const {
  auto found = std::find_if(objs_.begin(), objs_.end(), [&](auto& obj) { return obj.get() == &cell; });
  return found == objs_.end() ? -1 : objStartIdx_ + int(found - objs_.begin());
}

}  // namespace Kelvo
