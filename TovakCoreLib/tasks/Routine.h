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

// What a routine waits for at a co_await. Only a wait for an operation can be over immediately.
struct Wait {
  enum Kind : uint8_t { Frame, Seconds, RealSeconds, Condition, Drawn, Operation };
  Kind kind = Frame;
  float seconds = 0;
  Ref<AsyncOp> operation = nullptr;

  bool isAlreadyOver() const { return kind == Operation && (!operation || operation->done()); }
};

inline Wait nextFrame() { return {}; }
inline Wait seconds(float s) { return {Wait::Seconds, s}; }  // in game time; 0 waits for the next frame
inline Wait realSeconds(float s) { return {Wait::RealSeconds, s}; }
inline Wait frameDrawn() { return {Wait::Drawn}; }

// Checks the condition once per frame.
template <std::predicate F>
Wait until(F condition) {
  struct Condition : AsyncOp {
    explicit Condition(F f) : holds(std::move(f)) {}
    bool done() const override { return holds(); }
    mutable F holds;
  };
  return {Wait::Condition, 0, make<Condition>(std::move(condition))};
}

// A coroutine that runs over several frames:
//
//   Routine DoorWidget::open() {
//     co_await seconds(0.5f);                     // also: nextFrame() realSeconds(s) until(condition) frameDrawn()
//     co_await loadScene("hall");                 // an AsyncOp, or the Handle of a routine that runs elsewhere
//     co_await fadeOut();                         // another Routine, which runs as a part of this one
//   }
//
// A method keeps its object in memory. Pass all other arguments by value, since the caller returns at the first wait: a
// Text instead of a string_view, a Ref instead of a pointer. Lambdas can't be routines for the same reason. If an inner
// routine throws, the exception is logged, and the outer one continues.
//
// Routines are run by a RoutineHost. To run one manually, call step(), and check wait() in between.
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

  // Runs until the next wait, without checking whether the current one is over. Returns false if the routine has ended.
  // Throws what the routine throws.
  bool step();
  const Wait& wait() const;  // throws if it has ended

  // Unwinds the routine, including its local variables. If a routine ends itself, it continues until its next co_await.
  void end() noexcept;
  // The same, but only for the innermost routine. The one that waits for it continues with the next step.
  void endInnermost() noexcept;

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
    return {!ended && wait.isAlreadyOver()};
  }
  template <std::derived_from<AsyncOp> T>
  Awaiter await_transform(Ref<T> operation) {
    return await_transform(Wait{Wait::Operation, 0, std::move(operation)});
  }
  Awaiter await_transform(Routine next) {
    inner = std::move(next);
    return {!ended && !inner};
  }

  Ref<const Object> self;
  Wait wait;
  Routine inner;  // the routine that this one waits for
  std::exception_ptr failure;
  bool running = false;
  bool ended = false;  // end() was called while it was running
};

inline const Wait& Routine::wait() const {
  if (!frame_) throwNull("routine");
  auto& promise = frame_.promise();
  return promise.inner ? promise.inner.wait() : promise.wait;
}

// References, pointers and views may be dangling when a routine continues, so routines can't take them.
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
inline constexpr bool isBorrowed<T*> = true;  // use a Ref instead

// Functions, and methods of shared objects, that take all other arguments by value.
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
