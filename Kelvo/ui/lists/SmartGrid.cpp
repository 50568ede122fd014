/*
 * Shows a long list with few cells. Refresh() derives the first visible line from the scroll
 * position, sizes the content for all entries, provides enough cells, fills them from the provider
 * and moves them to their lines by padding. onFrame() calls it in each frame if there is a scroll
 * view, and it returns early while the line and the view size stay the same. Init() must run
 * before any of this, since it stores the padding, position and size of the template; Refresh(),
 * setVisible() and needCell() call it themselves.
 */
#include "Kelvo/ui/lists/SmartGrid.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/assets/UITemplatePool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

RECORDS(SmartGrid)

const Ref<SmartGrid::NullProvider>& SmartGrid::NullProvider::instance() {
  static const auto shared = make<NullProvider>();
  return shared;
}

// The default cell size. Unless a screen sets another one, rows shrink to the height of their content.
static constexpr Vector2 plainCell{400, 72};

void SmartGrid::plain(Node& node) {
  scroll = wrapInScrollView(node);
  auto& layout = node.add<GridLayout>();
  layout.setCell(plainCell);
  layout.setSpacing({look.gap, look.gap});
  layout.setPadding({look.gap, look.gap, look.gap, look.gap});
  layout.setStretches(true);
  // Both start empty and inactive. needCell() later has the cell replaced by a real template, and
  // an inactive title takes up no line.
  for (auto* part : {&title, &cell}) {
    *part = create(part == &title ? "Title" : "Cell", &node);
    Rect::of(**part);
    (*part)->setActive(false);
  }
  auto& nothing = addPlain<PlainLabel>(scroll->node(), "Nothing");
  nothing.rect().fill({look.margin, 0});
  nothing.side = TextSide::Centre;
  nothing.colour = look.faint;
  nothing.hitTarget = false;
  nothing.node().setActive(false);
  this->nothing = nothing.node();
  setEmptyText("etcmsg", "nothinghere");
}

void SmartGrid::setEmptyText(const Text& category, const Text& key) {
  if (!nothing) return;
  auto& text = SceneHelper::GetOrAddComponent<LabelLocalFormat>(*nothing);
  text.category = category;
  text.stringkey = key;
  if (text.isActive()) text.refreshUI();
}

void SmartGrid::Init() {
  // Must run only once: Refresh() changes the padding and the size, so a second run would store
  // those instead of the template's.
  if (std::exchange(inited_, true)) return;
  initPadding_ = grid().padding();
  initPos_ = rect().anchoredPos();
  initSize_ = rect().size();
  if (auto parent = node().parent(); !scroll && parent) scroll = parent->get<ScrollView>();
  if (!cell && node().childCount() == 1) {
    cell = node().child(0);
  } else if (!cell) {
    // Several children without a template are ready-made cells. They are reused as they are, and
    // reserveObj() copies the first one if more are needed.
    for (auto* child : node().children()) {
      if (title == *child) continue;
      objs_.push_back(child);
      child->setActive(false);
    }
  }
  SceneHelper::setActive(cell, false);
}

void SmartGrid::onBegin() {
  Init();
  Refresh(true);
}

// Refreshes after scrolling, and when the layout has changed the size of the view.
void SmartGrid::onFrame() {
  if (scroll) Refresh(viewSize() != seenSize_);
}

// Data

void SmartGrid::SetData(Ref<IDataProvider> provider, bool refresh) {
  provider_ = std::move(provider);
  Refresh(refresh);
}

void SmartGrid::SetData3(std::function<int()> getCount, std::function<void(int, Node&)> setter) {
  SetData(make<DataProvider3>(std::move(getCount), std::move(setter)), true);
}

// Refresh() then asks this function, instead of comparing the count with 0, whether to show
// `nothing`. Setting it doesn't refresh the list.
void SmartGrid::SetEmptyChecker(std::function<bool()> isEmpty) {
  struct Checker : IEmptyChecker {
    bool isEmpty() override { return ask(); }
    std::function<bool()> ask;
  };
  auto checker = make<Checker>();
  checker->ask = std::move(isEmpty);
  SetEmptyChecker(checker);
}

void SmartGrid::Clear() { SetData(NullProvider::instance(), true); }

void SmartGrid::setVisible(bool isSeen) {
  Init();
  (scroll ? scroll->node() : node()).setActive(isSeen);
}

// Measurements

GridLayout& SmartGrid::grid() const { return SceneHelper::GetOrAddComponent<GridLayout>(node()); }

