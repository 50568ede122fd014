#include "KelvoBattleLib/model/TeamInfo.h"

#include <algorithm>

#include "KelvoBattleLib/model/EventRecords.h"
#include "KelvoBattleLib/model/Inventory.h"
#include "KelvoBattleLib/model/ItemRecords.h"
#include "KelvoBattleLib/model/PetRecords.h"
#include "KelvoBattleLib/model/ProgressRecords.h"
#include "KelvoBattleLib/model/QuestRecords.h"
#include "KelvoBattleLib/model/RankingRecords.h"
#include "KelvoBattleLib/model/ServerRecords.h"
#include "KelvoBattleLib/model/SocialRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/model/TempInventory.h"
#include "KelvoBattleLib/model/TicketSchema.h"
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

int TeamInfo::getSkillPoint() const { return std::max(team->level - skillInfo->GetTotalUsedSkillPoints(), 0); }

}  // namespace KelvoBattleLib
