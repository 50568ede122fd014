#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {
struct QuestInfo;
struct QuestTask;
struct UpdateQuestNotify;
}  // namespace KelvoBattleLib

namespace host {

using TaskTest = FunctionRef<bool(const QuestInfo&, const QuestTask&)>;

// Advances all active tasks for which `fits` returns true: a hunt by one, others to their end. Completing a quest gives
// its reward and starts the next one. Returns the message for the client, or null if no task fits.
Ref<UpdateQuestNotify> advanceQuests(TeamInfo& team, TaskTest fits);

// Advances the tasks that ask for this deed, such as enhancing an item. Goals::count() calls this.
Ref<UpdateQuestNotify> advanceQuests(TeamInfo& team, AchievementTaskType deed);

// Starts the next chapter if the character had finished the story before this chapter was added.
void continueStory(TeamInfo& team);

}  // namespace host
