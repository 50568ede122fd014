#pragma once
#include <cstddef>
#include <vector>

namespace engine {

// Base of components that somebody looks for in each frame: all there are, also those of templates.
template <class T>
class Listed {
 public:
  static const std::vector<T*>& all() { return list(); }

 protected:
  Listed() : place_(list().size()) { list().push_back(static_cast<T*>(this)); }
  Listed(const Listed&) = delete;
  Listed& operator=(const Listed&) = delete;
  ~Listed() {
    list()[place_] = list().back();
    static_cast<Listed*>(list()[place_])->place_ = place_;
    list().pop_back();
  }

 private:
  static std::vector<T*>& list() {
    static auto& list = *new std::vector<T*>;  // nodes may be released until the very end
    return list;
  }
  size_t place_;
};

}  // namespace engine
