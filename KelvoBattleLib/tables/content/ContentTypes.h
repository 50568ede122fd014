/*
 * Numbers the game contents and the locks that can disable them, and converts between numbers and
 * contents. A name without a value follows the one before it, so Craft is 201 because Pet is 200,
 * and a name inserted in the middle shifts its successors up to the next explicit value.
 * `GetContentTypeByQuestChapter` depends on the chapters being consecutive: chapter 1 gives 500
 * and chapter 30 gives 529. Callers have to stay within 1 to 30, since 530 is already Warehouse.
 * Contents and locks are numbered independently, so go through `ConvertToContentLockType` to get
 * from one to the other.
 */
#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Game contents that unlock as a character progresses.
ENUM(ContentType, None, NpcShop = 10, Battle_ExpDungeon = 100, Battle_Arena, Battle_InfTower, Battle_DailyDungeon,
     Battle_BossDungeon, Battle_GuildPvP, Battle_GuildRaid, Battle_ResourceDungeon, Battle_NormalDungeon,
     Battle_DatingDungeon, Battle_Castle, Battle_ChaosDungeon, Battle_ShowDownSingle, Battle_WorldBoss,
     Battle_GuildBattleField, Battle_GuildExpDungeon, Battle_GlobalField, Battle_Field, Battle_BossDungeon_1 = 150,
     Battle_BossDungeon_2, Battle_BossDungeon_3, Pet = 200, Craft, Vehicle, Guild, Rank, Combine, Identify, Exchange,
     Storage, AutoFeed, Extract, ItemMultiStrengthen, ItemReidentify, Collection = 300, FatiguePotion, CreateLicense,
     ExpPotion, SkillSlot_01 = 400, SkillSlot_02, SkillSlot_03, SkillSlot_04, SkillSlot_05, SkillSlot_06,
     SkillSlotPanel2, QuestChapter01 = 500, QuestChapter02, QuestChapter03, QuestChapter04, QuestChapter05,
     QuestChapter06, QuestChapter07, QuestChapter08, QuestChapter09, QuestChapter10, QuestChapter11, QuestChapter12,
     QuestChapter13, QuestChapter14, QuestChapter15, QuestChapter16, QuestChapter17, QuestChapter18, QuestChapter19,
     QuestChapter20, QuestChapter21, QuestChapter22, QuestChapter23, QuestChapter24, QuestChapter25, QuestChapter26,
     QuestChapter27, QuestChapter28, QuestChapter29, QuestChapter30, Warehouse, FieldGuide, Family, FamilyFarm,
     FamilyHouse, GuildUnion, BattleStatusTime, Battle_FieldBoss, GlobalChat);

// Game contents that the servers or the current field can disable.
ENUM(ContentLockType, None, SystemMsg, DisableFakeClientCheat, DisableManagerCheat, DisableAppReview,
     DisableKillMonsterLog, DisableDelayedPointRewardSave, ChatLog, DisableCrystalUnified, GuildDegrade,
     MainQuest = 1000, DailyQuest = 2000, NpcQuest = 2100, ItemStrengthen = 3000, ItemOption, ItemIdentify, ItemInherit,
     ItemFix, Extract, ItemMultiStrengthen, ItemReidentify, ItemSlotAdds, PetCombine = 4000, VehicleCombine,
     Battle = 5000, Chat = 6000, Collection = 7000, Guild = 8000, GuildJoinCooltime, GuildContentsCooltime_Raid,
     GuildContentsCooltime_GuildExpDungeon, GuildContentsCooltime_GuildBattleField, Map = 9000, Exchange = 10000,
     Store = 11000, NpcStore = 12000, Craft = 13000, ItemCombine = 14000, ReturnToTown = 15000, Party = 16000,
     PartyReconnect, Warehouse, AutoFeed, FieldGuide, Family, GuildUnion, BattleStatusTime, GlobalChat, Rebuy,
     AcceptWarpReqOnlyInBS = 17000);

namespace ContentTypeUtil {
// Returns the content type of a quest chapter, counted from 1.
constexpr ContentType GetContentTypeByQuestChapter(int chapter) { return ContentType(chapter + 499); }
// Returns None if the content can't be disabled by itself.
ContentLockType ConvertToContentLockType(ContentType type);
}  // namespace ContentTypeUtil

// MaxCount isn't a type of guide. It equals the number of types, 2, as long as it stays last and
// the others count up from 0 without gaps.
ENUM(FieldGuideType, Hunt, Acquisition, MaxCount);

}  // namespace KelvoBattleLib
