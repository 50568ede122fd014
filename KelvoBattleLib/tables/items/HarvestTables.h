#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// Parameters for gathering a resource, by its level.
struct HarvestData : CSVTableData {
  int level = 0;
  float cooltime = 0;
  float prob = 0;  // in percent
  float duration = 0;
  int GetId() const { return level; }
  FIELDS(level, cooltime, prob, duration)
};

class HarvestTable : public DataTable<HarvestData> {
 public:
  struct Gatherer {
    uint64_t teamId;
    JobType job;
    int jobLevel;
  };
  struct Chance {
    float cooltime = 1;
    float probability = 0;
  };
  // If the resource level or the job level has no row, logs an error and returns a probability of 0.
  Chance CalcCooltimeAndProbability(const Gatherer& who, std::string_view resourceId, int resourceLevel) const;
};

// Factors for gathering, by the character's job level.
struct HarvestJobData : CSVTableData {
  int level = 0;
  float probPower = 0, cooltimePower = 0, durationPower = 0;
  int GetId() const { return level; }
  FIELDS(level, probPower, cooltimePower, durationPower)
};
struct HarvestJobTable : DataTable<HarvestJobData> {};

struct FishingJobData : CSVTableData {
  int level = 0;
  float fishSelect = 0, waitTime = 0, constVal = 0;
  int GetId() const { return level; }
  FIELDS(level, fishSelect, waitTime, constVal)
};
struct FishingJobTable : DataTable<FishingJobData> {};

}  // namespace KelvoBattleLib
