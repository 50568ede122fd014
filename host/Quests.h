#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {
struct QuestInfo;
struct QuestTask;
struct UpdateQuestNotify;
}  // namespace KelvoBattleLib

namespace host {

using TaskTest = FunctionRef<bool(const QuestInfo&, const QuestTask&)>;

// All tasks at work that fit go one step further: a hunt by one, others are done. Whoever ends a quest has its reward,
// and begins the next one. Gives what the client has to hear; none when nothing fits.
Ref<UpdateQuestNotify> advanceQuests(TeamInfo& team, TaskTest fits);

}  // namespace host
