#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace engine {

class Copies;
class Rect;
struct Scene;

// Scene object with a transform, components and child nodes. A parent owns its children, and a scene its root nodes. A
// node created by make<Node>() belongs to no scene: its hooks don't run, and it can serve as a template for copies.
class Node final : public Object, public Living {
 public:
  explicit Node(std::string name);
  ~Node() override;

  std::string name;
  int layer = 0;  // determines which cameras render the node, see layerNamed()
  int instanceId() const { return id_; }

  Live<Node> parent() const { return parent_; }
  int childCount() const { return int(children_.size()); }
  Node& child(int index) const;
  // Returns a snapshot in drawing order. Destroyed children are included until the end of the frame.
  std::vector<Node*> children() const;
  // Moves the node to the end of the parent's children, or makes it a root if `parent` is null. No-op if that is
  // already its parent. A node of a scene can't move into a template or a destroyed node.
  void setParent(Node* parent, bool keepWorldPlace);
  int index() const;
  void setIndex(int index);               // 0 is the first child; too high values mean the last
  bool isBelow(const Node& other) const;  // true for the node itself, too

  bool active() const { return active_; }
  bool activeInScene() const { return activeInScene_; }  // the node and all its ancestors are active
  void setActive(bool active);                           // runs hooks before it returns

  // These find components by class, or by an interface that the component implements.
  template <class T>
  Live<T> get() const;
  template <class T>
  Live<T> getAbove() const;  // searches this node, then its ancestors
  template <class T>
  std::vector<Live<T>> getBelow(bool withInactive) const;  // searches this node and its descendants, depth first
  template <class T>
  T& add() {
    return static_cast<T&>(add(componentClass<T>()));
  }
  Component& add(const ComponentClass& type);
  std::vector<Component*> components() const;

  // Searches this node and its descendants depth first, including inactive ones.
  Live<Node> findBelow(std::string_view name, bool ignoreCase = false) const;
  // Finds a child by name, or a descendant by a path such as "Body/Arm", including inactive ones.
  Live<Node> childAt(std::string_view path) const;

  // Transform relative to the parent.
  const Vector3& pos() const { return pos_; }
  const Quaternion& rot() const { return rot_; }
  const Vector3& scale() const { return scale_; }
  void setPos(const Vector3& pos);
  void setRot(const Quaternion& rot) { rot_ = rot; }
  void setScale(const Vector3& scale) { scale_ = scale; }

  Rect* rect() const { return rect_; }  // null if there is none; a Rect determines the node's position

  bool hasLayout() const { return hasLayout_; }  // has or had a component that arranges its children

  // World transform. If rotated parents have a non-uniform scale, worldScale() is the closest one without skew.
  Vector3 worldPos() const { return toWorld({}); }
  Quaternion worldRot() const;
  Vector3 worldScale() const;
  void setWorldPos(const Vector3& pos);
  void setWorldRot(const Quaternion& rot);
  Vector3 toWorld(const Vector3& point) const;
  Vector3 toLocal(const Vector3& worldPoint) const;

  bool isDestroyed() const override { return !isAlive(); }

  // Changes whenever a node or component of this subtree is added, removed, reordered, activated or deactivated.
  int64_t treeVersion() const { return treeVersion_; }

 private:
  friend class Component;
  friend class DrawList;
  friend class Rect;
  friend class World;
  friend Node& create(std::string name, Node* parent);
  friend Node& copy(const Node& original, Node* parent);
  friend void copyRoots(const Node& scene);
  friend void destroy(Node& node);
  friend void destroyNow(Node& node);
  friend Live<Node> findNode(std::string_view nameOrPath);

  void unreferenced() const noexcept override;
  std::vector<Ref<Node>>* siblings() const;
  Scene* scene() const;  // null for templates and completely destroyed nodes
  void treeChanged();
  void changeLayout();
  void checkMovable() const;
  void attach(Node* parent, Scene* scene, const Vector3* pos = nullptr);
  void detach();
  void refresh();
  void setTreeAlive(bool alive);
  void stopRoutines();
  void finishTree();
  void detachTree();
  bool sweep();
  bool isUnreferenced() const;
  Ref<Node> clone(Copies& copies) const;

  template <class F>
  bool eachBelow(bool withInactive, const F& visit) const;  // stops when `visit` returns true

  Node* parent_ = nullptr;
  Scene* scene_ = nullptr;  // only set for root nodes
  std::vector<Ref<Node>> children_;
  std::vector<Ref<Component>> components_;
  Vector3 pos_, scale_ = Vector3::one;
  Quaternion rot_;
  Rect* rect_ = nullptr;
  bool hasLayout_ = false;
  int64_t treeVersion_ = 0;
  const int id_;
  bool active_ = true;
  bool activeInScene_ = false;
  bool dying_ = false;     // its onDisable and onDestroy hooks have started to run
  bool free_ = false;      // nothing refers to it any more
  bool sweeping_ = false;  // queued in World to release memory
};

// Names of the layers, up to 32, which the game sets at startup. layerNamed() logs an error for an unknown name and
// returns the first layer.
List<Text>& layerNames();
int layerNamed(std::string_view name);
void setLayer(Node& tree, int layer);  // sets the layer of a node and all its descendants

// Creates a node as the last child of `parent`, or as a root of the active scene if `parent` is null.
Node& create(std::string name, Node* parent = nullptr);

// Copies a node with its descendants, components and their listed fields. The copy is named "Name(Clone)". References
// between copied objects lead to the copies.
Node& copy(const Node& original, Node* parent = nullptr);

// Copies the children of a node as new root nodes, which keep their names.
void copyRoots(const Node& scene);

// Destroys a node with its descendants, or a single component, at the end of the frame. References to it read as null
// immediately, and its frame hooks no longer run.
void destroy(Node& node);
void destroy(Component& component);
// Runs onDisable and onDestroy, and removes the node from its parent, before returning. In both cases the memory is
// released no earlier than at the end of the frame, so an object may destroy itself.
void destroyNow(Node& node);
void destroyNow(Component& component);

template <class T>
Live<T> Node::get() const {
  for (auto& component : components_)
    if (component->isAlive())
      if (auto* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

template <class T>
Live<T> Node::getAbove() const {
  for (auto* node = this; node; node = node->parent_)
    if (auto found = node->get<T>()) return found;
  return nullptr;
}

template <class F>
bool Node::eachBelow(bool withInactive, const F& visit) const {
  if (!withInactive && !active_) return false;
  if (visit(*this)) return true;
  for (auto& child : children_)
    if (child->eachBelow(withInactive, visit)) return true;
  return false;
}

template <class T>
std::vector<Live<T>> Node::getBelow(bool withInactive) const {
  std::vector<Live<T>> found;
  for (auto* above = parent_; above && !withInactive; above = above->parent_)
    if (!above->active_) return found;
  eachBelow(withInactive, [&](const Node& node) {
    for (auto& component : node.components_)
      if (component->isAlive())
        if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    return false;
  });
  return found;
}

}  // namespace engine
