#pragma once
#include <functional>
#include <vector>

namespace engine {

namespace detail {
inline std::vector<std::function<void()>>& resets() {
  static std::vector<std::function<void()>> resets;
  return resets;
}

template <class Make>
struct StaticVariable {
  Make make;
  template <class T>
  operator T&() const {
    auto& variable = *new T(make.template operator()<T>());  // never destroyed, so it can be used until the very end
    resets().push_back([&variable, make = make] { variable = make.template operator()<T>(); });
    return variable;
  }
};
}  // namespace detail

// Declares a static variable that has its initial value again whenever an engine starts. A plain one would keep its
// value from one test to the next:
//   static inline int& dataVersion = resetAtStart(-1);
//   static inline Text& fieldId = resetAtStart();
// Live and Event don't need this, since they forget objects that have been destroyed.
template <class... Initial>
auto resetAtStart(Initial... initial) {
  auto make = [=]<class T>() { return T(initial...); };
  return detail::StaticVariable<decltype(make)>{make};
}

// Called by each new engine. Tests also use it to simulate a restart of the program.
inline void resetStaticVariables() {
  for (auto& reset : detail::resets()) reset();
}

}  // namespace engine
