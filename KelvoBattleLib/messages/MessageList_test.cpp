#include <gtest/gtest.h>

#include <map>
#include <sstream>

#include "KelvoBattleLib/messages/MessageChecks.h"

namespace KelvoBattleLib {
namespace {

// What goes over the wire: code, message, kind and fields, as the servers know them.
constexpr const char* protocol[] = {
    R"(
77 | ServerError | push | packet:string, msg:string, log:string, dump:string, stack:string, reqPacketIdx:int
1344 | SystemMsgNotify | push | type:string
1370 | ServerMsgNotify | push | msgType:enum ServerMsgNotify.MsgType, rawMsg:string, category:string, key:string
1541 | GachaSystemMsgNotify | request | itemUid:ulong
)",
    R"(
241 | Auth | request, lobby | userNid:ulong, platformOtp:long, clientver:string, packetver:string, datahash:string
1038 | Auth.Result | reply | result:string, userNid:ulong, otp:long, loginLockType:uint, loginLockEndDate:uint, loginLockReason:uint, gameServerList:list<GameServerStatus>, recommendServerIdx:int, myCharacters:list<MyCharacter>, isManager:bool
243 | AuthToGameServer | request, lobby | accountType:int, accountId:string, userNid:ulong, otp:long, clientver:string, packetver:string, datahash:string
1040 | AuthToGameServer.Result | reply | authKey:int, duplicateGameSvrIdx:int, errmsg:string, ServerLocaleType:int, ServerIdx:int
1509 | AuthToGlobalServer | request, lobby | teamId:ulong, localeType:int, serverIdx:int, clientver:string, packetver:string, datahash:string
1510 | AuthToGlobalServer.Result | reply | errmsg:string
246 | GetGameServer | request, lobby | none
1043 | GetGameServer.Result | reply | gameServerAddr:string, battleStateId:string, fieldId:string
242 | SelectGameServer | request, lobby | gameServerIdx:int
1039 | SelectGameServer.Result | reply | error:string, waitingOrder:int, gameServerAddr:string
1363 | CancelSelectGameServer | request | none
1365 | CancelSelectGameServer.Result | reply | error:string
252 | ServerInfo | push | count:int
)",
    R"(
244 | GetTeamList | request, lobby | none
1041 | GetTeamList.Result | reply | teamlist:list<SimpleTeamInfo>, selectedTeamId:ulong
245 | SelectTeam | request, lobby | teamId:ulong, platform:enum Platform, fishingPoint:int
1428 | SelectTeam.ResultTeamInfo | push | buf:byte[]
1042 | SelectTeam.Result | reply | eventUserInfo:EventUserInfo, guildJoinState:GuildJoinStateSchema, userPurchases:list<UserPurchaseSchema>, friends:list<FriendInfo>, families:list<FamilyMemberInfo>
249 | CreateTeam | request, lobby | teamname:string, raceType:RaceType, initialCostumes:list<enum ItemType>, skipTutorial:bool
1046 | CreateTeam.Result | reply | error:enum CreateTeam.Error, teamlist:list<SimpleTeamInfo>
250 | DeleteTeam | request, lobby | teamId:ulong, forced:bool
1047 | DeleteTeam.Result | reply | teamlist:list<SimpleTeamInfo>
330 | GetDetailTeamInfo | request | id:ulong, name:string
1107 | GetDetailTeamInfo.Result | reply | teamInfo:DetailTeamInfo
251 | GoToSelectChr | request, lobby | none
1048 | GoToSelectChr.Result | reply | none
1224 | GoToLogin | request, lobby | none
1225 | GoToLogin.Result | reply | none
136 | LobbyAnimation | request | ani:string
962 | LobbyAnimation.Result | push | userId:ulong, ani:string
)",
    R"(
247 | Ping | request, lobby | sendTime:long, mobileCode:uint
1044 | Ping.Result | reply | sendTime:long, serverTick:long
248 | TimeSync | request, lobby | count:int, clienttick:long
1045 | TimeSync.Result | reply | count:int, clienttick:long, servertick:long, timebasis:DateTime, testTick:long
1330 | TimeSync.TestTickNotify | push | testTick:long
253 | AppPauseState | request, lobby | pauseStatus:bool, switchingApp:bool
)",
    R"(
143 | DataStore_Subscribe | request | storeType:int, key:string, version:string
144 | DataStore_Unsubscribe | request | storeType:int, key:string
145 | DataStore_DataNotify | push | storeType:int, key:string, buf:byte[], length:int
)",
    R"(
