/*
 * Sets up a small character for tests. The limits in the game parameters are lowered so far that a
 * few items reach them.
 */
#pragma once
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {

// Fixture with a character as a server loads it. It has the id 7 and three inventory slots.
class WithCharacter : public WithItems {
 public:
  // Runs after the members below are initialized, so the character already exists when the limits
  // change.
  WithCharacter() {
    // Base and maximum differ to leave room for expansions: two slots here, one in the warehouse.
    parameters->expandInventoryParameters->baseInventorySize = 3;
    parameters->expandInventoryParameters->maxInventory = 5;
    parameters->expandWarehouseParameters->baseWarehouseSize = 1;
    parameters->expandWarehouseParameters->maxWarehouse = 2;
    parameters->MaxTempInventory = 1;
    parameters->MaxPetCount = parameters->MaxVehicleCount = 1;
    parameters->MaxCraftInventory = 1;
  }
  // The team row is indispensable, since the constructor of TeamInfo reads the id and race from
  // it. Lists that aren't named stay empty.
  static TeamInfo::Stored rows() {
    auto row = make<TeamTable>();
    row->Id = 7;
    row->raceType = "Crusader";
    return {.cash = make<CashSchema>(), .userPoints = make<UserPointsSchema>(), .team = row};
  }

  // Declared first, so it is in place before the character is made and outlives it.
  FixedClock clock;
  Ref<GameParameters> parameters = table<GameParameters>();
  Ref<TeamInfo> character = make<TeamInfo>(rows());
};

}  // namespace KelvoBattleLib
