/*
 * Guards the message protocol with a written list of layouts and a pass over the registered
 * message types. The first test prints each registered message as one line of text and matches it
 * by code with the list, so that a changed, removed or added message shows up as a failure. The
 * second test hands each registered type to wireError and expects no error text. Both take their
 * messages from typesOf(TypeSet::Messages), so a message is covered once it is registered there.
 * The list is plain text that is parsed while the test runs, which makes its exact format part of
 * the test.
 */
#include <gtest/gtest.h>

#include <map>
#include <sstream>

#include "KelvoBattleLib/messages/MessageChecks.h"

namespace KelvoBattleLib {
namespace {

// All messages with code, name, kind and fields. They must match those of the servers.
constexpr const char* protocol[] = {
    // --- Message bases, server errors and system messages
    R"(
77 | ServerError | push | packet:string, msg:string, log:string, dump:string, stack:string, reqPacketIdx:int
1344 | SystemMsgNotify | push | type:string
1370 | ServerMsgNotify | push | msgType:enum ServerMsgNotify.MsgType, rawMsg:string, category:string, key:string
1541 | GachaSystemMsgNotify | request | itemUid:ulong
)",
    // --- Session and account messages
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
247 | Ping | request, lobby | sendTime:long, mobileCode:uint
1044 | Ping.Result | reply | sendTime:long, serverTick:long
248 | TimeSync | request, lobby | count:int, clienttick:long
1045 | TimeSync.Result | reply | count:int, clienttick:long, servertick:long, timebasis:DateTime, testTick:long
1330 | TimeSync.TestTickNotify | push | testTick:long
253 | AppPauseState | request, lobby | pauseStatus:bool, switchingApp:bool
143 | DataStore_Subscribe | request | storeType:int, key:string, version:string
144 | DataStore_Unsubscribe | request | storeType:int, key:string
145 | DataStore_DataNotify | push | storeType:int, key:string, buf:byte[], length:int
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
    // --- Battle and world messages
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
89 | AddEntities | push | monSnapshots:list<EntitySnapshot>, spawned:bool
90 | RemoveEntities | push | uids:list<ulong>
211 | RefreshInfo | push | uid:ulong, snapshot:EntitySnapshot
99 | MonsterDieNotify | push | deadMonsterUid:ulong, damage:float, blowaway:bool, immidiately:bool
101 | MonsterLevelUpNotify | push | monsterUid:ulong, level:int
1267 | PeaceRecoverNotify | push | monsterUid:ulong, hp:float, mp:float
1268 | FatigueNotify | push | battleFatigue:float, battleFatigueSpeed:float, resrcFatigue:float, resrcFatigueSpeed:float
94 | MoveState | request | monsterUid:ulong, dirIdx:sbyte, pos:Vec3, riding:bool
936 | MoveState.Result | push | monsterUid:ulong, dirIdx:sbyte, pos:Vec3, vehicleType:string
117 | GetMoveState | request | monsterUid:ulong
953 | GetMoveState.Result | reply | pos:Vector3
92 | MoveAround | push | monsterUid:ulong, pos:Vector3
93 | StopMove | push | monsterUid:ulong, pos:Vec3
91 | FollowTarget | push | monsterUid:ulong, targetUid:ulong, followDist:float
1158 | MoveToTarget | request | monsterUid:ulong, pos:Vector3, target:SkillTarget, path:NavPath, moveToDist:float
1160 | MoveToTarget.Notify | push | monsterUid:ulong, pos:Vector3, path:NavPath, target:SkillTarget, moveToDist:float
106 | NetMsg_CmdReq | request | preExecute:bool, type:int, buf:byte[]
945 | NetMsg_CmdReq.Result | reply | none
946 | NetMsg_CmdReq.Notify | push | type:int, buf:byte[]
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
116 | Revive | request | crystalRevive:bool
1315 | Revive.Result | reply | none
1255 | Revive.StartNotify | reply | monsterUid:ulong, revivePos:Vector3, angle:float, hpRate:float, mpRate:float
1256 | Revive.EndNotify | reply | monsterUid:ulong, buf:byte[]
100 | RewardNotify | push | deadMonsterUid:?ulong, partyMemberUid:?ulong, reward:RewardInfo, inventoryFull:bool
162 | WarpToField | request | fieldId:string, portalId:string, questWarp:bool, useWarpPoint:bool
981 | WarpToField.Result | reply | none
1420 | WarpToPortal | request | fieldId:string, portalId:string
1421 | WarpToPortal.Result | reply | none
1253 | FieldChannelInfo | request | fieldId:string, currentChannelNumber:int
1254 | FieldChannelInfo.Result | reply | maxChannelNumber:int, channelUserCounts:list<int>
1251 | ChangeFieldChannel | request | fieldId:string, currentChannelNumber:int, newChannelNumber:int, kind:enum ChangeFieldChannel.Kind
1252 | ChangeFieldChannel.Result | reply | channelNumber:int
321 | HarvestCooltimesNotify | push | npcId:list<struct HarvestCooltime>
322 | HarvestResult | push | fieldId:string, npcUid:ulong, cooltime:float, success:bool, reward:RewardInfo, job:enum JobType, exp:int
323 | FishingResult | push | fieldId:string, npcUid:ulong, cooltime:float, reward:RewardInfo, job:enum JobType, exp:int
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
    // --- Server-to-server messages
    R"(
1506 | S2S_Serverinfo | request | serverType:int, serverIdx:int, localeType:int
1511 | G2D_CreateGlobalDungeon | request | createTime:DateTime, paramBuf:byte[]
1527 | D2G_GlobalDungeonStateNotify | request | fieldId:string, createTime:DateTime, paramBuf:byte[]
1535 | G2D_EnterWaitingLine | request | teamId:ulong, fieldId:string
1538 | G2D_EnterWaitingLine.Result | reply | waitingNum:int
1536 | G2D_LeaveWaitingLine | request | teamId:ulong, fieldId:string
1515 | D2G_GlobalDungeonTicketNotify | request | teamId:ulong, waiting:int
1513 | G2D_GlobalDungeonEnter | request | teamId:ulong, fieldId:string
1514 | G2D_GlobalDungeonLeave | request | teamId:ulong
1516 | D2G_GetUserInfo | request | teamId:ulong
1518 | D2G_GetUserInfo.Result | reply | resultCode:enum D2G_GetUserInfo.ResultCode, userNid:ulong, accountType:int, isManager:bool, teamInfo:TeamInfo, battleStateId:ulong, sourceSessionIdx:uint
1523 | D2G_SaveUserXXX | request | teamId:ulong, queryType:int, seq:int, buf:byte[]
1519 | G2D_DetachUserRequest | request | teamId:ulong
1520 | D2G_DetachUserNotify | request | teamId:ulong, sessionIdx:uint
)",
    // --- Item and equipment messages
    R"(
218 | EquipItems | request | ids:list<ulong>, slots:list<int>
1019 | EquipItems.Result | reply | none
217 | UnequipItem | request | slotType:int
1018 | UnequipItem.Result | reply | none
228 | UseItem | request | itemType:enum ItemType, count:int
1029 | UseItem.Result | reply | monsterUid:ulong, stateUid:ulong, itemType:enum ItemType, ignoreResult:bool, hp:float, mp:float
1126 | UseTempObject | request | itemType:enum ItemType
1127 | UseTempObject.Result | reply | itemType:enum ItemType
1332 | LockItem | request | id:ulong, islocked:bool
1333 | LockItem.Result | reply | islocked:bool
1539 | FixItem | request | id:ulong, matType:int, isHide:bool
1540 | FixItem.Result | reply | id:ulong, matType:int, isHide:bool
215 | SellItems | request | sellTo:string, items:list<ulong>, mats:list<MaterialSchema>
1016 | SellItems.Result | reply | none
227 | OpenBox | request | itemBoxList:list<OpenBox.ItemBox>
1028 | OpenBox.Result | reply | reward:RewardInfo, openItemBoxList:list<OpenBox.ItemBox>
325 | ExpandInventory | request | none
1102 | ExpandInventory.Result | reply | inventoryCount:int
235 | MoveInventoryFromTemp | request | items:list<ulong>
1035 | MoveInventoryFromTemp.Result | reply | items:list<ulong>, expireds:list<ulong>
236 | TempItemExpired | request | itemId:list<ulong>
1036 | TempItemExpired.Result | reply | none
221 | StrengthenItem | request | itemId:ulong, stone:enum ItemType, durabledownGuardType:enum ItemType
1022 | StrengthenItem.Result | reply | item:ItemSchema, result:enum StrengthenItem.EResult
1544 | StrengthenItemMulti | request | targetStrengthen:int, itemIds:list<ulong>, stone:enum ItemType, durabledownGuardType:enum ItemType
1545 | StrengthenItemMulti.Result | reply | stoneCount:int, results:list<StrengthenItemMulti.ResultElem>
1323 | CombineItem | request | combindId:string, materials:list<MaterialSchema>, useBoost:bool
1324 | CombineItem.Result | reply | removed:list<MaterialSchema>, reward:RewardInfo, job:enum JobType, exp:int
1321 | InheritItem | request | srcItemUid:ulong, targetItemUid:ulong, useMaterial:bool, boostItemType:enum ItemType
1322 | InheritItem.Result | reply | srcItemRemoved:ulong, targetItem:ItemSchema
1317 | IdentifyItem | request | itemUid:ulong, highclass:bool
1318 | IdentifyItem.Result | reply | removed:list<MaterialSchema>, result:ItemSchema
1548 | ReidentifyItem | request | itemUids:list<ulong>, stoneType:enum ItemType
1549 | ReidentifyItem.Result | reply | removed:list<MaterialSchema>, results:list<ItemSchema>
223 | PromoteItem | request | itemId:ulong, composeItemId:ulong, stone:enum ItemType
1024 | PromoteItem.Result | reply | item:ItemSchema, success:bool, returnStones:list<MaterialSchema>
220 | LevelUpItem | request | itemId:ulong, items:list<ulong>, materials:list<MaterialSchema>
1021 | LevelUpItem.Result | reply | item:ItemSchema
222 | AddOptionToItem | request | itemId:ulong, stone:enum ItemType
1023 | AddOptionToItem.Result | reply | item:ItemSchema, newOptionSlot:int
1131 | DeleteOptionFromItem | request | itemId:ulong, slotNum:int, optionId:int
1132 | DeleteOptionFromItem.Result | reply | item:ItemSchema
1550 | ItemSlotAdds | request | sloatAddMaterialType:int, itemIds:list<ulong>
1551 | ItemSlotAdds.Result | reply | slotaddMaterialCount:int, results:list<ItemSlotAdds.ResultElem>
224 | RestoreItem | request | itemId:ulong, useSub:bool
1025 | RestoreItem.Result | reply | item:ItemSchema, removedType:enum ItemType, removedCount:int
1466 | ExtractItem | request | type:enum ExtractType, ids:list<ulong>, materials:dict<int,int>
1467 | ExtractItem.Result | reply | removed:list<ulong>, removedMaterials:dict<int,int>, addedMaterials:dict<int,int>
216 | CraftItem | request | itemType:enum ItemType, count:int
1017 | CraftItem.Result | reply | removed:list<MaterialSchema>, addedItems:list<ItemSchema>, addedMaterial:MaterialSchema, reward:RewardInfo, job:enum JobType, exp:int
225 | CreateRune | request | runeType:enum ItemType
1026 | CreateRune.Result | reply | rune:ItemSchema, stoneUsed:MaterialSchema
226 | UpgradeRune | request | runeId:ulong
1027 | UpgradeRune.Result | reply | rune:ItemSchema, stoneUsed:MaterialSchema
1379 | LoadWarehouse | request | none
1382 | LoadWarehouse.Result | reply | items:list<ItemSchema>, mats:list<MaterialSchema>
1385 | WarehouseItem | request | actionType:int, item_id:ulong
1387 | WarehouseItem.Result | reply | actionType:int, item_id:ulong
1386 | WarehouseMaterial | request | actionType:int, item_id:int, count:int
1388 | WarehouseMaterial.Result | reply | actionType:int, item_id:int, inven_count:int, warehouse_count:int
1392 | WarehouseSendItem | request | charNid:ulong, itemId:ulong
1393 | WarehouseSendItem.Result | reply | resultState:enum WarehouseSendItem.eResultState
)",
    // --- Pet, vehicle, store and exchange messages
    R"(
