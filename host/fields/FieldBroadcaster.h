#pragma once
#include "host/fields/Field.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"

namespace host {

// Sends everything that happens in a field's simulation to the players. Their clients only show what they receive.
class FieldBroadcaster : IWorldEventCallback {
 public:
  explicit FieldBroadcaster(Field& field);

 private:
  void listenToUnits(BattleWorldEvents& events);
  void listenToSkills(BattleWorldEvents& events);

  void onMonsterStateRemove(Monster& monster, const List<Ref<MonsterState>>& removed) override;
  void onExecuteOperationByProjectile(const OperationExecution& execution, Projectile& projectile) override;
  void onExecuteOperationProcToTarget(const OperationExecution& execution, Monster& target,
                                      const OperationResult& result) override;

  Field& field_;
  std::vector<Subscription> subscriptions_;
};

}  // namespace host
