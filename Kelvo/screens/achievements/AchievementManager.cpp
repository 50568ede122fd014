/*
 * Applies progress messages from the server to the records of the signed-in character, then
 * informs whoever shows them. Each changed record yields a notice and a badge check, and the whole
 * message raises onUpdated once.
 */
#include "Kelvo/screens/achievements/AchievementManager.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/screens/achievements/Goals.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {

// The static object is created by the first call alone; later calls reuse it, so listeners of
// onUpdated stay attached, and add it to the current client.
void AchievementManager::init() {
  static const auto manager = std::make_unique<AchievementManager>();
  instance = *manager;
  if (auto client = GameClient::Instance()) client->addReceiveFilter(instance);
}

// `change` returns the record to announce, or null for no notice. Ids without a table row are
// skipped.
static void apply(const Dict<int, int>& counts, Ref<Goals::Record> (*change)(const AchievementData&, int)) {
  for (auto [id, count] : counts) {
    auto goal = Data::row<AchievementTable>(id);
    auto record = goal ? change(*goal, count) : nullptr;
    if (!record) continue;
    auto& kind = Goals::kindOf(goal->type);
    if (auto notices = IngamePushManager::Instance) notices->Push(kind.notice, record);
    NotifierManager::Notify(kind.badge);
  }
}

// Clears the missions and completed quests of the day before; achievements stay as they are.
static void beginDay(TeamInfo& team, const AchievementResetDailyMission& news) {
  team.team->dailyMissionDay = news.day;
  team.team->lastLoginTime = news.lastLoginTime;
  if (team.dailymission) team.dailymission->Clear();
  if (team.quest) team.quest->completeds.clear();
}

void AchievementManager::OnMsg(const Ref<NetMsgResult>& message) {
  auto team = Session::getTeamInfo();
  // Without a character there are no records to change, so the message is dropped.
  if (!team) return;
  if (auto more = message.as<AchievementAddProgressNotify>()) {
    apply(more->progress, Goals::addProgress);
    notifyUpdated();
  } else if (auto now = message.as<AchievementSetProgressNotify>()) {
    apply(now->progress, Goals::setProgress);
    notifyUpdated();
  } else if (auto day = message.as<AchievementResetDailyMission>()) {
    beginDay(*team, *day);
    notifyUpdated();
    NotifierManager::Notify(NotifierManager::NotifyType::Mission);
  }
}

}  // namespace Kelvo