275 | ChangePet | request | petId:ulong
1064 | ChangePet.Result | reply | petId:ulong
288 | ChangePetName | request | petId:ulong, nameToChange:string
1076 | ChangePetName.Result | reply | none
1481 | LockPet | request | id:ulong, islocked:bool
1484 | LockPet.Result | reply | islocked:bool
281 | LevelUpPet | request | petId:ulong, itemUids:list<ulong>, materials:list<MaterialSchema>
1069 | LevelUpPet.Result | reply | pet:PetSchema
282 | StrengthenPet | request | petId:ulong, stones:list<enum ItemType>
1070 | StrengthenPet.Result | reply | pet:PetSchema, success:bool
283 | PromotePet | request | petId:ulong, composePetId:ulong, stones:list<enum ItemType>
1071 | PromotePet.Result | reply | pet:PetSchema, success:bool, returnStones:list<MaterialSchema>
290 | CombinePet | request | materialPets:list<ulong>
1078 | CombinePet.Result | reply | successCount:int, reward:RewardInfo, mailId:ulong
280 | GivePet | request | petId:ulong, materials:list<MaterialSchema>
1068 | GivePet.Result | reply | petInfo:PetSchema
276 | SellPet | request | petIds:list<ulong>
1065 | SellPet.Result | reply | none
284 | RecallPet | request | none
1072 | RecallPet.Result | reply | selectedPetId:ulong
278 | SendSearchPet | request | petIds:list<ulong>
1066 | SendSearchPet.Result | reply | searchEndTimes:list<SearchEndTime>
279 | RecvSearchPet | request | petId:ulong
1067 | RecvSearchPet.Result | reply | reward:RewardInfo
317 | ChangeVehicle | request | vehicleId:ulong
1098 | ChangeVehicle.Result | reply | vehicleId:ulong
318 | RideVehicle | request | vehicleId:ulong
1099 | RideVehicle.Result | push | monsterUid:ulong, vehicleType:string
1482 | LockVehicle | request | id:ulong, islocked:bool
1485 | LockVehicle.Result | reply | islocked:bool
1319 | LevelUpVehicle | request | vehicleId:ulong, itemUids:list<ulong>, materials:list<MaterialSchema>
1320 | LevelUpVehicle.Result | reply | vehicle:VehicleSchema
1247 | CombineVehicle | request | materialVehicles:list<ulong>
1248 | CombineVehicle.Result | reply | successCount:int, reward:RewardInfo, mailId:ulong
319 | SellVehicle | request | vehicleId:list<ulong>
1100 | SellVehicle.Result | reply | none
1336 | HideCostume | request | id:ulong, isHide:bool
1337 | HideCostume.Result | reply | isHide:bool
214 | BuyItem | request | storeId:string, targetId:ulong, priceIdx:int, amount:int, topazUse:int, nameToChange:string, skipResultEff:bool
1015 | BuyItem.Result | reply | storeId:string, result:enum BuyItem.ResultType, reward:RewardInfo, boughtTime:uint, priceMaterials:list<StorePriceMaterialElem>, mailSentTarget:ulong, amount:int
1542 | RebuyItem | request | type:enum RewardItemType, rebuySourceId:ulong, rebuyCount:int
1543 | RebuyItem.Result | reply | type:enum RewardItemType, rebuySourceId:ulong, reward:RewardInfo, rebuyCount:int
1182 | EventShop_Create | push | eventID:ulong, shopType:enum EventShopDefinition.ShopType, npcID:string, storeMenu:enum StoreMenuCategory, fieldID:string, position:Vector3, startTime:long, timeLeft:long
1183 | EventShop_Destroy | push | shopType:enum EventShopDefinition.ShopType, shopID:string
1184 | EventShop_Enter | request | shopType:enum EventShopDefinition.ShopType, shopID:string
1187 | EventShop_Enter.ResultEx | reply | shopType:enum EventShopDefinition.ShopType, shopID:string, success:bool, startTime:long, timeLeft:long, refreshCount:int, shopItems:list<EventShop_GetStatus.Result.ShopItem>
1178 | EventShop_RefreshItemList | request | shopType:enum EventShopDefinition.ShopType, shopID:string
1189 | EventShop_RefreshItemList.ResultEx | reply | shopType:enum EventShopDefinition.ShopType, shopID:string, success:bool, startTime:long, timeLeft:long, refreshCount:int, shopItems:list<EventShop_GetStatus.Result.ShopItem>
1186 | EventShop_BuyItem | request | shopType:enum EventShopDefinition.ShopType, shopID:string, selectableCount:int, storeId:string, targetId:ulong, priceIdx:int, amount:int, topazUse:int, nameToChange:string, skipResultEff:bool
1190 | EventShop_BuyItem.ResultEx | reply | shopType:enum EventShopDefinition.ShopType, shopID:string, selectableCount:int, storeId:string, result:enum BuyItem.ResultType, reward:RewardInfo, boughtTime:uint, priceMaterials:list<StorePriceMaterialElem>, mailSentTarget:ulong, amount:int
1185 | EventShop_Leave | request | shopType:enum EventShopDefinition.ShopType, shopID:string
1188 | EventShop_Leave.Result | reply | shopType:enum EventShopDefinition.ShopType, shopID:string
1201 | EventShop_Debug | push | kind:enum EventShop_Debug.Kind, eventID:ulong, shopType:enum EventShopDefinition.ShopType, startTime:uint, endTime:uint, contentJson:string
1203 | Exchange_MyStatus | request | none
1210 | Exchange_MyStatus.Result | reply | exchanges:list<ExchangeSchema>
1204 | Exchange_GetMarketPrice | request | itemType:enum ItemType, strengthen:int, grade:enum GradeType
1211 | Exchange_GetMarketPrice.Result | reply | itemType:enum ItemType, avgPrice:int, highestPrice:int
1205 | Exchange_Register | request | price:int, itemUid:ulong, itemType:enum ItemType, count:int
1212 | Exchange_Register.Result | reply | exchange:ExchangeSchema, invenMaterial:MaterialSchema
1206 | Exchange_Cancel | request | exchangeUid:ulong
1213 | Exchange_Cancel.Result | reply | item:ItemSchema, material:MaterialSchema
1217 | Exchange_Buy | request | exchangeUid:ulong
1219 | Exchange_Buy.Result | reply | item:ItemSchema, material:MaterialSchema
1222 | Exchange_NotifyState | push | none
1207 | Exchange_ReclaimCanceled | request | exchangeUid:ulong
1214 | Exchange_ReclaimCanceled.Result | reply | item:ItemSchema, material:MaterialSchema
1208 | Exchange_Withdraw | request | exchangeUid:ulong
1215 | Exchange_Withdraw.Result | reply | crystal:int
1209 | Exchange_Search | request | searchClass:int, itemType:enum ItemType, raceType:RaceType, strengthenMin:int, strengthenMax:int, gradeMin:enum GradeType, gradeMax:enum GradeType, orderType:enum ExchangeOrderType, page:int
1216 | Exchange_Search.Result | reply | list:list<ExchangeSchema>, total:int, page:int
)",
    // --- Developer cheat messages
    R"(
