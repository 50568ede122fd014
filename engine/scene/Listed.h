#pragma once
#include <cstddef>
#include <vector>

namespace engine {

// Base of components that somebody looks for in each frame.
template <class T>
class Listed {
 public:
  // All there are, also those of templates.
  static std::vector<T*> all() {
    std::vector<T*> all;
    all.reserve(list().size());
    for (auto* one : list()) all.push_back(static_cast<T*>(one));
    return all;
  }

 protected:
  Listed() : place_(list().size()) { list().push_back(this); }
  Listed(const Listed&) = delete;
  Listed& operator=(const Listed&) = delete;
  ~Listed() {
    list()[place_] = list().back();
    list()[place_]->place_ = place_;
    list().pop_back();
  }

 private:
  static std::vector<Listed*>& list() {
    static auto& list = *new std::vector<Listed*>;  // nodes may be released until the very end
    return list;
  }
  std::size_t place_;
};

}  // namespace engine
