/*
 * Messages for moving between fields, switching channels, harvesting and fishing. Each Request
 * nests the Result that answers it, while the Push messages have no reply type. A Result with
 * empty FIELDS() brings no values of its own.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// A declaration is enough here because the messages hold it only through Ref.
struct RewardInfo;

// --- warps and channels

struct WarpToField : Request<162> {
  Text fieldId;
  Text portalId;
  bool questWarp = false;
  bool useWarpPoint = false;
  FIELDS(fieldId, portalId, questWarp, useWarpPoint)

  struct Result : Reply<981> {
    FIELDS()
  };
};

struct WarpToPortal : Request<1420> {
  Text fieldId;
  Text portalId;
  FIELDS(fieldId, portalId)

  struct Result : Reply<1421> {
    FIELDS()
  };
};

struct FieldChannelInfo : Request<1253> {
  Text fieldId;
  int currentChannelNumber = -1;
  FIELDS(fieldId, currentChannelNumber)

  struct Result : Reply<1254> {
    int maxChannelNumber = -1;
    // Starts as an empty list rather than an absent one.
    List<int> channelUserCounts = empty;
    FIELDS(maxChannelNumber, channelUserCounts)
  };
};

struct ChangeFieldChannel : Request<1251> {
  ENUM(Kind, UI, Party);
  Text fieldId;
  int currentChannelNumber = -1;
  int newChannelNumber = -1;
  Kind changeKind{};
  // The member is called changeKind, but the message names it "kind", so renaming the member
  // leaves that name alone.
  FIELDS(fieldId, currentChannelNumber, newChannelNumber, named("kind", changeKind))

  struct Result : Reply<1252> {
    int channelNumber = -1;
    FIELDS(channelNumber)
  };
};

// --- harvest and fishing

struct HarvestCooltime {
  uint64_t npcUid = 0;
  // A point in time, not a duration, so it stays right however late the message is read.
  uint32_t until = 0;  // Unix seconds
  FIELDS(npcUid, until)
};

struct HarvestCooltimesNotify : Push<321> {
  List<HarvestCooltime> cooltimes;
  // Named "npcId" in the message although it holds the whole list, each entry with its own npcUid
  // and end time.
  FIELDS(named("npcId", cooltimes))
};

struct HarvestResult : Push<322> {
  Text fieldId;
  uint64_t npcUid = 0;
  float cooltime = 0;
  bool success = false;
  Ref<RewardInfo> reward;
  JobType job{};
  int exp = 0;
  FIELDS(fieldId, npcUid, cooltime, success, reward, job, exp)
};

struct FishingResult : Push<323> {
  Text fieldId;
  uint64_t npcUid = 0;
  float cooltime = 0;
  Ref<RewardInfo> reward;
  JobType job{};
  int exp = 0;
  FIELDS(fieldId, npcUid, cooltime, reward, job, exp)
};

}  // namespace KelvoBattleLib
