/*
 * Reads and changes the goal records of the signed-in character and works out progress and claims
 * from them. Records are reached through withList, which does nothing while there is no team; the
 * lookups then return null or an empty list. progressOf joins a record with its table row and the
 * played minutes, and claim writes the server's reply back through setStep.
 */
#include "Kelvo/screens/achievements/Goals.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo::Goals {

using Badge = NotifierManager::NotifyType;
using Push = IngamePushManager::PushType;

const Kind& kindOf(AchievementType type) {
  // Static, because the function returns references to them.
  static constexpr Kind achievement{Badge::Achievement, Push::Achievement_Complete, "achievement.rewardall"};
  static constexpr Kind mission{Badge::Mission, Push::Mission_Complete, "mission.rewardall"};
  return type == AchievementType::DailyMission ? mission : achievement;
}

// --- records

template <class F>
static void withList(AchievementType type, F action) {
  if (auto team = Session::getTeamInfo()) withAchievements(*team, type, action);
}

List<Ref<Record>> all(AchievementType type) {
  List<Ref<Record>> records = empty;
  withList(type, [&](auto& goals) {
    for (auto& [id, record] : goals.infos) records.add(record);
  });
  return records;
}

Ref<Record> find(const AchievementData& goal) {
  Ref<Record> record;
  withList(goal.type, [&](auto& goals) {
    auto found = goals.infos.find(goal.id);
    if (found != goals.infos.end()) record = found->second;
  });
  return record;
}

Ref<Record> addProgress(const AchievementData& goal, int count) {
  Ref<Record> record;
  withList(goal.type, [&](auto& goals) { record = goals.addProgress(goal.id, count); });
  return record;
}

Ref<Record> setProgress(const AchievementData& goal, int count) {
  Ref<Record> record;
  withList(goal.type, [&](auto& goals) { record = goals.setProgress(goal.id, count); });
  return record;
}

void setStep(AchievementType type, int id, int step) {
  withList(type, [&](auto& goals) { goals.setStep(id, step); });
}

// --- progress

int64_t playedMinutes() {
  auto team = Session::getTeamInfo();
  auto minutes = team ? TimeUtil::GetElapsedUSec(team->team->lastLoginTime) / 60 : 0;
  // The cast comes before the subtraction, so that 0 minutes become -1 and are raised to 0 instead
  // of wrapping round.
  return std::max<int64_t>(int64_t(minutes) - 1, 0);
}

float Progress::ratio() const {
  // Also keeps a requirement of 0 from being used as a divisor.
  if (isCompleted || required <= 0) return 1;
  return std::clamp(float(progress) / float(required), 0.0f, 1.0f);
}

Progress progressOf(const AchievementData& goal) {
  auto record = find(goal);
  // A goal without a record counts as untouched. The number of rewarded steps is also the index of
  // the next one: at step 1 the requirement is that of the second step.
  int step = record ? record->step : 0;
  return {.progress = (record ? record->progress : 0) + (goal.isUpdateReq() ? playedMinutes() : 0),
          .required = goal.getReqNum(step),
          .isCompleted = step >= goal.getStepCount()};
}

// --- rewards

void claim(Component& widget, const AchievementData& goal, std::function<void()> onTaken) {
  // Holds the goal by address, so the goal must outlive the request.
  auto onReply = [goal = &goal, onTaken](Component& self, ReceiveAchievementReward::Result& reply) {
    if (!reply.reward) return Toast::ShowMsg(Toast::Key("achievement.receive.inventoryfull"));
    // The step is stored before the badge is notified, so that the badge sees the new state. Step
    // and reward belong to the character and are applied even if the widget is gone; only what
    // follows the check below needs it.
    setStep(goal->type, goal->id, reply.newstep);
    NotifierManager::Notify(kindOf(goal->type).badge);
    Session::applyReward(reply.reward);
    if (self.isDestroyed()) return;
    SceneHelper::setActive(Live<Component>(self), false);
    onTaken();
  };
  auto request = make<ReceiveAchievementReward>();
  request->achievementId = goal.id;
  NetMsgExtension::RequestWithLock(request, widget, onReply);
}

}  // namespace Kelvo::Goals
