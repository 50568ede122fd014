#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows or hides nodes: WidgetBase nodes by Show(), others by setActive().
void showParts(const List<Live<Node>>& parts, bool on);
void invalidateParts(const List<Live<Node>>& parts);

// Shows one of several groups of nodes, each selected by a key.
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
  void SetDiable() {  // hides all groups
    for (auto [key, objs] : elems_) showParts(objs, false);
  }
  void Invalidate() { invalidateParts(activeElem_); }

 private:
  Dict<K, List<Live<Node>>> elems_ = empty;
  List<Live<Node>> activeElem_;
};

}  // namespace Kelvo