1169 | GetNoticeList | request | none
1171 | GetNoticeList.Result | reply | infolist:list<NoticeInfoScheme>
1165 | Notice_DirectMsg | push | noticeInfo:NoticeInfoScheme
1167 | Notice_DeleteMsg | push | uid:ulong
1172 | GetContentsLockList | request | none
1176 | GetContentsLockList.Result | reply | infolist:list<ContentsLockInfoScheme>
1164 | ContentsLock | push | lockInfo:ContentsLockInfoScheme
1173 | ContentsUnLock | push | lockInfo:ContentsLockInfoScheme
1174 | GetStoreLockList | request | none
1177 | GetStoreLockList.Result | reply | totalCount:int
1488 | GetStoreLockList.Result_StoreLock | push | infolist:list<StoreLockInfoScheme>, listState:int
1228 | StoreLockInfo | push | storeLockInfo:StoreLockInfoScheme
1398 | GetSpecialInfoList | request | none
1399 | GetSpecialInfoList.Result | reply | specialInfolist:list<EventDataInfo>
1397 | SpecialInfoList | push | specialInfolist:list<EventDataInfo>
1369 | GlobalDropEventList | push | eventDataInfos:list<EventDataInfo>
1524 | BattleStatusTime | request | contentType:enum ContentType, endTime:uint
1526 | BattleStatusTime.Result | reply | infoList:list<BattleStatusTime.Info>
1525 | BattleStatusTimeNotify | push | info:BattleStatusTime.Info
1180 | PeriodExpireInfoNotify | push | expireType:int, expiredId:ulong
1226 | ApplyOneStoreEvent | request | none
1227 | ApplyOneStoreEvent.Result | reply | pin:string, url:string
)",
    R"(
316 | ChangeOption | request | options:OptionSchema
1097 | ChangeOption.Result | reply | none
332 | ChangeShortcut | request | removeSlot:enum ShortcutSlotIdx, slot:enum ShortcutSlotIdx, value:int, autouse:bool
1109 | ChangeShortcut.Result | reply | none
1113 | ChangeShortcutAuto | request | onslot:enum ShortcutSlotIdx, offslot:enum ShortcutSlotIdx
1114 | ChangeShortcutAuto.Result | reply | onslot:enum ShortcutSlotIdx, offslot:enum ShortcutSlotIdx
327 | GetPhoto | request | photoId:ulong
1104 | GetPhoto.Result | reply | buf:byte[]
328 | SetPhoto | request | photoUid:ulong
1105 | SetPhoto.Notify | reply | teamId:ulong, photoUid:ulong
1313 | RegisterPhoto | request | stage:string
1314 | RegisterPhoto.Result | reply | key:ulong, accessKey:string, secretKey:string
329 | RegisterLicense | request | gender:sbyte, nation:sbyte, age:byte, address:string, photoUid:ulong, prefs:byte[]
1106 | RegisterLicense.Result | reply | license:string
)",
    R"(
103 | EnterBattleState | request | none
942 | EnterBattleState.Result | reply | length:int, buf:byte[], snapshot:BattleSnapshot, channelNumber:int
102 | BattleStateNotifyToClient | request | none
941 | BattleStateNotifyToClient.Result | push | globalServerAddr:string, fieldId:string
104 | StartArea | request | none
943 | StartArea.Result | push | none
105 | EndAreaRequest | request | area:int
944 | EndAreaRequest.Result | push | none
108 | AreaPreparedNotify | push | area:int, positions:list<PosRotByTeamId>, needPause:bool
109 | AreaStartedNotify | push | area:int, startTick:long
110 | AreaEndedNotify | push | area:int, winTeamFlag:int
)",
    R"(
89 | AddEntities | push | monSnapshots:list<EntitySnapshot>, spawned:bool
90 | RemoveEntities | push | uids:list<ulong>
211 | RefreshInfo | push | uid:ulong, snapshot:EntitySnapshot
99 | MonsterDieNotify | push | deadMonsterUid:ulong, damage:float, blowaway:bool, immidiately:bool
101 | MonsterLevelUpNotify | push | monsterUid:ulong, level:int
1267 | PeaceRecoverNotify | push | monsterUid:ulong, hp:float, mp:float
1268 | FatigueNotify | push | battleFatigue:float, battleFatigueSpeed:float, resrcFatigue:float, resrcFatigueSpeed:float
)",
    R"(
