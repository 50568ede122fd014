/*
 * Checks the quest rules against a small quest table and a team of level 3. `work` sets which
 * quests the team has, and tables of cases then compare the buttons, the cleared state and the
 * listed quests with what is expected. The cases for fields share one remembered category and
 * depend on their order.
 */
#include "Kelvo/quests/QuestRules.h"

#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

using enum QuestCategory;

struct QuestRulesTest : WithTables {
  QuestRulesTest() {
    // A line that starts with commas adds a task to the quest before it. Quest 14 needs at least
    // level 5, quest 22 follows 21 in the same special, and both tasks of quest 51 name the
    // dungeon `cave`.
    put<QuestTable>(
        "1,Main,1\n,,,,,,,VisitNpc\n2,Main,1,,,1\n,,,,,,,ExpDungeon\n"
        "11,Daily,1\n,,,,,,,ExpDungeon\n12,Daily,1\n,,,,,,,VisitNpc\n13,Daily,1\n,,,,,,,VisitNpc\n14,Daily,1,,,,5;9\n"
        "21,Special,7\n22,Special,7,,,21\n31,Special,8\n41,NpcQuest,50001\n"
        "51,Main,1,,,,,ClearDungeon,,,,,,,cave\n,,,,,,,ClearDungeon,,,,,,,cave\n");
    team->team = make<TeamTable>();
    team->team->level = 3;
    team->quest = make<QuestTotalInfo>();
  }
  // Replaces the quests at work but leaves the completed ones alone, so quest 13 stays cleared
  // through all cases of the first test.
  void work(const List<int>& ids) {
    team->quest->quests = empty;
    for (int id : ids) team->quest->AddQuest(id, 0, 0);
  }
  Ref<TeamInfo> team = make<TeamInfo>();
};

TEST_F(QuestRulesTest, ButtonsDependOnQuestAndCharacter) {
  team->quest->AddCompleted(13);
  struct {
    int quest;
    List<int> atWork;
    // The visible buttons, each followed by a space, and then the key of the refusal, if there is
    // one.
    const char* buttons;
  } cases[] = {
      {1, {}, ""},
      {1, {1}, ""},
      {11, {}, "accept "},
      {11, {12}, "accept "},
      {11, {11}, "drop "},
      {13, {}, "cleared "},
      {14, {}, "accept quest.lowlevel"},
      {11, {12, 13, 14}, "accept quest.dailyquestcount_limited"},
      {14, {11, 12, 13}, "accept quest.dailyquestcount_limited"},
      {41, {11, 12, 13}, "accept quest.npcquestcount_limited"},
      {41, {41}, "drop "},
      {21, {}, "accept "},
      {21, {31}, "accept "},
      {21, {21}, "drop "},
      {21, {22}, "cleared "},
      {22, {}, ""},
      {22, {22}, "drop "},
  };
  for (auto& [id, atWork, expected] : cases) {
    work(atWork);
    auto buttons = QuestRules::buttonsFor(*Data::row<QuestTable>(id), *team);
    // Builds the text in the same form as the cases: quest 14 at level 3 gives "accept " plus
    // "quest.lowlevel".
    std::string all = buttons.accept ? "accept " : "";
    if (buttons.drop) all += "drop ";
    if (buttons.cleared) all += "cleared ";
    EXPECT_EQ(all + buttons.refusal.key.str(), expected) << id << " of " << join(atWork, ",");
  }
}

TEST_F(QuestRulesTest, MainQuestsStayClearedAfterTheStory) {
  constexpr int chapters = 6;
  put<AchievementTable>("6,,Achievement,Scenario,QuestMainChapter,,goal,1\n");
  team->achievement = make<AchievementInfo<AchievementSchema>>();
  auto isCleared = [&](int id) { return QuestRules::isCleared(*Data::row<QuestTable>(id), *team); };
  EXPECT_FALSE(isCleared(1));
  // The first argument matches the id 6 of the achievement above. A progress of 1 covers chapter
  // 1, to which both main quests belong.
  team->achievement->setProgress(chapters, 1);
  EXPECT_TRUE(isCleared(1) && isCleared(2));
  EXPECT_FALSE(isCleared(11)) << "daily quests begin again";
  // With a main quest at work again, the achievement no longer counts.
  work({2});
  EXPECT_FALSE(isCleared(2)) << "the story has been continued";
}

TEST_F(QuestRulesTest, ListsTheQuestsOfTheField) {
  // Passed on from case to case. The mine lists quest 11 and sets it to `Daily`, the arena finds
  // nothing and leaves it, and so the lair without an active quest lists 11 and 12. With quest 1
  // active, the lair lists the main quest instead.
  auto listed = Main;
  struct {
    BattleType type;
    const char* field;
    List<int> atWork;
    int active;
    const char* shown;
  } cases[] = {
      {BattleType::Field, "town", {1, 11, 12}, 0, "1,11,12"},
      {BattleType::ExpDungeon, "mine", {1, 11, 12}, 1, "11"},
      {BattleType::Arena, "ring", {1, 11, 12}, 1, ""},
      {BattleType::QuestDungeon, "lair", {1, 11, 12}, 0, "11,12"},  // daily quests were listed last
      {BattleType::QuestDungeon, "lair", {1, 11, 12}, 1, "1"},
      {BattleType::QuestDungeon, "cave", {1, 11, 51}, 11, "51"},
  };
  for (auto& [type, name, atWork, active, expected] : cases) {
    work(atWork);
    FieldData field;
    field.type = type;
    field.id = name;
    auto quests = QuestRules::questsForField(field, team->quest->quests, team->quest->findQuest(active), listed);
    EXPECT_EQ(join(quests.convertAll(&QuestInfo::questId), ","), expected) << name << active;
  }
  auto stage = make<QuestData>();
  stage->id = 99;
  stage->category = BattleStage;
  team->quest->quests.add(make<QuestInfo>(Ref<const QuestData>(stage)));
  FieldData field;
  field.type = BattleType::ExpDungeon;
  // The stage quest is listed alone, although quest 11 from the last case belongs to this kind of
  // dungeon too.
  EXPECT_EQ(QuestRules::questsForField(field, team->quest->quests, nullptr, listed).size(), 1);
}

}  // namespace
}  // namespace Kelvo
