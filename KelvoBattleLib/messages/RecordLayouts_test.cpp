/*
 * Compares the present fields of the records, structs and enumerations with a table of stored
 * layouts, so that a change to the format can't slip in unnoticed. currentLayouts() starts from
 * the character and the registered types, follows the types nested in their fields and returns one
 * text for each name. The test then takes these texts out of the map as it reads the table. A row
 * without an equal text fails, and so does a text left over without a row. The two steps share
 * only the map, so the order of the rows doesn't matter.
 */
#include <map>
#include <set>
#include <sstream>

#include "KelvoBattleLib/messages/MessageChecks.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace KelvoBattleLib {
namespace {

// Fields of all records in characters and messages, and values of their enumerations. Servers store and send them
// without field names, so any change makes them unreadable.
constexpr const char* layouts = R"(
AbnormalStateInfo | uid:ulong, keepTime:float, shield:MonsterShield, caster:ulong, skillId:string, opernum:byte, skillLevel:byte
AchievementInfo<AchievementSchema> | count:int
AchievementInfo<DailyMissionSchema> | count:int
AchievementSchema | teamId:teamid, subId:int, progress:int, step:int
AchievementSchemaBase | teamId:teamid, subId:int, progress:int, step:int
Amount | _type:enum Amount.Type, _val:float
ArenaBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, redInfo:ArenaOpponentInfo, blueInfo:ArenaOpponentInfo, redMonster:MonsterInfo, blueMonster:MonsterInfo
ArenaHistorySchema | Id:ulong, teamId:teamid, time:uint, win:bool, scoreBefore:int, scoreAfter:int, oppponentName:string, oppoenetRaceType:string, oppoenetLevel:int, oppoenetGender:sbyte, oppoenetNation:sbyte, opponentScore:int
ArenaOpponentInfo | teamId:ulong, rating:int
ArenaTeamSchema | teamId:teamid, rating:int, win:int, lose:int, claimedSeason:int, wininrow:int
AvatarGuildSchema | teamId:ulong, teamName:string, photoUid:?ulong, raceType:RaceType, level:int, gender:sbyte, nation:sbyte, lastLoginTime:uint, guildId:?ulong, guildName:string, guildMark:?ulong, online:bool, hash:int, chaoGrade:enum ChaoticDefinition.ChaoGrade
BattleSnapshot | starttick:long, pauseUntil:long, timeScale:float, cmds:list<CmdSnapshot>, entities:list<EntitySnapshot>
BattleStatusTime.Info | targetId:string, contentType:enum ContentType, raceType:string, phase:int, endTime:uint, startTime:uint
BattleTeamInfo | teamId:ulong, guildId:?ulong, guildName:string, guildMark:?ulong, photoUid:?ulong, gender:sbyte, nation:sbyte
BlockUserInfo | count:int
BlockUserSchema | self:ulong, blockId:ulong, blockName:string
BossDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, difficulty:int
CashPurchaseInfo | platform:enum Platform, storeId:string, crystal:long
CashSchema | Id:ulong, cash_free:long, cash_ios:long, cash_android:long, cash_exe:long, cash_onestore:long, cash_smstore:long
CastleBattleBidDetail | guildInfo:GuildSimpleInfo, bid:int, rank:int
CastleBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, castleId:string, guilds:list<GuildSimpleInfo>, startTick:long, limitTick:long, towerStates:list<CastleBattleTowerState>, scores:dict<int,int>
CastleBattleTowerState | towerId:ulong, state:enum CastleBattleTowerState.State, teamFlag:int, buildingRate:float, buildCompleteTime:uint
CastleSchema | castleId:string, ownerGuildId:ulong, bidGuild0:ulong, bidPrice0:int, bidGuild1:ulong, bidPrice1:int, bidGuild2:ulong, bidPrice2:int, bidGuild3:ulong, bidPrice3:int
CastleStateNotify.Info | castleId:string, ownerGuild:GuildSimpleInfo, bidList:list<CastleBattleBidDetail>
ChaosDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, masterId:ulong
CharValuesSchema | teamId:teamid, value01:string, value02:string, value03:string, value04:string, value05:string, value06:string, value07:string, value08:string, value09:string, value10:string
CmdSnapshot | type:int, buf:byte[]
CollectingSchema | teamId:teamid, subId:int, count0:int, count1:int, count2:int, count3:int, count4:int
CollectionInfo | count:int, collected:set<int>
CollectionSchema | teamId:teamid, subId:int
ContentOpen | eventSchemas:list<EventDataSchema>
ContentsLockInfoScheme | Id:ulong, contentLockType:enum ContentLockType, lockSubInfo:string, lockType:enum ContentsLockInfoScheme.LockType
CraftAvailableSchema | teamId:teamid, subId:int
CraftInfo | count:int
DailyDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, difficulty:int
DailyMissionSchema | teamId:teamid, subId:int, progress:int, step:int
DamageInfo | attrType:enum AttributeType, dmg:float, shieldType:enum ShieldType, shieldDmg:float, realDmg:float, targetIsDead:bool, isStrongDmg:bool, isCritical:bool, miss:bool, isDot:bool
DamageRank.Elem | rank:uint, playerId:ulong, dmg:float
DatingDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, difficulty:int
DatingSchema | teamId:teamid, target:ulong, expiration:uint, cleareds:list<int>
DetailTeamInfo | teamId:ulong, monsterInfo:MonsterInfo, license:LicenseInfo, guildJoinState:GuildJoinStateSchema, lastLoginTime:uint, avataFamilyStatus:DetailTeamInfo.AvataFamilyStatus, allowCheckStat:bool
DetailTeamInfo.AvataFamilyStatus | WeddingRingItemType:int, isProposeRequestPossible:bool, isAdoptRequestPossible:bool
Dot | attackerId:ulong, attackerLv:int, attr:enum AttributeType, dmg:float, interval:float, count:int, elapsed:float
DungeonPlayerInfo | teamId:ulong, entered:bool, online:bool
DungeonRoomInfo | dungeonId:string, difficulty:int, roomId:ulong, masterId:ulong, memberCount:int
EntitySnapshot | buf:byte[]
EventDataInfo | eventId:ulong, serverIdx:int, restrictType:enum EventRestrictType, eventType:enum EventDataType, startTime:uint, endTime:uint, activeTimeStartHour:int, activeTimeEndHour:int, useActiveTime:bool, checkValue:int, subType:uint, title:string, message:string, bgurl:string, rewards:list<EventRewardItemUnit>
EventDataReward | eventId:ulong, day:byte, reward:RewardInfo
EventDataSchema | Id:ulong, eventId:ulong, serveridx:int, day:int, rewardedDay:int, rewardInfoBit:long, progressValue_1:int, progressValue_2:int, progressValue_3:int, progressValue_4:int, progressValue_5:int, progressValue_6:int, progressValue_7:int, progressValue_8:int, progressValue_9:int, progressValue_10:int, progressValue_11:int, progressValue_12:int, progressValue_13:int, progressValue_14:int, progressValue_15:int, progressValue_16:int, progressValue_17:int, progressValue_18:int, progressValue_19:int, progressValue_20:int, progressValue_21:int, progressValue_22:int, progressValue_23:int, progressValue_24:int, progressValue_25:int, progressValue_26:int, progressValue_27:int, progressValue_28:int, startTime:uint
EventDataUserSchema | Id:ulong, checkedGameDay:int
EventRewardItemUnit | pos:int, dayOrStep:int, achievementTaskType:enum AchievementTaskType, achievementTarget:string, condition:int, accumulate:bool, allDay:bool, rate:float, rewardItem:MailRewardItem
EventShop_GetStatus.Result.ShopItem | storeId:string, buyableCount:int
EventUserInfo | info:EventDataUserSchema, eventList:list<EventDataSchema>
ExchangeSchema | Id:ulong, teamId:teamid, state:byte, price:int, saleEndTime:uint, itemUid:ulong, itemType:int, tier:byte, strengthen:byte, option0:int, option1:int, option2:int, option3:int, optionSlotNum:byte, grade:int, count:int
ExpDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, difficulty:int
Family | _familyId:ulong, _weddingRingType:int, cnt:int
FamilyMemberInfo | id:ulong, relationType:enum FamilyMemberType, state:enum FamilyState, online:bool
FamilySchema | char_nid:ulong, family_nid:ulong, last_update_time:uint, wedding_ring_item_type:int, memberType:enum FamilyMemberType, state:enum FamilyState, spouseId:ulong
FieldBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool
FieldGuideInfo | _infos:dict<int,FieldGuideInfoSchema>, huntCount:int, completed_hunt:set<int>, element_rewarded_hunt:set<int>, special_rewarded_hunt:set<int>
FieldGuideInfoSchema | teamId:teamid, subId:int, week:int, count1:int, count2:int, count3:int, count4:int, count5:int, rewarded:bool, completed:bool
FriendInfo | id:ulong, type:enum FriendType
FriendPartyMember | avatar:AvatarGuildSchema, state:FriendPartyMemberState
FriendPartyMemberState | hp:ushort, mp:ushort, flag:byte, simplePos:int
FriendSchema | teamId:ulong, friend:ulong, type:enum FriendType
GainExpInfo | newExp:long, newLevel:int, gainExp:long, isLevelUp:bool
GameServerStatus | idx:int, busy:byte
GlobalFieldBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, maxClientNumPerTeam:int, limitTimeUtc:DateTime
GuildBattleFieldBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, startTick:long, endTick:long
GuildChatItem | chatNid:ulong, senderId:ulong, senderName:string, msg:string
GuildChatScheme | Id:ulong, guildId:ulong, senderId:ulong, senderName:string, msg:string, notice:bool
GuildDonateHistory | Id:ulong, guildId:ulong, Id:ulong, guildId:ulong, teamId:ulong, skylight:int, time:uint
GuildExpDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, guildId:ulong, dungeonId:ulong, limitTime:uint
GuildExpDungeonSchema | Id:ulong, guildId:ulong, fieldId:string, created:uint, timeLimit:uint, curPlayers:int
GuildHistoryInfo | raidInfo:GuildRaidSchema, myParticipant:GuildRaidParticipant, rank:int
GuildItemSchema | teamId:ulong, subId:int, num:int
GuildJoinStateSchema | teamId:teamid, guildId:ulong, guildName:string, joined:uint, attendanceTime:uint, mark:ulong, memberType:int, contributionOfWeek:int, thisWeek:int, totalContribution:int, totalSkylight:int
GuildMemberContributionNotify.Elem | memberId:ulong, thisWeek:int, contributionOfWeek:int, totalContribution:int, totalSkylight:int
GuildMemberInfo | name:ulong, contributionOfWeek:int, thisWeek:int, totalContribution:int, totalSkylight:int, memberType:int, joinDate:uint, avatar:AvatarGuildSchema
GuildNewsSchema | Id:ulong, guildId:ulong, Id:ulong, guildId:ulong, type:enum GuildNewsType, idArg:ulong, strArg:string, narg0:int, narg1:int, time:uint
GuildPvPBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, startTick:long, limitTick:long, extendedTick:long, guilds:list<GuildSimpleInfo>, redTeams:list<BattleTeamInfo>, blueTeams:list<BattleTeamInfo>, redScore:int, blueScore:int
GuildPvPRankingInfo | guildInfo:GuildSimpleInfo, point:int, ranking:uint
GuildRaidBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, guildId:ulong, raidId:ulong, limitTime:uint
GuildRaidParticipant | teamId:ulong, raidId:ulong, dmg:float, rewardCount:int
GuildRaidSchema | Id:ulong, guildId:ulong, fieldId:string, created:uint, timeLimit:uint, remainHp:float, curPlayers:int, bossMaxHp:float
GuildSchema | Id:ulong, guildName:string, masterId:ulong, masterName:string, createDate:uint, mark:ulong, notice:string, joinType:enum GuildSchema.JoinType, joinReqLevel:int, exp:int, activePoint:int, activePointDay:int, skylight:int, ranking:int, weeklyScore:int, weeklyRank:int, totalGuildNum:int, numCastle:int, guildPvPSeason:int, guildPvPPoint:int, guildPvPWin:int, guildPvPLose:int, guildPvPDraw:int
GuildSimpleInfo | id:ulong, name:string, level:int, memberCount:int, mark:ulong
GuildUnionChatItem | senderGuildId:ulong, chatNid:ulong, senderId:ulong, senderName:string, msg:string
GuildUnionSchema | Id:ulong, unionUid:ulong, fromGuildId:ulong, toGuildId:ulong, unionType:enum GuildUnionSchema.UnionType, changeTime:uint
HarvestCooltime | npcUid:ulong, until:uint
InfTowerBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, stage:int
InfTowerSchema | teamId:teamid, week:int, cleared:int
Inventory | teamId:ulong, equips:list<ItemSchema>, items:list<ItemSchema>, costumes:list<ItemSchema>, stackables:list<MaterialSchema>, craftMaterials:list<MaterialSchema>
ItemSchema | Id:ulong, teamId:teamid, type:int, flag:?int, strengthen:?byte, tier:?byte, option0:?int, option1:?int, option2:?int, option3:?int, grade:?byte, equipedSlot:?int, expiredTick:?uint, termEndTime:?uint
ItemSkillBuffSchema | teamId:teamid, subId:int, buffEndTime:uint
ItemSlotAdds.ResultElem | item:ItemSchema
LicenseInfo | teamId:ulong, license:string, photoUid:ulong, gender:sbyte, nation:sbyte, age:byte, address:string, prefs:byte[]
MailRewardItem | type:string, sender:string, title:string, message:string, id:string, level:string, strengthen:string, tier:string, periodDay:int, isevent:bool, option0:string, option1:string, option2:string, option3:string, optionSlotNum:string, count:string, product_code:string
MailSchema | Id:ulong, teamId:teamid, type:int, title:string, msg:string, reward:string, chestid:string, questId:?int, createSec:uint, expireSec:uint, deliverySid:string
Mail_ReceiveReward.ResultElem | mailUid:ulong, result:enum ApplyRewardResult
MasterySchema | teamId:teamid, subId:int, level:byte
MaterialSchema | teamId:teamid, subId:int, num:int, expiredTick:?uint, destroyed:bool
MonsterInfo | Id:ulong, teamId:ulong, teamName:string, spawnInfoId:string, partyId:?ulong, guildId:?ulong, guildMark:?ulong, guildName:string, raceType:RaceType, classType:enum BaseAbilityClassType, raceGroup:enum MonsterRaceGroupType, level:int, skillInfos:list<MonsterSkillInfo>, masteryLevels:byte[], collections:list<int>, families:list<int>, items:list<ItemSchema>, staticBufs:list<SkillBuffUnit>, monsterType:enum MonsterType, petName:string, chaoGrade:enum ChaoticDefinition.ChaoGrade, selectedPet:PetSchema, selectedVehicle:VehicleSchema
MonsterShield | shieldType:enum ShieldType, hp:float
MonsterSkillInfo | skillType:int, skillLevel:byte
MyCharacter | name:string, serverIdx:int
NavPath | paths:list<Vector3>
NormalDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, savedPos:Vector3
NoticeInfoScheme | Id:ulong, uid:ulong, type:enum NoticeType, title:string, contents:string, eventAction:enum NoticeEventAction, startTime:uint, endTime:uint, repeatCount:uint, repeatTerm:uint, viewOrder:int
ObserverBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, targetUid:ulong
OpenBox.ItemBox | boxId:int, count:int
OperationResult | specialEffect:SpecialEffectInfo, dmgInfo:DamageInfo, dot:Dot, selfDmg:DamageInfo, abnormalState:AbnormalStateInfo, abnormalState2:AbnormalStateInfo, warpInfo:WarpInfo, healAmount:?float
OptionSchema | teamId:teamid, useHpPotionRate:float, useMpPotionRate:float, autoSkill:bool, allowWhisper:bool, allowFriend:bool, allowInvite:bool, allowAdopt:bool, allowPropose:bool, allowProposePopup:bool, allowCheckStat:bool
PartyMember | teamId:ulong, state:PartyMemberState
PartyMemberState | teamId:ulong, level:byte, battleStateId:ulong, hp:ushort, mp:ushort, flag:byte, buffs:byte, debuffs:byte, fieldId:string, channelNumber:int, posX:int, posY:int
PetSchema | Id:ulong, teamId:teamid, type:string, level:int, exp:?int, searchEndTime:?uint, customName:string, periodEndTime:?uint, flag:?int
PhotoSchema | Id:ulong, photo:byte[]
PointElem | type:enum RewardType, point:long
PointReward | vals:list<PointElem>
PosRot | pos:Vector3, rot:float
PosRotByTeamId | monsterUid:ulong, pos:struct PosRot
ProjectileCreateNotify.ProjSyncData | buf:byte[]
PurchaseSchema | teamId:teamid, subId:string, time:uint, count:int
QuestDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, questId:int
QuestInfo | questId:int, taskIdx:int, cur:int
QuestSchema | teamId:teamid, mainQuestId:int, mainQuestTask:int, mainQuestCur:int, dailyQuestId0:int, dailyQuestTask0:int, dailyQuestProgress0:int, dailyQuestExpired0:uint, dailyQuestId1:int, dailyQuestTask1:int, dailyQuestProgress1:int, dailyQuestExpired1:uint, dailyQuestId2:int, dailyQuestTask2:int, dailyQuestProgress2:int, dailyQuestExpired2:uint
QuestScrollSchema | teamId:teamid, subId:int, num:int
QuestTotalInfo | quests:list<QuestInfo>, completeds:set<int>
RankSchema | teamId:teamid, rank:uint, point:float
ResourceDungeonBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool
RewardInfo | exp:GainExpInfo, points:PointReward, cashPurchased:CashPurchaseInfo, items:list<ItemSchema>, materials:list<MaterialSchema>, questScroll:list<QuestScrollSchema>, vehicles:list<VehicleSchema>, pets:list<PetSchema>, contentOpen:ContentOpen, craftRecipes:list<enum ItemType>, systemSupports:list<SystemSupport>
ScrollQuestInfo | list:list<QuestScrollSchema>
SearchEndTime | petId:ulong, searchEndTime:uint
SeasonSchema | contentType:int, season:int, phase:int, phaseEndSec:uint
ServerConfigSchema | Id:ulong
ShortcutSchema | teamId:teamid, subId:int, value:int, autouse:bool
ShowDownSingleBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, startTick:long, members:list<ShowDownSingleBattleParam.Member>
ShowDownSingleBattleParam.Member | showdown:ShowDownSingleTeamSchema, result:ShowDownSingle_Result, killCount:int
ShowDownSingleTeamSchema | teamId:teamid, rating1:int, rating2:int, rating3:int, rating4:int, rating5:int, rating6:int, rating7:int, _claimedSeason:int
SimpleTeamInfo | teamId:ulong, teamName:string, race:RaceType, level:int, lastLoginTime:uint, lastSavedField:string, equips:list<enum ItemType>, tutorialState:long
SkillBuffUnit | abilityType:enum MonsterAbilityType, amount:Amount
SkillInfo | skillLevels:dict<byte,byte>, masteryLevels:list<byte>
SkillSchema | teamId:teamid, subId:int, level:byte
SkillTarget | type:enum SkillTargetInfo.Type
SkillTargetInfo | type:enum SkillTargetInfo.Type, monsterUid:ulong, npcId:string, pos:Vector3
SocialGroupInfo | members:list<SocialMember>
SocialMember | teamId:ulong, teamName:string, fieldId:string, battleStateId:ulong
SpecialEffectInfo | type:enum SpecialEffectType, arg0:float, arg1:float
StoreLockInfoScheme | Id:ulong, storeId:string, lockType:int
StorePriceMaterialElem | itemType:enum ItemType, reqNum:int
StrengthenItemMulti.ResultElem | itemId:ulong, item:ItemSchema, result:enum StrengthenItem.EResult
SystemSupport | curType:enum SystemSupport.SupportType, supportValueInt:int, supportValueStr:string, srcTargetType:enum SystemSupport.SrcType
TeamInfo | platform:enum Platform, cash:CashSchema, userPoints:UserPointsSchema, team:TeamTable, options:OptionSchema, skillInfo:SkillInfo, achievement:AchievementInfo<AchievementSchema>, dailymission:AchievementInfo<DailyMissionSchema>, quest:QuestTotalInfo, scrollQuest:ScrollQuestInfo, arena:ArenaTeamSchema, showDownSingle:ShowDownSingleTeamSchema, inventory:Inventory, tempInventory:TempInventory, warehouse:WarehouseInfo, infTower:InfTowerSchema, worldBoss:list<WorldBossPersonalSchema>, vehicleList:list<VehicleSchema>, petList:list<PetSchema>, collectings:CollectionInfo, itemSkillBuffs:list<ItemSkillBuffSchema>, worldBoss:list<WorldBossPersonalSchema>, purchases:list<PurchaseSchema>, blockUserInfo:BlockUserInfo, shortcuts:list<ShortcutSchema>, craft:CraftInfo, tickets:list<TicketSchema>, teamEvents:list<EventDataSchema>, fieldGuideInfo:FieldGuideInfo, skillPresetChangeTime:DateTime, dating:DatingSchema
TeamTable | Id:ulong, teamName:string, userNid:ulong, created:uint, lastLoginTime:uint, savedFieldId:string, savedFieldPosX:float, savedFieldPosZ:float, savedFieldAngle:float, savedHp:float, savedMp:float, ridingVehicle:bool, gold:long, warppoint:int, topaz:int, arenapoint:int, skylight:int, selectedVehicleId:ulong, selectedPetId:ulong, dailyMissionDay:int, job_Mining:int, job_Fishing:int, job_Herbalism:int, job_Blacksmithing:int, job_Tailoring:int, job_Alchemy:int, job_Assistant:int, job_Jewelcrafting:int, job_Leatherworking:int, maxInventory:int, purchaseInventory:int, maxWarehouse:int, purchaseWarehouse:int, license:string, photoUrl:ulong, gender:sbyte, nation:sbyte, age:byte, address:string, pref0:byte, pref1:byte, pref2:byte, pref3:byte, pref4:byte, raceType:string, level:int, exp:long, tutorialState:long, killedPlayerCount:int, killedPlayerTimestamp:uint, guildPvPRewardReceivedWeek:int, battleFatigue:float, resrcFatigue:float, skillPresetNumber:byte
TempInventory | items:list<ItemSchema>, materials:list<MaterialSchema>
TestBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool
TicketSchema | teamId:teamid, subId:int, remainFree:int, remainPaid:int, changedDay:int, paidCount:int
TutorialBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool
UserPointsSchema | Id:ulong, mileage:long
UserPurchaseSchema | storeId:string, time:uint, count:int
UserSchema | Id:ulong, userNid:int
VehicleSchema | Id:ulong, teamId:teamid, type:string, fatigue:?float, grade:?int, lastUpdateTick:?long, periodEndTime:?uint, level:int, exp:?int, flag:?int
WarehouseInfo | teamId:ulong, items:list<ItemSchema>, costumes:list<ItemSchema>, materials:list<MaterialSchema>
WarehouseItemSchema | Id:ulong, teamId:teamid, type:int, flag:?int, strengthen:?byte, tier:?byte, option0:?int, option1:?int, option2:?int, option3:?int, grade:?byte, equipedSlot:?int, expiredTick:?uint, termEndTime:?uint, char_id:ulong
WarehouseMaterialSchema | teamId:teamid, subId:int, num:int, expiredTick:?uint, destroyed:bool, char_id:ulong
WarpInfo | type:enum MonsterWarpType, warpPos:Vector3, height:float, duration:float, speed:float, actionDelay:float
WeeklyQuestInfo | week:int, totalCompleted:int, presentReceived:list<int>, received:list<int>, completed:list<int>
WhisperScheme | Id:ulong, sender:string, senderPhoto:string, receiver:string, msg:string
WorldBossBattleParam | id:ulong, seed:int, fieldId:string, channelNumber:int, isManuallyChanged:bool, curArea:int, areaStartedTick:long, isFieldDungeon:bool, playerInfos:list<DungeonPlayerInfo>, battleStartTick:long
WorldBossPersonalSchema | Id:ulong, teamId:teamid, deal:float, count:int
WorldBossStateSchema | Id:ulong, stage:string, hpRate:float, endTime:long
enum AchievementTaskType | None RegisterLicense AttendanceInRow PlayTimeTotal PurchaseGainGold UseGold UseCrystal UseTopaz UseArenaPoint KillMonster=10 KillNormalDungeonMonster KillFieldBoss KillPerson KillMonsterAny MonsterLevel=20 MaxSkillLevel=30 AccumSkillLevel MaxJobLevel AccumJobLevel MaxMasteryLevel AccumMasteryLevel ItemGet=40 ItemMaxGrade ItemMaxLevel ItemMaxStrengthen ItemLevelUpCount ItemStrengthenCount ItemGradeUpCount ItemSellCount ItemRestoreCount ItemStrengthenTry QuestMainChapter QuestDailyAccum QuestWeeklyAccum MineAny=60 Mine HarvestAny=70 Harvest HarvestResourceAny CraftAny=80 CraftGradeNone CraftGrade ExtractAny ItemIdentifyCount=90 VehicleAccum=100 VehicleGetGrade VehicleCombineTry VehicleCombineSuccess VehicleLevelUpCount VehicleMaxLevel CostumeGet=110 CostumeSetGet ArenaCount=120 ArenaMaxRating ArenaWin ArenaWinInRow DateMatchingRate=130 DateMatchingCount DateMatchingAsked GuildCreate=140 GuildJoin GuildContribution GuildBattleWin GuildBattleCount GuildRaidCount GuildAttendance PurchaseFirst=150 PurchaseUseCash PurchaseOpenBox InfTowerMaxLevel=160 DailyDungeonWin=170 ExpDungeonWin BossDungeonWin InfTowerPlayed DatingDungeonWin ChaosDungeonWin WorldBossWin Attendance=180 PetGet=190 PetMaxGrade PetMaxLevel PetMaxStrengthen PetLevelUpCount PetStrengthenCount PetGradeUpCount PetGetGrade PetCombineTry PetCombineSuccess PetLevelUpFeed DestoryBoss=300 BossDungeon DestoryRaidMonster=350 GuildRaid GuildRaidReward RareItemGet=400 ItemAddOption FriendAccept=500 CostumeWingWaistGet=600 CostumeFaceGet CostumeHairGet CostumeHeadAccGet CostumeMaskGet CostumeGlassGet CollectionCostumeObtain CollectionPetObtain CollectionVehicleObtain CollectionAnyObtain FishGetAny=700 FishGetGrade NormalDungeonTime=800 ChaosDungeon ResourceDungeonTime ExchangeAccumEarned=900 ExchangeRegist ExchangeBuy ShowDownSingleCount=1000 ShowDownSingleWin WorldBossCount=1100 WorldBoss AchievementCount=1200 DailyMissionCount CastleWarCount=1300 CastleWarWin GuildBattleFieldCount=1400 GuildBattleFieldHarvest CombineAny=1500 SpecialQuest=10001 SpecialCraft SpecialNewCharGift
enum Amount.Type | POINT=1 RATE
enum ApplyRewardResult | Success InventoryFull PetFull VehicleFull MaxInventorySize AlreadyHasContents MaxWarehouseSize NotExist
enum AttributeType | None Fire Ice Lightning Poison Physical System=100 NoDamage=-1
enum BaseAbilityClassType | None Low_None=0 Archer Assassin Gunner Healer Crusader Knight Saint Wizard Warlock Warrior Item_Stats Item_Basic Low_Archer Low_Knight Low_Warrior Low_Wizard Low_Warlock Low_Healer LowMid_Archer LowMid_Knight LowMid_Warrior LowMid_Wizard LowMid_Warlock LowMid_Healer Mid_Archer Mid_Knight Mid_Warrior Mid_Wizard Mid_Warlock Mid_Healer General_Archer General_Knight General_Warrior General_Wizard General_Warlock General_Healer High_Archer High_Knight High_Warrior High_Wizard High_Warlock High_Healer MiniBoss_Archer MiniBoss_Knight MiniBoss_Warrior MiniBoss_Wizard MiniBoss_Warlock MiniBoss_Healer Boss_Archer Boss_Knight Boss_Warrior Boss_Wizard Boss_Warlock Boss_Healer BigBoss_Archer BigBoss_Knight BigBoss_Warrior BigBoss_Wizard BigBoss_Warlock BigBoss_Healer Assassin_N024 Assassin_N043 Saint_N011 Knight_N009 Knight_N017 Knight_N023 Warlock_N036 Warlock_N041 Warrior_N004 Warrior_N010 Warrior_N015 Warrior_N027 Wizard_N006 Wizard_N007 Wizard_N029 Wizard_N042 Buffer_N008 Buffer_N033 High2_Archer High2_Knight High2_Warrior High2_Wizard High2_Warlock High2_Healer
enum BuyItem.ResultType | Ok InvalidStoreId InsufficientPoint InsufficientGold InsufficientCrystal InsufficientMileage InsufficientMaterial InsufficientWarpPoint InsufficientArenaPoint InsufficientTopaz InsufficientSkyLight InvalidCategory=14 InvalidPaymentType VehicleRandomFailed PetRandomFailed EquipRandomFailed CostumeRandomFailed InvalidRewardData Inactivated Restricted NameDuplicated InvalidName Wait MaxInventorySize AlreadyHasContents MaxWarehouseSize Unknown CastleStoreCooltime
enum CastleBattleTowerState.State | Empty Building Captured
enum CastleBattle_StateNotify.EventType | None BattleCreated BattleStarted TowerBuildStarted TowerBuildFailed TowerBuildCompleted TowerDestroyed PlayerDied BattleEnded
enum CastleInfo.Phase | Bid Prepase Battle Result
enum ChangeFieldChannel.Kind | UI Party
enum ChaosDungeon_StartBattle.Result.ResultType | Success AlreadyEntered
enum ChaoticDefinition.ChaoGrade | None Step_1 Step_2 Step_3 Step_4 Step_5
enum ContentLockType | None SystemMsg DisableFakeClientCheat DisableManagerCheat DisableAppReview DisableKillMonsterLog DisableDelayedPointRewardSave ChatLog DisableCrystalUnified GuildDegrade MainQuest=1000 DailyQuest=2000 NpcQuest=2100 ItemStrengthen=3000 ItemOption ItemIdentify ItemInherit ItemFix Extract ItemMultiStrengthen ItemReidentify ItemSlotAdds PetCombine=4000 VehicleCombine Battle=5000 Chat=6000 Collection=7000 Guild=8000 GuildJoinCooltime GuildContentsCooltime_Raid GuildContentsCooltime_GuildExpDungeon GuildContentsCooltime_GuildBattleField Map=9000 Exchange=10000 Store=11000 NpcStore=12000 Craft=13000 ItemCombine=14000 ReturnToTown=15000 Party=16000 PartyReconnect Warehouse AutoFeed FieldGuide Family GuildUnion BattleStatusTime GlobalChat Rebuy AcceptWarpReqOnlyInBS=17000
enum ContentType | None NpcShop=10 Battle_ExpDungeon=100 Battle_Arena Battle_InfTower Battle_DailyDungeon Battle_BossDungeon Battle_GuildPvP Battle_GuildRaid Battle_ResourceDungeon Battle_NormalDungeon Battle_DatingDungeon Battle_Castle Battle_ChaosDungeon Battle_ShowDownSingle Battle_WorldBoss Battle_GuildBattleField Battle_GuildExpDungeon Battle_GlobalField Battle_Field Battle_BossDungeon_1=150 Battle_BossDungeon_2 Battle_BossDungeon_3 Pet=200 Craft Vehicle Guild Rank Combine Identify Exchange Storage AutoFeed Extract ItemMultiStrengthen ItemReidentify Collection=300 FatiguePotion CreateLicense ExpPotion SkillSlot_01=400 SkillSlot_02 SkillSlot_03 SkillSlot_04 SkillSlot_05 SkillSlot_06 SkillSlotPanel2 QuestChapter01=500 QuestChapter02 QuestChapter03 QuestChapter04 QuestChapter05 QuestChapter06 QuestChapter07 QuestChapter08 QuestChapter09 QuestChapter10 QuestChapter11 QuestChapter12 QuestChapter13 QuestChapter14 QuestChapter15 QuestChapter16 QuestChapter17 QuestChapter18 QuestChapter19 QuestChapter20 QuestChapter21 QuestChapter22 QuestChapter23 QuestChapter24 QuestChapter25 QuestChapter26 QuestChapter27 QuestChapter28 QuestChapter29 QuestChapter30 Warehouse FieldGuide Family FamilyFarm FamilyHouse GuildUnion BattleStatusTime Battle_FieldBoss GlobalChat
enum ContentsLockInfoScheme.LockType | None Lock Disable BattleType
enum CreateTeam.Error | None TeamNameExist InvalidName CreateFailed
enum D2G_GetUserInfo.ResultCode | Success NotInGlobalDungeon
enum DungeonQueue_Enqueue.ResultCode | Success RoomIsFull RoomIsNotExists DungeonDisabled
enum DungeonRoomInvite.ResultCode | Success NotConnected Busy ContentLocked NoTicket
enum EventDataType | None Attendance_7=11 Attendance_14=13 ReturnUser=21 Connect=31 StarterPack=41 Achievement=51 GlobalDrop=61 Hottime=71 PremiumPass=81 NpcSummon=101 HuntNpcSummon
enum EventRestrictType | None User Character
enum EventShopDefinition.ShopType | None ManagerProduct MonsterReward
enum EventShop_Debug.Kind | NONE ADD DELETE MODIFY
enum ExchangeOrderType | None Price Register
enum ExtractType | Item Costume Pet Vehicle
enum FamilyMemberType | NONE FATHER MOTHER CHILD
enum FamilyProposeNotify.MessageType | Unknown Accept Refuse Timeout
enum FamilyState | REQUESTED REFUSED ACCEPTED=3 DELETE_REQUESTED DELETE_REFUSED ADOPTREQUEST_HEAD=10 ADOPTREQUEST_SPOUSE DELETE_CHILD_REQUEST_HEAD DELETE_CHILD_REQUEST_SPOUSE
enum FieldGuideType | Hunt Acquisition MaxCount
enum FriendEventType | None Me Other Cancel
enum FriendType | None Requesting Requested Friend Lover Married Parent Child Guild Block
enum GlobalField_Enter.ResultCode | Success Closed TimeOver Level NotPermission
enum GradeType | None C B A S RS U UR URS P CashAcc1_Belt_1 CashAcc1_Earing_1 CashAcc1_Ring_1 CashAcc1_Necklace_1 CashAcc1_Bracelet_1 CashWeapon1_1 CashWeapon1_2 CashWeapon1_3 CashWeapon1_2_craft Max
enum GuildNewsType | Create ChangeMark ChangeLimitLevel ChangeJoinType GuildLevelUp Join=10 Leave ChangeMemberType ChangeMaster JoinReject RaidCreated=20 RaidSuccess RaidFailed CastleAcquire=30 CastleLost CastleKeep CastleFailedtoAcqurire CastleBidSuccess=40 GuildPvPWin=50 GuildPvPLose ExpDungeonOpen=60 ExpDungeonClose Union_Request=70 Union_Request_Receive Union_Request_Cancel Union_Request_Cancel_Receive Union_Complete Union_Complete_Receive Union_Request_Reject Union_Request_Reject_Receive Union_Destroy Union_Destroy_Receive Union_Auto_Cancel_Send Union_Auto_Cancel_Receive Union_Auto_Cancel_Send_TargetFull Union_Auto_Cancel_Receive_TargetFull None=-1
enum GuildPvPBattle_StateNotify.EventType | None BattleStarted FlagCaptured FlagDropped Scored BattleEnded AddSpawnBuff
enum GuildPvPSeasonPhase | InBattle Closing OffSeason
enum GuildSchema.JoinType | Open NeedAllow InviteOnly
enum GuildSchema.MemberType | None Waiting Member Elder Master_Old SubMaster=9 Master Rejected=999
enum GuildUnionSchema.UnionType | None Request Complete Destroy=10 Cancel Reject Auto_Reject
enum JobType | None Mining Miner=1 Fishing Herbalism Blacksmithing Tailoring Alchemy Assistant Jewelcrafting Leatherworking Costume Event
enum Mail_SendGuild.Error | None NoGuild
enum Mail_SendMsg.Error | None NoReceiver
enum MonsterAbilityType | Strength Intelligence Aggressive Agility Stamina AllBase ClassMainBase MaxHp=10 HpRecover MaxMp MpRecover PhysicalAttack MagicalAttack PhysicalDefense MagicalDefense CriticalChance=20 EvadeChance MoveSpeed AttackSpeed PoisonResist FireResist IceResist LightningResist ResistanceAll ImmuneToAbnormalState AllDamRate AllDefResRate AllDamReflectRate Tenacity_Stun Tenacity_Sleep Tenacity_Dark Tenacity_Slow Tenacity_Stone Tenacity_Charm Tenacity_Frozen Tenacity_Silence Tenacity_Bleed Tenacity_Seal Tenacity_Fire Tenacity_Cold Tenacity_Poisoning Tenacity_Shock Tenacity_All IncreaseImmune IncreaseSummonHp AllPhysicalDamAbsorbRate AllMagicDamAbsorbRate AllPhysicalDamReflectRate AllMagicDamReflectRate PoisonAttack FireAttack IceAttack LightningAttack ExpBonus CooltimeReduce VehicleAbilityIncrease PetAbilityIncrease Race_Human Race_Animal Race_Sprite Race_Devil Race_Plant Race_Undead Race_Elf Race_DarkElf Race_Druid_Deprecated Race_Dragon Race_Intelligent Race_Ghost Race_Goblin Race_Orc Race_Ogre Race_Troll Race_Insect Race_Lycan Race_Giant Class_Archer Class_Assassin Class_Crusader Class_Gunner Class_Healer Class_Knight Class_Saint Class_Warlock Class_Warrior Class_Wizard HpHeal MpHeal AllTakenDmgRate AllDamAbsorbRate ReduceMPCost FieldDropBonus PhysicalResist PhysicalAttackAttr ExpBonusFieldOnly CriticalResist Accuracy HarvestRateUp HarvestTimeReduce PvPDmgRateUp StateAccuracy_Stun StateAccuracy_Sleep StateAccuracy_Slow StateAccuracy_Stone StateAccuracy_Frozen StateAccuracy_Silence StateAccuracy_Bleed StateAccuracy_Fire StateAccuracy_Cold StateAccuracy_Poisoning StateAccuracy_Shock StateAccuracy_All MaxCount None=-1
enum MonsterRaceGroupType | None Human Animal Sprite Devil Plant Undead Elf DarkElf Druid Dragon Intelligent Ghost Goblin Orc Ogre Troll Insect Lycan Giant Dwarf Monster ETC
enum MonsterStateType | None Stun Sleep Slow Stone Frozen Silence Berserker=100 Immune Growth FlagHolder GuildPvPRespawn OnePunch HolySwordQuest PartyExpBonus Return DropBoxMoveSpeed=150 DropBoxAttackSpeed DropBoxMaxHp DropBoxCriticalChance DropBoxEvadeChance DropBoxPhysicalAttack DropBoxMagicalAttack DropBoxPhysicalDefence DropBoxMagicalDefence PK=200 Peace ItemSetBuffStrengthen=300 ItemSetBuffStrengthen_1 ItemSetBuffStrengthen_2 ItemSetBuffStrengthen_3 ItemSetBuffStrengthen_4 ItemSetBuffStrengthen_5 ItemSetBuffStrengthen_6 ItemSetBuffStrengthen_7 ItemSetBuffStrengthen_8 ItemSetBuffStrengthen_9 ItemSetBuffStrengthen_10 ItemSetBuffStrengthen_11 ItemSetBuffStrengthen_12 ItemSetBuffStrengthen_13 ItemSetBuffStrengthen_14 ItemSetBuffStrengthen_15 ItemSetBuffGrade=350 ItemSetBuffGrade_C ItemSetBuffGrade_B ItemSetBuffGrade_A ItemSetBuffGrade_R ItemSetBuffGrade_RS DONOTUSEBELOW=1000000 Bleed Fire Cold Poisoning Shock Dark Charm Seal Disappear Sheep CheatHide NoState=-1
enum MonsterType | Monster Pet Gate DropBox CastleTower
enum MonsterWarpType | None Teleport Push Pull Dash BackDash
enum NoticeEventAction | None NoAction Store=100 Store_Package Store_Costume Store_Crystal Store_Gold Store_Summon Store_Consumption Store_Arena
enum NoticeType | None DirectMsg Notice Event
enum OptionSlotNum | Num1 Num2 Num3 Num4
enum PartyType | Field Dungeon
enum Platform | None Android=100 iOS=200 OneStore=300 GalaxyStore=400
enum RankType | Level BattlePower InfTower Arena ShowDownSingle JobLevel
enum RewardItemType | None Item Pet Vehicle ItemGroup PetGroup VehicleGroup ItemGroupQuest ItemGroupStore Reward SystemSupport=100 Gold=1000 Crystal WarpPoint ArenaPoint Topaz Mileage Exp SkyLight
enum RewardType | Exp Gold Crystal Mileage Topaz WarpPoint ArenaPoint SkyLight Cash=900 Material Level=1000 None=-1
enum ServerMsgNotify.MsgType | Toast MsgWindowOk
enum ShieldType | All Physical Magic
enum ShortcutSlotIdx | QuickSlot0 QuickSlotStartIdx=0 QuickSlot1 QuickSlot2 QuickSlot3 QuickSlot4 QuickSlot5 QuickSlot6 QuickSlot7 QuickSlot8 QuickSlot9 QuickSlot10 QuickSlot11 QuickSlot12 QuickSlot13 QuickSlot14 QuickSlot15 QuickSlot16 QuickSlot17 SkillSlotDefAttack=99 SkillSlot_1_0 SkillSlot_1_StartIdx=100 SkillSlot_1_1 SkillSlot_1_2 SkillSlot_1_3 SkillSlot_1_4 SkillSlot_1_5 SkillSlot_2_0=200 SkillSlot_2_StartIdx=200 SkillSlot_2_1 SkillSlot_2_2 SkillSlot_2_3 SkillSlot_2_4 SkillSlot_2_5 None=-1
enum ShowDownSingleSeasonPhase | InBattle OffSeason
enum ShowDownSingle_StateNotify.EventType | None BattleStarted DropBox Storm
enum SkillTargetInfo.Type | None Monster Pos Npc
enum SpecialEffectType | None RemoveShield RemoveGoodBufs RemoveBadBufs ConvertHpToMp ReduceDebuffTime RemoveAllDotDmg Taunt RemoveAbnormal
enum StoreMenuCategory | None Package Costume CostumeEncore Crystal Gold Summon Material Consumption Mileage Arena Topaz Guild NpcShop1 NpcShop2 NpcShop3 NpcShop4 NpcShop5 NpcShop6 NpcShop7 NpcShop8 NpcShop9 NpcRecipe_Jewelcrafting_1 NpcRecipe_Jewelcrafting_2 NpcRecipe_Blacksmithing_1 NpcRecipe_Blacksmithing_2 NpcRecipe_Leatherworking_1 NpcRecipe_Leatherworking_2 NpcRecipe_Tailoring_1 NpcRecipe_Tailoring_2 NpcRecipe_Alchemy_1 NpcRecipe_Alchemy_2 NpcRecipe_Alchemy_3 NpcRecipe_Alchemy_4 NpcRecipe_Asist_Essense_1 NpcRecipe_Asist_Essense_2 NpcRecipe_Asist_Cook_1 NpcRecipe_Asist_Cook_2 NpcRecipe_Asist_Cook_3 NpcRecipe_Asist_Cook_4 NpcRecipe_Asist_Cook_5 CollectorShop_costumeset_exchange_th CollectorShop_costumeacc_exchange_th CollectorShop_th_event_starbox CollectorShop_th_event_1year CollectorShop_ko_event_1year CollectorShop_gl_event_halloween CollectorShop_th_shop_event_halloween CollectorShop_th_shop_event_dec CollectorShop_th_shop_event_newyear CollectorShop_th_shop_event_valentine NpcShop99=111 CrystalShop=1000 GoldShop Additive CollectorShopBegin=2000 CollectorShop_TH_KELVOM CollectorShop_Snow_Flake CollectorShop_HPY_2021 CollectorShop_Valentine CollectorShop_Whiteday CollectorShop_Songkran CollectorShop_Event1 CollectorShop_Event2 CollectorShop_Event3 CollectorShop_Event4 CollectorShop_Event5 CollectorShop_2ndrequest CollectorShopEnd=2999 Sale=4000 Event Recommendation DayPackage WeekPackage Cosmetic Equipment OptionStone Pet Vehicle LegendSummon PetWindowSummon VehicleWindowSummon
enum StrengthenItem.EResult | Success Failed Destroyed
enum SystemSupport.SrcType | ItemBuy Reward
enum SystemSupport.SupportType | None ExpandInventory ExpandWarehouse
enum TutorialDungeon_StartBattle.Result.ResultType | Success AlreadyEntered
enum WarehouseSendItem.eResultState | Error Ok Full
enum WorldBoss_Enter.ResultCode | Success Closed TimeOver Level NotPermission
)";