231 | CheatItem | request | type:enum ItemType, count:int, itemFlag:int, strengthen:byte, tier:byte, optionSlotNum:enum OptionSlotNum, invenCheck:byte
1031 | CheatItem.Result | reply | reward:RewardInfo
234 | CheatItemLevelUp | request | itemId:ulong, level:int
1034 | CheatItemLevelUp.Result | reply | newExp:int, newLevel:int
232 | CheatPoint | request | type:enum RewardType, count:long, replace:bool, platform:enum Platform
1032 | CheatPoint.Result | reply | reward:RewardInfo, exp:long
233 | CheatReward | request | rewardId:string, count:long, rewardReq:RewardInfo
1033 | CheatReward.Result | reply | rewards:list<RewardInfo>
230 | CheatCraft | request | itemType:enum ItemType, count:int, forceCall:bool
1376 | CheatBuy | request | storeId:string
1546 | CheatCollection | request | add:bool, collections:list<int>
1547 | CheatCollection.Result | reply | none
285 | CheatPetAdd | request | type:string, count:int
1073 | CheatPetAdd.Result | reply | info:list<PetSchema>
286 | CheatPetAddAll | request | none
1074 | CheatPetAddAll.Result | reply | info:list<PetSchema>
287 | CheatPetFatigue | request | filter:string, fatigue:float
1075 | CheatPetFatigue.Result | reply | ids:list<ulong>
112 | CheatVehicleAdd | request | type:string
948 | CheatVehicleAdd.Result | reply | info:VehicleSchema
113 | CheatVehicleRemove | request | filter:string
949 | CheatVehicleRemove.Result | reply | ids:list<ulong>
114 | CheatVehicleFatigue | request | filter:string, fatigue:float
950 | CheatVehicleFatigue.Result | reply | ids:list<ulong>
111 | CheatKillMonster | request | arg:string, targetUid:ulong
947 | CheatKillMonster.Result | reply | none
115 | CheatSpawnMonster | request | spawnInfoId:string, count:int, pos:Vec3
951 | CheatSpawnMonster.Result | reply | monsterUid:ulong
1250 | CheatInfTowerSpawnMonster | request | level:int, groupId:int, raceType:RaceType, count:int, pos:Vec3
122 | CheatServerCommand | request | cmd:string, arg0:string, arg1:string
954 | CheatServerCommand.Result | reply | msg:string, elapsed:float
303 | CheatQuest | request | args:list<string>
1090 | CheatQuest.Result | reply | msg:string, quests:list<QuestInfo>
289 | CheatAchievement | request | achievementId:int
1077 | CheatAchievement.Result | reply | none
1367 | CheatEvent | request | add:bool, eventDataInfo:list<EventDataInfo>
1411 | CheatFieldGuideReset | request | none
1413 | CheatFieldGuideReset.Result | reply | fieldGuideInfos:list<FieldGuideInfoSchema>
1418 | CheatFieldGuideClear | request | id:int
1419 | CheatFieldGuideClear.Result | reply | fieldGuideInfo:FieldGuideInfoSchema
1415 | CheatFieldGuideTimeSkip | request | add:int
1416 | CheatFieldGuideTimeSkip.Result | reply | none
1477 | CheatDivorce | request | id:ulong
1479 | CheatDivorce.Result | reply | none
1478 | CheatLeaveFamily | request | id:ulong
1480 | CheatLeaveFamily.Result | reply | none
)",
    // --- Chat, friend and party messages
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
169 | BlockUserAdd | request | teamId:ulong, teamName:string
983 | BlockUserAdd.Result | reply | teamId:ulong
170 | BlockUserRemove | request | teamId:ulong
984 | BlockUserRemove.Result | reply | teamId:ulong
1394 | BadUserReport | request | reporterId:ulong, badUserId:ulong
164 | FriendListAddRequest | request | friendId:ulong
165 | FriendListRemoveRequest | request | friendId:ulong
166 | FriendListAddNotify | push | friend:FriendInfo
167 | FriendListRemoveNotify | push | friendId:ulong, type:enum FriendType, eventType:enum FriendEventType
168 | FriendListChangeType | request | friendId:ulong, type:enum FriendType
982 | FriendListChangeType.Result | reply | friend:FriendInfo
173 | FriendPartyEnterNotify | push | member:FriendPartyMember
174 | FriendPartyLeaveNotify | push | teamId:ulong
175 | FriendPartyMemberStateNotify | push | teamId:ulong, state:FriendPartyMemberState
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
314 | SocialMembers | request | none
1095 | SocialMembers.Result | reply | data:SocialGroupInfo
311 | SocialMemberEnterNotify | push | member:SocialMember
312 | SocialMemberLeaveNotify | push | teamId:ulong
313 | SocialMemberBattleStateNotify | push | member:SocialMember
)",
    // --- Family, mail and dating messages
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
1430 | DatingRequestRecommends | request | none
1434 | DatingRequestRecommends.Result | reply | recommends:list<AvatarGuildSchema>
1431 | DatingInvite | request | targetId:ulong
1435 | DatingInvite.Notify | push | invitationId:ulong, invitor:AvatarGuildSchema
1432 | DatingAccept | request | invitationId:ulong, accept:bool
1436 | DatingAccept.Notify | push | target:AvatarGuildSchema, accept:bool
1469 | DatingDungeon_Result | push | area:int, winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
)",
    // --- Quest, achievement, event and field guide messages
    R"(
