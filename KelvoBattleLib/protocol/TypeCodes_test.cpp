/*
 * Pins the codes and names of records that are sent as their own frames to a written list. In each
 * of the three sets, a listed line must be found under its code with the same name, and a
 * registered type must be listed. So a changed code, a rename, a move to another set, and an added
 * or removed record all fail. Messages are not pinned here. A deliberate addition needs a new line
 * in the list.
 */
#include "KelvoBattleLib/protocol/TypeCodes.h"

#include <gtest/gtest.h>

#include <sstream>

namespace KelvoBattleLib {
namespace {

// Records that are sent as frames of their own. Servers and data files depend on these codes.
constexpr struct {
  TypeSet set;
  // One record per line: code, space, name. The text starts with a line break, so the first line
  // read is empty and is skipped below.
  const char* types;
} records[] = {
    {TypeSet::ServerRecords, R"(
343 UserSchema
344 CashSchema
345 TeamTable
346 PurchaseSchema
348 OptionSchema
349 AchievementSchemaBase
350 AchievementSchema
351 DailyMissionSchema
352 MaterialSchema
353 ItemSchema
354 ArenaTeamSchema
355 InfTowerSchema
356 QuestScrollSchema
357 SkillSchema
358 MasterySchema
359 ShortcutSchema
360 QuestSchema
361 CollectingSchema
362 CraftAvailableSchema
363 CollectionSchema
364 ItemSkillBuffSchema
366 GuildJoinStateSchema
367 FriendSchema
368 PhotoSchema
369 BlockUserSchema
370 ArenaHistorySchema
375 CastleSchema
376 WhisperScheme
377 GuildChatScheme
411 ServerConfigSchema
412 GuildSchema
413 GuildItemSchema
415 GuildNewsSchema
417 GuildRaidParticipant
418 GuildRaidSchema
425 MailSchema
426 PetSchema
437 VehicleSchema
438 WorldBossStateSchema
439 WorldBossPersonalSchema
1149 SeasonSchema
1170 NoticeInfoScheme
1194 EventDataUserSchema
1195 EventDataSchema
1218 ExchangeSchema
1229 StoreLockInfoScheme
1231 RankSchema
1260 TicketSchema
1288 ShowDownSingleTeamSchema
1302 ContentsLockInfoScheme
1360 GuildExpDungeonSchema
1384 WarehouseItemSchema
1389 WarehouseMaterialSchema
1410 FieldGuideInfoSchema
1422 CharValuesSchema
1433 DatingSchema
1443 FamilySchema
1457 GuildUnionSchema
1483 UserPointsSchema
1504 GuildDonateHistory
)"},
    {TypeSet::BattleParams, R"(
550 FieldBattleParam
551 TestBattleParam
553 ExpDungeonBattleParam
554 ResourceDungeonBattleParam
555 NormalDungeonBattleParam
556 DailyDungeonBattleParam
557 ChaosDungeonBattleParam
558 InfTowerBattleParam
559 ArenaBattleParam
560 GuildPvPBattleParam
561 QuestDungeonBattleParam
562 BossDungeonBattleParam
563 GuildRaidBattleParam
564 CastleBattleParam
1120 TutorialBattleParam
1276 ShowDownSingleBattleParam
1295 GuildBattleFieldBattleParam
1308 WorldBossBattleParam
1352 GuildExpDungeonBattleParam
1371 ObserverBattleParam
1471 DatingDungeonBattleParam
1521 GlobalFieldBattleParam
)"},
    {TypeSet::FieldData, R"(
687 FieldData
688 DailyDungeonData
689 ExpDungeonData
690 ResourceDungeonData
691 InfTowerDungeonData
692 ArenaFieldData
693 BossDungeonData
694 GuildPvPData
696 GuildRaidData
697 CastleBattleData
698 QuestDungeonData
699 QuestDungeonSingleBossData
700 QuestDungeonEscortData
701 QuestDungeonDefenseData
702 NormalDungeonData
703 ChaosDungeonData
1121 TutorialDungeonData
1277 ShowDownSingleData
1296 GuildBattleFieldData
1309 WorldBossData
1353 GuildExpDungeonData
1472 DatingDungeonData
1522 GlobalFieldData
)"},
};

TEST(TypeCodes, RecordCodesMatchThoseOfServersAndFiles) {
  for (auto [set, types] : records) {
    // Starts with all registered types of the set; those found in the list are taken out one by
    // one.
    auto built = typesOf(set);
    std::istringstream lines(types);
    for (std::string line; std::getline(lines, line);) {
      if (line.empty()) continue;
      // stoi reads the digits and stops at the space, so "343 UserSchema" gives 343.
      auto* type = findType(set, std::stoi(line));
      // Rebuilds the line from the code and the registered name. An unknown code, or one of
      // another set, gives an empty text, which equals no listed line, so the failure shows the
      // line concerned.
      EXPECT_EQ(type ? std::to_string(std::stoi(line)) + " " + std::string(type->name) : "", line);
      // With a null type nothing is erased, since typesOf() returns only entries that have a type.
      std::erase_if(built, [&](auto& entry) { return entry.type == type; });
    }
    for (auto& entry : built)
      ADD_FAILURE() << "the record must be in the list above: " << entry.code << " " << entry.type->name;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