bool SmartGrid::scroll_vertical() const { return scroll ? scroll->vertical : grid().startAxis() == Axis::Vertical; }

bool SmartGrid::grid_vertical() const {
  auto fixed = grid().fixed();
  // A fixed number of columns makes the lines rows, so the grid grows vertically.
  return fixed == GridLines::Flexible ? grid().startAxis() == Axis::Vertical : fixed == GridLines::Columns;
}

int SmartGrid::calcCountPerLine() const {
  if (grid().fixed() != GridLines::Flexible) return std::max(1, grid().count());
  auto across = grid_vertical() ? Axis::Horizontal : Axis::Vertical;
  if (step(across) <= 0) return 1;
  // The last cell needs no spacing after it. With a breadth of 830, cells of 400 and spacing of
  // 10, this is floor(430 / 410 + 1) = 2.
  return std::max(1, toInt(std::floor((getBreadth(getSize()) - along(across, grid().cell())) / step(across) + 1)));
}

int SmartGrid::calcLineCount() const {
  int perLine = calcCountPerLine();
  // Rounds up: 7 entries with 3 per line need (7 + 2) / 3 = 3 lines.
  return (count() + perLine - 1) / perLine;
}

int SmartGrid::calcViewLineCount() const {
  float line = step(lineAxis());
  // A view of 300 with lines of 80 gives ceil(3.75) + 1 = 5.
  return line > 0 ? toInt(std::ceil(getLength(viewSize()) / line)) + 1 : 1;
}

int SmartGrid::calcStartViewLine() const {
  float line = step(scrollAxis());
  if (!scroll || line <= 0) return 0;
  float at = std::max(0.0f, along(scrollAxis(), scroll->normalized()));
  // A vertical scroll view counts from 1 at the top to 0 at the bottom, so 0.75 becomes 0.25. With
  // a hidden length of 1000 and lines of 80, the first visible line is then 250 / 80, rounded down
  // to 3.
  if (scroll_vertical() && !fromBottom) at = 1 - at;
  constexpr float rounding = 0.002f;  // includes a line exactly at the edge despite rounding errors in long lists
  // The list may have become shorter than the scroll position.
  int last = calcLineCount() + hasTitle() - calcViewLineCount() + 1;
  return std::clamp(toInt(at * hiddenLength() / line + rounding), 0, std::max(0, last));
}

float SmartGrid::hiddenLength() const {
  // Reads the present size of the content, so after a change of the count the result is right only
  // once resize() has run. The padding in front of the cells doesn't matter, as only the
  // template's is subtracted.
  float content = getScrollLength(getSize()) - initPadding_.total(scrollAxis());
  return std::max(0.0f, content - getScrollLength(viewSize()));
}

// Cells

// Returns the scroll position at which the start of the content stays in its place when the hidden length changes.
static float keepStart(float position, float oldHidden, float newHidden, bool startsAtOne) {
  // If the hidden length grows from 1000 to 2000, a position of 0.75 becomes 1 - 0.25 * 1000 /
  // 2000 = 0.875; both are 250 from the top.
  if (startsAtOne) return 1 - keepStart(1 - position, oldHidden, newHidden, false);
  return newHidden > 0 ? std::clamp(position * oldHidden / newHidden, 0.0f, 1.0f) : 0;
}

void SmartGrid::Refresh(bool force) {
  constexpr auto table = "CharacterWindow";
  Init();
  StepTime::check(table, "invalidate1");
  int count = this->count();
  // Comes before the early returns, so it is up to date even if the cells are not filled again.
  if (nothing) nothing->setActive(emptyChecker_ ? emptyChecker_->isEmpty() : count == 0);
  if (count == 0) {
    objStartIdx_ = topEntry_ = 0;
    for (auto& obj : objs_) SceneHelper::setActive(obj, false);
    return;
  }
  // After a change of the view size, the scroll position refers to other entries, so scroll back to topEntry_.
  bool isRotated = lastStartLine_ >= 0 && viewSize() != seenSize_;
  // resize() goes first, because scrollTo() divides by the hidden length of the new layout.
  if (isRotated) {
    resize();
    scrollTo(topEntry_);
  }
  int startLine = calcStartViewLine();
  if (startLine == lastStartLine_ && !force && !isRotated) return;
  // Follows the player's scrolling, but not a rotation. Otherwise rounding to the start of a line
  // would shift the entry a little with each turn.
  if (startLine != lastStartLine_ && !isRotated) topEntry_ = startLine * calcCountPerLine();

  // Taken before resize(), as the end of this method compares them with the new values.
  auto oldSize = getSize(), position = GetScrollPos();
  float oldHidden = hiddenLength();
  resize();
  StepTime::check(table, "invalidate2");
  // A short list gets no more cells than it has entries.
  reserveObj(std::min(calcViewObjCount(), count));
  StepTime::check(table, "invalidate3");
  fill(startLine);
  StepTime::check(table, "invalidate4");
  lastStartLine_ = startLine;
  seenSize_ = viewSize();
  showFrom(startLine);
  StepTime::check(table, "invalidate5");
  if (getSize() == oldSize || !scroll) return;
  // Such a list goes back to the line of its first cell instead of keeping its distance from the
  // start.
  if (fromBottom) return scrollTo(objStartIdx_);
  // Entries may arrive while the player scrolls, so the content must neither jump to the start of a line nor stop.
  auto& place = along(scrollAxis(), position);
  place = keepStart(place, oldHidden, hiddenLength(), scroll_vertical());
  auto velocity = scroll->velocity;
  setPos2(position);
  scroll->velocity = velocity;
}

