#include "KelvoBattleLib/model/RewardRecords.h"

#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/EventRecords.h"
#include "KelvoBattleLib/model/ItemRecords.h"
#include "KelvoBattleLib/model/PetRecords.h"
#include "KelvoBattleLib/model/QuestRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(PointElem, PointReward, GainExpInfo, ContentOpen, SystemSupport, RewardInfo)

}  // namespace KelvoBattleLib
