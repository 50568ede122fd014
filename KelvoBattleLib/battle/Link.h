#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Weak reference to an object. The object owns its link and clears it on removal, or at the latest in its destructor.
// From then on get() returns null, even if other code still keeps the object in memory.
template <class T>
class Link : public Object {
 public:
  explicit Link(T& target) : target_(&target) {}
  T* get() const { return target_; }
  T& operator*() const {  // throws if the object has been removed
    if (!target_) throwNull(typeName<T>());
    return *target_;
  }
  void clear() { target_ = nullptr; }

 private:
  T* target_;
};

class Monster;
using MonsterLink = Link<Monster>;

}  // namespace KelvoBattleLib
