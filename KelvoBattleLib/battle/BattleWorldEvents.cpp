/*
 * Forwards world events to the callbacks added with addEventCallback. The list lives in a
 * reference-counted Callbacks object, created on the first addition and shared with the
 * Subscriptions, so either side can go first. The overrides pass their arguments to
 * Callbacks::notify, which calls the entries in the order they were added. Ending a Subscription
 * only clears its entry; the entry is erased once no notification is in progress.
 */
#include "KelvoBattleLib/battle/BattleWorldEvents.h"

#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

struct BattleWorldEvents::Callbacks : TovakCoreLib::detail::EventBase {
  struct Entry : Object {
    explicit Entry(IWorldEventCallback& callback) : callback(&callback) {}
    IWorldEventCallback* callback;  // null once its Subscription has ended
  };
  std::vector<Ref<Entry>> entries;
  int activeNotifications = 0;  // notifications in progress; they iterate by index, so nothing is erased meanwhile

  void unsubscribe(Object* entry) override {
    // Takes effect at once, even in the middle of a notification: with A, B and C added, if A ends
    // the subscription of B, B is skipped, and C is still found at index 2.
    static_cast<Entry*>(entry)->callback = nullptr;
    clean();
  }
  void clean() {
    // Notifications can nest. When an inner one ends, the count drops from 2 to 1 and the cleared
    // entries stay, because the outer loop still relies on its index.
    if (activeNotifications == 0) std::erase_if(entries, [](auto& entry) { return !entry->callback; });
  }

  template <class Notification, class... A>
  static void notify(const Ref<Callbacks>& all, Notification notification, A&&... args) {
    // Null until the first callback is added.
    if (!all) return;
    auto callbacks = all;  // a callback may destroy the world
    ++callbacks->activeNotifications;
    for (size_t i = 0; i < callbacks->entries.size(); ++i) {
      // Holds its own reference, because a callback that adds another one can make the vector
      // reallocate. The size is read in each step for the same reason.
      auto entry = callbacks->entries[i];
      if (!entry->callback) continue;
      // An error is logged here, so the remaining callbacks still run and the count below is
      // always lowered again. Without that, cleared entries would never be erased.
      try {
        (entry->callback->*notification)(args...);
      } catch (...) {
        Logger::exception();
      }
    }
    --callbacks->activeNotifications;
    callbacks->clean();
  }
};

// Only a pointer to the callback is kept, so it must live until its Subscription ends. Adding the
// same callback twice makes two entries, and it is called twice per event.
Subscription BattleWorldEvents::addEventCallback(IWorldEventCallback& callback) {
  if (!callbacks_) callbacks_ = make<Callbacks>();
  auto entry = make<Callbacks::Entry>(callback);
  callbacks_->entries.push_back(entry);
  return Subscription(callbacks_, entry);
}

void BattleWorldEvents::createMonsterProxy(Monster& monster) const {
  // Calling an empty std::function would throw.
  if (onCreateMonsterProxy) onCreateMonsterProxy(monster);
}

void BattleWorldEvents::onMonsterWarp(Monster& monster, const WarpInfo& warp) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onMonsterWarp, monster, warp);
}
void BattleWorldEvents::onMonsterDie(Monster& monster, const DamageInfo& damage, Monster* killer) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onMonsterDie, monster, damage, killer);
}
void BattleWorldEvents::onMonsterRevive(Monster& monster) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onMonsterRevive, monster);
}
void BattleWorldEvents::onMonsterStateAdd(Monster& monster, MonsterState& added) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onMonsterStateAdd, monster, added);
}
void BattleWorldEvents::onMonsterStateRemove(Monster& monster, const List<Ref<MonsterState>>& removed) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onMonsterStateRemove, monster, removed);
}
void BattleWorldEvents::onProjectileCreated(Projectile& projectile) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onProjectileCreated, projectile);
}
void BattleWorldEvents::onProjectileDestroyed(Projectile& projectile, bool hit) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onProjectileDestroyed, projectile, hit);
}
void BattleWorldEvents::onProjectileFired(Projectile& projectile) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onProjectileFired, projectile);
}
void BattleWorldEvents::onProjectileEvent(Projectile& projectile, std::string_view event, const SkillTarget& at) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onProjectileEvent, projectile, event, at);
}
void BattleWorldEvents::onExecuteOperationByProjectile(const OperationExecution& execution, Projectile& projectile) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onExecuteOperationByProjectile, execution, projectile);
}
void BattleWorldEvents::onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets,
                                           const Vector3& rangePivotPos) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onExecuteOperation, execution, targets, rangePivotPos);
}
void BattleWorldEvents::onExecuteOperationEffectToTarget(const OperationExecution& execution, Monster& target) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onExecuteOperationEffectToTarget, execution, target);
}
void BattleWorldEvents::onExecuteOperationProcToTarget(const OperationExecution& execution, Monster& target,
                                                       const OperationResult& result) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onExecuteOperationProcToTarget, execution, target, result);
}
void BattleWorldEvents::onGetSkillTargetMobs(Monster& self, Skill& skill, const SkillTarget& target, int timingNum,
                                             const List<Ref<Monster>>& targets) {
  Callbacks::notify(callbacks_, &IWorldEventCallback::onGetSkillTargetMobs, self, skill, target, timingNum, targets);
}
void BattleWorldEvents::onError(Entity& entity, const Error& error, std::string_view where) {
  // The list object remains after the last Subscription has ended, so a non-null callbacks_ alone
  // doesn't mean that anyone listens. Once a callback is added, reporting is up to it: the default
  // onError does nothing.
  if (callbacks_ && !callbacks_->entries.empty())
    Callbacks::notify(callbacks_, &IWorldEventCallback::onError, entity, error, where);
  else
    Logger::exception(std::make_exception_ptr(error), where);  // no callback reports it
}

}  // namespace KelvoBattleLib
