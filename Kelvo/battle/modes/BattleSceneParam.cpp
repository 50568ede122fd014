#include "Kelvo/battle/modes/BattleSceneParam.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleSceneParam)

Ref<BattleParam> BattleSceneParam::battleParam() const { return {}; }
Ref<WorldProxy> BattleSceneParam::worldProxy() const { return {}; }
Live<BattleStage> BattleSceneParam::stage() const { return {}; }
int BattleSceneParam::curArea() const { return 0; }
void BattleSceneParam::init(Ref<BattleSimulation>, BattleController&) {}
void BattleSceneParam::start() {}
void BattleSceneParam::onMsg(const Ref<NetMsgResult>&) {}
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