// Returns the names in order, with their values where these don't count up: "None C=5 B A".
std::string valuesOf(const EnumNames& names) {
  // Grows by one name per entry. Its being empty also marks the first entry, which gets no space
  // in front, so the result has neither a leading nor a trailing space and can be compared with a
  // stored row as it is.
  std::string text;
  // The value an entry has if it simply counts up from the one before. It starts at 0, as C++
  // enumerations do, so a first name with value 0 is written bare, while Amount.Type, which starts
  // at 1, becomes "POINT=1 RATE".
  int next = 0;
  // The entries must come in the order of declaration, because a bare name has a meaning only
  // relative to the name before it. Sorted by value, or with aliases removed, the same enumeration
  // would give a different text and fail against its stored row.
  for (auto& [name, value] : names.entries()) {
    // The name is added before its value is looked at, so a changed name shows up in the
    // comparison even where the numbers stay the same. Two names that trade places are noticed in
    // the same way, although the set of values is unchanged.
    text += (text.empty() ? "" : " ") + name;
    // Written for gaps, for steps back and for aliases. In JobType, Mining is 1 and the next
    // expected value is 2, so Miner, which is 1 again, becomes "Miner=1". In AttributeType,
    // System=100 is followed by an expected 101, so NoDamage is written with its -1.
    if (value != next) text += "=" + std::to_string(value);
    // Counting goes on from the actual value, not from the number of names seen. For "None C=5 B
    // A" the expected values are 0, 1, 6 and 7: only C differs from its own, and B and A follow it
    // as 6 and 7. After "Miner=1" the next is 2 again, so Fishing stays bare.
    next = value + 1;
  }
  // Inserting a name in the middle adds just that name to the text, although the bare names behind
  // it all move up by one. The row must therefore be compared as a whole; a check for single names
  // would miss the shift.
  return text;
}

