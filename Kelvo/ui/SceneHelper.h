#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Helpers for nodes. A null Live is ignored. To find all components of a class at or below a node, use
// `node.getBelow<T>(withInactive)`; to resize a texture, `texture.scaled(width, height)`.
namespace Kelvo::SceneHelper {

void setActive(Live<Component> component, bool on);
void setActive(Live<Node> node, bool on);
Live<Node> findChild(Node& node, std::string_view name);      // ignores case; may return the node itself
Live<Node> findTransform(Node& node, std::string_view name);  // case-sensitive; may return the node itself
void SetEnable(Live<Node> node, bool val);                    // dims the images below the node when false
void InvalidateBtn(Node& node, bool show, bool enable);
void DestroyAllChilds(Live<Node> node);
// The angle is in degrees, around the vertical axis.
Node& createChild(Node& parent, std::string name, const Vector3& pos, float angle = 0);
void addChild(Live<Node> parent, Live<Node> child);
void setLayer(int layer, Live<Node> node);  // includes all descendants
void rebuildLayoutSafe(Live<Rect> rect);
int GetActiveChildCount(const Node& node);
std::string getPath(const Node& node, std::string_view separator);
Routine delayed(float delay, Callback<> callback);

// Shows the progress within the current level on the slider. AddExp() animates the gain and calls onLevelUp with the
// new level whenever it changes.
void SetExpRate(Slider& slider, int cur, const Text& expType, GradeType grade);
void AddExp(Slider& slider, int cur, int gain, const Text& expType, GradeType grade, Callback<int> onLevelUp,
            float duration);

// Places a and b side by side around the centre, in slots of the widths aw and bw. layoutAandBleft() aligns b to the
// left of its slot.
void layoutAandB(Rect& a, Rect& b, float aw, float bw, float space);
void layoutAandBleft(Rect& a, Rect& b, float aw, float bw, float space);

// Keeps the opened list on this layer until the dropdown is hidden.
void showDropdownOnLayer(Dropdown& dropdown, const Text& sortingLayer);

template <class T>
T& GetOrAddComponent(Node& node) {
  auto found = node.get<T>();
  return found ? *found : node.add<T>();
}

// Adds a copy of the sample for each item, and passes both to fill().
template <class Items, class F>
void FillGridWithTemplate(Node& grid, const Items& items, const Node& sample, F fill) {
  for (auto& item : items) {
    auto& made = copy(sample, &grid);
    made.setScale(Vector3::one);
    fill(made, item);
  }
}

}  // namespace Kelvo::SceneHelper
