#pragma once
#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <initializer_list>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

#include "TovakCoreLib/tasks/AsyncOp.h"

namespace TovakCoreLib {

// Reason for which a routine waits at a co_await. Only a wait for an operation can be over at once.
struct Wait {
  enum Kind : uint8_t { Frame, Seconds, RealSeconds, Condition, Drawn, Operation };
  Kind kind = Frame;
  float seconds = 0;
  Ref<AsyncOp> operation = nullptr;

  bool overAtOnce() const { return kind == Operation && (!operation || operation->done()); }
};

inline Wait nextFrame() { return {}; }
inline Wait seconds(float s) { return {Wait::Seconds, s}; }  // of game time; 0 is the next frame
inline Wait realSeconds(float s) { return {Wait::RealSeconds, s}; }
inline Wait frameDrawn() { return {Wait::Drawn}; }

// Asks the condition once a frame.
template <std::predicate F>
Wait until(F condition) {
  struct Condition : AsyncOp {
    explicit Condition(F f) : holds(std::move(f)) {}
    bool done() const override { return holds(); }
    mutable F holds;
  };
  return {Wait::Condition, 0, make<Condition>(std::move(condition))};
}

// Work over several frames, written as a function:
//
//   Routine DoorWidget::open() {
//     co_await seconds(0.5f);                     // also: nextFrame() realSeconds(s) until(condition) frameDrawn()
//     co_await loadScene("hall");                 // an AsyncOp, or the Handle of a routine that runs elsewhere
//     co_await fadeOut();                         // another Routine, which runs as a part of this one
//   }
//
// A method keeps its object in memory. Other arguments are taken by value, since the caller is gone at the first wait:
// Text for a string_view, a Ref for a pointer. Lambdas can't be routines for the same reason. An exception in a part is
// logged, and the whole goes on.
//
// A RoutineHost runs it. Who steps it by hand does so with step() and looks at wait() in between.
class [[nodiscard]] Routine {
 public:
  struct promise_type;

  Routine() = default;
  Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(frame_, other.frame_);
    other.end();
    return *this;
  }
  ~Routine() { end(); }

  explicit operator bool() const { return bool(frame_); }  // false once it has ended

  // Runs on to the next wait, without asking whether the last one is over. False when it has ended; what it throws
  // comes out here.
  bool step();
  const Wait& wait() const;  // throws when it has ended

  // Unwinds it, local variables included. One that ends itself runs on to its next co_await and is unwound there.
  void end() noexcept;
  // The same for the innermost part alone; the routine that waits for it goes on with the next step.
  void endPart() noexcept;

 private:
  explicit Routine(std::coroutine_handle<promise_type> frame) : frame_(frame) {}
  std::coroutine_handle<promise_type> frame_;
};

struct Routine::promise_type {
  struct Awaiter {
    bool ready;
    bool await_ready() const noexcept { return ready; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    void await_resume() const noexcept {}
  };

  promise_type() = default;
  template <std::derived_from<Object> X, class... A>
  explicit promise_type(X& self, A&...) : self(&self) {}

  Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
  std::suspend_always initial_suspend() const noexcept { return {}; }
  std::suspend_always final_suspend() const noexcept { return {}; }
  void return_void() const noexcept {}
  void unhandled_exception() noexcept { failure = std::current_exception(); }

  Awaiter await_transform(Wait next) {
    wait = std::move(next);
    return {!ended && wait.overAtOnce()};
  }
  template <std::derived_from<AsyncOp> T>
  Awaiter await_transform(Ref<T> operation) {
    return await_transform(Wait{Wait::Operation, 0, std::move(operation)});
  }
  Awaiter await_transform(Routine next) {
    part = std::move(next);
    return {!ended && !part};
  }

  Ref<const Object> self;
  Wait wait;
  Routine part;  // the routine that this one waits for
  std::exception_ptr failure;
  bool running = false;
  bool ended = false;  // while it was running
};

inline const Wait& Routine::wait() const {
  if (!frame_) throwNone("routine");
  auto& promise = frame_.promise();
  return promise.part ? promise.part.wait() : promise.wait;
}

// Reference, pointer or view: it may be gone when the routine goes on, so no routine takes one.
template <class T>
inline constexpr bool isBorrowed = std::is_reference_v<T>;
template <class T>
  requires(!std::is_reference_v<T> && std::is_const_v<T>)
inline constexpr bool isBorrowed<T> = isBorrowed<std::remove_const_t<T>>;
template <class T>
inline constexpr bool isBorrowed<std::basic_string_view<T>> = true;
template <class T, size_t n>
inline constexpr bool isBorrowed<std::span<T, n>> = true;
template <class T>
inline constexpr bool isBorrowed<std::initializer_list<T>> = true;
template <std::derived_from<Object> T>
inline constexpr bool isBorrowed<T*> = true;  // a Ref would do

// A method of a shared object, or a function, that takes the rest by value.
template <class... A>
inline constexpr bool canBeRoutine = (!isBorrowed<A> && ...);
template <class First, class... A>
inline constexpr bool canBeRoutine<First, A...> =
    (!std::is_reference_v<First> ||
     (std::is_lvalue_reference_v<First> && std::derived_from<std::remove_cvref_t<First>, Object>)) &&
    !isBorrowed<std::remove_reference_t<First>> && (!isBorrowed<A> && ...);

}  // namespace TovakCoreLib

template <class... A>
struct std::coroutine_traits<TovakCoreLib::Routine, A...> {
  static_assert(
      TovakCoreLib::canBeRoutine<A...>,
      "a routine outlives its call: take arguments by value (Text, Ref), no string_view, span or pointer to a shared "
      "object, and use no lambda and no method of an object that isn't shared");
  using promise_type = TovakCoreLib::Routine::promise_type;
};
