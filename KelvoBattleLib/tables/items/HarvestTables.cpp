/*
 * Combines a resource's values with the factors of the gatherer's job level to get the waiting
 * time and chance of gathering.
 */
#include "KelvoBattleLib/tables/items/HarvestTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(HarvestData, HarvestJobData, FishingJobData)
TABLES(HarvestTable, HarvestJobTable, FishingJobTable)

HarvestTable::Chance HarvestTable::CalcCooltimeAndProbability(const Gatherer& who, std::string_view resourceId,
                                                              int resourceLevel) const {
  auto resource = Get(resourceLevel);
  auto job = Data::row<HarvestJobTable>(who.jobLevel);
  // The factor 0.01 turns percent into a fraction: a prob of 50 with probPower 1.2 gives 0.6. A
  // cooltimePower of 2 halves the waiting time, from 10 to 5.
  if (resource && job) return {resource->cooltime / job->cooltimePower, resource->prob * job->probPower * 0.01f};
  Logger::error(
      format("[ERROR on CalcCooltimeAndProbability] teamId:{0} resrcData.id:{1} resrcLv:{2} job:{3} jobLv:{4} ",
             who.teamId, resourceId, resourceLevel, who.job, who.jobLevel));
  return {};
}

}  // namespace KelvoBattleLib