291 | AcceptQuest | request | questId:int
1079 | AcceptQuest.Result | reply | info:QuestInfo
297 | StartQuest | request | questId:int
1085 | StartQuest.Result | reply | none
292 | DropQuest | request | questId:int
1080 | DropQuest.Result | reply | none
300 | UpdateDialogQuest | request | questId:int
1087 | UpdateDialogQuest.Result | reply | none
301 | UpdateFollowQuest | request | questId:int
1088 | UpdateFollowQuest.Result | reply | none
1327 | UpdateLevelUpQuest | request | questId:int
1328 | UpdateLevelUpQuest.Result | reply | none
298 | VisitNpc | request | npcId:string, questId:int
1086 | VisitNpc.Result | reply | none
302 | ReceiveQuestReward | request | questId:int
1089 | ReceiveQuestReward.Result | reply | none
299 | UpdateQuestNotify | push | quests:list<QuestInfo>, rewards:list<RewardInfo>
305 | QuestCollectItemFailedNotify | push | questId:int, task:int
293 | RefreshDailyQuestList | request | none
1081 | RefreshDailyQuestList.Result | reply | info:QuestInfo, dailyQuestRemainCount:int, dailyQuestDay:int
294 | DailyQuestNotify | request | none
1082 | DailyQuestNotify.Result | push | none
295 | WeeklyQuestNotify | request | none
1083 | WeeklyQuestNotify.Result | push | info:WeeklyQuestInfo
296 | ReceiveWeeklyQuestPresent | request | idx:int
1084 | ReceiveWeeklyQuestPresent.Result | reply | reward:RewardInfo
78 | ReceiveAchievementReward | request | achievementId:int
928 | ReceiveAchievementReward.Result | reply | newstep:int, reward:RewardInfo
1243 | ReceiveAchievementRewardAll | request | achievementType:int
1244 | ReceiveAchievementRewardAll.Result | reply | newsteps:list<AchievementSchemaBase>, rewards:list<RewardInfo>
79 | AchievementAddProgressNotify | push | progress:dict<int,int>
80 | AchievementSetProgressNotify | push | progress:dict<int,int>
81 | AchievementResetDailyMission | push | day:int, lastLoginTime:uint
1334 | EventAchievementChangeNotify | push | eventList:list<EventDataSchema>
1193 | GetEventDataList | request | none
1196 | GetEventDataList.Result | reply | eventUserInfo:EventUserInfo, teamEvents:list<EventDataSchema>
1468 | GetEventDataList.Result_EventData | push | eventInfolist:list<EventDataInfo>, listState:int
1191 | EventData_NewData | push | eventDataInfos:list<EventDataInfo>
1192 | EventData_DeleteData | push | eventIds:list<ulong>
1199 | EventDataRewardRequest | request | eventId:ulong, day:byte
1200 | EventDataRewardRequest.Result | reply | deleteEventId:ulong, eventDataSchema:EventDataSchema, rewards:list<EventDataReward>
331 | ChangeTutorialState | request | tutorialStateType:long
1108 | ChangeTutorialState.Result | reply | tutorialState:long
1404 | FieldGuide_GetSpecialReward | request | type:enum FieldGuideType, id:int
1406 | FieldGuide_GetSpecialReward.Result | reply | reward:RewardInfo, rewardMailSent:bool
1405 | FieldGuide_SubmitCompleted | request | type:enum FieldGuideType, id:int
1407 | FieldGuide_SubmitCompleted.Result | reply | reward:RewardInfo, rewardMailSent:bool
1401 | FieldGuide_UpdateCompletingCount | push | type:enum FieldGuideType, tid:string, addCount:int, reset:bool
1425 | FieldguideStateNotify | push | phase:int, phaseEndSec:uint
140 | CollectionComplete | request | collectionId:int
966 | CollectionComplete.Result | reply | none
139 | CollectionImprint | request | collectionId:int, matIdx:int, itemIds:list<ulong>
965 | CollectionImprint.Result | reply | collectionId:int, counts:list<int>
146 | DiceStartNotify | push | diceId:ulong, reward:RewardInfo, endTime:uint
147 | DiceRollReq | request | diceId:ulong
969 | DiceRollReq.Result | push | diceId:ulong, teamName:string, diceVal:int
148 | DiceResultNotify | push | diceId:ulong, teamId:ulong, reward:RewardInfo
1240 | ActivateTrigger | request | triggerIndex:int
1242 | ActivateTrigger.Notify | push | teamId:ulong, triggerIndex:int
)",
    // --- Arena, showdown and ranking messages
    R"(
