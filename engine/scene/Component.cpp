/*
 * Keeps a component's hooks in step with its state, and finds component classes by name or screen
 * path. Changes of the enabled flag and the end of a component both go through refresh(), which
 * compares the wanted state with on_ and runs the hooks for the difference. The lookups use two
 * registries, which addComponentClasses() must fill first.
 */
#include "engine/scene/Component.h"

#include "engine/scene/ClassRegistry.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "TovakCoreLib/base/Format.h"

namespace engine {

bool Component::runsRoutines() const { return node_ && node_->activeInScene_ && enabled_ && !finished_ && isAlive(); }

bool Component::isActiveAndEnabled() const { return isAlive() && enabled_ && node_->activeInScene(); }

std::string Component::hostName() const {
  return node_ ? std::string(type_->name) + " of " + node_->name : "a component under construction";
}

void Component::setEnabled(bool on) {
  if (std::exchange(enabled_, on) != on && node_) refresh();
}

// Runs the hooks that a change of the active or enabled state requires. Hooks may change that state again, so each step
// re-evaluates it.
void Component::refresh() {
  // onWake runs once, even for a disabled component. The flag is set first, so that a nested
  // refresh() from the hook doesn't run it again.
  if (node_->activeInScene_ && !woken_ && !finished_) {
    woken_ = true;
    World::run(*this, &Component::onWake, "onWake");
  }
  // Evaluated after onWake: if that hook disabled the component, this is false and onEnable
  // doesn't run.
  bool on = node_->activeInScene_ && enabled_ && !finished_;
  if (!on) stopAll();
  if (std::exchange(on_, on) == on) return;
  node_->treeChanged();
  node_->changeLayout();
  if (on && !begun_ && !waitsToBegin_) {
    waitsToBegin_ = true;
    World::get().waitToBegin(*this);
  }
  if (on)
    World::run(*this, &Component::onEnable, "onEnable");
  else
    World::run(*this, &Component::onDisable, "onDisable");
}

// Setting finished_ first makes refresh() turn the component off, so onDisable comes before
// onDestroy. A component that never woke gets neither.
void Component::finish() {
  if (std::exchange(finished_, true)) return;
  refresh();
  if (woken_) World::run(*this, &Component::onDestroy, "onDestroy");
  stopAll();
}

namespace {
ClassRegistry<ComponentClass>& classes() {
  static ClassRegistry<ComponentClass> classes;
  return classes;
}
ClassRegistry<ComponentClass>& screens() {
  static ClassRegistry<ComponentClass> screens;
  return screens;
}
}  // namespace

void addComponentClasses(std::initializer_list<ComponentRow> table) {
  for (auto& row : table) {
    classes().add(row.type->name, *row.type);
    // A row without a path isn't a screen. The key must be made as in findScreenClass(), or
    // lookups would miss it.
    if (!row.path.empty()) screens().add(templateKey(row.path), *row.type);
  }
}

void clearComponentClasses() {
  classes().clear();
  screens().clear();
}

const ComponentClass* findComponentClass(std::string_view name) { return classes().find(name); }
const ComponentClass& getComponentClass(std::string_view name) {
  auto* type = findComponentClass(name);
  if (!type) throw Error(format("unknown component class {0}", name));
  return *type;
}
const ComponentClass* findScreenClass(std::string_view path) { return screens().find(templateKey(path)); }

List<Text> screenPaths() {
  List<Text> paths = empty;
  for (auto [path, type] : screens().rows()) paths.add(path);
  return paths;
}

}  // namespace engine
