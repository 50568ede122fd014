#include "KelvoBattleLib/model/TeamInfo.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

TeamInfo::TeamInfo()
    : warehouse(make<WarehouseInfo>()),
      collection(make<CollectionInfo>()),
      craft(make<CraftInfo>()),
      fieldGuideInfo(make<FieldGuideInfo>()) {}

void TeamInfo::sync(ISynchronizer& s) {
  fieldList(s);
  if (s.reading()) raceType = team ? RaceType(team->raceType) : RaceType();
}

int64_t TeamInfo::getPoint(RewardType type) const {
  switch (type) {
    case RewardType::Gold:
      return team->gold;
    case RewardType::Crystal:
      return cash->GetTotalCash(platform);
    case RewardType::Mileage:
      return userPoints->mileage;
    case RewardType::Topaz:
      return team->topaz;
    case RewardType::WarpPoint:
      return team->warppoint;
    case RewardType::ArenaPoint:
      return team->arenapoint;
    case RewardType::SkyLight:
      return team->skylight;
    default:
      return 0;
  }
}

int TeamInfo::getSkillPoint() const { return std::max(team->level - skillInfo->GetTotalUsedSkillPoints(), 0); }

}  // namespace KelvoBattleLib
