#pragma once
#include <string_view>

#include "engine/scene/Live.h"
#include "TovakCoreLib/tasks/FrameTime.h"
#include "TovakCoreLib/tasks/RoutineHost.h"

namespace engine {

class Component;
class LayoutControl;
class Node;

// Class of components, as the engine makes, copies and steps them.
struct ComponentClass {
  std::string_view name;
  int frameOrder;
  bool hasFrame, hasLateFrame;
  bool isLayout;  // a LayoutControl
  Ref<Component> (*make)();
  void (*sync)(Component&, ISynchronizer&);  // its field list, if it has one
  // `static void plain(Node&)` of a class: adds to its plain template what the field list doesn't tell. None for most.
  void (*plain)(Node&);
  bool needsArt;  // `static constexpr bool needsArt = true`: plain templates leave its fields none
};

// A part of a node that does something. Its hooks may add, remove, move, switch and destroy whatever they like; one
// that throws is logged, and the others run.
//
// A field is plain where nothing has to follow its change, and has a setter otherwise.
//
// It listens as event.add(*this, &X::onSold), and hears nothing from the moment it is destroyed. Who waits for a reply
// hands itself over as Callback(*this, &X::onReply): the Ref in it keeps the whole node in memory, so that the call
// does its work even after the node was destroyed. Such a reply changes records first, then asks `if (gone()) return;`,
// then touches the screen.
class Component : public RoutineHost, public Living {
 public:
  // Frame hooks run by this number, then by age; a class that needs another place declares its own. Hooks are public.
  static constexpr int frameOrder = 0;

  Node& node() const { return *node_; }
  const ComponentClass& type() const { return *type_; }

  bool enabled() const { return enabled_; }
  bool takesPart() const;    // in the scene: it is on, and so are its node and all above
  void setEnabled(bool on);  // runs the hooks inside the call

  virtual void onWake() {}    // once, when first active in the scene, inside copy, add and setActive; switched off, too
  virtual void onEnable() {}  // after onWake, and at each later activation
  virtual void onBegin() {}   // once, before the first onFrame, never inside add or copy
  virtual void onFrame() {}   // while active and enabled
  virtual void onLateFrame() {}  // after all onFrame, routines and tweens
  virtual void onDisable() {}
  virtual void onDestroy() {}  // when onWake has run; everything on and below the node can still be used

  // Runs onFrame. For a base class that has something to do in each frame, whatever the hooks of others do.
  virtual void runFrame() { onFrame(); }

  // start(work()) runs a routine. Routines end when the component is switched off, and when its node is deactivated or
  // destroyed. One that destroys its own node is unwound after that: its local variables have to ask whether what they
  // clean up is still there.
  bool runsRoutines() const final;
  std::string hostName() const final;
  bool gone() const final { return !isAlive(); }

 private:
  friend class Node;
  friend class Turns;
  friend class World;
  friend void destroy(Component& component);
  friend void destroyNow(Component& component);
  void refresh();
  void finish();
  bool takesFrames() const { return on_ && isAlive(); }

  Node* node_ = nullptr;
  const ComponentClass* type_ = nullptr;
  int64_t age_ = 0;
  bool enabled_ = true;
  bool on_ = false;  // onEnable has run, and no onDisable since
  bool woken_ = false, begun_ = false, waitsToBegin_ = false, finished_ = false;
};

// Lets events name it.
template <std::derived_from<Component> X>
Live<X> liveOf(X& component) {
  return component;
}

namespace detail {
// A hook that a class doesn't have is still a member of the base.
template <class Hook>
constexpr bool isOwnHook = !std::is_same_v<Hook, void (Component::*)()>;

template <class T>
constexpr bool needsArt = requires { T::needsArt; };

template <class T>
void syncComponent(Component& component, ISynchronizer& s) {
  if constexpr (requires(T& c) { c.sync(s); }) static_cast<T&>(component).sync(s);
}

template <class T>
constexpr auto plainOf() -> void (*)(Node&) {
  if constexpr (requires(Node& node) { T::plain(node); })
    return &T::plain;
  else
    return nullptr;
}
}  // namespace detail

template <class T>
const ComponentClass& componentClass() {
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

// A class that templates may name. A screen has the path of its template, too, and opens even when nobody has drawn it.
struct ComponentRow {
  constexpr ComponentRow(const ComponentClass* type, std::string_view path = {}) : type(type), path(path) {}
  const ComponentClass* type;
  std::string_view path;
};

// Each folder lists its own in one table, which the program adds whenever an engine starts:
//   addComponentClasses({&componentClass<PriceTag>(), {&componentClass<ShopWindow>(), "ui/shop.template"}});
// A class within another is named with it, "ShopWindow::Item", so each window may have its own Item.
void addComponentClasses(std::initializer_list<ComponentRow> table);
void forgetComponentClasses();
const ComponentClass* findComponentClass(std::string_view name);
const ComponentClass* findScreenClass(std::string_view path);  // however it is spelt
List<Text> screenPaths();

}  // namespace engine
