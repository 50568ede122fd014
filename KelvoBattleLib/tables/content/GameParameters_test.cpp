/*
 * Checks the defaults, the serialized forms and the lookups of the game parameters and of related
 * tables. Values read from JSON go through the binary form into a new object, which shows members
 * that the binary form leaves out. Tests that need other tables use a fixture and put those tables
 * in place before the call.
 */
#include "KelvoBattleLib/tables/content/GameParameters.h"

#include <gtest/gtest.h>

#include <limits>

#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/content/TeamParameter.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

TEST(GameParameters, KeepTheDefaultsOfOmittedMembers) {
  auto read = JsonSerialize::deserializeFromJson<GameParameters>(
      R"({"maxJobLevel": 5, "party": {"maxPartyNum": 3}, "friend": {"expBonus": [1]}, "fatigueDecInLoggedOut": 9,
          "guildParameters": {"cooltime_ban_join": 7}})");
  ASSERT_TRUE(read);
  EXPECT_EQ(read->maxJobLevel, 5);
  EXPECT_EQ(read->fatigueState.size(), 4);
  EXPECT_EQ(read->party->maxPartyNum, 3);
  // The list has a single bonus, which also serves for a request of 4.
  EXPECT_EQ(read->friend_->GetExpBonusRate(4), 1);
  EXPECT_EQ(read->guildParameters->cooltime_ban_join, 7);
  EXPECT_EQ(read->guildParameters->createPrice->point, 50000);

  // The binary form doesn't contain all members.
  GameParameters stored;
  fromBytes(toBytes(*read), stored);
  EXPECT_EQ(stored.maxJobLevel, 5);
  // The binary form lacks the party, so the 3 from JSON is gone and the default of 7 remains.
  EXPECT_EQ(stored.party->maxPartyNum, 7);
  EXPECT_EQ(stored.fatigueDecInLoggedOut, 3);
  EXPECT_EQ(stored.guildParameters->cooltime_ban_join, 86400);
  expectOnWire<GameParameters, PetUpgradeTable>();
}

TEST(GameParameters, ReturnPricesAndFatigueStates) {
  GameParameters parameters;
  // Both edges of the margin are covered: 110 and 90 still give level 2, one step further gives 1
  // or 3.
  const std::tuple<int, int, int> dangers[] = {{100, 110, 2}, {100, 111, 1}, {100, 90, 2}, {100, 89, 3}};
  for (auto [recommended, mine, danger] : dangers)
    EXPECT_EQ(GameParameters::calcDangerLevel(recommended, mine), danger) << mine;

  EXPECT_EQ(parameters.getDailyQuestResetPrice(0)->type, RewardType::Crystal);
  parameters.dailyQuestResetPrices = {make<PointElem>(RewardType::Gold, 1), make<PointElem>(RewardType::Gold, 2)};
  EXPECT_EQ(parameters.getDailyQuestResetPrice(5)->point, 2);
  EXPECT_TRUE(parameters.isAvailableResetDailyQuest(1) && !parameters.isAvailableResetDailyQuest(2));

  EXPECT_FALSE(parameters.getExpandInventoryPrice(0));
  // The counts are unsorted, so 55 as the successor of 50 shows that the smallest larger count
  // wins, not the next in the list.
  for (int count : {50, 60, 55, 70})
    asMutable(parameters.expandInventoryPrices->prices.add(make<ExpandInventoryPrice>())).inventoryCount = count;
  EXPECT_EQ(parameters.getExpandInventoryPrice(50)->inventoryCount, 55);
  EXPECT_FALSE(parameters.getExpandInventoryPrice(70));

  // With the default maximum of 5400, 1350 lies exactly on the first limit of 0.25, and 6000 lies
  // beyond the last.
  const std::pair<float, int> fatigues[] = {{1350, 0}, {1351, 1}, {6000, 3}};
  for (auto [fatigue, at] : fatigues) EXPECT_EQ(parameters.GetFatigueState(fatigue).first, at) << fatigue;
  EXPECT_FALSE(parameters.GetPetCombineInfo(GradeType::C));
}

