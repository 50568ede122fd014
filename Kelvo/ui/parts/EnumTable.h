#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class TabMenu;

// The pages of a screen and their tabs, by the values of an enum. Only one page is shown at a time. Closing a window
// that was opened from another page returns to that page.
class EnumTable : public Object {
 public:
  static constexpr int none = -1;
  struct Elem : Object {
    explicit Elem(int key) : key(key) {}
    int key;
    Live<TabMenu> tab;
    List<Live<Node>> objs = empty;
    int prevState = none;  // the page shown before this one
  };

  template <class E>
  void Set(E key, List<Live<Node>> objs) {
    elem(int(key)).objs = std::move(objs);
  }
  template <class E>
  void SetTab(E key, Live<TabMenu> tab) {
    elem(int(key)).tab = tab;
  }
  template <class E>
  List<Live<Node>> Get(E key) const {
    auto found = find(int(key));
    return found ? found->objs : List<Live<Node>>();
  }
  template <class E>
  Live<TabMenu> GetTab(E key) const {
    auto found = find(int(key));
    return found ? found->tab : nullptr;
  }
  template <class E>
  void SetActive(E key) {
    SetActive(int(key));
  }
  void SetActive(int key);
  const List<Ref<Elem>>& GetElems() const { return elems_; }
  int prevState() const { return prevState_; }                       // key of the current page
  void SetTabActive(const std::function<bool(const Elem&)>& check);  // sets which tabs are visible
  void Invalidate();
  void SetDiable();  // hides all pages

 private:
  Elem& elem(int key);
  Ref<Elem> find(int key) const;
  void show(const Ref<Elem>& elem, bool on, int prevState);
  void returnFrom(const Elem& elem);
  List<Ref<Elem>> elems_ = empty;
  int prevState_ = none;
};

}  // namespace Kelvo
