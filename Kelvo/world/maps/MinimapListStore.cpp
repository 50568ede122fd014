/*
 * Keeps the list of entities and hands all of it to the listeners after a change, if the caller
 * asks for that with `notify`, so several changes can be made with a single notice at the end.
 */
#include "Kelvo/world/maps/MinimapListStore.h"

namespace Kelvo {

Subscription MinimapListStore::Subscribe(std::function<void(const Entities&)> listener) {
  listener(list_);
  return listEvent_.listen(std::move(listener));
}

void MinimapListStore::Notify() { listEvent_.raise(list_); }

void MinimapListStore::Add(Ref<Entity> entity, bool notify) {
  if (!entity) return;
  list_.add(std::move(entity));
  if (notify) Notify();
}

// Compares by identity and notifies even if nothing was removed, unlike the overload with a test.
bool MinimapListStore::Remove(const Entity& entity, bool notify) {
  int place = list_.indexIf([&](auto& listed) { return listed.get() == &entity; });
  if (place >= 0) list_.removeAt(place);
  if (notify) Notify();
  return place >= 0;
}

bool MinimapListStore::Remove(const std::function<bool(Entity&)>& test, bool notify) {
  int place = list_.indexIf([&](auto& listed) { return test(*listed); });
  if (place < 0) return false;
  list_.removeAt(place);
  if (notify) Notify();
  return true;
}

bool MinimapListStore::Apply(const std::function<bool(Entity&)>& test, const std::function<void(Entity&)>& action,
                             bool notify) {
  // Only the first match is changed.
  auto found = list_.getIf([&](auto& listed) { return test(*listed); });
  if (!found) return false;
  action(*found);
  if (notify) Notify();
  return true;
}

}  // namespace Kelvo
