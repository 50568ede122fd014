/*
 * Fills the table with two default buffs and passes its lists through a synchronizer after a
 * version check.
 */
#include "KelvoBattleLib/tables/content/DatingTable.h"

#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(DatingBuff)
TABLES(DatingTable)

DatingTable::DatingTable() {
  // The caller chooses level, state and ability; the buff always has one unit of 3 points and a
  // duration of 30.
  auto add = [&](int level, MonsterStateType state, MonsterAbilityType ability) {
    auto buff = make<DatingBuff>();
    buff->level = level;
    buff->stateType = state;
    buff->units = {make<SkillBuffUnit>(ability, Amount::Point(3))};
    buff->duration = 30;
    datingBuffs.add(buff);
  };
  add(5, MonsterStateType::DropBoxMoveSpeed, MonsterAbilityType::MoveSpeed);
  add(100, MonsterStateType::DropBoxAttackSpeed, MonsterAbilityType::AttackSpeed);
}

void DatingTable::sync(ISynchronizer& s) {
  s.checkVersion(1);
  ISynchronizer::visitLists(s, *this);
}

}  // namespace KelvoBattleLib
