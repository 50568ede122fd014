#pragma once
#include <memory>
#include <vector>

namespace TovakCoreLib {

// Keeps objects for reuse. Returns the one that was released last. Users own their objects, so none can be released
// twice. Not thread-safe.
template <class T>
class ObjectPool {
 public:
  std::unique_ptr<T> get() {
    if (idle_.empty()) return std::make_unique<T>();
    auto object = std::move(idle_.back());
    idle_.pop_back();
    return object;
  }
  // Clears the object, if it has a clear() method.
  void release(std::unique_ptr<T> object) {
    if (!object) return;
    if constexpr (requires { object->clear(); }) object->clear();
    idle_.push_back(std::move(object));
  }

 private:
  std::vector<std::unique_ptr<T>> idle_;
};

}  // namespace TovakCoreLib