82 | Arena_GetInfo | request | none
929 | Arena_GetInfo.Result | reply | myRanking:uint, lastRank:RankSchema
84 | ArenaQueue_Enqueue | request | none
931 | ArenaQueue_Enqueue.Result | reply | rosterId:ulong, estTime:float
85 | ArenaQueue_Dequeue | request | none
932 | ArenaQueue_Dequeue.Result | reply | none
86 | Arena_EndBattle | request | randSeed:int, winTeam:int, battleTime:float
933 | Arena_EndBattle.Result | push | winTeamFlag:int, winnerArenaTeam:ArenaTeamSchema, loserArenaTeam:ArenaTeamSchema
83 | ArenaInfo_History | request | none
930 | ArenaInfo_History.Result | reply | histories:list<ArenaHistorySchema>
87 | ArenaInfo_GetTopRanks | request | none
934 | ArenaInfo_GetTopRanks.Result | reply | rankInfos:list<RankSchema>
88 | ArenaInfo_ClaimReward | request | none
935 | ArenaInfo_ClaimReward.Result | reply | claimedSeason:int, reward:RewardInfo
1282 | ShowDownSingle_GetInfo | request | none
1285 | ShowDownSingle_GetInfo.Result | reply | inBattle:bool, myRanking:uint, season:int, phase:enum ShowDownSingleSeasonPhase, phaseEndSec:uint, showDownSingle:ShowDownSingleTeamSchema
1283 | ShowDownSingle_Enqueue | request | none
1286 | ShowDownSingle_Enqueue.Result | reply | rosterId:ulong, estTime:float
1284 | ShowDownSingle_Dequeue | request | none
1287 | ShowDownSingle_Dequeue.Result | reply | none
1269 | ShowDownSingle_TestBattle | request | dungeonId:string, difficulty:int
1278 | ShowDownSingle_TestBattle.Result | reply | rosterId:ulong, estTime:float
1426 | ShowDownSingle_ClaimReward | request | none
1427 | ShowDownSingle_ClaimReward.Result | reply | showDown:ShowDownSingleTeamSchema, reward:RewardInfo
1271 | ShowDownSingle_StateNotify | push | evt:enum ShowDownSingle_StateNotify.EventType, teamId:ulong, killerId:ulong, param:ShowDownSingleBattleParam
1312 | ShowDownSingle_StormDamage | push | teamId:ulong, damage:float
1272 | ShowDownSingle_Result | push | killerId:ulong, position:uint, getRating:int, season:int, newRating:ShowDownSingleTeamSchema, reward:RewardInfo
1448 | ShowDownSingleSeasonStateNotify | push | season:int, phase:enum ShowDownSingleSeasonPhase, phaseEndSec:uint
1273 | ShowDownSingleStateNotify | push | season:int, phase:enum GuildPvPSeasonPhase, phaseEndSec:uint
1274 | GetShowDownSingleRanking | request | none
1280 | GetShowDownSingleRanking.Result | reply | rankings:list<RankSchema>
1230 | Rank_GetInfo | request | rankSid:enum RankType
1232 | Rank_GetInfo.Result | reply | myRanking:uint, myRankPoint:float, topRanks:list<RankSchema>
1345 | DamageRanking | push | elems:list<DamageRank.Elem>
1417 | PvpStateNotify | push | killer:AvatarGuildSchema, victim:AvatarGuildSchema
1264 | SetPKState | request | pkState:bool
)",
    // --- Guild messages
    R"(
