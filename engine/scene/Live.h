#pragma once
#include <functional>
#include <string_view>
#include <type_traits>

#include "engine/Base.h"

namespace engine {

// Base class of objects that a Live can refer to. For the main thread only.
class Living {
 public:
  Living(const Living&) = delete;
  Living& operator=(const Living&) = delete;

  // False as soon as the object is destroyed, even while it remains in memory.
  bool isAlive() const { return alive_; }

 protected:
  Living();
  virtual ~Living();
  void setAlive(bool alive);

 private:
  template <class T>
  friend class Live;
  struct LifeSlot {
    uint32_t generation;
    bool alive;
  };
  struct LifeTable;
  static LifeTable& table();
  static LifeSlot nullSlot_;  // slot 0 until the first object is created
  static LifeSlot* slots_;
  uint32_t slot_, generation_;
  bool alive_ = true;
};

namespace detail {
[[noreturn]] void throwDestroyed(std::string_view type);
}

// Weak reference to a node or component, which reads as null as soon as the object is destroyed. It is cheap to copy.
// Two references are equal if they were set to the same object, even after its destruction. T may be an interface that
// a component implements.
template <class T>
class Live {
 public:
  Live() = default;
  Live(std::nullptr_t) {}
  Live(T& object) : Live(&object) {}
  Live(T* object) : target_(object) {
    const Living* living;
    if constexpr (std::is_base_of_v<Living, T>)
      living = object;
    else
      living = dynamic_cast<const Living*>(object);
    if (!living) return;
    slot_ = living->slot_;
    generation_ = living->generation_;
  }
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  Live(const Live<U>& other) : target_(other.target_), slot_(other.slot_), generation_(other.generation_) {}

  T* get() const {
    auto& slot = Living::slots_[slot_];
    return slot.generation == generation_ && slot.alive ? target_ : nullptr;
  }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* target = get();
    if (!target) fail();
    return *target;
  }
  explicit operator bool() const { return get() != nullptr; }

  friend bool operator==(const Live& a, const Live& b) { return a.slot_ == b.slot_ && a.generation_ == b.generation_; }
  friend bool operator==(const Live& a, std::nullptr_t) { return !a.get(); }
  size_t hash() const { return std::hash<uint64_t>()(uint64_t(slot_) << 32 | generation_); }

 private:
  template <class>
  friend class Live;
  [[noreturn]] void fail() const { slot_ ? detail::throwDestroyed(typeName<T>()) : throwNull(typeName<T>()); }
  T* target_ = nullptr;
  uint32_t slot_ = 0;  // slot 0 is reserved for null references
  uint32_t generation_ = 0;
};

namespace detail {
template <class X, class F>
struct WhileAlive {
  Live<X> object;
  F action;
  template <class... A>
    requires std::is_invocable_v<const F&, X&, A...> || std::is_invocable_v<const F&, X&>
  void operator()(A&&... a) const {
    if (!object) return;
    if constexpr (std::is_invocable_v<const F&, X&, A...>)
      std::invoke(action, *object, std::forward<A>(a)...);
    else
      std::invoke(action, *object);
  }
};
}  // namespace detail

// Creates a callback that does nothing once its object is destroyed, and doesn't keep the object in memory. The action
// may omit the arguments:
//   sellWidget->onSell = whileAlive(*this, &CostumeWindow::Invalidate);
template <class X, class F>
detail::WhileAlive<X, F> whileAlive(X& object, F action) {
  return {Live<X>(object), std::move(action)};
}

class Component;
struct ComponentClass;
template <class T>
const ComponentClass& componentClass();

// A Live member of a field list. Synchronizers that support object references receive it through
// ISynchronizer::customValue(), with the type "Live".
struct LiveField {
  virtual Living* get() const = 0;
  virtual bool set(Living* target) = 0;            // returns false and becomes null if the target has another type
  virtual const ComponentClass* type() const = 0;  // null for a node, an interface or an abstract class
};
void syncLive(ISynchronizer& s, LiveField& field);

namespace detail {
template <class T>
void syncKnown(ISynchronizer& s, Live<T>& member) {
  struct Field final : LiveField {
    explicit Field(Live<T>& m) : live(m) {}
    Living* get() const override { return dynamic_cast<Living*>(live.get()); }
    bool set(Living* target) override {
      live = dynamic_cast<T*>(target);
      return bool(live) == bool(target);
    }
    const ComponentClass* type() const override {
      if constexpr (std::is_base_of_v<Component, T> && std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
        return &componentClass<T>();
      else
        return nullptr;
    }
    Live<T>& live;
  } field(member);
  syncLive(s, field);
}
}  // namespace detail

template <class T>
void syncMember(ISynchronizer& s, Live<T>& member) {
  constexpr bool known = requires { sizeof(T); };
  static_assert(known, "The .cpp file with RECORDS(...) has to include the header of each class that a Live names");
  if constexpr (known) detail::syncKnown(s, member);
}

}  // namespace engine

template <class T>
struct std::hash<engine::Live<T>> {
  size_t operator()(const engine::Live<T>& live) const { return live.hash(); }
};
