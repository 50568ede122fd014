#pragma once
#include <functional>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/Entity.h"

namespace Kelvo {

// The entities of the battle, for whoever lists them.
class MinimapListStore : public Object {
 public:
  using Entities = List<Ref<Entity>>;
  const Entities& list() const { return list_; }

  // The listener hears the list at once, and then for as long as the token lives.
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