// Resizes the content to hold all entries.
void SmartGrid::resize() {
  // The title counts as one more line. In a horizontal grid the lines are columns, hence the swap.
  int columns = calcCountPerLine(), rows = calcLineCount() + hasTitle();
  if (!grid_vertical()) std::swap(columns, rows);
  auto size = [&](Axis axis, int cells) {
    // There is one spacing fewer than cells: 5 cells of 72 with spacing 10 and a total padding of
    // 20 need 5 * 82 - 10 + 20 = 420.
    float content = float(cells) * step(axis) - along(axis, grid().spacing()) + initPadding_.total(axis);
    return keepInitialSize ? std::max(content, along(axis, initSize_)) : content;
  };
  Vector2 content{size(Axis::Horizontal, columns), size(Axis::Vertical, rows)};
  if (controlScrollSize && scroll) {
    auto& view = Rect::of(scroll->node());
    auto shown = view.size();
    for (auto axis : {Axis::Horizontal, Axis::Vertical})
      if (float maxSize = along(axis, scrollMaxSize); maxSize > 0)
        along(axis, shown) = std::min(maxSize, along(axis, content));
    // With a limit of 500, content of 420 shrinks the view to 420, and content of 900 makes it
    // 500.
    view.setSize(shown);
    if (auto element = scroll->node().get<LayoutSize>()) element->setMin(shown);
  }
  // Doesn't set the breadth if the anchors stretch it with the view.
  for (auto axis : {Axis::Horizontal, Axis::Vertical})
    if (axis == lineAxis() || along(axis, rect().anchorMin()) == along(axis, rect().anchorMax()))
      rect().setSize(axis, along(axis, content));
}

void SmartGrid::reserveObj(int need) {
  // Cells can be destroyed from outside, and the next line needs living ones.
  std::erase_if(objs_, [](auto& obj) { return !obj; });
  // Surplus cells are only hidden, so they can be used again when the view or the list grows.
  for (int i = 0; i < int(objs_.size()); ++i) objs_[i]->setActive(i < need);
  if (int(objs_.size()) >= need) return;
  if (auto pool = UITemplatePool::Instance; cell && pool && pool->isPoolObject(*cell)) {
    while (int(objs_.size()) < need && addPooled()) {
    }
    return;
  }
  // Init() leaves the template unset if the node has several children, so the first cell takes its
  // place.
  if (!cell) cell = getFirst();
  if (!cell) {
    Logger::error("[SmartGrid] No template and no child " + SceneHelper::getPath(node(), "."));
    return;
  }
  while (int(objs_.size()) < need) {
    auto& made = copy(*cell, &node());
    made.name = format("Item_{0:00}", objs_.size());
    addObj(made);
  }
}

bool SmartGrid::addPooled() {
  auto made = UITemplatePool::Instance->getPoolObject(UITemplatePool::Instance->GetID(*cell), node());
  if (!made) return false;
  if (auto pooled = made->get<UITemplatePool::UIPooledObject>())
    pooled->onCollected = [self = Live(*this)](Node& collected) {
      if (self) std::erase(self->objs_, Live(collected));
    };
  addObj(*made);
  return true;
}

void SmartGrid::addObj(Node& made) {
  Rect::of(made);  // adds a Rect if missing, since the layout skips nodes without one
  made.setScale(localScale);
  made.setPos({});
  made.setActive(true);
  objs_.push_back(made);
}

