#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct AvatarGuildSchema;

// Reports that a request has failed. This isn't a reply: the index of the request is the last field.
struct ServerError : Push<77> {
  Text packet;
  Text msg;  // key in the text category "errormsgs"
  Text log;
  Text dump;
  Text stack;
  int reqPacketIdx = 0;
  FIELDS(packet, msg, log, dump, stack, reqPacketIdx)
};

struct ServerMsgNotify : Push<1370> {
  ENUM(MsgType, Toast, MsgWindowOk);
  MsgType msgType{};
  Text rawMsg;  // shown if it isn't empty; otherwise the text for category and key
  Text category;
  Text key;
  FIELDS(msgType, rawMsg, category, key)
};

// Asks the server to announce a prize to other players.
struct GachaSystemMsgNotify : Request<1541> {
  uint64_t itemUid = 0;
  FIELDS(itemUid)
};

// --- entries of the system log in the chat

// Base of the entries. The name of the type is written before the fields.
struct SystemMsgBase : Record {
  virtual std::string_view type() const = 0;
};
template <class T>
struct SystemMsg : SystemMsgBase {
  std::string_view type() const override { return typeName<T>(); }
};

struct ItemStrengthen : SystemMsg<ItemStrengthen> {
  Ref<AvatarGuildSchema> avt;
  ItemType itemType{};
  int strengthen = 0;
  FIELDS(avt, itemType, strengthen)
};

struct GetItem : SystemMsg<GetItem> {
  Ref<AvatarGuildSchema> avt;
  ItemType itemType{};
  int strengthen = 0;
  FIELDS(avt, itemType, strengthen)
};

struct GetPetVehicle : SystemMsg<GetPetVehicle> {
  ENUM(GetMethod, NormalPet, NormalVehicle, CombinePet, CombineVehicle);
  Ref<AvatarGuildSchema> avt;
  GradeType grade{};
  Text typeSid;
  GetMethod getMethod{};
  FIELDS(avt, grade, typeSid, getMethod)
};

struct GetCollection : SystemMsg<GetCollection> {
  Ref<AvatarGuildSchema> avt;
  int collectionId = 0;
  FIELDS(avt, collectionId)
};

struct PkNotify : SystemMsg<PkNotify> {
  Ref<AvatarGuildSchema> killer;
  Ref<AvatarGuildSchema> victim;
  FIELDS(killer, victim)
};

struct FieldBossKilledNotify : SystemMsg<FieldBossKilledNotify> {
  Text fieldId;
  RaceType bossType;
  Ref<AvatarGuildSchema> killer;
  List<ItemType> items;
  FIELDS(fieldId, bossType, killer, items)
};

struct InfTowerScore : SystemMsg<InfTowerScore> {
  Ref<AvatarGuildSchema> avt;
  int stage = 0;
  FIELDS(avt, stage)
};

struct DungeonSchedule : SystemMsg<DungeonSchedule> {
  BattleType battleType{};
  Text fieldId;
  Text evt;
  uint32_t time = 0;
  FIELDS(battleType, fieldId, evt, time)
};

struct EventSchedule : SystemMsg<EventSchedule> {
  Text evt;
  uint32_t time = 0;
  FIELDS(evt, time)
};

struct SeasonPhaseNotify : SystemMsg<SeasonPhaseNotify> {
  ContentType contentType{};
  int phase = 0;
  uint32_t phaseEndSec = 0;
  FIELDS(contentType, phase, phaseEndSec)
};

struct SystemMsgNotify : Push<1344> {
  Ref<SystemMsgBase> msg;  // null if this version doesn't have the type of the entry
  FIELDS_BY_HAND
};

}  // namespace KelvoBattleLib
