#pragma once
#include <type_traits>

#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// An event for listeners that are added again at each sign-in or opening: the same method of the same object is only
// called once. Function objects can't be compared, so each added one is called.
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