178 | GuildCreate | request | name:string, mark:ulong
987 | GuildCreate.Result | reply | guildJoinState:GuildJoinStateSchema
179 | GuildDestroy | request | name:string
988 | GuildDestroy.Result | guild result | none
176 | GuildGetList | request | filter:string, page:int
985 | GuildGetList.Result | reply | guilds:list<GuildSchema>, guildMemberNums:list<int>
177 | GuildGetBasicInfo | request | id:ulong, guildName:string
986 | GuildGetBasicInfo.Result | reply | info:GuildSchema, chatNotice:string, members:list<GuildMemberInfo>, news:list<GuildNewsSchema>, inventory:dict<int,int>, castleOwned:string
184 | GuildGetMemberInfo | request | memberId:ulong
992 | GuildGetMemberInfo.Result | reply | monsterInfo:DetailTeamInfo
326 | GetAvatarGuild | request | teamId:ulong, hash:int
1103 | GetAvatarGuild.Result | reply | teamId:ulong, avatar:AvatarGuildSchema
186 | GuildRequestJoin | request | guildId:ulong
994 | GuildRequestJoin.Result | guild result | guildJoinState:GuildJoinStateSchema
995 | GuildRequestJoin.Notify | guild result | memberInfo:GuildMemberInfo
183 | GuildChangeMemberClassType | request | memberid:ulong, type:enum GuildSchema.MemberType, degrade:bool
991 | GuildChangeMemberClassType.Result | guild result | memberId:ulong, type:enum GuildSchema.MemberType
188 | GuildBanMember | request | memberid:ulong
997 | GuildBanMember.Result | guild result | memberId:ulong
187 | GuildLeave | request | none
996 | GuildLeave.Result | guild result | memberId:ulong
195 | GuildInfoChangedNotify | guild result | memberId:ulong, mark:ulong, guildName:string, joinState:GuildJoinStateSchema
182 | GuildChangeOption | request | joinType:enum GuildSchema.JoinType, notice:string, limitLevel:int, chatNotice:string
990 | GuildChangeOption.Result | guild result | joinType:enum GuildSchema.JoinType, notice:string, limitLevel:int, chatNotice:string
181 | GuildChangeMark | request | idx:ulong
989 | GuildChangeMark.Result | guild result | idx:ulong
190 | GuildDonate | request | mat:list<MaterialSchema>
999 | GuildDonate.Result | guild result | memberId:ulong, point:int, mat:list<MaterialSchema>
1503 | GuildGetDonateHistories | request | teamId:ulong
1505 | GuildGetDonateHistories.Result | reply | histories:list<GuildDonateHistory>
191 | GuildAttendance | request | none
1000 | GuildAttendance.Result | guild result | memberId:ulong, attendanceTime:uint, point:int
1162 | GuildMemberContributionNotify | guild result | list:list<GuildMemberContributionNotify.Elem>
180 | GuildSkylightNotify | guild result | skylight:int
185 | GetGuildHistory | request | guildId:ulong
993 | GetGuildHistory.Result | reply | histories:list<GuildHistoryInfo>
1161 | GuildNewsNotify | guild result | news:GuildNewsSchema, exp:int, totalExp:int
193 | GuildChat | request | msg:string, emotion:string
1001 | GuildChat.Result | guild result | chat:GuildChatItem
194 | GuildChatHistory | request | index:int
1002 | GuildChatHistory.Result | reply | totalCount:int, chatmsgs:list<GuildChatItem>
)",
    // --- Guild battle content messages
    R"(
1128 | CastleState_Subscribe | request | subscribe:bool
1129 | CastleStateNotify | push | phase:enum CastleInfo.Phase, phaseEndSec:uint, castles:list<CastleStateNotify.Info>
127 | CastleBattleBid_Request | request | castleId:string, bid:int
1130 | CastleBattleBid_Request.Result | reply | none
1163 | GuildCastleBidFailed | guild result | none
129 | CastleBattle_Enter | request | castleId:string
957 | CastleBattle_Enter.Result | reply | none
130 | CastleBattle_StateNotify | push | evt:enum CastleBattle_StateNotify.EventType, evtArg:ulong, evtArg02:ulong, teamFlag:int, param:CastleBattleParam
131 | CastleBattle_Result | push | castleId:string, winnerGuild:ulong, endTime:uint
199 | GetGuildRaidList | request | none
1005 | GetGuildRaidList.Result | guild result | list:list<GuildRaidSchema>, myParticipants:list<GuildRaidParticipant>
200 | GetGuildRaidDetail | request | raidId:ulong
1006 | GetGuildRaidDetail.Result | reply | dmgs:list<GuildRaidParticipant>
201 | CreateGuildRaid | request | fieldId:string
1007 | CreateGuildRaid.Result | guild result | info:GuildRaidSchema
189 | GuildParticipateRaid | request | raidId:int
998 | GuildParticipateRaid.Result | guild result | memberId:ulong
202 | EnterGuildRaidBattle | request | raidId:ulong
1008 | EnterGuildRaidBattle.Result | reply | battleParam:GuildRaidBattleParam
203 | LeaveGuildRaidBattle | request | raidId:ulong
1009 | LeaveGuildRaidBattle.Result | reply | none
206 | GuildRaidPlayerDied | push | monsterUid:ulong
207 | GuildRaidBattleResult | guild result | raidId:ulong, winTeamFlag:int, newexp:int
205 | ReceiveGuildRaidReward | request | raidId:ulong
1011 | ReceiveGuildRaidReward.Result | reply | reward:RewardInfo
1155 | GuildPvPStateNotify | push | season:int, phase:enum GuildPvPSeasonPhase, phaseEndSec:uint
1153 | GetGuildPvPRanking | request | none
1154 | GetGuildPvPRanking.Result | reply | season:int, phase:enum GuildPvPSeasonPhase, phaseEndSec:uint, rankings:list<GuildPvPRankingInfo>, myGuildPoint:int, myGuildPvPWin:int, myGuildPvPLose:int, myGuildPvPDraw:int, myGuildRank:uint
1156 | ReceiveGuildPvPRankingReward | request | none
1157 | ReceiveGuildPvPRankingReward.Result | reply | receivedSeason:int, reward:RewardInfo
197 | GuildPvPQueue_Dequeue | request | none
1004 | GuildPvPQueue_Dequeue.Result | reply | none
1139 | GuildPvP_TestBattle | request | dungeonId:string, difficulty:int
1141 | GuildPvP_TestBattle.Result | reply | rosterId:ulong, estTime:float
1150 | GuildPvPBattle_StateNotify | push | evt:enum GuildPvPBattle_StateNotify.EventType, teamId:ulong, flagId:ulong, flagPos:Vector3, param:GuildPvPBattleParam
1151 | GuildPvPBattle_Result | push | winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool, roomId:ulong
1290 | GuildBattleField_GetStatus | request | dungeonId:string
1297 | GuildBattleField_GetStatus.Result | reply | playerCount:int, playingCount:int, waitingCount:int
1291 | GuildBattleField_StartBattle | request | dungeonId:string
1298 | GuildBattleField_StartBattle.Result | reply | reservationNumber:int
1292 | GuildBattleField_Leave | request | none
1299 | GuildBattleField_Leave.Result | reply | success:bool
1293 | GuildBattleField_StartingNotify | push | startTime:long
1300 | GuildBattleField_SkyLightTowerStateNotify | push | remainCount:int, towerUid:ulong
1301 | GuildBattleField_SkyLightTowerRewardNotify | push | reward:RewardInfo, towerUid:ulong
1294 | GuildBattleField_Result | push | none
1456 | GuildUnionList | request | none
1465 | GuildUnionList.Result | reply | unions:list<GuildUnionSchema>
1455 | GuildUnionReuqestInfo | request | guildIds:list<ulong>
1464 | GuildUnionReuqestInfo.Result | guild result | guilds:list<GuildSchema>, guildsMemberCounts:list<int>
1449 | GuildUnionRequest | request | targetGuildId:ulong
1458 | GuildUnionRequest.Result | guild result | union:GuildUnionSchema, errorCode:int
1451 | GuildUnionRequestCancel | request | unionUids:list<ulong>
1460 | GuildUnionRequestCancel.Result | guild result | unionUids:list<ulong>
1452 | GuildUnionRequestReject | request | unionUids:list<ulong>
1461 | GuildUnionRequestReject.Result | guild result | unionUids:list<ulong>
1454 | GuildUnionReuqestAutoCancel | request | none
1463 | GuildUnionReuqestAutoCancel.Result | guild result | unionUids:list<ulong>
1450 | GuildUnionComplete | request | unionUid:ulong
1459 | GuildUnionComplete.Result | guild result | union:GuildUnionSchema, deleteReversUnion:GuildUnionSchema
1453 | GuildUnionDestroy | request | unionUid:ulong
1462 | GuildUnionDestroy.Result | guild result | unionUid:ulong
1486 | GuildUnionChat | request | msg:string, emotion:string, guildIds:list<ulong>
1487 | GuildUnionChat.Result | guild result | chat:GuildUnionChatItem
1346 | GetGuildExpDungeonList | request | none
1354 | GetGuildExpDungeonList.Result | guild result | list:list<GuildExpDungeonSchema>
1348 | CreateGuildExpDungeon | request | fieldId:string
1356 | CreateGuildExpDungeon.Result | guild result | info:GuildExpDungeonSchema
1349 | EnterGuildExpDungeonBattle | request | dungeonId:ulong
1357 | EnterGuildExpDungeonBattle.Result | reply | battleParam:GuildExpDungeonBattleParam
1350 | LeaveGuildExpDungeonBattle | request | dungeonId:ulong
1358 | LeaveGuildExpDungeonBattle.Result | reply | none
1361 | GuildExpDungeonResult | guild result | dungeonId:ulong, newexp:int
)",
    // --- Dungeon and content messages
    R"(
