#include "Kelvo/world/maps/MinimapListStore.h"

namespace Kelvo {

Subscription MinimapListStore::Subscribe(std::function<void(const Entities&)>) { return {}; }
void MinimapListStore::Notify() {}
void MinimapListStore::Add(Ref<Entity>, bool) {}
bool MinimapListStore::Remove(const Entity&, bool) { return false; }
bool MinimapListStore::Remove(const std::function<bool(Entity&)>&, bool) { return false; }
bool MinimapListStore::Apply(const std::function<bool(Entity&)>&, const std::function<void(Entity&)>&, bool) {
  return false;
}

}  // namespace Kelvo