// Returns the layout text of each type found, under the name used in the table. It works in three
// stages: the character and the registered types are the starting points, a loop lists records
// until no new type turns up, and the structs and enumerations met on the way are added at the
// end. The last stage has to wait for the loop, since each listed record can bring in more of
// them.
std::map<std::string, std::string> currentLayouts() {
  // A map fits here for two reasons: the test can take out single entries by name, and what
  // remains comes out sorted, so suggested lines have the order of the table. Uppercase letters
  // sort before lowercase ones, which puts the "enum ..." rows behind the others.
  std::map<std::string, std::string> found;
  // One object serves for the whole walk, because it is more than a printer: while it lists the
  // fields of a record, it also collects the record types, structs and enumerations these refer
  // to. With a new one for each record, the types found on the way would be lost.
  Layout layout;
  // The character is handled by hand because it has no entry in the type tables that the walk
  // starts from. Without this step its own row would have no counterpart, and types that only the
  // character refers to wouldn't be reached.
  TeamInfo character;
  // Goes through the same sync() as reading and writing do, so it meets the fields that belong to
  // the format and needs no list of them here. A field added to the character is filled without a
  // change to this test.
  Filler filler;
  // Has to run before the character is listed. The records in the loop below are listed just as
  // make() returns them; this one is the exception and needs its contents first.
  character.sync(filler);  // an empty one can't be read
  // Besides giving the text for the character, this call puts the first nested record types into
  // layout.records, for example Inventory and through it later ItemSchema. The key is spelled as
  // in the table, since the test looks entries up by exactly this name.
  found["TeamInfo"] = layout.list(character);
  // Messages are starting points too, although they get no row here. Their fields lead to records
  // and enumerations that would otherwise be missed, such as Mail_ReceiveReward.ResultElem or
  // "enum Mail_SendMsg.Error". The types are added behind those that the character has brought in,
  // and a type that is there twice does no harm, because the loop below handles it once.
  for (auto set : {TypeSet::Messages, TypeSet::ServerRecords, TypeSet::BattleParams})
    for (auto& entry : typesOf(set)) layout.records.push_back(entry.type);
  // Types are told apart by the address of their description, not by name. The character is
  // entered from the start, since its text is already in the map: if a field led back to it, the
  // loop would otherwise make a second, unfilled one and try to list that.
  std::set<const RecordType*> seen{&recordType<TeamInfo>()};
  // The list serves as a stack that grows while it is worked on, so the loop tests for emptiness
  // instead of running over the elements; an iterator could become invalid when new types are
  // added. It ends because a type is listed at most once and there is a limited number of them.
  while (!layout.records.empty()) {
    // Takes the pointer itself, not a reference to the list element. The element is gone after the
    // next line, and the list may move its storage when nested types are added, but the type
    // description stays where it is.
    auto* type = layout.records.back();
    // The type must be taken off before its fields are listed. Listing adds nested types at the
    // back, so a later pop_back() would remove one of those unseen and leave the finished type in
    // the list.
    layout.records.pop_back();
    // insert() reports through second whether the type is new, so the test and the marking are one
    // step. ItemSchema, for instance, is registered and is also a field of Inventory and
    // RewardInfo, but is made and listed once. Marking it before its fields are listed also stops
    // records that contain each other from going round in circles.
    auto record = seen.insert(type).second ? type->make() : nullptr;
    // Null has two meanings here: the type was handled before, or make() returned no object for
    // it. In both cases there is nothing to list. A type of the second kind gets no text, so a row
    // for it would fail as having no counterpart.
    if (!record) continue;
    // The text holds names, types and order of the fields. Names matter for the comparison even
    // though the stored bytes don't have them: if taskIdx and cur of QuestInfo traded places, both
    // being int, only the names would show it. A plain renaming therefore fails as well and needs
    // its row changed.
    auto fields = layout.list(*record);
    // Messages are left out only now, after list() has run, because that call is what collects
    // their nested types. With the check further up, a record used by messages alone would never
    // be reached. The dotted name gives nested types the form used in the table, such as
    // OpenBox.ItemBox.
    if (!record.as<Message>()) found[dotted(type->name)] = fields;  // MessageList_test.cpp has the messages
  }
  // Structs are held by value and described along with the record around them, so they have no
  // turn in the loop; PosRot inside PosRotByTeamId is one. merge() moves the entries over without
  // copying and, if a name is in both maps, keeps the text that is already in found.
  found.merge(layout.structs);
  // Runs after the loop, when the enumerations of all listed records are known, including those of
  // messages. ItemType is passed over below, so it has no row although fields still show it, as in
  // "craftRecipes:list<enum ItemType>"; new item types therefore don't fail this test, while a
  // field that changes to another enumeration does.
  for (auto* names : layout.enums) {
    // The enclosing type is part of the key because short names repeat: Amount.Type and
    // SkillTargetInfo.Type are different enumerations, and ResultCode occurs in several messages.
    // An enumeration outside a type has an empty outer name and gets no dot, which gives "enum
    // Platform". Together with the prefix, the key reads the same as the type of a field, so a row
    // is easy to find from there.
    auto outer = names->outer().empty() ? "" : dotted(names->outer()) + ".";
    // The names of item types come from a table.
    if (names->type() != "ItemType") found["enum " + outer + std::string(names->type())] = valuesOf(*names);
  }
  // Contains nothing about where a type was found, so a record that moves from one message to
  // another keeps its text and its row. What remains to be told apart is only the name and the
  // layout.
  return found;
}

