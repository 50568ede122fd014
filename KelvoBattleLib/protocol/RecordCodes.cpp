/*
 * Maps numeric type codes to record types, in one table for server records and one for battle
 * parameters. A frame carries the code in its header, and the reader uses it to find the type that
 * it has to create before it can read the body. Writer and reader therefore have to agree on every
 * pair: changing a code makes frames written before unreadable or gives them another type. Within
 * both tables the codes ascend and none occurs twice, nor does a code of one table occur in the
 * other.
 */
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

// The codes of records that aren't messages and still travel as frames of their own.
namespace KelvoBattleLib {

// A base type and the type built on it need separate codes, as 349 and 350 show, because the
// reader creates exactly the type that the code names.
TypeTable serverRecords() {
  // Built once, on the first call, and kept until the program ends, so entries can still be used
  // after the function has returned. Codes have to fit into the two header bytes, low byte first:
  // 343 is 0x157 and is sent as 87, 1.
  static const TypeCode codes[] = {
      {343, &recordType<UserSchema>()},
      {344, &recordType<CashSchema>()},
      {345, &recordType<TeamTable>()},
      {346, &recordType<PurchaseSchema>()},
      {348, &recordType<OptionSchema>()},
      {349, &recordType<AchievementSchemaBase>()},
      {350, &recordType<AchievementSchema>()},
      {351, &recordType<DailyMissionSchema>()},
      {352, &recordType<MaterialSchema>()},
      {353, &recordType<ItemSchema>()},
      {354, &recordType<ArenaTeamSchema>()},
      {355, &recordType<InfTowerSchema>()},
      {356, &recordType<QuestScrollSchema>()},
      {359, &recordType<ShortcutSchema>()},
      {364, &recordType<ItemSkillBuffSchema>()},
      {366, &recordType<GuildJoinStateSchema>()},
      {367, &recordType<FriendSchema>()},
      {370, &recordType<ArenaHistorySchema>()},
      {411, &recordType<ServerConfigSchema>()},
      {412, &recordType<GuildSchema>()},
      {415, &recordType<GuildNewsSchema>()},
      {417, &recordType<GuildRaidParticipant>()},
      {418, &recordType<GuildRaidSchema>()},
      {425, &recordType<MailSchema>()},
      {426, &recordType<PetSchema>()},
      {437, &recordType<VehicleSchema>()},
      {439, &recordType<WorldBossPersonalSchema>()},
      {1170, &recordType<NoticeInfoScheme>()},
      {1194, &recordType<EventDataUserSchema>()},
      {1195, &recordType<EventDataSchema>()},
      {1218, &recordType<ExchangeSchema>()},
      {1229, &recordType<StoreLockInfoScheme>()},
      {1231, &recordType<RankSchema>()},
      {1260, &recordType<TicketSchema>()},
      {1288, &recordType<ShowDownSingleTeamSchema>()},
      {1302, &recordType<ContentsLockInfoScheme>()},
      {1360, &recordType<GuildExpDungeonSchema>()},
      {1384, &recordType<WarehouseItemSchema>()},
      {1389, &recordType<WarehouseMaterialSchema>()},
      {1410, &recordType<FieldGuideInfoSchema>()},
      {1422, &recordType<CharValuesSchema>()},
      {1433, &recordType<DatingSchema>()},
      {1443, &recordType<FamilySchema>()},
      {1457, &recordType<GuildUnionSchema>()},
      {1483, &recordType<UserPointsSchema>()},
      {1504, &recordType<GuildDonateHistory>()},
  };
  return codes;
}

// Senders may hold a battle only by its base type. The code still names the concrete type, so the
// receiver gets that type back, with its own members.
TypeTable battleParams() {
  // The rows run from left to right, so a new entry belongs behind the next lower code, not at the
  // end of a column. 1521 is 0x5F1 and is sent as 241, 5.
  static const TypeCode codes[] = {
      {550, &recordType<FieldBattleParam>()},         {551, &recordType<TestBattleParam>()},
      {553, &recordType<ExpDungeonBattleParam>()},    {554, &recordType<ResourceDungeonBattleParam>()},
      {555, &recordType<NormalDungeonBattleParam>()}, {556, &recordType<DailyDungeonBattleParam>()},
      {557, &recordType<ChaosDungeonBattleParam>()},  {558, &recordType<InfTowerBattleParam>()},
      {559, &recordType<ArenaBattleParam>()},         {560, &recordType<GuildPvPBattleParam>()},
      {561, &recordType<QuestDungeonBattleParam>()},  {562, &recordType<BossDungeonBattleParam>()},
      {563, &recordType<GuildRaidBattleParam>()},     {564, &recordType<CastleBattleParam>()},
      {1120, &recordType<TutorialBattleParam>()},     {1295, &recordType<GuildBattleFieldBattleParam>()},
      {1308, &recordType<WorldBossBattleParam>()},    {1352, &recordType<GuildExpDungeonBattleParam>()},
      {1371, &recordType<ObserverBattleParam>()},     {1471, &recordType<DatingDungeonBattleParam>()},
      {1521, &recordType<GlobalFieldBattleParam>()},
  };
  return codes;
}

}  // namespace KelvoBattleLib
