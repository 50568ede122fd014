#include "Kelvo/ui/SceneHelper.h"

namespace Kelvo::SceneHelper {

void setActive(Live<Component> component, bool on) {
  if (component) component->node().setActive(on);
}
void setActiveSafe(Live<Node> node, bool on) {
  if (node) node->setActive(on);
}
Live<Node> findChild(Node&, std::string_view) { return {}; }
Live<Node> findTransform(Node&, std::string_view) { return {}; }
void SetEnable(Live<Node>, bool) {}
void DestroyAllChilds(Live<Node>) {}
Node& createChild(Node& parent, std::string name, const Vector3& pos) {
  auto& made = create(std::move(name), &parent);
  made.setPos(pos);
  return made;
}
void addChild(Live<Node>, Live<Node>) {}
void setLayer(int, Live<Node>) {}
void rebuildLayoutSafe(Live<Rect>) {}
int GetActiveChildCount(const Node&) { return {}; }
std::string getPath(const Node&, std::string_view) { return {}; }
Routine delayed(float, Callback<>) { co_return; }

}  // namespace Kelvo::SceneHelper