94 | MoveState | request | monsterUid:ulong, dirIdx:sbyte, pos:Vec3, riding:bool
936 | MoveState.Result | push | monsterUid:ulong, dirIdx:sbyte, pos:Vec3, vehicleType:string
117 | GetMoveState | request | monsterUid:ulong
953 | GetMoveState.Result | reply | pos:Vector3
92 | MoveAround | push | monsterUid:ulong, pos:Vector3
93 | StopMove | push | monsterUid:ulong, pos:Vec3
91 | FollowTarget | push | monsterUid:ulong, targetUid:ulong, followDist:float
1158 | MoveToTarget | request | monsterUid:ulong, pos:Vector3, target:SkillTarget, path:NavPath, moveToDist:float
1160 | MoveToTarget.Notify | push | monsterUid:ulong, pos:Vector3, path:NavPath, target:SkillTarget, moveToDist:float
)",
    R"(
106 | NetMsg_CmdReq | request | preExecute:bool, type:int, buf:byte[]
945 | NetMsg_CmdReq.Result | reply | none
946 | NetMsg_CmdReq.Notify | push | type:int, buf:byte[]
)",
    R"(
98 | SelectSkill | request | monsterUid:ulong, skillType:int, target:struct SkillTargetInfo, skillRunId:int
940 | SelectSkill.Result | reply | success:bool, mp:float, cooltimeRemain:float, cooltimeTotal:float, reqMana:Amount
1316 | SelectSkill.Notify | push | monsterUid:ulong, skillType:int, target:struct SkillTargetInfo, skillRunId:int
118 | SkillActivated | push | monsterUid:ulong, skillType:int, target:SkillTarget, skillRunId:int, pos:struct PosRot
119 | SkillDeactivated | push | monsterUid:ulong, skillType:int, skillRunId:int, terminated:bool
120 | SkillOperExecuted | push | monsterUid:ulong, skillType:int, operNum:byte, timingIdx:int, skillRunId:int, target:ulong, result:OperationResult
1303 | ProjectileCreateNotify | push | monsterUid:ulong, timingNum:int, skillType:int, projSyncDatas:list<ProjectileCreateNotify.ProjSyncData>
1335 | ProjectileExecuted | push | monsterUid:ulong, skillType:int, skillRunId:int, timingNum:int
1400 | DotDamageNotify | push | monsterUid:ulong, attackerUid:ulong, attackerLevel:int, dmgInfo:DamageInfo
1144 | LegacyStateAdded | push | monsterUid:ulong, stateUid:ulong, type:enum MonsterStateType, isGood:bool, units:list<SkillBuffUnit>, keepTicks:float, shield:MonsterShield
1223 | StateRemoved | push | monsterUid:ulong, stateIds:list<ulong>
97 | SetMainTarget | request | monsterUid:ulong, targetUid:ulong
939 | SetMainTarget.Result | reply | monsterUid:ulong, targetUid:ulong
96 | SetAutoBattle | request | monsterUid:ulong, autoBattle:bool
121 | SkillAutoUsingUpdate | request | skills:list<MonsterSkillInfo>
)",
    R"(
116 | Revive | request | crystalRevive:bool
1315 | Revive.Result | reply | none
1255 | Revive.StartNotify | reply | monsterUid:ulong, revivePos:Vector3, angle:float, hpRate:float, mpRate:float
1256 | Revive.EndNotify | reply | monsterUid:ulong, buf:byte[]
100 | RewardNotify | push | deadMonsterUid:?ulong, partyMemberUid:?ulong, reward:RewardInfo, inventoryFull:bool
)",
    R"(
162 | WarpToField | request | fieldId:string, portalId:string, questWarp:bool, useWarpPoint:bool
981 | WarpToField.Result | reply | none
1420 | WarpToPortal | request | fieldId:string, portalId:string
1421 | WarpToPortal.Result | reply | none
1253 | FieldChannelInfo | request | fieldId:string, currentChannelNumber:int
1254 | FieldChannelInfo.Result | reply | maxChannelNumber:int, channelUserCounts:list<int>
1251 | ChangeFieldChannel | request | fieldId:string, currentChannelNumber:int, newChannelNumber:int, kind:enum ChangeFieldChannel.Kind
1252 | ChangeFieldChannel.Result | reply | channelNumber:int
)",
    R"(
321 | HarvestCooltimesNotify | push | npcId:list<struct HarvestCooltime>
322 | HarvestResult | push | fieldId:string, npcUid:ulong, cooltime:float, success:bool, reward:RewardInfo, job:enum JobType, exp:int
323 | FishingResult | push | fieldId:string, npcUid:ulong, cooltime:float, reward:RewardInfo, job:enum JobType, exp:int
)",
    R"(
