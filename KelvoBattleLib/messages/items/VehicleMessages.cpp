/*
 * Lists the vehicle requests with their results, including RideVehicle::Result, which is a push.
 * The record headers supply the types that the message header only forward-declares.
 */
#include "KelvoBattleLib/messages/items/VehicleMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(vehicleMessages, ChangeVehicle, ChangeVehicle::Result, RideVehicle, RideVehicle::Result, LockVehicle,
         LockVehicle::Result, LevelUpVehicle, LevelUpVehicle::Result, CombineVehicle, CombineVehicle::Result,
         SellVehicle, SellVehicle::Result)

}  // namespace KelvoBattleLib
