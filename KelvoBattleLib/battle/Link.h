#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Weak reference to an object that may leave before others let go: it reads as none from then on, though somebody may
// still hold the object itself. The object owns its link and clears it when it leaves, its destructor at the latest.
template <class T>
class Link : public Object {
 public:
  explicit Link(T& target) : target_(&target) {}
  T* get() const { return target_; }
  T& operator*() const {  // throws once it has left
    if (!target_) throwNone(typeName<T>());
    return *target_;
  }
  void clear() { target_ = nullptr; }

 private:
  T* target_;
};

class Monster;
using MonsterLink = Link<Monster>;

}  // namespace KelvoBattleLib