// Works in both directions. The rows are checked against the present types, which finds changed
// and removed ones, and what is left afterwards finds new ones. A renamed record is reported
// twice: its old row has no counterpart, and its new name is left over. For a wanted change, the
// row has to be edited along with the type.
TEST(RecordLayouts, MatchServersAndStoredCharacters) {
  // A copy of its own that can be changed, since the loop uses it up: an entry that has been
  // compared is removed, and the last statement relies on just the unmatched ones being left.
  auto all = currentLayouts();
  // The table is one raw string, so its line breaks are real characters and each row can be read
  // like a line of a text file. Nothing in it needs escaping, and a row can be pasted in as
  // printed.
  std::istringstream lines(layouts);
  // getline() drops the line break, so the stored text ends with its last field and compares equal
  // without trimming. The break after the last row doesn't produce one more empty line, because
  // reading stops at the end of the stream with nothing read.
  for (std::string line; std::getline(lines, line);) {
    // The raw string starts with a line break directly after its opening bracket, so the first
    // line read is empty. It has to be skipped: find() would return npos, npos + 3 wraps round to
    // 2, and substr(2) of an empty string throws, which would end the test before the first row.
    if (line.empty()) continue;
    // Finds the first separator, including the spaces on both sides, so a row needs exactly this
    // spacing. The spaces inside enumeration rows and after the commas of field lists don't count
    // as separators, since no bar stands between them.
    auto bar = line.find(" | ");
    // The 3 is the length of the separator. For "Amount | _type:enum Amount.Type, _val:float" the
    // bar is found at 6, so the name is the six characters before it and the layout starts at 9,
    // with the underscore of _type.
    auto name = line.substr(0, bar), stored = line.substr(bar + 3);
    // Takes the entry out of the map, or gives an empty handle if the name isn't there. Looking it
    // up without removing it would leave the finished entries for the last loop to report as new.
    // It also means that a name can have one row only: a second row of the same name would find
    // nothing and fail.
    auto found = all.extract(name);
    // A row whose type no longer exists is compared with an empty text. No row in the table has an
    // empty layout, so this can't match by accident, and the report shows the stored fields
    // against nothing. The handle has to be tested first, since an empty one has no mapped() value
    // to read.
    auto current = found ? found.mapped() : "";
    // Records a failure and goes on, so one run shows all the rows that differ instead of stopping
    // at the first. That helps when a shared base changes, since the fields of FieldBattleParam,
    // for example, appear at the start of many rows. The name is added because the two texts alone
    // don't tell which type they belong to.
    EXPECT_EQ(stored, current) << name << howToRelease;
  }
  // Reached by types that have a layout but no row, such as a new record or a new enumeration used
  // in a field. Each one is a separate failure, printed with the same separator that the loop
  // above splits at, so the part after the colon can be copied into the table unchanged. If all
  // entries were taken out above, nothing happens here.
  for (auto& [name, fields] : all) ADD_FAILURE() << "Add this line to the table above: " << name << " | " << fields;
}

}  // namespace
}  // namespace KelvoBattleLib
