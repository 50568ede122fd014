#pragma once
#include "host/Characters.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

// Belts can't be stacked, so each takes a slot of the bag or, if that is full, of the temporary inventory.
inline void addBelts(TeamInfo& team, int count) {
  auto reward = make<RewardInfo>();
  Reward::addItemReward(parseEnum<ItemType>("Belt_01"), *reward, count);
  takeReward(team, reward);
}

// Leaves no room in the bag, nor in the temporary inventory, which must be empty.
inline void fillWithBelts(TeamInfo& team) {
  addBelts(team, team.getEmptyInventoryCount());
  addBelts(team, Data::table<GameParameters>()->MaxTempInventory);
}

}  // namespace host
