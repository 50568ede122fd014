#pragma once
#include <string_view>

#include "engine/scene/Live.h"
#include "TovakCoreLib/tasks/FrameTime.h"
#include "TovakCoreLib/tasks/RoutineHost.h"

namespace engine {

class Component;
class LayoutControl;
class Node;

// Describes a component class: how the engine creates, copies and updates its components.
struct ComponentClass {
  std::string_view name;
  int frameOrder;
  bool hasFrame, hasLateFrame;
  bool isLayout;  // derives from LayoutControl
  Ref<Component> (*make)();
  void (*sync)(Component&, ISynchronizer&);  // visits the field list; no-op if the class has none
  // Calls the class's `void plain(Node&)`, or null. Adds what the field list can't express to the plain template.
  void (*plain)(Component&, Node&);
  bool needsArt;  // set by `static constexpr bool needsArt = true`: plain templates leave fields of this class null
};

// Base class for the behaviour of nodes. Hooks may add, move, deactivate and destroy any node or component. An
// exception thrown by a hook is logged, and the other hooks still run.
//
// A field is public if changing it has no side effects, and has a setter otherwise.
//
// To listen to an event, use event.add(*this, &X::onSold): the callback ends when the component is destroyed. To wait
// for a reply, pass Callback(*this, &X::onReply): its Ref keeps the whole node in memory, so the callback runs even
// after the node was destroyed. Such a callback updates records first, then checks `if (isDestroyed()) return;`, and
// only then touches the screen.
class Component : public RoutineHost, public Living {
 public:
  // Frame hooks run in ascending order of this number, older components first. Classes that must run earlier or later
  // redeclare it. Hooks must be public.
  static constexpr int frameOrder = 0;

  Node& node() const { return *node_; }
  const ComponentClass& type() const { return *type_; }

  bool enabled() const { return enabled_; }
  bool isActiveAndEnabled() const;  // alive, enabled, and on a node that is active in the scene
  void setEnabled(bool on);         // runs hooks before it returns

  // Called once, when the node first becomes active in the scene, before copy(), add() or setActive() return. Also runs
  // if the component is disabled.
  virtual void onWake() {}
  virtual void onEnable() {}     // after onWake, and each time the component becomes active again
  virtual void onBegin() {}      // once, before the first onFrame, never inside add or copy
  virtual void onFrame() {}      // each frame while active and enabled
  virtual void onLateFrame() {}  // each frame, after all onFrame hooks, routines and tweens
  virtual void onDisable() {}
  virtual void onDestroy() {}  // only if onWake has run; the node, its components and its children can still be used

  // Calls onFrame. A base class overrides this for per-frame work that must run even if subclasses override onFrame.
  virtual void runFrame() { onFrame(); }

  // start(work()) runs a routine. Routines end when the component is disabled, and when its node is deactivated or
  // destroyed. A routine that destroys its own node is unwound only after that: destructors of its local variables must
  // check whether the objects that they clean up still exist.
  bool runsRoutines() const final;
  std::string hostName() const final;
  bool isDestroyed() const final { return !isAlive(); }

 private:
  friend class Node;
  friend class FrameHooks;
  friend class World;
  friend void destroy(Component& component);
  friend void destroyNow(Component& component);
  void refresh();
  void finish();
  bool runsFrameHooks() const { return on_ && isAlive(); }

  Node* node_ = nullptr;
  const ComponentClass* type_ = nullptr;
  int64_t age_ = 0;
  bool enabled_ = true;
  bool on_ = false;  // onEnable has run, and no onDisable since
  bool woken_ = false, begun_ = false, waitsToBegin_ = false, finished_ = false;
};

// Allows Event::add() to refer to components without keeping them in memory.
template <std::derived_from<Component> X>
Live<X> liveOf(X& component) {
  return component;
}

namespace detail {
// True if a class overrides the hook: otherwise, the member pointer has the type of the base class.
template <class Hook>
constexpr bool isOwnHook = !std::is_same_v<Hook, void (Component::*)()>;

// The engine would never call a method with one of these names.
template <class T>
constexpr bool hasMisspelledHook =
    requires { &T::OnWake; } || requires { &T::OnEnable; } || requires { &T::OnBegin; } || requires { &T::OnFrame; } ||
    requires { &T::OnLateFrame; } || requires { &T::OnDisable; } || requires { &T::OnDestroy; };

template <class T>
constexpr bool needsArt = requires { T::needsArt; };

template <class T>
void syncComponent(Component& component, ISynchronizer& s) {
  if constexpr (requires(T& c) { c.sync(s); }) static_cast<T&>(component).sync(s);
}

template <class T>
constexpr auto plainOf() -> void (*)(Component&, Node&) {
  if constexpr (requires(T& component, Node& node) { component.plain(node); })
    return [](Component& component, Node& node) { static_cast<T&>(component).plain(node); };
  else
    return nullptr;
}
}  // namespace detail

template <class T>
const ComponentClass& componentClass() {
  static_assert(!detail::hasMisspelledHook<T>, "The names of hooks start with a lower-case letter, such as onFrame");
  static constexpr ComponentClass type{
      .name = typeName<T>(),
      .frameOrder = int(T::frameOrder),
      .hasFrame = detail::isOwnHook<decltype(&T::onFrame)> || detail::isOwnHook<decltype(&T::runFrame)>,
      .hasLateFrame = detail::isOwnHook<decltype(&T::onLateFrame)>,
      .isLayout = std::is_base_of_v<LayoutControl, T>,
      .make = []() -> Ref<Component> { return TovakCoreLib::make<T>(); },
      .sync = detail::syncComponent<T>,
      .plain = detail::plainOf<T>(),
      .needsArt = detail::needsArt<T>,
  };
  return type;
}

// A component class that templates can refer to by name. A screen also has the path of its template, and gets a plain
// template if that file doesn't exist.
struct ComponentRow {
  constexpr ComponentRow(const ComponentClass* type, std::string_view path = {}) : type(type), path(path) {}
  const ComponentClass* type;
  std::string_view path;
};

// Each folder lists its classes in one table, which the program registers whenever an engine starts:
//   addComponentClasses({&componentClass<PriceTag>(), {&componentClass<ShopWindow>(), "ui/shop.template"}});
// The name of a nested class includes the outer class, "ShopWindow::Item", so each window can have its own Item.
void addComponentClasses(std::initializer_list<ComponentRow> table);
void clearComponentClasses();
const ComponentClass* findComponentClass(std::string_view name);  // null if it is unknown
const ComponentClass& getComponentClass(std::string_view name);   // throws if it is unknown
const ComponentClass* findScreenClass(std::string_view path);     // accepts all spellings of the path
List<Text> screenPaths();

}  // namespace engine