262 | LevelUpSkill | request | skillType:int
1057 | LevelUpSkill.Result | reply | level:byte, gold:long
263 | LevelUpMastery | request | masteryType:int
1058 | LevelUpMastery.Result | reply | masteryType:int, level:byte
324 | LevelUpJob | request | jobType:enum JobType
1101 | LevelUpJob.Result | reply | none
1220 | ResetSkillPoints | request | priceIdx:int
1221 | ResetSkillPoints.Result | reply | none
1423 | ChangeSkillPreset | request | skillPresetNumber:byte, skillPresetChangeTime:DateTime
1424 | ChangeSkillPreset.Result | reply | skillPresetNumber:byte, skillPresetChangeTime:DateTime
219 | ConsumeExp | request | type:enum ItemType, num:int
1020 | ConsumeExp.Result | reply | expInfo:GainExpInfo
)",
    R"(
134 | ChatPublic | request | msg:string, emotion:string
960 | ChatPublic.Result | reply | senderId:ulong, senderName:string, chaoGrade:enum ChaoticDefinition.ChaoGrade, msg:string, emotion:string
1338 | ChatWorld | request | globalChat:bool, msg:string, emotion:string
1340 | ChatWorld.Result | reply | globalChat:bool, avt:AvatarGuildSchema, msg:string, emotion:string, worldIdx:int
135 | ChatWhisper | request | receiver:ulong, msg:string, emotion:string
961 | ChatWhisper.Result | reply | senderId:ulong, senderName:string, chaoGrade:enum ChaoticDefinition.ChaoGrade, receiver:ulong, msg:string, emotion:string, sendTime:uint, isSystemMsg:bool
1262 | PartyChat | request | msg:string, emotion:string
1263 | PartyChat.Result | reply | senderId:ulong, senderName:string, msg:string, emotion:string
1249 | ChatChannelNotify | push | battleStateId:ulong, fieldId:string
)",
    R"(
169 | BlockUserAdd | request | teamId:ulong, teamName:string
983 | BlockUserAdd.Result | reply | teamId:ulong
170 | BlockUserRemove | request | teamId:ulong
984 | BlockUserRemove.Result | reply | teamId:ulong
1394 | BadUserReport | request | reporterId:ulong, badUserId:ulong
)",
    R"(
164 | FriendListAddRequest | request | friendId:ulong
165 | FriendListRemoveRequest | request | friendId:ulong
166 | FriendListAddNotify | push | friend:FriendInfo
167 | FriendListRemoveNotify | push | friendId:ulong, type:enum FriendType, eventType:enum FriendEventType
168 | FriendListChangeType | request | friendId:ulong, type:enum FriendType
982 | FriendListChangeType.Result | reply | friend:FriendInfo
)",
    R"(
173 | FriendPartyEnterNotify | push | member:FriendPartyMember
174 | FriendPartyLeaveNotify | push | teamId:ulong
175 | FriendPartyMemberStateNotify | push | teamId:ulong, state:FriendPartyMemberState
)",
    R"(
1238 | PartyCreate | request | none
1233 | PartyInvite | request | targetId:ulong
1241 | PartyInvite.Notify | push | partyId:ulong, invitor:ulong, invitorName:string, invitationChannelNumber:int
1342 | PartyInviteCancel | request | targetId:ulong
1343 | PartyInviteCancel.Notify | push | partyId:ulong
1326 | PartyInviteRejectUser | request | partyId:ulong
1325 | PartyInviteRejectUser.Notify | push | byOption:bool, targetName:string
1239 | PartyJoin | request | partyId:ulong
1257 | PartyJoin.Result | reply | expired:bool
1234 | PartyLeave | request | partyId:ulong
1235 | PartyBan | request | teamId:ulong
1339 | PartySetMaster | request | teamId:ulong
273 | PartyFollow | request | teamId:ulong
1062 | PartyFollow.Result | push | teamId:ulong
270 | PartyStateNotify | push | partyType:enum PartyType, members:list<PartyMember>
271 | PartyMemberStateNotify | push | partyType:enum PartyType, teamId:ulong, state:PartyMemberState
272 | PartyMemberLeaveNotify | push | partyType:enum PartyType, teamId:ulong
)",
    R"(
314 | SocialMembers | request | none
1095 | SocialMembers.Result | reply | data:SocialGroupInfo
311 | SocialMemberEnterNotify | push | member:SocialMember
312 | SocialMemberLeaveNotify | push | teamId:ulong
313 | SocialMemberBattleStateNotify | push | member:SocialMember
)",
    R"(
