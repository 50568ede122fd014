#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The parts of a screen that belong together: widgets by their own Show, others by their switch.
void showParts(const List<Live<Node>>& parts, bool on);
void invalidateParts(const List<Live<Node>>& parts);

// Named states of a screen. Each has its parts, and those of one are shown.
template <class K>
class UIStateSelector {
 public:
  void Set(const K& key, List<Live<Node>> objs) { elems_.set(key, std::move(objs)); }
  List<Live<Node>> Get(const K& key) const {
    auto* found = elems_.find(key);
    return found ? *found : List<Live<Node>>();
  }
  const Dict<K, List<Live<Node>>>& GetElems() const { return elems_; }

  void SetActive(const K& key) {
    SetDiable();
    activeElem_ = Get(key);
    showParts(activeElem_, true);
  }
  void SetDiable() {  // hides them all
    for (auto [key, objs] : elems_) showParts(objs, false);
  }
  void Invalidate() { invalidateParts(activeElem_); }

 private:
  Dict<K, List<Live<Node>>> elems_ = empty;
  List<Live<Node>> activeElem_;
};

}  // namespace Kelvo
