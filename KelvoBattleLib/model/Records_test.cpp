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

template <class T>
std::string layout() {
  return Layout::of(*make<T>());
}

// Records whose field order or labels differ from what their members suggest.
TEST(Records, Layout) {
  EXPECT_EQ(layout<ItemSchema>(),
            "Id:ulong, teamId:teamid, type:int, flag:?int, strengthen:?byte, tier:?byte, option0:?int, option1:?int, "
            "option2:?int, option3:?int, grade:?byte, equipedSlot:?int, expiredTick:?uint, termEndTime:?uint");
  EXPECT_EQ(layout<MaterialSchema>(), "teamId:teamid, subId:int, num:int, expiredTick:?uint, destroyed:bool");
  EXPECT_EQ(layout<AvatarGuildSchema>(),
            "teamId:ulong, teamName:string, photoUid:?ulong, raceType:RaceType, level:int, gender:sbyte, nation:sbyte, "
            "lastLoginTime:uint, guildId:?ulong, guildName:string, guildMark:?ulong, online:bool, hash:int, "
            "chaoGrade:enum ChaoticDefinition.ChaoGrade");
  EXPECT_EQ(
      layout<ExchangeSchema>(),
      "Id:ulong, teamId:teamid, state:byte, price:int, saleEndTime:uint, itemUid:ulong, itemType:int, tier:byte, "
      "strengthen:byte, option0:int, option1:int, option2:int, option3:int, optionSlotNum:byte, grade:int, count:int");
  EXPECT_EQ(layout<Inventory>(),
            "teamId:ulong, equips:list<ItemSchema>, items:list<ItemSchema>, costumes:list<ItemSchema>, "
            "stackables:list<MaterialSchema>, craftMaterials:list<MaterialSchema>");
  EXPECT_EQ(layout<WarehouseInfo>(),
            "teamId:ulong, items:list<ItemSchema>, costumes:list<ItemSchema>, materials:list<MaterialSchema>");
  EXPECT_EQ(layout<WarehouseMaterialSchema>(),
            "teamId:teamid, subId:int, num:int, expiredTick:?uint, destroyed:bool, char_id:ulong");
  EXPECT_EQ(layout<VehicleSchema>(),
            "Id:ulong, teamId:teamid, type:string, fatigue:?float, grade:?int, lastUpdateTick:?long, "
            "periodEndTime:?uint, level:int, exp:?int, flag:?int");
  EXPECT_EQ(layout<FieldGuideInfoSchema>(),
            "teamId:teamid, subId:int, week:int, count1:int, count2:int, count3:int, count4:int, count5:int, "
            "rewarded:bool, completed:bool");
  EXPECT_EQ(layout<QuestSchema>(),
            "teamId:teamid, mainQuestId:int, mainQuestTask:int, mainQuestCur:int, dailyQuestId0:int, "
            "dailyQuestTask0:int, dailyQuestProgress0:int, dailyQuestExpired0:uint, dailyQuestId1:int, "
            "dailyQuestTask1:int, dailyQuestProgress1:int, dailyQuestExpired1:uint, dailyQuestId2:int, "
            "dailyQuestTask2:int, dailyQuestProgress2:int, dailyQuestExpired2:uint");
  EXPECT_EQ(layout<ShowDownSingleTeamSchema>(),
            "teamId:teamid, rating1:int, rating2:int, rating3:int, rating4:int, rating5:int, rating6:int, "
            "rating7:int, _claimedSeason:int");
  EXPECT_EQ(layout<WhisperScheme>(), "Id:ulong, sender:string, senderPhoto:string, receiver:string, msg:string");
  EXPECT_EQ(layout<ArenaHistorySchema>(),
            "Id:ulong, teamId:teamid, time:uint, win:bool, scoreBefore:int, scoreAfter:int, oppponentName:string, "
            "oppoenetRaceType:string, oppoenetLevel:int, oppoenetGender:sbyte, oppoenetNation:sbyte, "
            "opponentScore:int");
  EXPECT_EQ(layout<GuildDonateHistory>(),
            "Id:ulong, guildId:ulong, Id:ulong, guildId:ulong, teamId:ulong, skylight:int, time:uint");
  EXPECT_EQ(layout<GuildMemberInfo>(),
            "name:ulong, contributionOfWeek:int, thisWeek:int, totalContribution:int, totalSkylight:int, "
            "memberType:int, joinDate:uint, avatar:AvatarGuildSchema");
  EXPECT_EQ(layout<MonsterInfo>(),
            "Id:ulong, teamId:ulong, teamName:string, spawnInfoId:string, partyId:?ulong, guildId:?ulong, "
            "guildMark:?ulong, guildName:string, raceType:RaceType, classType:enum BaseAbilityClassType, "
            "raceGroup:enum MonsterRaceGroupType, level:int, skillInfos:list<MonsterSkillInfo>, masteryLevels:byte[], "
            "collections:list<int>, families:list<int>, items:list<ItemSchema>, staticBufs:list<SkillBuffUnit>, "
            "monsterType:enum MonsterType, petName:string, chaoGrade:enum ChaoticDefinition.ChaoGrade, "
            "selectedPet:PetSchema, "
            "selectedVehicle:VehicleSchema");
  EXPECT_EQ(layout<TutorialBattleParam>(),
            "id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool");
  EXPECT_EQ(layout<OperationResult>(),
            "specialEffect:SpecialEffectInfo, dmgInfo:DamageInfo, dot:Dot, selfDmg:DamageInfo, "
            "abnormalState:AbnormalStateInfo, abnormalState2:AbnormalStateInfo, warpInfo:WarpInfo, healAmount:?float");
  auto events = layout<EventDataSchema>();
  EXPECT_TRUE(events.ends_with("progressValue_27:int, progressValue_28:int, startTime:uint")) << events;
}

TEST(AchievementInfo, RejectsDuplicateRows) {
  std::vector<uint8_t> bytes;
  SynchronizerMem writer(&bytes);
  int count = 2;
  auto info = make<AchievementSchema>(7, 5);
  writer.all("count, info, info", count, info, info);
  writer.finish();
  AchievementInfo<AchievementSchema> back;
  EXPECT_THROW(fromBytes(bytes, back), Error);
}

// Each type of target sends only the fields it uses.
TEST(SkillTarget, OnWire) {
  for (auto [type, bytes] : {std::pair{SkillTarget::Type::None, 4},
                             {SkillTarget::Type::Monster, 12},
                             {SkillTarget::Type::Pos, 17},
                             {SkillTarget::Type::Npc, 19}}) {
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
    EXPECT_TRUE(reader.atEnd());
    EXPECT_EQ(back.type, type);
    EXPECT_EQ(back.monsterUid, type == SkillTarget::Type::Monster ? 5u : 0u);
    EXPECT_EQ(back.npcId, type == SkillTarget::Type::Npc ? Text("n") : Text());
  }
}

}  // namespace
}  // namespace KelvoBattleLib