1495 | FamilyProposeRequest | request | targetId:ulong, ringType:int, memberType:enum FamilyMemberType
1496 | FamilyProposeAnswer | request | proposerId:ulong, accepted:bool
1497 | FamilyAdoptRequestToSpouse | request | targetId:ulong
1498 | FamilyAdoptAnswerToSpouse | request | targetId:ulong, accepted:bool
1499 | FamilyAdoptAnswerToParent | request | familyId:ulong, accepted:bool
1500 | FamilyDeleteChildRequestToSpouse | request | targetId:ulong
1501 | FamilyDeleteChildAnswerToSpouse | request | targetId:ulong, accepted:bool
1502 | FamilyRequestResult | reply | familyState:enum FamilyState, isApproved:bool
1445 | FamilyLeaveRequest | request | familyId:ulong, isDivorce:bool
1446 | FamilyLeaveRequest.Result | reply | none
1473 | FamilyChat | request | receiver:ulong, msg:string, emotion:string
1474 | FamilyChat.Result | reply | senderId:ulong, senderName:string, receiver:ulong, msg:string, emotion:string, sendTime:uint, isSystemMsg:bool
)",
    R"(
1470 | FamilyInfoLoadNotify | push | myMarriageFamily:Family, parentFamily:Family, requests:list<FamilySchema>
1476 | FamilyProposeNotify | push | messageType:enum FamilyProposeNotify.MessageType, name:string
1489 | FamilyMemberUpdateNotify | push | familyId:ulong, memberInfo:FamilyMemberInfo
1490 | FamilyAddRequestNotify | push | request:FamilySchema
1491 | FamilyDeleteRequestNotify | push | family:FamilySchema, is_child:bool
1492 | FamilyCreatedNotify | push | family:Family
1493 | FamilyDestroyedNotify | push | familyId:ulong, isDivorce:bool, requestorId:ulong
1494 | FamilyInfoNotify | push | family:FamilySchema
1440 | FamilyListAddNotify | push | familyId:ulong, member:FamilyMemberInfo
1441 | FamilyListRemoveNotify | push | familyId:ulong, memberId:ulong
)",
    R"(
254 | Mail_GetStatus | request | none
1049 | Mail_GetStatus.Result | reply | totalCount:int, lastTime:uint
255 | Mail_GetList | request | startTime:uint
1050 | Mail_GetList.Result | reply | mails:list<MailSchema>
256 | Mail_NewMail | request | none
1051 | Mail_NewMail.Result | push | mailTimeSec:uint
257 | Mail_Read | request | mailUids:list<ulong>
1052 | Mail_Read.Result | reply | none
258 | Mail_Delete | request | mailUids:list<ulong>
1053 | Mail_Delete.Result | reply | none
259 | Mail_ReceiveReward | request | mailUids:list<ulong>
1054 | Mail_ReceiveReward.Result | reply | results:list<Mail_ReceiveReward.ResultElem>, reward:RewardInfo
260 | Mail_SendMsg | request | title:string, msg:string, receiverName:string
1055 | Mail_SendMsg.Result | reply | error:enum Mail_SendMsg.Error
261 | Mail_SendGuild | request | title:string, msg:string
1056 | Mail_SendGuild.Result | reply | error:enum Mail_SendGuild.Error
)",
    R"(
1430 | DatingRequestRecommends | request | none
1434 | DatingRequestRecommends.Result | reply | recommends:list<AvatarGuildSchema>
1431 | DatingInvite | request | targetId:ulong
1435 | DatingInvite.Notify | push | invitationId:ulong, invitor:AvatarGuildSchema
1432 | DatingAccept | request | invitationId:ulong, accept:bool
1436 | DatingAccept.Notify | push | target:AvatarGuildSchema, accept:bool
1469 | DatingDungeon_Result | push | area:int, winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
)",
};

TEST(MessageList, IsWhatTheServersSpeak) {
  std::map<int, std::string> expected, actual;
  for (std::string section : protocol) {
    std::istringstream lines(section);
    for (std::string line; std::getline(lines, line);)
      if (!line.empty()) EXPECT_TRUE(expected.emplace(std::stoi(line), line).second) << line;
  }
  for (auto& entry : typesOf(TypeSet::Messages)) actual[entry.code] = printed(entry);
  for (auto& [code, line] : expected) EXPECT_EQ(actual[code], line);
  for (auto& [code, line] : actual) EXPECT_TRUE(expected.contains(code)) << line;
}

}  // namespace
}  // namespace KelvoBattleLib