265 | NormalDungeon_StartBattle | request | dungeonId:string
1060 | NormalDungeon_StartBattle.Result | reply | none
266 | NormalDungeon_Result | request | none
1061 | NormalDungeon_Result.Result | push | reward:RewardInfo
267 | NormalDungeonRemainCountNotify | push | remainCount:int
160 | ExpDungeon_StartBattle | request | dungeonId:string, difficulty:int
979 | ExpDungeon_StartBattle.Result | reply | none
161 | ExpDungeon_Result | request | none
980 | ExpDungeon_Result.Result | push | area:int, winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
141 | DailyDungeon_StartBattle | request | dungeonId:string, difficulty:int
967 | DailyDungeon_StartBattle.Result | reply | none
142 | DailyDungeon_Result | request | none
968 | DailyDungeon_Result.Result | push | area:int, winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
132 | ChaosDungeon_StartBattle | request | dungeonId:ulong
958 | ChaosDungeon_StartBattle.Result | reply | result:enum ChaosDungeon_StartBattle.Result.ResultType
133 | ChaosDungeon_Result | request | none
959 | ChaosDungeon_Result.Result | push | area:int, winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
306 | QuestDungeon_StartBattle | request | questId:int, dungeonId:string
1091 | QuestDungeon_StartBattle.Result | reply | none
307 | QuestDungeon_Result | request | none
1092 | QuestDungeon_Result.Result | push | area:int, winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
1118 | TutorialDungeon_StartBattle | request | fieldId:string
1124 | TutorialDungeon_StartBattle.Result | reply | result:enum TutorialDungeon_StartBattle.Result.ResultType
1119 | TutorialDungeon_Result | request | none
1125 | TutorialDungeon_Result.Result | push | none
123 | BossDungeon_Result | push | area:int, winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
1390 | DungeonRoomGetList | request | dungeonId:string, difficulty:int
1391 | DungeonRoomGetList.Result | reply | rooms:list<DungeonRoomInfo>
149 | DungeonRoomCreate | request | dungeonId:string, difficulty:int
158 | DungeonQueue_Enqueue | request | dungeonId:string, roomId:ulong, createIfNotExist:bool, difficulty:int
977 | DungeonQueue_Enqueue.Result | reply | result:enum DungeonQueue_Enqueue.ResultCode, roomId:ulong, dungeonId:string, difficulty:int, isPublic:bool, isAutoStart:bool
159 | DungeonQueue_Dequeue | request | none
978 | DungeonQueue_Dequeue.Result | reply | none
151 | DungeonRoomEnterNotify | push | roomId:ulong, masterId:ulong, enteringTeams:list<AvatarGuildSchema>
152 | DungeonRoomLeaveNotify | push | roomId:ulong, masterId:ulong, leavingTeam:ulong
150 | DungeonRoomChangeOption | request | isPublic:bool, isAutoStart:bool
970 | DungeonRoomChangeOption.Notify | push | isPublic:bool, isAutoStart:bool
153 | DungeonRoomChat | request | roomId:ulong, msg:string, emotion:string
971 | DungeonRoomChat.Notify | reply | roomId:ulong, senderId:ulong, senderName:string, msg:string, emotion:string
157 | DungeonRoomInvite | request | roomId:ulong, invitee:ulong
975 | DungeonRoomInvite.Result | reply | result:enum DungeonRoomInvite.ResultCode
976 | DungeonRoomInvite.Notify | push | dungeonId:string, difficulty:int, roomId:ulong, invitor:AvatarGuildSchema
156 | DungeonRoomBan | request | teamId:ulong
974 | DungeonRoomBan.Notify | push | none
155 | DungeonRoomReady | request | none
154 | DungeonRoomStart | request | none
1138 | DungeonRoomStart.FindingMatchNotify | push | none
972 | DungeonRoomStart.WillBeStartedNotify | push | battleId:ulong, startingTick:long
973 | DungeonRoomStart.CanceledNotify | push | none
1258 | AddPaidTickets | request | contentType:enum ContentType
1261 | AddPaidTickets.Result | reply | ticket:TicketSchema
1259 | TicketUsedNotify | push | ticket:TicketSchema
1181 | CreateTicketDungeon | request | itemType:enum ItemType
1304 | DungeonTicketUsedNotify | push | itemType:enum ItemType
1115 | ResourceDungeon_GetStatus | request | dungeonId:string
1122 | ResourceDungeon_GetStatus.Result | reply | playerCount:int, playingCount:int, waitingCount:int
308 | ResourceDungeon_StartBattle | request | dungeonId:string
1093 | ResourceDungeon_StartBattle.Result | reply | reservationNumber:int
1116 | ResourceDungeon_Leave | request | none
1123 | ResourceDungeon_Leave.Result | reply | success:bool
1117 | ResourceDungeon_StartingNotify | push | startTime:long
1135 | ResourceDungeon_Alarm_TimeLeft | push | timeLeft:float, message:string
1136 | ResourceDungeon_Alarm_KickOut | push | message:string
1142 | ResourceDungeon_AcquisitionNotify | push | acquisitionCurrentCount:int, acquisitionMaxCount:int
1143 | ResourceDungeon_AcquireDenialNotify | push | amount:int
1148 | ResourceDungeon_AcquisitionDailyReset | push | acquisitionCurrentCount:int, acquisitionMaxCount:int
1159 | ResourceDungeon_BreakItems | push | itemIDs:list<ulong>
208 | InfTower_StartBattle | request | none
1012 | InfTower_StartBattle.Result | reply | none
1245 | InfTower_StageNotify | push | stage:int, wave:int
209 | InfTower_Result | request | none
1013 | InfTower_Result.Result | push | stageRecord:int, reward:RewardInfo, rewardMailSent:bool
210 | InfTower_Exit | request | none
1305 | WorldBoss_Enter | request | dungeonIndex:int, dungeonId:string
1310 | WorldBoss_Enter.Result | reply | resultCode:enum WorldBoss_Enter.ResultCode, dungeonIndex:int, dungeonId:string
1307 | WorldBoss_Result | push | winTeamFlag:int, reward:RewardInfo, rewardMailSent:bool
1531 | GlobalField_GetState | request | none
1532 | GlobalField_GetState.Result | reply | openedFieldId:string
1533 | GlobalField_EnterWaitingLine | request | dungeonId:string
1537 | GlobalField_EnterWaitingLine.Result | reply | waitingNum:int
1534 | GlobalField_LeaveWaitingLine | request | dungeonId:string
1528 | GlobalField_Enter | request | dungeonId:string
1530 | GlobalField_Enter.Result | reply | resultCode:enum GlobalField_Enter.ResultCode, dungeonId:string
1529 | GlobalField_Result | push | none
)",
};

