#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

// What screens do with nodes. Where a Live may be none, nothing happens.
namespace Kelvo::SceneHelper {

void setActive(Live<Component> component, bool on);
void setActiveSafe(Live<Node> node, bool on);
Live<Node> findChild(Node& node, std::string_view name);      // in any case; itself counts
Live<Node> findTransform(Node& node, std::string_view name);  // as it is written
void SetEnable(Live<Node> node, bool val);
void DestroyAllChilds(Live<Node> node);
Node& createChild(Node& parent, std::string name, const Vector3& pos);
void addChild(Live<Node> parent, Live<Node> child);
void setLayer(int layer, Live<Node> node);  // of the whole tree
void rebuildLayoutSafe(Live<Rect> rect);
int GetActiveChildCount(const Node& node);
std::string getPath(const Node& node, std::string_view separator);
Routine delayed(float delay, Callback<> callback);

template <class T>
T& GetOrAddComponent(Node& node) {
  auto found = node.get<T>();
  return found ? *found : node.add<T>();
}

}  // namespace Kelvo::SceneHelper
