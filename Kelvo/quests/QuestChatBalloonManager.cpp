/*
 * Follows changes of the active quest and looks up the NPC that has a chat balloon for its current
 * task.
 */
#include "Kelvo/quests/QuestChatBalloonManager.h"

#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/quests/QuestLineTables.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// Must be called when the QuestManager exists. Otherwise the result is an empty Subscription, and
// no change is ever noticed.
Subscription QuestChatBalloonManager::init(WorldProxy& worldProxy) {
  if (!QuestManager::instance) return {};
  return QuestManager::instance->OnQuestChanged.listen(
      [&worldProxy](const Ref<QuestInfo>& activeQuest, const Ref<QuestTotalInfo>&) {
        OnQuestChanged(worldProxy, activeQuest);
      });
}

// No active quest, no table or no row for the task is normal and ends quietly. Only a row whose
// NPC can't be found is logged.
void QuestChatBalloonManager::OnQuestChanged(const WorldProxy& worldProxy, const Ref<QuestInfo>& activeQuest) {
  auto table = activeQuest ? LocalData::GetTable<QuestChatBalloonTable>() : nullptr;
  auto row = table ? table->Find(activeQuest->questId, activeQuest->taskIdx) : nullptr;
  if (!row) return;
  if (auto npc = worldProxy.findNpc(row->targetId)) return ShowChatBalloon(*npc, *row);
  Logger::log(format("[QuestChatBalloon] target is not exist {0}-{1} {2}", row->questId, row->taskIdx, row->targetId));
}

}  // namespace Kelvo