// Works by elimination: the registered messages are collected by code, each line of the list takes
// its message out again, and what remains has no line. Three kinds of difference come out of this.
// A changed name, kind or field gives two lines that differ, a removed message gives a line
// compared with an empty text, and a new message is left over at the end. A message that merely
// gets another code fails twice, once as removed under the old code and once as new under the
// other.
TEST(MessageList, MatchesTheServers) {
  // Holds the printed line of each message that no line of the list has claimed yet. The code is
  // the key because it is the one part of a line that can be looked up when the name or the fields
  // have changed. As the map is ordered, the messages left over at the end are reported by
  // ascending code.
  std::map<int, std::string> actual;
  // The line is built from a new instance of the type, so it reflects the fields that the message
  // really syncs. GoToSelectChr.Result has none of its own and gives "1048 | GoToSelectChr.Result
  // | reply | none". Head fields such as packetIdx are not among the printed fields; the kind in
  // the third column stands for them. If two entries had the same code, the later one would
  // replace the earlier one here, and just one line could still match.
  for (auto& entry : typesOf(TypeSet::Messages)) actual[entry.code] = printed(entry);
  // The sections merely group the list for the reader. Messages are found by code, so a line can
  // move within its section or to another one without changing the result. The headings stand
  // outside the string literals and therefore are not parsed as lines. A message that extends
  // another one has the fields of both written out: EventShop_BuyItem lists shopType, shopID and
  // selectableCount, then the seven fields of BuyItem from storeId to skipResultEff.
  for (std::string section : protocol) {
    // A new stream for each section begins without the end-of-file state in which reading the
    // previous section stops.
    std::istringstream lines(section);
    // getline drops the line break but keeps everything else, and the comparison below is exact. A
    // space at the end of a line, a different separator or fields in another order therefore count
    // as a difference. Field order has to count, because fields are synced one after the other.
    for (std::string line; std::getline(lines, line);) {
      // Each literal begins with a line break right after its opening parenthesis, so the first
      // line read from a section is empty. It has to be skipped, because std::stoi throws when it
      // finds no number. Blank lines between messages are allowed for the same reason, but any
      // other text without a leading number would end the test with an exception.
      if (line.empty()) continue;
      // std::stoi reads the digits at the start and stops at the space, so "1041 |
      // GetTeamList.Result | ..." gives 1041. extract then moves the entry out of the map and
      // returns a handle to it, or an empty handle if the code is not there. Taking the entry out
      // is what leaves just the unlisted messages for the loop at the end. It also exposes a code
      // that is listed twice: the second line finds nothing and fails.
      auto built = actual.extract(std::stoi(line));
      // The listed line must stay the first argument, because howToRelease speaks of "the first of
      // these layouts" and means the one in the list, which is printed first on failure. An empty
      // handle is compared as an empty text, which cannot equal a line that has passed the check
      // above, so a listed message that is no longer registered fails too. EXPECT_EQ lets the loop
      // continue after a failure, so one run shows all the lines that differ.
      EXPECT_EQ(line, built ? built.mapped() : "") << howToRelease;
    }
  }
  // This has to wait until all sections have been read, since a message could still be claimed by
  // a later one. What is left is registered but not listed. The failure text starts with the
  // printed line in the same format as the list, so it can be copied there as it stands once the
  // release steps have been followed. ADD_FAILURE does not stop the loop, so several new messages
  // are reported together.
  for (auto& [code, line] : actual)
    ADD_FAILURE() << line << "\nThis message is new. Follow docs/releases.md, then add it to the list "
                  << "in this test.";
}

// Complements the comparison above, which looks at the described layout and not at transferred
// data. It goes through the registered types and not through the written list, so a new message is
// checked here even before it has a line there, and a failure here is independent of how the list
// is kept.
TEST(MessageList, AllMessagesAreUnchangedAfterWritingAndReading) {
  // wireError takes the type itself and returns a text, where an empty one means success.
  // Comparing that text, instead of a yes or no, puts the description of the problem into the
  // failure output. The check does not abort at the first failing type, so the remaining messages
  // are still examined in the same run.
  for (auto& entry : typesOf(TypeSet::Messages)) EXPECT_EQ(wireError(*entry.type), "");
}

}  // namespace
}  // namespace KelvoBattleLib