TEST(GameParameters, ReturnValuesForGuildsAndContents) {
  GuildParameters guild;
  EXPECT_EQ(guild.GetMaxMemberNum(3), 10);
  guild.maxMemberNums = {20, 25, 30};
  // Levels count from 1, and those outside the list get its nearest end: 0 gives 20 and 9 gives
  // 30.
  for (auto [level, members] : {std::pair{0, 20}, {1, 20}, {9, 30}}) EXPECT_EQ(guild.GetMaxMemberNum(level), members);
  const std::pair<uint32_t, int> ranks[] = {{4, 10}, {5, 5}, {299, 2}, {300, 1}, {999, 1}, {1000, 0}};
  for (auto [rank, contribution] : ranks) EXPECT_EQ(guild.getContributionByArenaRank(rank), contribution) << rank;

  EXPECT_EQ(PartyParameters().GetExpBonusRate(9), 0.1f);
  // The expected value is the same float product, since EXPECT_EQ allows no rounding difference.
  EXPECT_EQ(ChaosDungeonParameters().GetExpBonusRate(3, 2), 1.25f * 1.1f);
  EXPECT_EQ(ExpDungeonParameters().getDifficulty(3)->recommendedBattlePower, 999999);
  EXPECT_TRUE(CastleBattleParameters().GetParticipantReward(4).isAbsent());
}

TEST(SettingsTable, ReturnsCostsByLevel) {
  // The cost returned for a level without an entry, which no int can exceed.
  constexpr int never = std::numeric_limits<int>::max();
  SettingsTable settings;
  settings.skill = {1, 2, 3};
  settings.job = {4, 5};
  settings.jobassistgold = {6};
  EXPECT_EQ(settings.getReqSkill(0), 1);
  EXPECT_EQ(settings.getReqSkill(3), never);
  EXPECT_EQ(settings.getReqMastery(0), never);
  // The costs below the level are added: 1 + 2 = 3 for level 2 and 1 + 2 + 3 = 6 for level 3.
  // Level 4 exceeds the list and gives 0.
  for (auto [level, used] : {std::pair{0, 0}, {2, 3}, {3, 6}, {4, 0}})
    EXPECT_EQ(settings.getTotalUsedSkill(level), used);
  EXPECT_EQ(settings.getReqJob("job", 1), 5);
  EXPECT_EQ(settings.getReqJob("other", 1), never);
  EXPECT_EQ(settings.getReqJobGold("jobassist", 0), 6);
  EXPECT_EQ(settings.getTotalUsedJob("job", 2), 9);
  EXPECT_EQ(settings.getTotalUsedJob("jobassist", 2), 0);

  settings.fieldBossRewardByRank = {0.5f, 0.25f};
  // Halves are rounded to the even number: 5 * 0.5 = 2.5 gives 2, 3 * 0.5 = 1.5 also gives 2, and
  // 7 * 0.5 = 3.5 gives 4. Rank 2 has no rate and gets 0.
  const std::tuple<int, int, int> shares[] = {{5, 0, 2}, {3, 0, 2}, {7, 0, 4}, {10, 1, 2}, {10, 2, 0}};
  for (auto [total, rank, count] : shares) EXPECT_EQ(settings.getFieldBossRewardCountByRank(total, rank), count);
}

class NewCharacters : public WithTables {};

TEST_F(NewCharacters, GetAnOptionItemForTheirClass) {
  put<ChrTable>("Archer,TRUE,Archer\nWizard,TRUE,Wizard\n");
  TeamParameter parameter;
  for (auto [race, item] : {std::pair{"Archer", ItemType::Ability_PhysicalAttack_1},
                            {"Wizard", ItemType::Ability_MagicalAttack_1},
                            {"Nobody", ItemType::Ability_PhysicalAttack_1}})
    EXPECT_EQ(parameter.getInitOptionItemType(RaceType(race)), item) << race;

  auto read = JsonSerialize::deserializeFromJson<TeamParameter>(R"({"tutorialFieldId": "x", "initialFieldId": "y"})");
  EXPECT_EQ(read->tutorialFieldId, "x");
  TeamParameter stored;
  fromBytes(toBytes(*read), stored);
  // The binary form doesn't carry tutorialFieldId, so the new object keeps its default.
  EXPECT_EQ(stored.tutorialFieldId, "tutorial");
  EXPECT_EQ(stored.initialFieldId, "y");
  expectOnWire<TeamParameter, GuildBattleFieldTable>();
}

TEST_F(NewCharacters, MissingCastleRewardsAreLogged) {
  // Without this table OnPostLoadData would return before the check and log nothing.
  put<RewardTable>("known,,1\n");
  GameParameters parameters;
  parameters.castleBattle->participantRewards = {"known", "", "lost"};
  LogLines log;
  parameters.OnPostLoadData(true);
  EXPECT_EQ(log.take(), std::vector<std::string>{"E [castleBattle.participantRewards] lost is not exists"});
}

}  // namespace
}  // namespace KelvoBattleLib
