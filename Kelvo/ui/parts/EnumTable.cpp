/*
 * Switches between pages and remembers for each one which page it was opened from. SetActive()
 * hides the other pages, shows the chosen one and passes on the key it is leaving. Closing a
 * window on that page then leads back through returnFrom(). Between calls, prevState_ holds the
 * key of the current page.
 */
#include "Kelvo/ui/parts/EnumTable.h"

#include "Kelvo/ui/controls/UIStateSelector.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

Ref<EnumTable::Elem> EnumTable::find(int key) const {
  for (auto& elem : elems_)
    if (elem->key == key) return elem;
  return nullptr;
}

// Creates the entry on first use, so pages and tabs can be set in either order.
EnumTable::Elem& EnumTable::elem(int key) {
  if (auto found = find(key)) return *found;
  return *elems_.add(make<Elem>(key));
}

void EnumTable::show(const Ref<Elem>& elem, bool on, int prevState) {
  elem->prevState = prevState;
  showParts(elem->objs, on);
  for (auto& obj : elem->objs)
    if (auto window = obj ? obj->get<WidgetWindow>() : nullptr; window && on && prevState != none)
      window->onClosed = [table = Ref(this), elem] { table->returnFrom(*elem); };
  if (elem->tab) elem->tab->setSelected(on);
}

void EnumTable::SetActive(int key) {
  // Works on a copy, so that entries added while parts are shown or hidden don't disturb the
  // loops.
  auto elems = elems_;
  for (auto& elem : elems)
    if (elem->key != key) show(elem, false, none);
  // Showing the current page again must not make it its own predecessor.
  if (key == prevState_) prevState_ = none;
  for (auto& elem : elems)
    if (elem->key == key) show(elem, true, prevState_);
  prevState_ = key;
}

// Forgets the previous page first, or two windows would reopen each other forever.
void EnumTable::returnFrom(const Elem& elem) {
  prevState_ = none;
  SetActive(elem.prevState);
}

void EnumTable::SetTabActive(const std::function<bool(const Elem&)>& check) {
  for (auto& elem : List(elems_)) {
    bool on = check(*elem);
    if (!elem->tab) continue;
    elem->tab->init(Ref(this), elem->key);
    elem->tab->node().setActive(on);
  }
}

void EnumTable::Invalidate() {
  for (auto& elem : elems_)
    if (elem->key == prevState_) invalidateParts(elem->objs);
}

void EnumTable::SetDiable() {
  for (auto& elem : List(elems_)) show(elem, false, 0);
}

}  // namespace Kelvo
