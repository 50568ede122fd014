/*
 * Moves a character's quests forward and collects what changed for the client. advanceQuests()
 * advances the tasks that fit; finish() replaces a completed one with the next task of its quest,
 * and after the last task endQuest() gives the rewards and begins the next quest. They all add to
 * the same UpdateQuestNotify, in the order in which things happened.
 */
#include "host/Quests.h"

#include "host/Characters.h"
#include "host/Goals.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace host {

// The message gets its own copy, since the team's record goes on changing, perhaps within the same
// call.
static void begin(TeamInfo& team, const Ref<QuestInfo>& quest, UpdateQuestNotify& news) {
  team.quest->setQuest(quest);
  news.quests.add(make<QuestInfo>(*quest));
}

static void endQuest(TeamInfo& team, const QuestData& quest, UpdateQuestNotify& news) {
  for (auto& id : quest.reward) {
    auto reward = rollReward(team, Data::row<RewardTable>(id));
    // A roll may give nothing. If that is so for all rewards, the list in the message stays
    // absent.
    if (!reward) continue;
    takeReward(team, reward, QuestRewardMailSender{quest.id});
    if (news.rewards.isAbsent()) news.rewards = empty;
    news.rewards.add(reward);
  }
  if (quest.category == QuestCategory::Daily) {
    team.quest->AddCompleted(quest.id);
    // This comes back to advanceQuests() with the deed. Neither this deed nor SpecialQuest below
    // is in its table, so no quest moves while this one is ending.
    Goals::count(team, AchievementTaskType::QuestDailyAccum);
  }
  auto next = Data::table<QuestTable>()->getNextQuest(quest.id);
  // A chapter is finished when no quest follows or the next one belongs to another chapter. If the
  // last quest of chapter 2 leads to chapter 3, the progress becomes 2, from which continueStory()
  // works out where to go on.
  if (quest.category == QuestCategory::Main && (!next || next->chapter != quest.chapter))
    Goals::setProgress(team, AchievementTaskType::QuestMainChapter, quest.chapter);
  if (next) begin(team, make<QuestInfo>(next->id, 0, 0), news);
  if (!next && quest.category == QuestCategory::Special) Goals::count(team, AchievementTaskType::SpecialQuest);
}

// Completes consecutive dialog tasks together, since they were one conversation.
static void finish(TeamInfo& team, const Ref<QuestInfo>& quest, UpdateQuestNotify& news) {
  auto row = quest->data();
  auto type = quest->task()->type;
  team.quest->quests.remove(quest);
  auto next = row->getTask(quest->taskIdx + 1);
  if (!next) return endQuest(team, *row, news);
  auto following = make<QuestInfo>(quest->questId, quest->taskIdx + 1, 0);
  // If tasks 0 and 1 are dialogs and task 2 is a hunt, completing task 0 begins task 1 as already
  // completed, and the call below finishes it at once. Task 2 then begins and waits for the
  // player.
  bool isSaid = type == QuestTaskType::Dialog && next->type == QuestTaskType::Dialog;
  if (isSaid) following->setPreCompletedQuest();
  begin(team, following, news);
  if (isSaid) finish(team, following, news);
}

Ref<UpdateQuestNotify> advanceQuests(TeamInfo& team, TaskTest fits) {
  auto news = make<UpdateQuestNotify>();
  // Goes over a copy, because finish() removes and adds quests in the team's list. Quests that
  // begin during this call therefore aren't advanced by it.
  for (auto& quest : List(team.quest->quests)) {
    auto task = quest->task();
    if (!task || !fits(*quest, *task)) continue;
    task->needProgress() ? void(++quest->cur) : quest->setPreCompletedQuest();
    // Recorded before finish(), so the client learns of the progress before it learns what
    // follows.
    news->quests.add(make<QuestInfo>(*quest));
    if (quest->completed()) finish(team, quest, *news);
  }
  return news->quests.isEmpty() ? nullptr : news;
}

Ref<UpdateQuestNotify> advanceQuests(TeamInfo& team, AchievementTaskType deed) {
  using Deed = AchievementTaskType;
  using Task = QuestTaskType;
  static constexpr std::pair<Deed, Task> tasks[] = {{Deed::ItemStrengthenCount, Task::EquipStrengthen},
                                                    {Deed::InfTowerPlayed, Task::InfTowerDungeon},
                                                    {Deed::ArenaCount, Task::Arena},
                                                    {Deed::ArenaWin, Task::ArenaWin},
                                                    {Deed::ShowDownSingleCount, Task::ShowDownSingle},
                                                    {Deed::BossDungeon, Task::BossDungeon},
                                                    {Deed::ChaosDungeonWin, Task::ChaosDungeon},
                                                    {Deed::CostumeGet, Task::BuyCostume},
                                                    {Deed::GuildBattleCount, Task::GuildBattle},
                                                    {Deed::GuildBattleWin, Task::GuildBattleWin}};
  auto found = std::ranges::find(tasks, deed, &std::pair<Deed, Task>::first);
  // Most deeds concern no quest; null tells the caller that there is nothing to send.
  if (found == std::end(tasks)) return nullptr;
  return advanceQuests(team, [&](auto&, auto& task) { return task.type == found->second; });
}

void continueStory(TeamInfo& team) {
  if (team.quest->mainQuest()) return;
  auto goal = Data::table<AchievementTable>()->GetAchievementByType(AchievementTaskType::QuestMainChapter);
  // Is 0 if the goal or the character's list is missing, or if no chapter is finished; none of
  // these starts a quest. With 2, the first main quest of chapter 3 begins, if that chapter
  // exists.
  int finished = goal && team.achievement ? team.achievement->getProgress(goal->id) : 0;
  if (finished == 0) return;
  auto next = Data::table<QuestTable>()->getQuestsByChapter(finished + 1, QuestCategory::Main);
  if (!next.isEmpty()) team.quest->setQuest(make<QuestInfo>(next[0]->id, 0, 0));
}

}  // namespace host
