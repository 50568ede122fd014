/*
 * Lays out the rewards of a result window: points in one grid, items in a single row. addPlain
 * builds the nodes and returns the places that Show later fills. Show merges equal materials,
 * counts the items and lets RewardGridSort decide whether the row is centred or scrolls.
 */
#include "Kelvo/screens/tower/ResultRewards.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace Kelvo::ResultRewards {

List<Ref<MaterialSchema>> SumSameMaterials(List<Ref<MaterialSchema>> rewards) {
  for (int i = 0; i < rewards.size(); ++i) {
    // Holds its own Ref, because isSame still needs the type while removeIf takes the entry out of
    // the list.
    auto first = rewards[i];
    auto isSame = [&](auto& other) { return other->type() == first->type(); };
    int stacks = 0, sum = 0;
    for (auto& material : rewards)
      if (isSame(material)) ++stacks, sum += material->num;
    if (stacks < 2) continue;
    rewards.removeIf(isSame);
    // A clone, since the entries are shared with the caller's reward and its amounts must not
    // change.
    auto all = clone(first);
    all->num = sum;
    // Inserting at the front skips nothing: the i entries before this one move up by one, so the
    // next unvisited entry is at i + 1. For A1, B2, B3, the step at i = 1 gives B5, A1 and the
    // loop ends.
    rewards.insert(0, all);
  }
  return rewards;
}

Row RewardGridSort(int count, float cellWidth, float viewWidth) {
  constexpr float wide = 30, narrow = 18;
  // One gap fewer than cells. Four cells of 80 need 410 with wide gaps and 374 with narrow ones: a
  // view of 450 centres them wide, 380 centres them narrow, and 360 has to scroll.
  auto fits = [&](float spacing) { return viewWidth >= float(count) * cellWidth + float(count - 1) * spacing; };
  if (fits(wide)) return {wide, true};
  return {narrow, fits(narrow)};
}

void Show(const Ref<RewardInfo>& reward, Live<GridLayout> things, Live<LayoutGroup> points, Live<Rect> view) {
  using Widget = RewardWidget;
  // Works on a copy, because the merged list replaces materials. A null reward is passed on as
  // null to both grids.
  auto shown = reward ? make<RewardInfo>(*reward) : nullptr;
  if (shown) shown->materials = SumSameMaterials(shown->materials);
  if (points) Widget::Set(shown, *points, Widget::RewardPointType::NoBg, Widget::GridOption::PointOnly);
  if (!things) return;
  int count = Widget::Set(shown, *things, Widget::RewardPointType::NoBg, Widget::GridOption::ItemOnly);
  // Has to precede the layout below, so that the view is active when its width is measured.
  SceneHelper::setActive(view, count > 0);
  if (count == 0 || !view) return;
  layoutMarked();  // a window that was just opened has no width yet
  auto row = RewardGridSort(count, things->cell().x, view->size().x);
  // A row that fits is anchored in the middle, a longer one at the left edge so that scrolling
  // begins with the first item.
  Vector2 place{row.isCentred ? 0.5f : 0, 0.5f};
  auto& rect = Rect::of(things->node());
  rect.setAnchors(place, place);
  rect.setPivot(place);
  rect.setAnchoredPos({});
  things->setSpacing({row.spacing, things->spacing().y});
  if (auto scroll = view->node().get<ScrollView>()) scroll->horizontal = !row.isCentred;
}

Places addPlain(Node& window) {
  constexpr float cell = 80;
  Places parts;
  auto& frame = create("things", &window);
  Rect::of(frame).setSize({look.column, cell + 2 * look.gap});
  frame.add<FitContent>();
  frame.add<LayoutSize>().setPreferred({look.column, cell + 2 * look.gap});
  auto& view = PlainParts::addPlate(frame, "view", look.field, look.round);
  view.node().add<Mask>();
  parts.view = view.rect();
  auto& row = PlainParts::addPart(view.node(), "row", {}, {cell, cell});
  auto& scroll = view.node().add<ScrollView>();
  scroll.vertical = false;
  scroll.content = Rect::of(row);
  auto& fit = row.add<FitContent>();
  // The row grows with its cells, which gives the scroll view its content width.
  for (auto axis : {Axis::Horizontal, Axis::Vertical}) fit.setFit(axis, Fit::Preferred);
  auto& things = row.add<GridLayout>();
  things.setLines(GridLines::Rows, 1);
  things.setCell({cell, cell});
  parts.things = things;
  // Qualified, because the addPlain of this namespace hides the engine's.
  auto& points = engine::addPlain<GridLayout>(window, "points");
  points.setCell({cell, cell});
  points.setSpacing({look.gap, look.gap});
  points.setAlign({0.5f, 0.5f});
  parts.points = points;
  return parts;
}

}  // namespace Kelvo::ResultRewards
