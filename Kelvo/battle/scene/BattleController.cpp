#include "Kelvo/battle/scene/BattleController.h"

namespace Kelvo {

BattleController::BattleController() {}
BattleController::~BattleController() = default;
Ref<BattleParam> BattleController::battleParam() const { return {}; }
int BattleController::myTeamFlag() const { return 0; }
int64_t BattleController::elapsedTicks() const { return 0; }
Monster* BattleController::findMonster(uint64_t) const { return {}; }
Routine BattleController::init(Ptr<const FieldData>, Live<BattleSceneParam>) { co_return; }
void BattleController::process() {}
void BattleController::Release(bool) {}
Live<BattleSceneParam> BattleController::createSceneParam(int) { return {}; }
void BattleController::OnMsg(const Ref<NetMsgResult>&) {}

}  // namespace Kelvo
