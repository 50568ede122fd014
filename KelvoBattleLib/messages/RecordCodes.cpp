/*
 * Registers the records other than messages that have a type code, in one table for server records
 * and one for battle parameters. A lookup takes a set as well as a code, so a number has a meaning
 * only within its set: 1521 gives GlobalFieldBattleParam among the battle parameters, while 77
 * gives nothing there although a message has it. Records without an entry, such as PointElem, make
 * codeOf() throw.
 */
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/people/CastleRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

// Codes of the records that are sent as frames of their own but aren't messages.
namespace KelvoBattleLib {

// The layout test starts from both tables and goes on to the records nested in their types. A type
// added to either one therefore needs its line in RecordLayouts_test.cpp too, or that test fails
// and prints the line to add. A type derived from a listed one needs an entry of its own, since
// codeOf() goes by the exact type and doesn't fall back to the base.
TYPE_TABLE(serverRecords, UserSchema, CashSchema, TeamTable, PurchaseSchema, OptionSchema, AchievementSchemaBase,
           AchievementSchema, DailyMissionSchema, MaterialSchema, ItemSchema, ArenaTeamSchema, InfTowerSchema,
           QuestScrollSchema, ShortcutSchema, ItemSkillBuffSchema, GuildJoinStateSchema, FriendSchema,
           ArenaHistorySchema, ServerConfigSchema, GuildSchema, GuildNewsSchema, GuildRaidParticipant, GuildRaidSchema,
           MailSchema, PetSchema, VehicleSchema, WorldBossPersonalSchema, NoticeInfoScheme, EventDataUserSchema,
           EventDataSchema, ExchangeSchema, StoreLockInfoScheme, RankSchema, TicketSchema, ShowDownSingleTeamSchema,
           ContentsLockInfoScheme, GuildExpDungeonSchema, WarehouseItemSchema, WarehouseMaterialSchema,
           FieldGuideInfoSchema, CharValuesSchema, DatingSchema, FamilySchema, GuildUnionSchema, UserPointsSchema,
           GuildDonateHistory, SkillSchema, MasterySchema, QuestSchema, CollectingSchema, CraftAvailableSchema,
           CollectionSchema, PhotoSchema, BlockUserSchema, WhisperScheme, WorldBossStateSchema, SeasonSchema,
           CastleSchema, GuildChatScheme, GuildItemSchema)
TYPE_TABLE(battleParams, FieldBattleParam, TestBattleParam, ExpDungeonBattleParam, ResourceDungeonBattleParam,
           NormalDungeonBattleParam, DailyDungeonBattleParam, ChaosDungeonBattleParam, InfTowerBattleParam,
           ArenaBattleParam, GuildPvPBattleParam, QuestDungeonBattleParam, BossDungeonBattleParam, GuildRaidBattleParam,
           CastleBattleParam, TutorialBattleParam, ShowDownSingleBattleParam, GuildBattleFieldBattleParam,
           WorldBossBattleParam, GuildExpDungeonBattleParam, ObserverBattleParam, DatingDungeonBattleParam,
           GlobalFieldBattleParam)

}  // namespace KelvoBattleLib