void SmartGrid::fill(int startLine) {
  auto provider = provider_;  // a cell may set another provider
  int count = provider->count();
  objStartIdx_ = startLine * calcCountPerLine();
  // Stops as soon as a cell sets another provider, so that old entries don't overwrite the new
  // ones.
  for (int i = 0; i < int(objs_.size()) && provider == provider_; ++i) {
    // A copy, because the provider may cause objs_ to change while it fills the cell.
    auto obj = objs_[i];
    int idx = objStartIdx_ + i;
    if (!obj || !obj->active()) continue;
    // Happens near the end of the list: with 20 entries and a start at 12, the ninth cell and
    // those after it are hidden.
    if (idx >= count) {
      obj->setActive(false);
      continue;
    }
    // An entry that fails is logged, and the other cells are still filled.
    try {
      // With 10 entries in reverse, place 0 shows entry 9.
      provider->Set(reverse ? count - 1 - idx : idx, *obj);
    } catch (...) {
      Logger::exception("While " + SceneHelper::getPath(node(), ".") + " showed entry " + std::to_string(idx));
    }
  }
}

// The layout places active cells one after another, so padding in front moves them to their lines.
void SmartGrid::showFrom(int startLine) {
  auto padding = initPadding_;
  auto before = float(toInt(step(lineAxis()) * float(startLine)));
  (scroll_vertical() ? padding.top : padding.left) += before;
  grid().setPadding(padding);
  if (scroll) rebuildNow(rect());
}

void SmartGrid::needCell(const ComponentClass& type) {
  Init();
  if (!plainCell_.change(cell, type)) return;
  // The old cells lack the new component, so reserveObj() has to make others. The list is emptied
  // first, so that code run by the destruction can't change it during the loop.
  for (auto& obj : std::exchange(objs_, {}))
    if (obj) destroyNow(*obj);
  auto row = cell->get<PlainLayout>();
  // A height other than the default was set by a screen and stays. Otherwise a row that prefers 48
  // gets 48, and one that prefers 100 stays at 72.
  if (row && grid().cell().y == plainCell.y)
    grid().setCell({plainCell.x, std::min(plainCell.y, row->preferredSize(Axis::Vertical))});
}

// Scroll position

void SmartGrid::setPos(int idx) {
  // An index out of range is ignored. A valid one also becomes the entry to return to after a
  // rotation.
  if (idx < 0 || idx >= count()) return;
  topEntry_ = idx;
  scrollTo(idx);
}

void SmartGrid::scrollTo(int idx) {
  int perLine = calcCountPerLine();
  if (!scroll) return;
  float hidden = hiddenLength();
  float at = hidden > 0 ? std::clamp(float(idx / perLine) * step(lineAxis()) / hidden, 0.0f, 1.0f) : 0;
  auto now = scroll->normalized();
  setPos2(scroll_vertical() ? Vector2{now.x, 1 - at} : Vector2{at, now.y});
}

void SmartGrid::setPos2(const Vector2& pos) {
  if (!scroll || !scroll->content || count() == 0) return;
  rect().setAnchoredPos(initPos_);
  scroll->setNormalized(pos);
}

Vector2 SmartGrid::GetScrollPos() const { return scroll ? scroll->normalized() : Vector2(); }

int SmartGrid::FindIndex(const Node& cell) const {
  auto found = std::find_if(objs_.begin(), objs_.end(), [&](auto& obj) { return obj.get() == &cell; });
  // If the first cell shows entry 12, the third one gives 14.
  return found == objs_.end() ? -1 : objStartIdx_ + int(found - objs_.begin());
}

Live<Node> SmartGrid::getFirstActivated() const {
  for (auto& obj : objs_)
    if (obj && obj->active()) return obj;
  return nullptr;
}

bool SmartGrid::IsDataShowing(const std::function<bool(Node&)>& test) const {
  // Tests only the active cells, so an entry that is scrolled out of view isn't found.
  return std::any_of(objs_.begin(), objs_.end(), [&](auto& obj) { return obj && obj->active() && test(*obj); });
}

// SmartGridItem

SmartGridItem& SmartGridItem::of(Node& cell) { return SceneHelper::GetOrAddComponent<SmartGridItem>(cell); }

void SmartGridItem::onWake() {
  // The handler reads idx and callback at the time of the tap, so Set() can give a reused cell
  // another entry without adding a second handler.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](SmartGridItem& self) { self.callback.raise(self.idx); });
}

}  // namespace Kelvo
