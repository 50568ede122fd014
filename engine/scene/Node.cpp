/*
 * Implements the node tree: its hierarchy, the life of nodes and components, and their transforms.
 * New and copied nodes are built outside the scene and then attached, which ends in refresh(), the
 * step that passes activity down the tree and lets components wake. Destruction has stages:
 * destroy() makes a tree read as dead and leaves the rest to World, destroyNow() runs the final
 * hooks and takes the tree apart, and sweep() decides what can leave memory. Hooks may change the
 * tree at almost any step, so loops that run them use snapshots, and nodes hold a Ref to
 * themselves while they are detached.
 */
#include "engine/scene/Node.h"

#include <algorithm>

#include "engine/scene/CopyFields.h"
#include "engine/scene/World.h"
#include "engine/ui/Layout.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

namespace {

// Copies a list, since hooks may change it during a loop. Removed objects stay in memory until the frame ends.
template <class T>
std::vector<T*> snapshot(const std::vector<Ref<T>>& list) {
  std::vector<T*> now;
  now.reserve(list.size());
  for (auto& item : list) now.push_back(item.get());
  return now;
}

// An axis with zero scale has no inverse, so it yields 0 instead of infinity or NaN.
Vector3 divide(const Vector3& v, const Vector3& by) {
  return {by.x == 0 ? 0 : v.x / by.x, by.y == 0 ? 0 : v.y / by.y, by.z == 0 ? 0 : v.z / by.z};
}

// Most nodes aren't rotated, and hit testing transforms points for thousands of them, so that case skips the maths.
bool isRotated(const Quaternion& rot) { return rot.x != 0 || rot.y != 0 || rot.z != 0 || rot.w != 1; }
Vector3 turn(const Quaternion& rot, const Vector3& v) { return isRotated(rot) ? rot * v : v; }
Vector3 inverseRotate(const Quaternion& rot, const Vector3& v) {
  return isRotated(rot) ? Quaternion::Inverse(rot) * v : v;
}

int newId() {
  static int last = 0;
  return ++last;
}

}  // namespace

Node::Node(std::string n) : name(std::move(n)), id_(newId()) {}

// Children that outlive this node must not point back to it. With free_ set, each is deleted as
// soon as its last reference goes.
Node::~Node() {
  for (auto& child : children_) {
    child->parent_ = nullptr;
    child->free_ = true;
  }
}

Node& create(std::string name, Node* parent) {
  auto node = make<Node>(std::move(name));
  node->attach(parent, &World::get().sceneForNewRoots());
  return *node;
}

Node& copy(const Node& original, Node* parent) {
  Copies copies;
  auto node = original.clone(copies);
  node->name += "(Clone)";
  // Fields are copied before attach(), because attach() may run onWake, which should see the
  // finished values and references.
  copyFields(copies);
  node->attach(parent, &World::get().sceneForNewRoots());
  return *node;
}

void copyRoots(const Node& scene) {
  Copies copies;
  auto all = scene.clone(copies);
  copyFields(copies);
  // Adds all roots to the scene before the first one wakes, so that their hooks can find each other.
  auto& home = World::get().sceneForNewRoots();
  // Taken out of the temporary parent, whose destructor would otherwise mark these nodes as free.
  auto roots = std::exchange(all->children_, {});
  for (auto& root : roots) {
    root->parent_ = nullptr;
    root->scene_ = &home;
    home.roots.push_back(root);
    if (root->rect_) root->rect_->place();
  }
  for (auto& root : roots) root->refresh();
}

// Builds the copy outside any scene, so no component wakes while its fields are still unset.
// Destroyed components and children are left out. Each pair goes into copies, so that copyFields()
// can later redirect references between them.
Ref<Node> Node::clone(Copies& copies) const {
  auto node = make<Node>(name);
  copies.add(*this, *node);
  node->layer = layer;
  node->pos_ = pos_;
  node->rot_ = rot_;
  node->scale_ = scale_;
  node->active_ = active_;
  for (auto& component : components_) {
    if (!component->isAlive()) continue;
    auto& added = node->add(component->type());
    added.enabled_ = component->enabled_;
    copies.add(*component, added);
  }
  for (auto& child : children_)
    if (child->isAlive()) child->clone(copies)->attach(node.get(), nullptr);
  return node;
}

// Hierarchy

