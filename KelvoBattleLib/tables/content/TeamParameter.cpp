/*
 * Loads the starting values of new characters and picks the type of their first option item by the
 * class of their race.
 */
#include "KelvoBattleLib/tables/content/TeamParameter.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

TABLES(TeamParameter)

void TeamParameter::sync(ISynchronizer& s) {
  s.checkVersion(1);
  ISynchronizer::visitLists(s, *this);
}

// A race without character data counts as class None, so it gets the physical item, like the
// classes not listed here.
ItemType TeamParameter::getInitOptionItemType(RaceType race) const {
  auto chr = Data::GetChrData(race);
  switch (chr ? chr->classType : BaseAbilityClassType::None) {
    case BaseAbilityClassType::Healer:
    case BaseAbilityClassType::Wizard:
    case BaseAbilityClassType::Warlock:
      return ItemType::Ability_MagicalAttack_1;
    default:
      return ItemType::Ability_PhysicalAttack_1;
  }
}

}  // namespace KelvoBattleLib
