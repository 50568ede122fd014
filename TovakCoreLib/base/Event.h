#pragma once
#include <cstring>
#include <utility>
#include <vector>

#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {

// A function, or a method together with its object, that can be compared: equal means the same object and method, or
// a copy of the same function. The object, if it is a shared one, stays in memory as long as the callback.
template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <class F>
    requires std::is_invocable_v<F&, A...>
  Callback(F function) : action_(make<Function<F>>(std::move(function))) {}
  template <class X, class M>
    requires std::is_member_function_pointer_v<M>
  Callback(X& object, M method) : action_(make<Method<X, M, true>>(object, method)) {}

  explicit operator bool() const { return bool(action_); }
  void operator()(A... a) const { action_->call(std::forward<A>(a)...); }
  bool gone() const { return action_ && (action_->ended || action_->gone()); }
  friend bool operator==(const Callback& a, const Callback& b) {
    return a.action_ == b.action_ || (a.action_ && b.action_ && a.action_->equals(*b.action_));
  }

 private:
  template <class...>
  friend class Event;

  struct Action : Object {
    virtual void call(A... a) = 0;
    virtual bool equals(const Action&) const { return false; }
    bool ended = false;  // its token went
  };
  template <class F>
  struct Function : Action {
    explicit Function(F f) : function(std::move(f)) {}
    void call(A... a) override { function(std::forward<A>(a)...); }
    F function;
  };
  template <class X, class M, bool keeps>
  struct Method : Action {
    static constexpr bool shared = std::is_base_of_v<Object, X>;
    Method(X& o, M m) : object(&o), method(m) {}
    void call(A... a) override { ((*object).*method)(std::forward<A>(a)...); }
    bool gone() const override {
      if constexpr (shared) return object->gone();
      return false;
    }
    bool equals(const Action& other) const override {
      if (auto* same = dynamic_cast<const Method<X, M, !keeps>*>(&other)) return is(*same);
      auto* same = dynamic_cast<const Method*>(&other);
      return same && is(*same);
    }
    template <class Other>
    bool is(const Other& other) const {
      return &*object == &*other.object && method == other.method;
    }
    std::conditional_t<shared && keeps, Ref<X>, X*> object;
    M method;
  };

  explicit Callback(Ref<Action> action) : action_(std::move(action)) {}
  template <class X, class M>
  static Callback loose(X& object, M method) {
    return Callback(Ref<Action>(make<Method<X, M, false>>(object, method)));
  }
  Ref<Action> action_;
};

namespace detail {
void logHandlerFailure();
struct EventBase : Object {
  virtual void drop(Object* action) = 0;
};
}  // namespace detail

// Takes its handler off the event when it goes, also off a raise that is under way.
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
    if (event_) event_->drop(action_.get());
    event_ = nullptr;
  }

 private:
  Ref<detail::EventBase> event_;
  Ref<Object> action_;
};

// Handlers in the order in which they came; one may come twice. A raise works on the list as it stood, and a handler
// that throws is logged and doesn't stop the others. An event without handlers costs one test.
template <class... A>
class Event {
 public:
  using Handler = Callback<A...>;

  Event() = default;
  ~Event() { clear(); }  // a token may keep the state, but not what the other handlers hold
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  void add(Handler handler) { change().push_back(std::move(handler)); }
  template <class X, class M>
  void add(X& object, M method) {
    add(Handler(object, method));
  }
  // Removes the equal handler that came last.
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
  template <class X, class M>
  bool remove(X& object, M method) {
    return remove(Handler::loose(object, method));
  }

  // Doesn't keep the object in memory: the right form for who listens to itself, to what it owns, or is no shared
  // object. The handler goes with the token, which may outlive the event.
  template <class X, class M>
  [[nodiscard]] Subscription listen(X& object, M method) {
    return attach(Handler::loose(object, method));
  }
  template <class F>
  [[nodiscard]] Subscription listen(F function) {
    // an action of its own, also for a Callback that has one, since the token ends the action
    return attach(
        Handler(Ref<typename Handler::Action>(make<typename Handler::template Function<F>>(std::move(function)))));
  }

  bool isEmpty() const { return !state_ || state_->handlers->list.empty(); }
  void clear() {
    if (state_) state_->handlers = make<Handlers>();
  }

  template <class... B>
  void raise(B&&... b) const {
    if (!state_) return;
    auto now = state_->handlers;  // what changes from here on counts from the next raise
    for (auto& handler : now->list) {
      if (handler.gone()) continue;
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
    void drop(Object* action) override {
      static_cast<typename Handler::Action*>(action)->ended = true;
      copied();  // without those that are gone
    }
    std::vector<Handler>& copied() {
      auto next = make<Handlers>();
      next->list.reserve(handlers->list.size() + 1);
      for (auto& handler : handlers->list)
        if (!handler.gone()) next->list.push_back(handler);
      handlers = next;
      return next->list;
    }
  };
  std::vector<Handler>& change() {
    if (!state_) state_ = make<State>();
    return state_->copied();
  }
  Subscription attach(Handler handler) {
    Ref<Object> action = handler.action_;
    add(std::move(handler));
    return Subscription(state_, action);
  }
  Ref<State> state_;
};

}  // namespace TovakCoreLib
