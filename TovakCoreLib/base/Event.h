#pragma once
#include <concepts>
#include <functional>
#include <utility>
#include <vector>

#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {

// A function, or a method with its object, that can be compared. Callbacks are equal if they have the same object and
// method, or are copies of the same callback. Use it for replies: it keeps the object in memory. To listen to an event,
// use Event::add() instead.
template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <class F>
    requires std::is_invocable_v<F&, A...>
  Callback(F function) : action_(make<Function<F>>(std::move(function))) {}
  template <std::derived_from<Object> X, class M>
    requires std::is_member_function_pointer_v<M>
  Callback(X& object, M method) : action_(make<Method<Ref<X>, M>>(&object, method)) {}

  explicit operator bool() const { return bool(action_); }
  void operator()(A... a) const { action_->call(std::forward<A>(a)...); }
  friend bool operator==(const Callback& a, const Callback& b) {
    return a.action_ == b.action_ || (a.action_ && b.action_ && a.action_->equals(*b.action_));
  }

 private:
  template <class...>
  friend class Event;

  struct Action : Object {
    virtual void call(A... a) = 0;
    virtual bool equals(const Action&) const { return false; }
    bool ended = false;  // its Subscription has ended
  };
  template <class F>
  struct Function : Action {
    explicit Function(F f) : function(std::move(f)) {}
    void call(A... a) override { function(std::forward<A>(a)...); }
    F function;
  };
  // The holder is a Ref, which keeps the object in memory, or a Live, which doesn't. The method may also be a function
  // that takes the object as its first parameter.
  template <class Holder, class M>
  struct Method : Action {
    Method(Holder o, M m) : object(std::move(o)), method(std::move(m)) {}
    void call(A... a) override { std::invoke(method, *object, std::forward<A>(a)...); }
    bool isDestroyed() const override { return !object; }
    bool equals(const Action& other) const override {
      auto* same = dynamic_cast<const Method*>(&other);
      if (!same || object != same->object) return false;
      if constexpr (std::is_member_function_pointer_v<M>) return method == same->method;
      return std::is_empty_v<M>;  // lambdas are equal if they capture nothing
    }
    Holder object;
    M method;
  };

  explicit Callback(Ref<Action> action) : action_(std::move(action)) {}
  bool isDestroyed() const { return action_->ended || action_->isDestroyed(); }
  Ref<Action> action_;
};

// An object that an event can refer to without keeping it in memory, such as a component of the engine.
template <class X>
concept CanListen = requires(X& object) { liveOf(object); };

// A function without captures, which can't refer to anything that has been destroyed.
template <class F>
concept Captureless = std::is_empty_v<F> || std::is_pointer_v<F>;

namespace detail {
void logHandlerFailure();
struct EventBase : Object {
  virtual void unsubscribe(Object* action) = 0;
};
}  // namespace detail

// Removes its handler from the event when it is destroyed. This takes effect immediately, even during a raise().
class Subscription {
 public:
  Subscription() = default;
  Subscription(Ref<detail::EventBase> event, Ref<Object> action)
      : event_(std::move(event)), action_(std::move(action)) {}
  Subscription(Subscription&&) noexcept = default;
  Subscription& operator=(Subscription&& other) noexcept {
    end();
    event_ = std::move(other.event_);
    action_ = std::move(other.action_);
    return *this;
  }
  ~Subscription() { end(); }
  void end() {
    auto event = std::exchange(event_, nullptr);
    auto action = std::exchange(action_, nullptr);  // the handler may own this Subscription
    if (event) event->unsubscribe(action.get());
  }

 private:
  Ref<detail::EventBase> event_;
  Ref<Object> action_;
};

// A list of handlers that raise() calls in the order in which they were added. Adding a component's method again, or
// its lambda without captures, only moves it to the end. Other handlers are called as often as they were added.
// Changes during a raise() take effect with the next one, except that an ended Subscription is no longer called. If a
// handler throws, the exception is logged, and the others are still called. Raising an event without handlers costs a
// single check.
//
//   button->onClick.add(*this, &PetWindow::onFeed);                                // component, until it is destroyed
//   button->onClick.add(*this, [i](PetWindow& self) { self.select(i); });
//   subscription_ = world.onBattleEnd.listen([this](int team) { finish(team); });  // others, by a Subscription
template <class... A>
class Event {
 public:
  using Handler = Callback<A...>;

  Event() = default;
  ~Event() { clear(); }  // a Subscription may keep state_ in memory, but must not keep the other handlers
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  // Calls the method until the object is destroyed. Doesn't keep the object in memory.
  template <CanListen X, class M>
    requires std::is_invocable_v<M&, X&, A...>
  void add(X& object, M method) {
    auto handler = named(object, std::move(method));
    auto& list = change();
    std::erase(list, handler);
    list.push_back(std::move(handler));
  }
  // For callbacks, and for functions without captures.
  template <class F>
    requires std::same_as<F, Handler> || Captureless<F>
  void add(F function) {
    change().push_back(std::move(function));
  }

  // Removes the equal handler that was added last. Returns false if there is none.
  bool remove(const Handler& handler) {
    if (!state_) return false;
    auto& list = change();
    for (size_t i = list.size(); i-- > 0;) {
      if (list[i] == handler) {
        list.erase(list.begin() + i);
        return true;
      }
    }
    return false;
  }
  template <CanListen X, class M>
  bool remove(X& object, M method) {
    return remove(named(object, method));
  }

  // The handler is removed when the returned Subscription is destroyed, which may outlive the event.
  template <class F>
    requires std::is_invocable_v<F&, A...>
  [[nodiscard]] Subscription listen(F function) {
    // always a new action, even for a Callback, since the Subscription ends it
    Ref<typename Handler::Action> action = make<typename Handler::template Function<F>>(std::move(function));
    change().push_back(Handler(action));
    return Subscription(state_, action);
  }
  template <class X, class M>
    requires std::is_invocable_v<M&, X&, A...>
  [[nodiscard]] Subscription listen(X& object, M method) {
    return listen([&object, method](A... a) { std::invoke(method, object, std::forward<A>(a)...); });
  }

  bool isEmpty() const { return !state_ || state_->handlers->list.empty(); }
  void clear() {
    if (state_) state_->handlers = make<Handlers>();
  }

  template <class... B>
  void raise(B&&... b) const {
    if (!state_) return;
    auto now = state_->handlers;  // changes from here on take effect with the next raise()
    for (auto& handler : now->list) {
      if (handler.isDestroyed()) continue;
      try {
        handler(b...);
      } catch (...) {
        detail::logHandlerFailure();
      }
    }
  }

 private:
  struct Handlers : Object {
    std::vector<Handler> list;
  };
  struct State : detail::EventBase {
    Ref<Handlers> handlers = make<Handlers>();
    void unsubscribe(Object* action) override {
      static_cast<typename Handler::Action*>(action)->ended = true;
      copied();  // removes ended handlers
    }
    std::vector<Handler>& copied() {
      auto next = make<Handlers>();
      next->list.reserve(handlers->list.size() + 1);
      for (auto& handler : handlers->list)
        if (!handler.isDestroyed()) next->list.push_back(handler);
      handlers = next;
      return next->list;
    }
  };
  std::vector<Handler>& change() {
    if (!state_) state_ = make<State>();
    return state_->copied();
  }
  template <class X, class M>
  static Handler named(X& object, M method) {
    using Method = typename Handler::template Method<decltype(liveOf(object)), M>;
    return Handler(Ref<typename Handler::Action>(make<Method>(liveOf(object), std::move(method))));
  }
  Ref<State> state_;
};

}  // namespace TovakCoreLib
