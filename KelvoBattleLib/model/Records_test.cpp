/*
 * Tests how records are written to bytes and read back. The first test sends a long list of record
 * types through a shared check. The others cover what such a list doesn't show: that reading
 * rejects two rows with the same key, and that a skill target sends different fields for each of
 * its types. Both of these write with a SynchronizerMem, finish it, and only then read the bytes.
 */
#include <gtest/gtest.h>

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/battle/EventShopDefinition.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/battle/units/DamageRank.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/people/CastleRecords.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {
namespace {

TEST(Records, SurviveABinaryRoundTrip) {
  // Only the types listed here are checked, so a new record has to be added by hand, along with
  // the include that defines it.
  expectOnWire<
      UserSchema, ServerConfigSchema, CharValuesSchema, WarehouseItemSchema, WarehouseMaterialSchema, TeamIdName,
      CashSchema, CashPurchaseInfo, EventRewardItemUnit, EventDataInfo, EventDataUserSchema, EventUserInfo,
      EventDataSchema, GuildSchema, GuildUnionSchema, GuildSimpleInfo, GuildJoinStateSchema, GuildMemberInfo,
      GuildNewsSchema, GuildDonateHistory, GuildRaidSchema, GuildExpDungeonSchema, GuildRaidParticipant,
      GuildHistoryInfo, GuildItemSchema, GuildSkillSchema, GuildChatScheme, CastleSchema, CastleBattleBid,
      CastleBattleBidDetail, Inventory, TempInventory, WarehouseInfo, ItemSchema, ItemSkillBuffSchema,
      PotionAbsoluteValue, MaterialSchema, MailSchema, MailRewardItem, MailStatusInfo, MonsterShield, MonsterSkillInfo,
      PetSchema, VehicleSchema, AchievementSchemaBase, SkillInfo, FieldGuideInfoSchema, TicketSchema, CollectionInfo,
      CraftInfo, FieldGuideInfo, QuestInfo, QuestTotalInfo, QuestScrollSchema, ScrollQuestInfo, WeeklyQuestInfo,
      ArenaTeamSchema, ArenaHistorySchema, ArenaOpponentInfo, ShowDownSingleTeamSchema, RankSchema, InfTowerSchema,
      WorldBossPersonalSchema, PointElem, PointReward, GainExpInfo, ContentOpen, SystemSupport, RewardInfo,
      UserPointsSchema, ContentsLockInfoScheme, StoreLockInfoScheme, NoticeInfoScheme, SocialMember, ExchangeBuyResult,
      ExchangeReclaimCanceledResult, ExchangeSearchResult, ExchangeWithdrawResult, SocialGroupInfo, FamilySchema,
      DatingSchema, LicenseInfo, BlockUserInfo, PurchaseSchema, UserPurchaseSchema, ExchangeSchema, TeamTable,
      OptionSchema, ShortcutSchema, AvatarGuildSchema, SimpleTeamInfo, DetailTeamInfo,
      DetailTeamInfo::AvataFamilyStatus, AchievementSchema, DailyMissionSchema, AchievementInfo<AchievementSchema>,
      AchievementInfo<DailyMissionSchema>, Amount, BaseAbilityValues, BonusAbility, SkillBuffUnit,
      StorePriceMaterialElem, MonsterInfo, DamageInfo, Dot, WarpInfo, SpecialEffectInfo, AbnormalStateInfo,
      OperationResult, NavPath, DamageRank::Elem, EventShopDefinition::Item, EntitySnapshot, CmdSnapshot,
      BattleSnapshot, FieldBattleParam, GlobalFieldBattleParam, NormalDungeonBattleParam, ResourceDungeonBattleParam,
      TestBattleParam, ObserverBattleParam, DungeonPlayerInfo, DungeonBattleParam, TutorialBattleParam,
      ExpDungeonBattleParam, DailyDungeonBattleParam, DatingDungeonBattleParam, BossDungeonBattleParam,
      ChaosDungeonBattleParam, InfTowerBattleParam, QuestDungeonBattleParam, WorldBossBattleParam, GuildRaidBattleParam,
      GuildExpDungeonBattleParam, ArenaBattleParam, CastleBattleTowerState, CastleBattleParam, BattleTeamInfo,
      GuildPvPBattleParam, GuildBattleFieldBattleParam, SkillSchema, MasterySchema, QuestSchema, CollectingSchema,
      CraftAvailableSchema, CollectionSchema, PhotoSchema, BlockUserSchema, WhisperScheme, WorldBossStateSchema,
      SeasonSchema>();
}

TEST(AchievementInfo, RejectsDuplicateRows) {
  // The input is put together by hand, as a count followed by the rows, so that it can hold the
  // same row twice.
  std::vector<uint8_t> bytes;
  SynchronizerMem writer(&bytes);
  // Must equal the number of rows written below. With a larger count, reading could fail because
  // the data runs out, and the test would pass without having met a duplicate.
  int count = 2;
  auto info = make<AchievementSchema>(7, 5);
  // Writing the same object twice gives two rows with equal keys.
  writer.all("count, info, info", count, info, info);
  writer.finish();
  AchievementInfo<AchievementSchema> back;
  // Reading has to fail as a whole, rather than keep one of the two rows.
  EXPECT_THROW(fromBytes(bytes, back), Error);
}

// Each type of target sends only the fields it uses.
TEST(SkillTarget, OnWire) {
  // The second number is the expected size in bytes. Compared with the 4 bytes of None, Monster
  // adds 8, Pos adds 13 and Npc adds 15. A field sent for the wrong type therefore shows up as a
  // different size.
  for (auto [type, bytes] : {std::pair{SkillTarget::Type::None, 4},
                             {SkillTarget::Type::Monster, 12},
                             {SkillTarget::Type::Pos, 17},
                             {SkillTarget::Type::Npc, 19}}) {
    // Every field is filled in whatever the type, so one that shouldn't be sent has a value that
    // could leak into the output. The type is set after construction, replacing the one chosen by
    // the constructor.
    SkillTarget target(Vector3{1, 2, 3});
    target.type = type;
    target.monsterUid = 5;
    target.npcId = "n";
    std::vector<uint8_t> out;
    SynchronizerMem writer(&out);
    target.sync(writer);
    writer.finish();
    EXPECT_EQ(int(out.size()), bytes);

    SkillTarget back;
    SynchronizerMem reader(out);
    back.sync(reader);
    // Reading must use up exactly the bytes written; a difference would shift whatever follows the
    // target in a longer message.
    EXPECT_TRUE(reader.atEnd());
    EXPECT_EQ(back.type, type);
    // `back` starts out with default values, so a field that wasn't sent must still be 0 or empty
    // here, although the sender had set it to 5 or "n".
    EXPECT_EQ(back.monsterUid, type == SkillTarget::Type::Monster ? 5u : 0u);
    EXPECT_EQ(back.npcId, type == SkillTarget::Type::Npc ? Text("n") : Text());
  }
}

}  // namespace
}  // namespace KelvoBattleLib
