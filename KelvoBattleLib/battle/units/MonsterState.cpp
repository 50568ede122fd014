#include "KelvoBattleLib/battle/units/MonsterState.h"

#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

EffectId IMonsterStateSource::effStateId() const { throw Error("not built"); }
EffectId IMonsterStateSource::effShieldHitId() const { throw Error("not built"); }
void MonsterState::init(const AbnormalStateInfo&) { throw Error("not built"); }
void MonsterState::init(uint64_t, const ItemSkillData&, float) { throw Error("not built"); }
void MonsterState::init(const LegacyState&) { throw Error("not built"); }
void MonsterState::sync(ISynchronizer&) { throw Error("not built"); }
bool MonsterState::updateTime(float) { throw Error("not built"); }
bool MonsterState::updateEvent(MonsterStateEventType, Monster*) { throw Error("not built"); }
float MonsterState::checkRemainValue(float) { throw Error("not built"); }
bool MonsterState::isSkillOf(RaceType, int) const { throw Error("not built"); }
bool MonsterState::stopAttack() const { throw Error("not built"); }
bool MonsterState::stopSkill() const { throw Error("not built"); }
bool MonsterState::stopMove() const { throw Error("not built"); }

}  // namespace KelvoBattleLib
