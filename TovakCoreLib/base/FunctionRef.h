#pragma once
#include <memory>
#include <type_traits>
#include <utility>

namespace TovakCoreLib {

template <class Signature>
class FunctionRef;

// A non-owning reference to a function, for arguments that are only used during the call. Doesn't allocate memory. Null
// by default.
template <class R, class... A>
class FunctionRef<R(A...)> {
 public:
  constexpr FunctionRef() = default;
  constexpr FunctionRef(std::nullptr_t) {}
  template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, FunctionRef> && std::is_invocable_r_v<R, F&, A...>)
  constexpr FunctionRef(F&& function)
      : target_(const_cast<void*>(static_cast<const void*>(std::addressof(function)))),
        call_([](void* target, A... a) -> R {
          return (*static_cast<std::remove_reference_t<F>*>(target))(std::forward<A>(a)...);
        }) {}

  explicit operator bool() const { return call_ != nullptr; }
  R operator()(A... a) const { return call_(target_, std::forward<A>(a)...); }

 private:
  void* target_ = nullptr;
  R (*call_)(void*, A...) = nullptr;
};

}  // namespace TovakCoreLib
