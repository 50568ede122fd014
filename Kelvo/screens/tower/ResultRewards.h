#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Shows the rewards of a battle in result windows: items in a row, and points.
namespace Kelvo::ResultRewards {

// Merges stacks of the same item, and moves them to the front, the last ones first. Merged stacks are copies, since the
// bag may contain those of the reward.
List<Ref<MaterialSchema>> SumSameMaterials(List<Ref<MaterialSchema>> rewards);

void Show(const Ref<RewardInfo>& reward, Live<GridLayout> things, Live<LayoutGroup> points, Live<Rect> view);

// Layout of `count` items: centred with the widest spacing that fits into the view, or else starting at its left edge.
struct Row {
  float spacing = 0;
  bool isCentred = false;
};
Row RewardGridSort(int count, float cellWidth, float viewWidth);

// For plain templates: adds a view with a row of items, and the points below it.
struct Places {
  Live<Rect> view;
  Live<GridLayout> things, points;
};
Places addPlain(Node& window);

}  // namespace Kelvo::ResultRewards
