#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace engine {

class Copies;
class Rect;
struct Scene;

// Scene object with its place, its components and the nodes below it. A parent owns its children, a scene its roots. A
// node that was made by make<Node>() stands in no scene: its hooks don't run, and it can be copied.
class Node final : public Object, public Living {
 public:
  explicit Node(std::string name);
  ~Node() override;

  std::string name;
  int layer = 0;  // decides which cameras see it, see layerNamed
  int instanceId() const { return id_; }

  Live<Node> parent() const { return parent_; }
  int childCount() const { return int(children_.size()); }
  Node& child(int index) const;
  // As they are now, in drawing order. A destroyed one counts until the frame ends.
  std::vector<Node*> children() const;
  // The new last child of `parent`, or a root. Nothing changes when it is there already. What stands in a scene can't
  // move below a template, or below what is destroyed.
  void setParent(Node* parent, bool keepWorldPlace);
  int index() const;
  void setIndex(int index);               // 0 is the first, what is too high the last
  bool isBelow(const Node& other) const;  // also when it is the other

  bool active() const { return active_; }
  bool activeInScene() const { return activeInScene_; }  // it and all above it
  void setActive(bool active);                           // runs the hooks inside the call

  // Components, by class or by an interface that they implement.
  template <class T>
  Live<T> get() const;
  template <class T>
  Live<T> getAbove() const;  // the nearest, from this node on
  template <class T>
  std::vector<Live<T>> getBelow(bool withInactive) const;  // depth first, from this node on
  template <class T>
  T& add() {
    return static_cast<T&>(add(componentClass<T>()));
  }
  Component& add(const ComponentClass& type);
  std::vector<Component*> components() const;

  // Depth first, from this node on, inactive ones too.
  Live<Node> findBelow(std::string_view name, bool ignoreCase = false) const;
  // The child of that name, or what "Body/Arm" leads to, inactive ones too.
  Live<Node> childAt(std::string_view path) const;

  // The place seen from the parent.
  const Vector3& pos() const { return pos_; }
  const Quaternion& rot() const { return rot_; }
  const Vector3& scale() const { return scale_; }
  void setPos(const Vector3& pos);
  void setRot(const Quaternion& rot) { rot_ = rot; }
  void setScale(const Vector3& scale) { scale_ = scale; }

  Rect* rect() const { return rect_; }  // decides about the place, if the node has one

  bool hasLayout() const { return hasLayout_; }  // a component that places children, or has had one

  // The place in the world. Under turned parents of uneven scale, the world scale is the nearest one without skew.
  Vector3 worldPos() const { return toWorld({}); }
  Quaternion worldRot() const;
  Vector3 worldScale() const;
  void setWorldPos(const Vector3& pos);
  void setWorldRot(const Quaternion& rot);
  Vector3 toWorld(const Vector3& point) const;
  Vector3 toLocal(const Vector3& worldPoint) const;

  bool gone() const override { return !isAlive(); }

  // Differs whenever nodes or components at or below it have come, gone, moved or been switched since.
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
  Scene* scene() const;  // none for templates, and for what is destroyed for good
  void treeChanged();
  void changeLayout();
  void checkMovable() const;
  void attach(Node* parent, Scene* scene, const Vector3* pos = nullptr);
  void detach();
  void refresh();
  void setTreeAlive(bool alive);
  void stopRoutines();
  void finishTree();
  void bury();
  bool sweep();
  bool isUnreferenced() const;
  Ref<Node> clone(Copies& copies) const;

  template <class F>
  bool eachBelow(bool withInactive, const F& visit) const;  // until `visit` gives true

  Node* parent_ = nullptr;
  Scene* scene_ = nullptr;  // of a root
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
  bool dying_ = false;     // its last hooks have begun
  bool free_ = false;      // nobody refers to it any more
  bool sweeping_ = false;  // waits for memory to be given back
};

// The layers by name, up to 32; the game lists its own at the start. An unknown name is an error and gives the first.
List<Text>& layerNames();
int layerNamed(std::string_view name);
void setLayer(Node& tree, int layer);  // of the node and all below it

// A new last child of `parent`, or a root of the active scene.
Node& create(std::string name, Node* parent = nullptr);

// A copy of a node, of all below it and of the fields that its components list, named "Name(Clone)". References to
// what is copied lead to the copy.
Node& copy(const Node& original, Node* parent = nullptr);

// The same for the children of a node, which become roots and keep their names.
void copyRoots(const Node& scene);

// Takes a node and all below it, or one component, out at the end of the frame. It reads as none at once, and takes no
// more frames.
void destroy(Node& node);
void destroy(Component& component);
// Runs the last hooks and leaves the parent before it returns. Memory goes at the end of the frame in both cases, so an
// object may destroy itself.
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
