/*
 * Pays out rewards for achievements, missions and field guide entries. The first group moves
 * through steps: isReached() compares progress with the current step, and takeStep() pays it and
 * moves on, for one goal or for all goals of a type. Field guide entries are paid once, marked as
 * rewarded before give() hands the reward over or mails it. Requests that don't qualify are
 * refused before anything is paid.
 */
#include "host/Characters.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/Data.h"

// Achievements, daily missions and the field guide.
namespace host {

// --- achievements and missions

static bool isReached(TeamInfo& team, const AchievementData& goal, const auto& goals) {
  int step = goals.getStep(goal.id);
  int64_t progress = goals.getProgress(goal.id);
  // Playing time since the stored value is added only for this comparison, and is not written back
  // here.
  if (goal.isUpdateReq()) progress += Goals::playedMinutes(team);
  // The step is checked first, so a finished goal never asks for a requirement beyond its last
  // step.
  return step < goal.getStepCount() && progress >= goal.getReqNum(step);
}

// Returns null and changes nothing if there is no room for the reward.
static Ref<RewardInfo> takeStep(TeamInfo& team, const AchievementData& goal, auto& goals) {
  int step = goals.getStep(goal.id);
  auto row = Data::row<RewardTable>(goal.getStepReward(step));
  auto reward = rollReward(team, row);
  // A step without a reward still has to advance, so it gets an empty one.
  if (!reward) reward = make<RewardInfo>();
  // Only tests whether the reward fits. The step must not advance before this, or a full bag would
  // cost the player the reward.
  if (team.checkApplyReward(reward, true) != ApplyRewardResult::Success) return nullptr;
  goals.setStep(goal.id, step + 1);
  takeReward(team, reward);
  return clone(reward);  // a copy, since the next reward may change the records in the bag
}

static Ref<ReceiveAchievementReward::Result> receiveReward(ClientSession& session,
                                                           const ReceiveAchievementReward& request) {
  auto& team = *session.team;
  auto goal = Data::row<AchievementTable>(request.achievementId);
  if (!goal) throw Refusal("UnknownError");
  auto reply = make<ReceiveAchievementReward::Result>();
  withAchievements(team, goal->type, [&](auto& goals) {
    if (!isReached(team, *goal, goals)) throw Refusal("UnknownError");
    // Without room the reward stays null and the step below is the old one, so the reply shows
    // that nothing was taken.
    reply->reward = takeStep(team, *goal, goals);
    reply->newstep = goals.getStep(goal->id);
  });
  return reply;
}

static Ref<ReceiveAchievementRewardAll::Result> receiveAll(ClientSession& session,
                                                           const ReceiveAchievementRewardAll& request) {
  auto& team = *session.team;
  auto reply = make<ReceiveAchievementRewardAll::Result>();
  reply->newsteps = empty;
  reply->rewards = empty;
  AchievementType type = request.achievementType;
  withAchievements(team, type, [&](auto& goals) {
    for (int id : goals.GetAllIds()) {
      auto goal = Data::row<AchievementTable>(id);
      if (!goal) continue;
      int before = goals.getStep(id);
      // One request can take several steps. If steps need 10, 20 and 50, a progress of 25 pays the
      // first two and stops at the third. Each round raises the step, so the loop ends at the last
      // step at the latest.
      while (isReached(team, *goal, goals)) {
        auto reward = takeStep(team, *goal, goals);
        // Ends only this goal. Later goals are still tried, since their rewards may fit.
        if (!reward) break;
        reply->rewards.add(reward);
      }
      // Reports only goals that have moved, including those that stopped halfway for lack of room.
      if (goals.getStep(id) == before) continue;
      auto news = make<AchievementSchemaBase>(team.Id(), id, goals.getProgress(id));
      news->step = goals.getStep(id);
      reply->newsteps.add(news);
    }
  });
  return reply;
}

// --- the field guide

// Adds the reward to the bag, or mails it if there is no room.
template <class Reply>
static Ref<Reply> give(TeamInfo& team, const FieldGuideData& entry) {
  auto reward = make<RewardInfo>();
  for (auto& one : entry.rewards) {
    if (one->isPointType)
      reward->points->Add(one->GetPointType(), one->count);
    else
      Reward::addItemReward(one->GetItemType(), *reward, one->count);
  }
  auto reply = make<Reply>();
  reply->rewardMailSent = mailOrTakeReward(team, reward);
  // The reply carries the reward only if it went into the bag. If it was mailed, the flag alone
  // tells the client.
  if (!reply->rewardMailSent) reply->reward = reward;
  return reply;
}

static auto submitCompleted(ClientSession& session, const FieldGuide_SubmitCompleted& request) {
  auto& team = *session.team;
  auto& guide = *team.fieldGuideInfo;
  // The lookup of offered entries below isn't given the player, so the player's season phase and
  // start level must be set first.
  FieldGuideInfo::UpdateSeedData(guide.seasonInfo.phase, team.fieldguideStartLevel());
  auto entry = Data::row<FieldGuideTable>(request.id);
  bool isOffered = entry && FieldGuideInfo::GetOffered(entry->type, guide.weeks).contains(entry);
  // Marking comes last in the condition, so it happens only if the entry is offered and completed.
  // It also refuses an entry that was already rewarded.
  if (!isOffered || !guide.IsCompleted(entry->id) || !guide.AddElementRewarded(entry->id))
    throw Refusal("UnknownError");
  return give<FieldGuide_SubmitCompleted::Result>(team, *entry);
}

static auto getSpecialReward(ClientSession& session, const FieldGuide_GetSpecialReward& request) {
  auto& team = *session.team;
  auto& guide = *team.fieldGuideInfo;
  auto special = Data::table<FieldGuideTable>()->getSpecialReward(request.type, guide.weeks);
  // The client must name the special reward that belongs to this type and these weeks. Completing
  // the entries isn't enough: their own rewards must have been collected too. With a limit of 10,
  // a count of 9 is refused.
  bool isReached = special && special->id == request.id && team.isFieldGuideCompleted(guide.weeks, request.type) &&
                   guide.GetElementRewardedCount(request.type) >= special->specialrewardcollectcutline;
  if (!isReached || !guide.AddSpecialRewarded(special->id)) throw Refusal("UnknownError");
  return give<FieldGuide_GetSpecialReward::Result>(team, *special);
}

// The handlers are static, so a new one can be reached only if it is listed here.
Handlers achievementHandlers() { return handlers<receiveReward, receiveAll, submitCompleted, getSpecialReward>(); }

}  // namespace host
