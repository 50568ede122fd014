#pragma once
#include "Kelvo/login/LoginProcessBase.h"
#include "Kelvo/login/LoginStep.h"

namespace Kelvo::LoginProcess {

// Into a field or dungeon: three looks at the server's clock, then the battle as it stands.
class EnterBattleState : public LoginProcessBase<LoginStep::BattleStateInfo> {
 public:
  ConnectionType connectionType() const override { return ConnectionType::GameSvr; }

 private:
  void doProcess(Live<GameClient>) override {}
};

}  // namespace Kelvo::LoginProcess
