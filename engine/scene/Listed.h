#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

namespace engine {

// Base class that lists all its instances, for components that others need to find without a reference to their nodes.
template <class T>
class Listed {
 public:
  // Returns all instances in order of creation, including those in templates.
  static std::vector<T*> all() {
    std::vector<T*> all;
    all.reserve(list().size());
    for (auto* one : list()) all.push_back(static_cast<T*>(one));
    return all;
  }

 protected:
  Listed() { list().push_back(this); }
  Listed(const Listed&) = delete;
  Listed& operator=(const Listed&) = delete;
  ~Listed() {
    auto& all = list();
    all.erase(std::lower_bound(all.begin(), all.end(), this, [](auto* a, auto* b) { return a->number_ < b->number_; }));
  }

 private:
  static std::vector<Listed*>& list() {
    // Never destroyed, since nodes may be released during static destruction.
    static auto& list = *new std::vector<Listed*>;
    return list;
  }
  static inline int64_t last_ = 0;
  const int64_t number_ = ++last_;
};

}  // namespace engine
