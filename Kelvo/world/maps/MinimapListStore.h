#pragma once
#include <functional>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/Entity.h"

namespace Kelvo {

// The entities of the battle, for the lists and maps that show them.
class MinimapListStore : public Object {
 public:
  using Entities = List<Ref<Entity>>;
  const Entities& list() const { return list_; }

  // Calls the listener immediately and after each change, until the Subscription is destroyed.
  [[nodiscard]] Subscription Subscribe(std::function<void(const Entities&)> listener);
  void Notify();
  void Add(Ref<Entity> entity, bool notify);
  bool Remove(const Entity& entity, bool notify);
  bool Remove(const std::function<bool(Entity&)>& test, bool notify);
  bool Apply(const std::function<bool(Entity&)>& test, const std::function<void(Entity&)>& action, bool notify);

 private:
  Event<const Entities&> listEvent_;
  Entities list_ = empty;
};

}  // namespace Kelvo
