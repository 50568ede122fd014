#include "KelvoBattleLib/model/RewardRecords.h"

#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(PointElem, PointReward, GainExpInfo, ContentOpen, SystemSupport, RewardInfo)

SystemSupport::SupportType SystemSupport::getSupportType(std::string_view srcValue) {
  auto text = lower(srcValue);
  if (text == "expandinventory") return SupportType::ExpandInventory;
  if (text == "expandwarehouse") return SupportType::ExpandWarehouse;
  return SupportType::None;
}

}  // namespace KelvoBattleLib
