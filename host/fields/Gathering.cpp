/*
 * Lets players harvest resources and fish in a field, with a cooldown for each pair of player and
 * spot. begin() decides whether a gathering may start and how long it takes. The simulation
 * reports its end to the listener set up in the constructor, which calls finish(). That rolls for
 * success, hands out reward, experience and progress, and sets the cooldown that the next begin()
 * checks and cooldownsOf() reports.
 */
#include "host/fields/Gathering.h"

#include <cmath>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/items/HarvestTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

Gathering::Gathering(Field& field) : field_(field) {
  // The listener also hears of operations that aren't gatherings, so it filters: the work must be
  // finished, the target must be a resource and the unit must have a team in this field.
  subscription_ = field.simulation().world().events.onOperateEnded.listen(
      [this](OperateType, Monster& unit, Entity* target, bool finished) {
        auto resource = finished && target ? resourceAt(target->getUid()) : nullptr;
        if (resource && field_.team(unit.getUid())) finish(unit.getUid(), target->getUid(), *resource);
      });
}

Ptr<const ResourceData> Gathering::resourceAt(uint64_t npcUid) const {
  auto npc = field_.simulation().world().findNpcData(npcUid);
  bool gives = npc && (npc->npcType == NpcType::Resource || npc->npcType == NpcType::FishingPoint);
  return gives ? Data::row<ResourceTable>(npc->resourceId) : nullptr;
}

bool Gathering::begin(const Monster& gatherer, OperateCmd& cmd) const {
  constexpr float tolerance = 1;  // clients count whole seconds, so their cooldowns end up to a second earlier
  auto resource = resourceAt(cmd.targetId);
  auto ripe = cooldownEnds_.find({gatherer.getUid(), cmd.targetId});
  // Adds the tolerance to the present time instead of shortening the stored cooldown. If a spot is
  // ripe at second 30, a request at 29.2 counts as 30.2 and is accepted, while one at 28.5 counts
  // as 29.5 and is refused.
  int64_t now = GameTime::getGameTick() + GameTime::secToTicks(tolerance);
  if (!resource || (ripe != cooldownEnds_.end() && now < ripe->second)) return false;
  float faster = gatherer.abilities().getAbility(MonsterAbilityType::HarvestTimeReduce);
  // A reduction of 0.25 turns 4 seconds into 3. The lower bound keeps a reduction above 1 from
  // giving a negative duration.
  cmd.duration = resource->harvestTime * std::max(1 - faster, 0.f);
  return true;
}

Ref<HarvestCooltimesNotify> Gathering::cooldownsOf(uint64_t teamId) const {
  auto news = make<HarvestCooltimesNotify>();
  news->cooltimes = empty;
  int64_t now = GameTime::getGameTick();
  // Expired entries may still be in the map and are left out. The remaining time is rounded up to
  // whole seconds, so 2.1 seconds become 3 and the client isn't told a moment before the spot is
  // ripe.
  for (auto& [spot, ripeAt] : cooldownEnds_)
    if (spot.first == teamId && ripeAt > now)
      news->cooltimes.add(
          {spot.second, TimeUtil::GetCurrentUSec() + uint32_t(std::ceil(GameTime::ticksToSec(ripeAt - now)))});
  return news;
}

template <class Result>
static Ref<Result> resultOf(const Field& field, uint64_t npcUid, float cooltime, const Ref<RewardInfo>& reward,
                            JobType job, int exp) {
  auto result = make<Result>();
  result->fieldId = field.data().id;
  result->npcUid = npcUid;
  result->cooltime = cooltime;
  result->reward = reward;
  result->job = job;
  result->exp = exp;
  return result;
}

void Gathering::finish(uint64_t teamId, uint64_t npcUid, const ResourceData& resource) {
  auto& team = *field_.team(teamId);
  auto& random = MersenneTwister::instance();
  auto job = resource.job;
  int level = team.team->GetJobLevel(job);
  auto [cooltime, probability] =
      Data::table<HarvestTable>()->CalcCooltimeAndProbability({teamId, job, level}, resource.id, resource.level);
  // Set before the roll, so a failed attempt also has to wait.
  cooldownEnds_[{teamId, npcUid}] = GameTime::getGameTick() + GameTime::secToTicks(cooltime);

  auto fatigue = Data::table<GameParameters>()->GetFatigueState(team.team->resrcFatigue).second;
  auto* hero = field_.hero(teamId);
  float luck = hero ? hero->abilities().getAbility(MonsterAbilityType::HarvestRateUp) : 0;
  // A probability of 0.5, a fatigue rate of 0.8 and luck of 0.5 give 0.5 * 0.8 * 1.5 = 0.6.
  // Without a hero in the field, luck is 0 and the result 0.4.
  bool success = random.NextFloat() < probability * fatigue->resrcProbRate * (1 + luck);
  Ref<RewardInfo> reward;
  if (auto preset = success ? Data::row<RewardTable>(resource.reward) : nullptr) {
    auto angler = job == JobType::Fishing ? Data::row<FishingJobTable>(level) : nullptr;
    reward = angler ? Reward::createFishRewardInfo(random, *angler, preset)
                    : Reward::createRewardInfo(random, team, -1, {}, preset);
  }
  if (reward) {
    takeReward(team, reward);
    for (auto& find : reward->materials)
      if (auto row = find->data()) Goals::countKind(team, resource.getAchievementTaskWithLevel(), toText(row->grade));
  }
  // Depends on the roll and not on the reward, so a success without a reward row still counts for
  // goals and quests.
  if (success) {
    Goals::count(team, resource.getAchievementTask());
    if (job != JobType::Fishing) Goals::count(team, AchievementTaskType::HarvestResourceAny);
    field_.advanceQuests(teamId, [&](const QuestInfo&, const QuestTask& task) {
      return task.type == QuestTaskType::Resource && task.resourceId == resource.id;
    });
  }
  // A failure adds no experience but still reports the present amount. The job level is read again
  // afterwards, because the new experience may have raised it.
  int exp = success ? team.team->AddJobExp(job, resource.exp) : team.team->GetJobExp(job);
  Goals::setProgress(team, AchievementTaskType::MaxJobLevel, team.team->GetJobLevel(job));
  if (job == JobType::Fishing)
    return field_.saveAndSend(teamId, resultOf<FishingResult>(field_, npcUid, cooltime, reward, job, exp));
  auto result = resultOf<HarvestResult>(field_, npcUid, cooltime, reward, job, exp);
  result->success = success;
  field_.saveAndSend(teamId, result);
}

}  // namespace host