Node& Node::child(int index) const {
  if (index < 0 || index >= childCount()) throwOutOfRange(index, childCount());
  return *children_[index];
}

std::vector<Node*> Node::children() const { return snapshot(children_); }

// Null means that the node is detached: it has neither a parent nor a scene. Several methods use
// this as their test for that state.
std::vector<Ref<Node>>* Node::siblings() const {
  if (parent_) return &parent_->children_;
  return scene_ ? &scene_->roots : nullptr;
}

// Either parent or scene must be given, or there is no list to join. The call to refresh() comes
// last because it may run hooks, which then find the node in its list and at its final position.
void Node::attach(Node* parent, Scene* scene, const Vector3* pos) {
  parent_ = parent;
  scene_ = parent ? nullptr : scene;
  siblings()->push_back(this);
  treeChanged();
  if (rect_) rect_->place();
  if (pos) setPos(*pos);
  changeLayout();
  refresh();
}

// Raises the version of this node and all its ancestors, so a changed version at the top reveals a
// change anywhere below. It must run while parent_ still leads to the ancestors concerned.
void Node::treeChanged() {
  for (auto* node = this; node; node = node->parent_) ++node->treeVersion_;
}

// Schedules a new layout: of the parent if it has a layout component, otherwise of this node if it has one itself.
void Node::changeLayout() {
  if (!rect_) return;
  if (parent_ && parent_->hasLayout_ && parent_->rect_)
    markDirty(*parent_->rect_);
  else if (hasLayout_)
    markDirty(*rect_);
}

// Layout and versions are updated before parent_ is cleared, since both need the old parent.
// Erasing the list entry may drop the last reference, so callers hold a Ref. Activity isn't
// refreshed here: a node that moves between two active places runs no onDisable or onEnable.
void Node::detach() {
  changeLayout();
  if (auto* list = siblings()) list->erase(std::find(list->begin(), list->end(), this));
  treeChanged();
  parent_ = nullptr;
  scene_ = nullptr;
}

Scene* Node::scene() const { return parent_ ? parent_->scene() : scene_; }

void Node::checkMovable() const {
  if (dying_ || !isAlive()) throw Error(name + " is destroyed and can't get another parent");
}

void Node::setParent(Node* parent, bool keepWorldPlace) {
  // A detached node also has a null parent, but no siblings, so it passes this check and can
  // become a root.
  if (parent == parent_ && siblings()) return;
  checkMovable();
  if (parent && parent->isBelow(*this)) throw Error(name + " can't become a child of itself or its descendants");
  auto* scene = this->scene();
  if (scene && parent && !parent->scene())
    throw Error(name + " is in a scene and can't become a child of " + parent->name + ", which isn't");

  Ref<Node> self = this;
  // World values depend on the old ancestors and must be read before detach().
  auto place = worldPos(), size = worldScale();
  auto turn = worldRot();

  detach();
  if (keepWorldPlace) {
    // For example, with an unrotated parent at x = 10 with scale 2, a node at world x = 30 gets
    // the local x = 10.
    place = parent ? parent->toLocal(place) : place;
    rot_ = parent ? Quaternion::Inverse(parent->worldRot()) * turn : turn;
    scale_ = parent ? divide(size, parent->worldScale()) : size;
  }
  attach(parent, scene ? scene : &World::get().sceneForNewRoots(), keepWorldPlace ? &place : nullptr);
}

int Node::index() const {
  auto* list = siblings();
  return list ? int(std::find(list->begin(), list->end(), this) - list->begin()) : 0;
}

void Node::setIndex(int index) {
  auto* list = siblings();
  if (!list) return;
  treeChanged();
  changeLayout();
  auto from = list->begin() + this->index();
  auto to = list->begin() + std::clamp(index, 0, int(list->size()) - 1);
  // Rotating only the range between both places keeps the order of the others. Moving A to index 2
  // in A B C D gives B C A D; moving D to index 1 gives A D B C.
  if (from < to)
    std::rotate(from, from + 1, to + 1);
  else
    std::rotate(to, from, from + 1);
}

// A node counts as below itself, which setParent() relies on to refuse a node as its own parent.
bool Node::isBelow(const Node& other) const {
  for (auto* node = this; node; node = node->parent_)
    if (node == &other) return true;
  return false;
}

