#pragma once
#include <functional>
#include <vector>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {

// Sends everything that happens in a server's world to its players. Their clients only show what they receive.
class FieldBroadcaster : IWorldEventCallback {
 public:
  // Sends a message to all players in the world but the one with the character `except`.
  using SendToAll = std::function<void(const Ref<NetMsgResult>& message, uint64_t except)>;
  using OnHit = std::function<void(Monster& attacker, Monster& target, float damage)>;
  FieldBroadcaster(BattleWorld& world, SendToAll sendToAll, OnHit onHit = [](Monster&, Monster&, float) {});

 private:
  void listenToUnits(BattleWorldEvents& events);
  void listenToSkills(BattleWorldEvents& events);

  void onMonsterStateRemove(Monster& monster, const List<Ref<MonsterState>>& removed) override;
  void onExecuteOperationByProjectile(const OperationExecution& execution, Projectile& projectile) override;
  void onExecuteOperationProcToTarget(const OperationExecution& execution, Monster& target,
                                      const OperationResult& result) override;
  void send(const Ref<NetMsgResult>& message, uint64_t except = 0) { sendToAll_(message, except); }

  const SendToAll sendToAll_;
  const OnHit onHit_;
  std::vector<Subscription> subscriptions_;
};

}  // namespace KelvoBattleLib
