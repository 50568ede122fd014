#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Small operations on nodes for all screens. Where a Live may be none, nothing happens. All components of a class at or
// below a node are `node.getBelow<T>(withInactive)`, and another size of a texture is `texture.scaled(width, height)`.
namespace Kelvo::SceneHelper {

void setActive(Live<Component> component, bool on);
void setActive(Live<Node> node, bool on);
Live<Node> findChild(Node& node, std::string_view name);      // in any case; itself counts
Live<Node> findTransform(Node& node, std::string_view name);  // as it is written
void SetEnable(Live<Node> node, bool val);                    // pictures are grey when it is off
void InvalidateBtn(Node& node, bool show, bool enable);
void DestroyAllChilds(Live<Node> node);
Node& createChild(Node& parent, std::string name, const Vector3& pos, float angle = 0);  // turned about up
void addChild(Live<Node> parent, Live<Node> child);
void setLayer(int layer, Live<Node> node);  // of the whole tree
void rebuildLayoutSafe(Live<Rect> rect);
int GetActiveChildCount(const Node& node);
std::string getPath(const Node& node, std::string_view separator);
Routine delayed(float delay, Callback<> callback);

// A gauge of experience within its level; the second one counts up and tells each level that it reaches.
void SetExpRate(Slider& slider, int cur, const Text& expType, GradeType grade);
void AddExp(Slider& slider, int cur, int gain, const Text& expType, GradeType grade, Callback<int> onLevelUp,
            float duration);

// Puts two things side by side around the middle; the second form takes the width that b has.
void layoutAandB(Rect& a, Rect& b, float aw, float bw, float space);
void layoutAandBleft(Rect& a, Rect& b, float aw, float bw, float space);

void showDropdownOnLayer(Dropdown& dropdown, const Text& sortingLayer);  // whatever it opens, until it is hidden

template <class T>
T& GetOrAddComponent(Node& node) {
  auto found = node.get<T>();
  return found ? *found : node.add<T>();
}

// A copy of the sample for each item.
template <class Items, class F>
void FillGridWithTemplate(Node& grid, const Items& items, const Node& sample, F fill) {
  for (auto& item : items) {
    auto& made = copy(sample, &grid);
    made.setScale(Vector3::one);
    fill(made, item);
  }
}

}  // namespace Kelvo::SceneHelper
