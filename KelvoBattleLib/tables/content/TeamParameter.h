#pragma once
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// What a new character starts with. The type of a potion is None if the character gets none.
struct TeamParameter : KeyValueTable {
  ItemType hpPotionType = ItemType::HPPotion_01;
  int hpPotionNum = 50;
  ItemType mpPotionType = ItemType::MPPotion_01;
  int mpPotionNum = 50;
  ItemType initStrengthenItemType = ItemType::StrengthenStone_Weapon_01;
  int initStrengthenItemCount = 1;
  int initOptionItemCount = 1;
  int initialGold = 0, initialCrystal = 0, initialWarpPoint = 0, initialArenaPoint = 0, initialSkylight = 0;
  Text tutorialFieldId = "tutorial";
  Text initialFieldId = "forest";
  float dropOutTime = 120;
  FIELDS(hpPotionType, hpPotionNum, mpPotionType, mpPotionNum, initStrengthenItemType, initStrengthenItemCount,
         initOptionItemCount, initialGold, initialCrystal, initialWarpPoint, initialArenaPoint, initialSkylight,
         initialFieldId, dropOutTime)
  MEMBERS(hpPotionType, hpPotionNum, mpPotionType, mpPotionNum, initStrengthenItemType, initStrengthenItemCount,
          initOptionItemCount, initialGold, initialCrystal, initialWarpPoint, initialArenaPoint, initialSkylight,
          tutorialFieldId, initialFieldId, dropOutTime)

  ItemType getInitOptionItemType(RaceType race) const;  // for magical or physical attacks, depending on the class
};

}  // namespace KelvoBattleLib
