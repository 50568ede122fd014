#pragma once
#include <memory>
#include <vector>

namespace TovakCoreLib {

// Keeps objects for reuse, the one released last comes first. Who holds an object owns it, so none is released twice.
// Serves one thread.
template <class T>
class ObjectPool {
 public:
  std::unique_ptr<T> get() {
    if (idle_.empty()) return std::make_unique<T>();
    auto object = std::move(idle_.back());
    idle_.pop_back();
    return object;
  }
  // Lists, and whatever else can be cleared, drop what they hold.
  void release(std::unique_ptr<T> object) {
    if (!object) return;
    if constexpr (requires { object->clear(); }) object->clear();
    idle_.push_back(std::move(object));
  }

 private:
  std::vector<std::unique_ptr<T>> idle_;
};

}  // namespace TovakCoreLib
