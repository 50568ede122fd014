/*
 * Builds a bar of tabs from a list of data and reports the data of the chosen tab. init() reuses
 * or copies tabs, joins them in a new TabMenuGroup and fills them; presses, SetSelected() and the
 * initial choice then all go through OnTabClicked(). Tabs and data share their indexes, which is
 * how a tab finds its data. The scroll functions work on a ScrollView above the bar and do nothing
 * without one.
 */
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

// Left and top, as the vertical position counts down from 1.
static const Vector2 startOfBar{0, 1};

void TabLines::place(Axis axis) {
  auto tabs = items();
  int all = int(tabs.size()), lines = (all + count() - 1) / count();
  if (lines < 2) return GridLayout::place(axis);
  // Both divisions round up. Five tabs with room for four take 2 lines and 3 per line, so they
  // split 3 and 2 rather than 4 and 1.
  int perLine = (all + lines - 1) / lines;
  bool across = axis == Axis::Horizontal;
  float width = Rect::of(node()).size().x - padding().total(Axis::Horizontal), gap = along(axis, spacing());
  // Counting one extra gap makes the steps equal: 600 wide with gaps of 10 gives (600 + 10) / 3 =
  // 203.3 per step and tabs of 193.3.
  float step = across ? (width + gap) / float(perLine) : cell().y + gap;
  for (int i = 0; i < all; ++i) {
    int at = across ? i % perLine : i / perLine;
    tabs[i]->put(axis, padding().before(axis) + float(at) * step, step - gap);
  }
}

void TabMenuGroupWidget::plain(Node& node) {
  auto& layout = node.add<TabLines>();
  layout.setCell({140, look.line});
  layout.setSpacing({look.gap, look.gap});
  layout.setStretches(true);
  addPlain<TabMenu>(node, "Tab");
}

void TabMenuGroupWidget::init(List<Ref<ITabData>> datas, int tabIdx) {
  datas_ = std::move(datas);
  selectedData_ = nullptr;
  // Tabs may have been destroyed since the last call.
  tabs_.removeIf([](auto& tab) { return !tab; });
  if (tabs_.isEmpty())
    for (auto& tab : node().getBelow<TabMenu>(true))
      if (tab->node().active()) tabs_.add(tab);
  if (!tabs_.isEmpty()) {
    int count = datas_.size();
    while (tabs_.size() < count) tabs_.add(copy(tabs_[0]->node(), &node()).get<TabMenu>());
    // Surplus tabs are hidden rather than destroyed, so a longer list can use them again.
    for (int i = 0; i < tabs_.size(); ++i) tabs_[i]->node().setActive(i < count);
    // The new group replaces the listeners of the old one on each tab.
    group_ = make<TabMenuGroup>(tabs_);
    group_->OnTabChanged.add(*this, &TabMenuGroupWidget::OnTabClicked);
    for (int i = 0; i < count; ++i) {
      auto& tab = *tabs_[i];
      tab.init(datas_[i]->getText());
      datas_[i]->initNotifier(tab, tab.notifier);
      if (tab.notifier) tab.notifier->Register();
    }
    // Runs the callback as a press would. The index must be that of an existing tab.
    if (tabIdx >= 0) OnTabClicked(*tabs_[tabIdx]);
  }
  if (auto bar = scroll()) bar->setNormalized(startOfBar);
}

void TabMenuGroupWidget::OnTabClicked(TabMenu& clicked) {
  // Stays null if the tab turns out to have no data.
  selectedData_ = nullptr;
  group_->setSelected(clicked);
  int idx = tabs_.indexOf(clicked);
  if (!datas_.has(idx)) return;
  auto data = selectedData_ = datas_[idx];
  auto callback = callback_;  // the callback may call init() again
  callback(*data);
}

// Data that isn't in the bar leaves the selection alone but scrolls to the start.
void TabMenuGroupWidget::SetSelected(const Ref<ITabData>& data) {
  int idx = datas_.indexOf(data);
  if (!data) {
    selectedData_ = nullptr;
    if (group_) group_->setSelected(nullptr);
  } else if (tabs_.has(idx)) {
    OnTabClicked(*tabs_[idx]);
  }
  setScrollPos(std::max(0, idx));
}

void TabMenuGroupWidget::setScrollPos(int idx) {
  auto bar = scroll();
  if (!bar) return;
  bar->setNormalized(startOfBar);
  int hidden = datas_.size() - calcViewLineCount(*bar);
  if (!datas_.has(idx) || !bar->content || hidden <= 0) return;
  // With 12 tabs and 6 in view, 6 are hidden: index 3 scrolls halfway and anything from 6 on to
  // the end.
  float at = std::min(1.0f, float(idx) / float(hidden));
  auto now = bar->normalized();
  bar->setNormalized(bar->vertical ? Vector2{now.x, 1 - at} : Vector2{at, now.y});
}

int TabMenuGroupWidget::calcViewLineCount(const ScrollView& scroll) const {
  auto axis = scroll.vertical ? Axis::Vertical : Axis::Horizontal;
  float tab = 0;
  if (auto grid = node().get<GridLayout>())
    tab = along(axis, grid->cell()) + along(axis, grid->spacing());
  else if (!tabs_.isEmpty() && tabs_[0])
    tab = along(axis, Rect::of(tabs_[0]->node()).size());
  // The extra one covers tabs cut off at the edges. Without a known tab size the result is 1.
  return tab > 0 ? toInt(std::ceil(along(axis, Rect::of(scroll.node()).size()) / tab)) + 1 : 1;
}

}  // namespace Kelvo
