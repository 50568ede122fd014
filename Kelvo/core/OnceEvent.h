#pragma once
#include <type_traits>

#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// An event for who adds himself at each sign-in or opening: the same method of the same object is called once.
// Functions can't be compared, so each of them counts.
template <class... A>
struct OnceEvent : TovakCoreLib::Event<A...> {
  using Base = TovakCoreLib::Event<A...>;
  template <TovakCoreLib::CanListen X, class M>
  void add(X& object, M method) {
    if constexpr (std::is_member_function_pointer_v<M>) Base::remove(object, method);
    Base::add(object, std::move(method));
  }
  template <class F>
  void add(F function) {
    Base::add(std::move(function));
  }
};

}  // namespace Kelvo
