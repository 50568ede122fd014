#include "KelvoBattleLib/messages/server/CheatItemMessages.h"

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(cheatItemMessages, CheatItem, CheatItem::Result, CheatItemLevelUp, CheatItemLevelUp::Result, CheatPoint,
         CheatPoint::Result, CheatReward, CheatReward::Result, CheatCraft, CheatBuy, CheatCollection,
         CheatCollection::Result, CheatPetAdd, CheatPetAdd::Result, CheatPetAddAll, CheatPetAddAll::Result,
         CheatPetFatigue, CheatPetFatigue::Result, CheatVehicleAdd, CheatVehicleAdd::Result, CheatVehicleRemove,
         CheatVehicleRemove::Result, CheatVehicleFatigue, CheatVehicleFatigue::Result)

}  // namespace KelvoBattleLib
