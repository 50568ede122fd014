/*
 * Registers the records for log entries made on the device, with the model headers that define the
 * types they refer to.
 */
#include "Kelvo/screens/social/SystemMsgStore.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LocalEnterBattleStateLog, LocalGetExpLog, LocalGetItemLog, LocalGetMaterialLog, LocalGetPetLog,
        LocalGetVehicleLog, LocalPvpLog)

}  // namespace Kelvo