Live<Node> Node::findBelow(std::string_view wanted, bool ignoreCase) const {
  Live<Node> found;
  eachBelow(true, [&](const Node& node) {
    if (!node.isAlive() || !(ignoreCase ? equalsIgnoreCase(node.name, wanted) : node.name == wanted)) return false;
    found = const_cast<Node&>(node);
    return true;
  });
  return found;
}

// Takes one name per level: "a/b" finds the child "a", then looks for "b" in it. Only the first
// living child with a matching name is followed, even if a later one of the same name contains the
// rest of the path.
Live<Node> Node::childAt(std::string_view path) const {
  auto end = std::min(path.find('/'), path.size());
  for (auto& child : children_)
    if (child->isAlive() && child->name == path.substr(0, end))
      return end == path.size() ? Live<Node>(*child) : child->childAt(path.substr(end + 1));
  return nullptr;
}

List<Text>& layerNames() {
  static List<Text> names = {"Default"};
  return names;
}

int layerNamed(std::string_view name) {
  int layer = layerNames().indexOf(Text(name));
  if (layer < 0) Logger::error("There is no layer " + std::string(name));
  // An unknown name gives -1, which becomes layer 0 after the error is logged.
  return std::max(layer, 0);
}

void setLayer(Node& tree, int layer) {
  tree.layer = layer;
  for (auto* child : tree.children()) setLayer(*child, layer);
}

// Lifecycle

void Node::setActive(bool active) {
  if (std::exchange(active_, active) != active) refresh();
}

void Node::refresh() {
  bool now = active_ && !dying_ && (parent_ ? parent_->activeInScene_ : scene_ != nullptr);
  if (now == activeInScene_ || (now && !isAlive())) return;  // destroyed nodes don't wake again
  // Stored before any hook runs, so children compute their state from the new value. If a hook
  // changes the activity again, the nested call settles the tree, and the rest of this loop finds
  // nothing left to change there.
  activeInScene_ = now;
  treeChanged();
  changeLayout();
  for (auto* component : snapshot(components_)) component->refresh();
  for (auto* child : snapshot(children_)) child->refresh();
}

Component& Node::add(const ComponentClass& type) {
  static int64_t age = 0;
  auto component = type.make();
  component->node_ = this;
  component->type_ = &type;
  component->age_ = ++age;
  components_.push_back(component);
  treeChanged();
  hasLayout_ |= type.isLayout;
  if (!rect_ && &type == &componentClass<Rect>()) {
    rect_ = static_cast<Rect*>(component.get());
    rect_->moved();  // adding a Rect must not move the node
    rect_->place(true);
  }
  // A component added to a destroyed node is dead from the start, like the node itself.
  if (!isAlive()) component->setAlive(false);
  component->refresh();
  return *component;
}

std::vector<Component*> Node::components() const {
  auto all = snapshot(components_);
  std::erase_if(all, [](Component* c) { return !c->isAlive(); });
  return all;
}

// Reviving a tree skips finished components, so those whose onDestroy phase is over stay dead.
void Node::setTreeAlive(bool alive) {
  ++treeVersion_;
  setAlive(alive);
  for (auto& component : components_) component->setAlive(alive && !component->finished_);
  for (auto& child : children_) child->setTreeAlive(alive);
}

void Node::stopRoutines() {
  for (auto* component : snapshot(components_)) component->stopAll();
  for (auto* child : snapshot(children_)) child->stopRoutines();
}

void destroy(Node& node) {
  if (node.isDestroyed()) return;
  World::get().destroyLater(node);
  node.treeChanged();
  node.stopRoutines();  // before the tree reads as destroyed, so that routines can still clean up
  node.setTreeAlive(false);
}

void destroy(Component& component) {
  if (component.isDestroyed()) return;
  World::get().destroyLater(component);
  component.stopAll();
  component.setAlive(false);
}

// Also accepts a node that destroy() has already marked as dead, which is why the tree is revived
// first. The dying_ flag stops a second call from inside the hooks.
void destroyNow(Node& node) {
  if (node.dying_) return;
  Ref<Node> self = &node;
  node.treeChanged();
  node.setTreeAlive(true);  // onDisable and onDestroy can still use the whole tree
  node.finishTree();
  node.detachTree();
}

