#pragma once
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace KelvoBattleLib {

// Test fixture with fighters: a hero, a monster, and a race whose class has no abilities. The formulas have their
// default constants.
class WithFighters : public WithTables {
 public:
  WithFighters() {
    formulas = put(make<AbilityCalcParameter>());
    put<BaseAbilityTable>("Crusader,,,Strength\n,1,20,20,20,512,100\nWarrior\n,7,30,10,15,40,60\n");
    put<ChrTable>("Crusader,TRUE,Crusader,,,,,,,,,1.2\nWolf,,Warrior,,,,,,,,,1.2,1\nShadow,TRUE,Saint\n");
  }

  static Ref<MonsterInfo> infoOf(const char* race, int level = 1) {
    auto info = make<MonsterInfo>();
    info->raceType = RaceType(race);
    info->level = level;
    return info;
  }
  static MonsterAbilityContext fighter(const char* race, int level = 1) {
    return MonsterAbilityContext(infoOf(race, level));
  }

  Ref<AbilityCalcParameter> formulas;
};

}  // namespace KelvoBattleLib
