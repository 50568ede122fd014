#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Rewards of a battle, as the windows after it show them: things in a row, and points.
namespace Kelvo::ResultRewards {

// Stacks of one kind together, in front of all others, the last ones first. They are copies, since the bag may hold
// those of the reward.
List<Ref<MaterialSchema>> SumSameMaterials(List<Ref<MaterialSchema>> rewards);

void Show(const Ref<RewardInfo>& reward, Live<GridLayout> things, Live<LayoutGroup> points, Live<Rect> view);

// So many things stand in the middle of the view, as far apart as it allows, or else begin at its left edge.
struct Row {
  float spacing = 0;
  bool isCentred = false;
};
Row RewardGridSort(int count, float cellWidth, float viewWidth);

// For who has no template: a view with its row of things, and the points below it.
struct Places {
  Live<Rect> view;
  Live<GridLayout> things, points;
};
Places addPlain(Node& window);

}  // namespace Kelvo::ResultRewards