void destroyNow(Component& component) {
  if (component.finished_) return;
  component.setAlive(true);
  component.finish();
  component.setAlive(false);
  World::get().sweepLater(component.node());
}

void Node::finishTree() {
  dying_ = true;
  // With dying_ set, this switches off the whole tree, so components are disabled throughout
  // before the first of them is finished below.
  refresh();
  for (auto* component : snapshot(components_)) component->finish();
  // A hook may have moved a child elsewhere, which saves it, or may have destroyed it already.
  for (auto* child : snapshot(children_))
    if (child->parent_ == this && !child->dying_) child->finishTree();
}

// Detaches the remaining nodes of a destroyed tree from each other. Each stays in memory until nothing refers to it.
void Node::detachTree() {
  // The Ref is needed because detach() removes the node from its list. That removal also ends the
  // loop below, as each child takes itself out of children_.
  Ref<Node> self = this;
  finishTree();  // hooks may have moved this node here, or called this from the node's own onDisable or onDestroy
  while (!children_.empty()) children_.front()->detachTree();
  detach();
  setAlive(false);
  for (auto& component : components_) {
    // This includes components that a hook added after finishTree() took its snapshot, so sweep()
    // can release them too.
    component->finished_ = true;
    component->setAlive(false);
  }
  World::get().sweepLater(*this);
}

void Node::unreferenced() const noexcept {
  if (free_)
    delete this;
  else
    World::get().drop(*this);
}

// Releases destroyed components that nothing refers to, and returns whether none are left. For a detached node, returns
// whether the node itself can be released.
bool Node::sweep() {
  // A detached tree is released only as a whole: an outside reference to any of its components or
  // descendants keeps this node in memory as well.
  if (!siblings()) return free_ = refCount() == 1 && isUnreferenced();
  auto isFree = [](const Ref<Component>& c) { return c->finished_ && c->refCount() == 1; };
  // A stable partition keeps the remaining components in their order.
  auto kept = std::stable_partition(components_.begin(), components_.end(), std::not_fn(isFree));
  std::vector<Ref<Component>> freed(std::make_move_iterator(kept), std::make_move_iterator(components_.end()));
  components_.erase(kept, components_.end());
  if (rect_ && static_cast<Component*>(rect_)->finished_) rect_ = nullptr;
  // Runs the destructors only now, when components_ and rect_ no longer lead to the freed
  // components.
  freed.clear();
  sweeping_ = std::any_of(components_.begin(), components_.end(), [](auto& c) { return c->finished_; });
  return !sweeping_;
}

// A count of 1 is the reference held by the node's own list, so anything higher comes from
// elsewhere.
bool Node::isUnreferenced() const {
  return std::all_of(components_.begin(), components_.end(), [](auto& c) { return c->refCount() == 1; }) &&
         std::all_of(children_.begin(), children_.end(),
                     [](auto& child) { return child->refCount() == 1 && child->isUnreferenced(); });
}

// Transform

void Node::setPos(const Vector3& pos) {
  pos_ = pos;
  if (rect_) rect_->moved();
}

Quaternion Node::worldRot() const {
  if (!parent_) return rot_;
  return isRotated(rot_) ? parent_->worldRot() * rot_ : parent_->worldRot();
}

Vector3 Node::worldScale() const { return parent_ ? Vector3::Scale(parent_->worldScale(), scale_) : scale_; }

// Applies scale, rotation and position, then repeats this for each ancestor. With position 10,
// scale 2 and no rotation, the point 3 becomes 16.
Vector3 Node::toWorld(const Vector3& point) const {
  auto outside = pos_ + turn(rot_, Vector3::Scale(scale_, point));
  return parent_ ? parent_->toWorld(outside) : outside;
}

// Undoes toWorld() in reverse, from the root down to this node: 16 becomes (16 - 10) / 2 = 3.
Vector3 Node::toLocal(const Vector3& worldPoint) const {
  auto outside = parent_ ? parent_->toLocal(worldPoint) : worldPoint;
  return divide(inverseRotate(rot_, outside - pos_), scale_);
}

void Node::setWorldPos(const Vector3& pos) { setPos(parent_ ? parent_->toLocal(pos) : pos); }

void Node::setWorldRot(const Quaternion& rot) {
  setRot(parent_ ? Quaternion::Inverse(parent_->worldRot()) * rot : rot);
}

}  // namespace engine
