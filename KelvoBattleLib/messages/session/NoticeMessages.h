#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {

struct ContentsLockInfoScheme;
struct EventDataInfo;
struct NoticeInfoScheme;
struct StoreLockInfoScheme;

struct GetNoticeList : Request<1169> {
  FIELDS()

  struct Result : Reply<1171> {
    List<Ref<NoticeInfoScheme>> infolist;
    FIELDS(infolist)
  };
};

struct Notice_DirectMsg : Push<1165> {
  Ref<NoticeInfoScheme> noticeInfo;
  FIELDS(noticeInfo)
};

struct Notice_DeleteMsg : Push<1167> {
  uint64_t uid = 0;
  FIELDS(uid)
};

struct GetContentsLockList : Request<1172> {
  FIELDS()

  struct Result : Reply<1176> {
    List<Ref<ContentsLockInfoScheme>> infolist;
    FIELDS(infolist)
  };
};

struct ContentsLock : Push<1164> {
  Ref<ContentsLockInfoScheme> lockInfo;
  FIELDS(lockInfo)
};

struct ContentsUnLock : Push<1173> {
  Ref<ContentsLockInfoScheme> lockInfo;
  FIELDS(lockInfo)
};

// The list itself is sent in pushes.
struct GetStoreLockList : Request<1174> {
  static constexpr int MaxSize = 8000;
  FIELDS()

  struct Result : Reply<1177> {
    int totalCount = 0;
    FIELDS(totalCount)
  };

  struct Result_StoreLock : Push<1488> {
    List<Ref<StoreLockInfoScheme>> infolist;
    int listState = 0;  // 0 for the first part, 2 for the last, 1 for those between
    FIELDS(infolist, listState)

    bool isStart() const { return listState == 0; }
    bool isProcessing() const { return listState == 1; }
    bool isEnd() const { return listState == 2; }
  };
};

// A store entry whose lock has changed.
struct StoreLockInfo : Push<1228> {
  Ref<StoreLockInfoScheme> storeLockInfo;
  FIELDS(storeLockInfo)
};

struct GetSpecialInfoList : Request<1398> {
  FIELDS()

  struct Result : Reply<1399> {
    List<Ref<EventDataInfo>> specialInfolist;
    FIELDS(specialInfolist)
  };
};

struct SpecialInfoList : Push<1397> {
  List<Ref<EventDataInfo>> specialInfolist;
  FIELDS(specialInfolist)
};

struct GlobalDropEventList : Push<1369> {
  List<Ref<EventDataInfo>> eventDataInfos;
  FIELDS(eventDataInfos)
};

struct BattleStatusTime : Request<1524> {
  // Current phase of a game mode.
  struct Info : Record {
    Text targetId;
    ContentType contentType{};
    Text raceType;
    int phase = 0;
    uint32_t endTime = 0;
    uint32_t startTime = 0;
    FIELDS(targetId, contentType, raceType, phase, endTime, startTime)
  };

  ContentType contentType{};
  uint32_t endTime = 0;
  FIELDS(contentType, endTime)

  struct Result : Reply<1526> {
    List<Ref<Info>> infoList;
    FIELDS(infoList)
  };
};

struct BattleStatusTimeNotify : Push<1525> {
  Ref<BattleStatusTime::Info> info;
  FIELDS(info)
};

struct PeriodExpireInfoNotify : Push<1180> {
  int expireType = 0;  // 0 item, 1 pet, 2 vehicle
  uint64_t expiredId = 0;
  FIELDS(expireType, expiredId)
};

struct ApplyOneStoreEvent : Request<1226> {
  FIELDS()

  struct Result : Reply<1227> {
    Text pin;  // the player's code for the promotion
    Text url;
    FIELDS(pin, url)
  };
};

}  // namespace KelvoBattleLib
