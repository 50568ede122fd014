#include "KelvoBattleLib/model/TeamRecords.h"

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(TeamTable, OptionSchema, ShortcutSchema, CharValuesSchema, AvatarGuildSchema, SimpleTeamInfo, DetailTeamInfo,
        DetailTeamInfo::AvataFamilyStatus)

// --- room

int TeamTable::CurrentInventorySize() const {
  return Data::table<GameParameters>()->getInventoryBaseSize() + maxInventory + purchaseInventory;
}
int TeamTable::CurrentWarehouseSize() const {
  return Data::table<GameParameters>()->getWarehouseBaseSize() + maxWarehouse + purchaseWarehouse;
}
int TeamTable::CurrentCraftInventorySize() { return Data::table<GameParameters>()->MaxCraftInventory; }

// --- jobs

static const Text jobCurve = "job";

// In the order of JobType, from Mining on.
static constexpr int TeamTable::* jobExps[] = {
    &TeamTable::job_Mining,        &TeamTable::job_Fishing,       &TeamTable::job_Herbalism,
    &TeamTable::job_Blacksmithing, &TeamTable::job_Tailoring,     &TeamTable::job_Alchemy,
    &TeamTable::job_Assistant,     &TeamTable::job_Jewelcrafting, &TeamTable::job_Leatherworking};

static bool hasExp(JobType job) { return job >= JobType::Mining && job <= JobType::Leatherworking; }

int TeamTable::GetJobExp(JobType job) const { return hasExp(job) ? this->*jobExps[int(job) - 1] : 0; }

void TeamTable::SetJobExp(JobType job, int newExp) {
  if (hasExp(job)) this->*jobExps[int(job) - 1] = newExp;
}

int TeamTable::AddJobExp(JobType job, int gained) {
  if (hasExp(job) && GetJobLevel(job) != Data::table<LevelTable>()->GetMaxLevel(jobCurve))
    SetJobExp(job, GetJobExp(job) + gained);
  return GetJobExp(job);
}

int TeamTable::GetJobLevel(JobType job) const {
  if (job == JobType::Event) return 1;
  return Data::table<LevelTable>()->GetLevel(jobCurve, GetJobExp(job), GradeType::None);
}

float TeamTable::GetJobExpRate(JobType job) const {
  if (job == JobType::Event) return 0;
  return Data::table<LevelTable>()->GetExpRate(jobCurve, GetJobExp(job), GradeType::None);
}

int TeamTable::GetTotalJobLevel() const {
  int total = 0;
  for (auto job = JobType::Mining; hasExp(job); job = JobType(int(job) + 1)) total += GetJobLevel(job);
  return total;
}

}  // namespace KelvoBattleLib
