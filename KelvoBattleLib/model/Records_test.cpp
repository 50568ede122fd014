#include <gtest/gtest.h>

#include "KelvoBattleLib/battle/MonsterInfo.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/EventRecords.h"
#include "KelvoBattleLib/model/GuildRecords.h"
#include "KelvoBattleLib/model/Inventory.h"
#include "KelvoBattleLib/model/ItemRecords.h"
#include "KelvoBattleLib/model/MailRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/PetRecords.h"
#include "KelvoBattleLib/model/ProgressRecords.h"
#include "KelvoBattleLib/model/QuestRecords.h"
#include "KelvoBattleLib/model/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/ServerRecords.h"
#include "KelvoBattleLib/model/SocialRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/SkillBuffUnit.h"
#include "KelvoBattleLib/tables/StoreTypes.h"

namespace KelvoBattleLib {
namespace {

template <class... T>
void expectOnWire() {
  for (auto& fault : {wireFault<T>()...}) EXPECT_EQ(fault, "");
}

TEST(Records, ComeBackFromTheWire) {
  expectOnWire<CashSchema, CashPurchaseInfo, EventRewardItemUnit, EventDataInfo, EventDataUserSchema, EventUserInfo,
               EventDataSchema, GuildSchema, GuildUnionSchema, GuildSimpleInfo, GuildJoinStateSchema, GuildMemberInfo,
               GuildNewsSchema, GuildDonateHistory, GuildRaidSchema, GuildExpDungeonSchema, GuildRaidParticipant,
               GuildHistoryInfo, CastleBattleBid, CastleBattleBidDetail, Inventory, TempInventory, WarehouseInfo,
               ItemSchema, ItemSkillBuffSchema, PotionAbsoluteValue, MaterialSchema, MailSchema, MailRewardItem,
               MonsterShield, MonsterSkillInfo, PetSchema, VehicleSchema, AchievementSchemaBase, SkillInfo,
               FieldGuideInfoSchema, TicketSchema, CollectionInfo, CraftInfo, FieldGuideInfo, QuestInfo, QuestTotalInfo,
               QuestScrollSchema, ScrollQuestInfo, WeeklyQuestInfo, ArenaTeamSchema, ArenaHistorySchema,
               ArenaOpponentInfo, ShowDownSingleTeamSchema, RankSchema, InfTowerSchema, WorldBossPersonalSchema,
               PointElem, PointReward, GainExpInfo, ContentOpen, SystemSupport, RewardInfo, UserPointsSchema,
               ContentsLockInfoScheme, StoreLockInfoScheme, NoticeInfoScheme, SocialMember, SocialGroupInfo,
               FamilySchema, DatingSchema, LicenseInfo, BlockUserInfo, PurchaseSchema, UserPurchaseSchema,
               ExchangeSchema, TeamInfo, TeamTable, OptionSchema, ShortcutSchema, AvatarGuildSchema, SimpleTeamInfo,
               DetailTeamInfo, DetailTeamInfo::AvataFamilyStatus, AchievementSchema, DailyMissionSchema,
               AchievementInfo<AchievementSchema>, AchievementInfo<DailyMissionSchema>, Amount, SkillBuffUnit,
               StorePriceMaterialElem, MonsterInfo>();
}

template <class T>
std::string layout() {
  return Layout::of(*make<T>());
}

// Where the stored order or the labels aren't those that one would expect.
TEST(Records, Layout) {
  EXPECT_EQ(layout<ItemSchema>(),
            "Id:ulong, teamId:teamid, type:int, flag:?int, strengthen:?byte, tier:?byte, option0:?int, option1:?int, "
            "option2:?int, option3:?int, grade:?byte, equipedSlot:?int, expiredTick:?uint, termEndTime:?uint");
  EXPECT_EQ(layout<MaterialSchema>(), "teamId:teamid, subId:int, num:int, expiredTick:?uint, destroyed:bool");
  EXPECT_EQ(layout<AvatarGuildSchema>(),
            "teamId:ulong, teamName:string, photoUid:?ulong, raceType:RaceType, level:int, gender:sbyte, nation:sbyte, "
            "lastLoginTime:uint, guildId:?ulong, guildName:string, guildMark:?ulong, online:bool, hash:int, "
            "chaoGrade:enum ChaoGrade");
  EXPECT_EQ(
      layout<ExchangeSchema>(),
      "Id:ulong, teamId:teamid, state:byte, price:int, saleEndTime:uint, itemUid:ulong, itemType:int, tier:byte, "
      "strengthen:byte, option0:int, option1:int, option2:int, option3:int, optionSlotNum:byte, grade:int, count:int");
  EXPECT_EQ(layout<Inventory>(),
            "teamId:ulong, equips:list<ItemSchema>, items:list<ItemSchema>, costumes:list<ItemSchema>, "
            "stackables:list<MaterialSchema>, craftMaterials:list<MaterialSchema>");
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
            "monsterType:enum MonsterType, petName:string, chaoGrade:enum ChaoGrade, selectedPet:PetSchema, "
            "selectedVehicle:VehicleSchema");
  auto events = layout<EventDataSchema>();
  EXPECT_TRUE(events.ends_with("progressValue_27:int, progressValue_28:int, startTime:uint")) << events;
}

TEST(RaceType, NamesAreKeptOnceAndNoneIsEmpty) {
  EXPECT_EQ(RaceType("Crusader"), RaceType(std::string("Crusader")));
  EXPECT_NE(RaceType("Crusader"), RaceType("crusader"));
  EXPECT_EQ(RaceType(""), RaceType());
  EXPECT_EQ(RaceType("Crusader").rtype(), "Crusader");
}

TEST(TeamInfo, TakesTheRaceOfItsRowAndTheSecondListOfWorldBosses) {
  TeamInfo info;
  info.team = make<TeamTable>();
  info.team->raceType = "Saint";
  info.worldBoss = {make<WorldBossPersonalSchema>(7, 1)};
  TeamInfo back;
  fromBytes(toBytes(info), back);
  EXPECT_EQ(back.raceType, RaceType("Saint"));
  ASSERT_EQ(back.worldBoss.size(), 1);
  EXPECT_EQ(back.worldBoss[0]->Id, 7u);
}

}  // namespace
}  // namespace KelvoBattleLib
