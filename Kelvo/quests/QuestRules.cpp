/*
 * Decides which quests are listed next to a battle, which buttons a quest has in the journal and
 * whether its rewards fit. The functions read the tables and the team's records and change
 * neither; `questsForField` alone keeps a memory, in the caller's `listedLast`. Refusals are
 * returned as toast keys, where an empty key means that nothing stands in the way.
 */
#include "Kelvo/quests/QuestRules.h"

#include <algorithm>

#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::QuestRules {

// --- list next to the battle

static bool belongsTo(const QuestInfo& quest, const FieldData& field) {
  auto task = quest.task();
  if (!task) {
    Logger::warning(format("quest task is null, id:{0}", quest.questId));
    return false;
  }
  // A dungeon named by the task decides alone. The type of battle counts only for tasks that name
  // none.
  if (!task->dungeonId.isEmpty()) return task->dungeonId == field.id;
  using Task = QuestTaskType;
  // Several tasks may share a battle: `Arena` and `ArenaWin` both match an arena. A task type that
  // isn't in the table matches no battle.
  static constexpr std::pair<Task, BattleType> battles[] = {
      {Task::ExpDungeon, BattleType::ExpDungeon},
      {Task::InfTowerDungeon, BattleType::InfTowerDungeon},
      {Task::DailyDungeon, BattleType::DailyDungeon},
      {Task::DatingDungeon, BattleType::DatingDungeon},
      {Task::ArenaWin, BattleType::Arena},
      {Task::Arena, BattleType::Arena},
      {Task::GuildBattleWin, BattleType::GuildPvP},
      {Task::GuildBattle, BattleType::GuildPvP},
      {Task::ChaosDungeon, BattleType::ChaosDungeon},
      {Task::ShowDownSingle, BattleType::ShowDown_Single},
      {Task::BossDungeon, BattleType::BossDungeon},
  };
  return std::ranges::find(battles, std::pair(task->type, field.type)) != std::end(battles);
}

List<Ref<QuestInfo>> questsForField(const FieldData& field, const List<Ref<QuestInfo>>& quests,
                                    const Ref<QuestInfo>& active, QuestCategory& listedLast) {
  if (field.isField()) return quests;
  auto only = [&](auto test) {
    auto found = quests;
    found.removeIf([&](auto& quest) { return !test(*quest); });
    return found;
  };
  auto ofCategory = [&](QuestCategory category) {
    return only([&](auto& quest) { return quest.category() == category; });
  };
  // Battle stage quests go before all others in a dungeon and are listed alone, whether or not
  // they belong to this field.
  if (auto ofStage = ofCategory(QuestCategory::BattleStage); !ofStage.isEmpty()) return ofStage;
  auto own = only([&](auto& quest) { return belongsTo(quest, field); });
  // Remembers the category for a later quest dungeon without quests of its own. If a daily quest
  // was listed here, that dungeon lists the daily quests when no quest is active.
  if (!own.isEmpty()) listedLast = own[0]->category();
  if (!own.isEmpty() || !field.isQuestDungeon()) return own;
  return ofCategory(active ? active->category() : listedLast);
}

// --- journal

// At the end of the story, no main quest is left that would tell how far the player has come. The achievement for
// finished chapters still does.
static bool isInFinishedStory(const QuestData& quest, const TeamInfo& team) {
  if (quest.category != QuestCategory::Main || team.quest->mainQuest() || !team.achievement) return false;
  auto table = Data::table<AchievementTable>();
  auto goal = table ? table->GetAchievementByType(AchievementTaskType::QuestMainChapter) : nullptr;
  // With a progress of 6, main quests of chapters 1 to 6 count as cleared and those of chapter 7
  // don't.
  return goal && quest.chapter <= team.achievement->getProgress(goal->id);
}

bool isCleared(const QuestData& quest, const TeamInfo& team) {
  auto special = SpecialInfoManager::Instance;
  return team.quest->HasCleared(quest) || (special && special->isClearedQuest(quest)) || isInFinishedStory(quest, team);
}

// The order of the checks matters: a cleared quest offers nothing else, and a quest at work can
// only be dropped. `accept` stays true together with a `refusal`, so the button is visible and the
// reason can be told.
Buttons buttonsFor(const QuestData& quest, const TeamInfo& team) {
  constexpr int maxDailyQuests = 3;
  bool isSpecial = quest.category == QuestCategory::Special, isNpc = quest.category == QuestCategory::NpcQuest;
  if (!isSpecial && !isNpc && quest.category != QuestCategory::Daily) return {};
  if (isCleared(quest, team)) return {.cleared = true};
  if (team.quest->findQuest(quest.id)) return {.drop = true};
  if (isSpecial) {
    // Only the first quest of a special can be accepted; the later ones get no button.
    if (Data::table<QuestTable>()->getSpecialQuestFirst(quest.chapter) != quest.id) return {};
    return {.accept = true,
            .refusal = team.quest->IsSpecialQuestAble(quest) ? ToastKey() : Toast::Key("quest.specialquestfail")};
  }
  Buttons buttons{.accept = true};
  // The limit is tested before the level, so a character who fails both is told about the limit.
  if (team.quest->countDailyQuests() >= maxDailyQuests)
    buttons.refusal = Toast::Key(isNpc ? "quest.npcquestcount_limited" : "quest.dailyquestcount_limited");
  else if (team.level() < quest.levelMin)
    buttons.refusal = Toast::KeyWithParam("quest.lowlevel", {quest.levelMin});
  return buttons;
}

// --- rewards

ToastKey checkRewardSpace(const QuestData& quest, const TeamInfo& team) {
  auto expected = make<RewardInfo>();
  for (auto& id : quest.reward)
    if (auto row = Data::row<RewardTable>(id))
      expected->Merge(Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, row));
  switch (team.checkApplyReward(expected, false)) {
    case ApplyRewardResult::Success:
      return {};
    case ApplyRewardResult::VehicleFull:
      return Toast::Key("vehicle.full_quest");
    case ApplyRewardResult::PetFull:
      return Toast::Key("pet.full_quest");
    // Any other failure is reported as a full inventory.
    default:
      return Toast::Key("inventory.full_quest");
  }
}

}  // namespace Kelvo::QuestRules
