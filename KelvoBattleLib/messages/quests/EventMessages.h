#pragma once
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {

struct EventDataInfo;
struct EventDataSchema;
struct EventUserInfo;
struct RewardInfo;

struct GetEventDataList : Request<1193> {
  static constexpr int MaxSize = 8000;
  FIELDS()

  struct Result : Reply<1196> {
    Ref<EventUserInfo> eventUserInfo;
    List<Ref<EventDataSchema>> teamEvents;
    FIELDS(eventUserInfo, teamEvents)
  };

  // Part of the list of events. The first part clears the client's list, and the last part makes the new one take
  // effect. Either may be empty.
  struct Result_EventData : Push<1468> {
    List<Ref<EventDataInfo>> eventInfolist;
    int listState = 0;
    FIELDS(eventInfolist, listState)

    bool isStart() const { return listState == 0; }
    bool isProcessing() const { return listState == 1; }
    bool isEnd() const { return listState == 2; }
  };
};

struct EventData_NewData : Push<1191> {
  List<Ref<EventDataInfo>> eventDataInfos;
  FIELDS(eventDataInfos)
};

struct EventData_DeleteData : Push<1192> {
  List<uint64_t> eventIds;
  FIELDS(eventIds)
};

// Reward for one day of an event.
struct EventDataReward : Record {
  uint64_t eventId = 0;
  uint8_t day = 0;
  Ref<RewardInfo> reward;
  FIELDS(eventId, day, reward)
};

struct EventDataRewardRequest : Request<1199> {
  uint64_t eventId = 0;
  uint8_t day = 0;
  FIELDS(eventId, day)

  struct Result : Reply<1200> {
    uint64_t deleteEventId = 0;
    Ref<EventDataSchema> eventDataSchema;
    List<Ref<EventDataReward>> rewards;
    FIELDS(deleteEventId, eventDataSchema, rewards)
  };
};

}  // namespace KelvoBattleLib
