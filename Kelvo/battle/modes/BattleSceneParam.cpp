#include "Kelvo/battle/modes/BattleSceneParam.h"

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleSceneParam)

Ref<BattleParam> BattleSceneParam::battleParam() const { return simul_ ? simul_->param() : nullptr; }
Ref<WorldProxy> BattleSceneParam::worldProxy() const {
  return battleController_ ? battleController_->worldProxy() : nullptr;
}
Live<BattleStage> BattleSceneParam::stage() const { return node().getAbove<BattleStage>(); }
int BattleSceneParam::curArea() const { return 0; }
void BattleSceneParam::init(Ref<BattleSimulation> simul, BattleController& battleController) {
  simul_ = std::move(simul);
  battleController_ = battleController;
  doInit();
}
void BattleSceneParam::start() { doStart(); }
void BattleSceneParam::onMsg(const Ref<NetMsgResult>& message) {
  if (auto handler = msgHandlers_.find(message->typeCode()); handler != msgHandlers_.end()) handler->second(*message);
}
void BattleSceneParam::end(int) {}
Routine BattleSceneParam::initTest(Text) { co_return; }
void BattleSceneParam::doStart() {}
void BattleSceneParam::onMonsterRevive(Monster&) {}
void BattleSceneParam::save(FieldData&) {}
Routine BattleSceneParam::doPrepareArea(int, Ref<AreaPreparedNotify>) { co_return; }
Routine BattleSceneParam::doStartArea(int, Ref<AreaStartedNotify>) { co_return; }
Routine BattleSceneParam::doEndArea(int, Ref<AreaEndedNotify>, bool) { co_return; }
int BattleSceneParam::getTotalWaveNum(int) const { return 0; }
int BattleSceneParam::getCurWaveNum(int) const { return 0; }
void BattleSceneParam::SetWave(int) {}
void BattleSceneParam::onQuestActionStart(Monster&, SkillUseHandler&) {}
void BattleSceneParam::onQuestActionStop(Monster&, SkillUseHandler&, bool) {}
HeroBehaviour::Status BattleSceneParam::onQuestActionUpdate(Monster&, SkillUseHandler&, bool) { return {}; }
void BattleSceneParam::onHeroEntered(Entity&) {}
void BattleSceneParam::onEntityAdded(Entity&) {}
void BattleSceneParam::onEntityRemoved(Entity&) {}
List<Ref<ItemSchema>> BattleSceneParam::GetOverrideItems(bool, Monster&) const { return {}; }
void BattleSceneParam::setResult(Monster&, bool, Callback<>) {}
void BattleSceneParam::setCombatantPosition(Combatant&, Node&, bool) {}
void BattleSceneParam::setWatching(Live<Combatant>) {}
Live<Combatant> BattleSceneParam::getWatching() const { return {}; }

}  // namespace Kelvo
