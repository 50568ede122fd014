#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {

struct UserSchema : SchemaBase {
  TYPE_CODE(343)
  int userNid = 0;
  FIELDS(base<SchemaBase>(this), userNid)
};

struct ServerConfigSchema : SchemaBase {
  TYPE_CODE(411)
  FIELDS(base<SchemaBase>(this))
};

// The account's mileage.
struct UserPointsSchema : SchemaBase {
  TYPE_CODE(1483)
  int64_t mileage = 0;
  FIELDS(base<SchemaBase>(this), mileage)
};

// Disables a feature, or the part of it that lockSubInfo names. Sent by the server.
struct ContentsLockInfoScheme : SchemaBase {
  TYPE_CODE(1302)
  ENUM(LockType, None, Lock, Disable, BattleType);

  ContentLockType contentLockType{};
  Text lockSubInfo;
  LockType lockType{};
  FIELDS(base<SchemaBase>(this), contentLockType, lockSubInfo, lockType)

  // Returns the key of a lock. A new lock replaces an earlier one with the same key.
  static std::string getSearchKey(ContentLockType lockType, std::string_view subInfo);
  std::string getSearchKey() const { return getSearchKey(contentLockType, lockSubInfo); }
};

// Locks a store entry. Sent by the server.
struct StoreLockInfoScheme : SchemaBase {
  TYPE_CODE(1229)
  Text storeId;
  int lockType = 0;  // 0 removes the lock, 1 locks the entry, 2 disables it
  FIELDS(base<SchemaBase>(this), storeId, lockType)

  int getSize() const { return storeId.length() + 4; }  // approximate size in a message, in bytes
};

struct ChannelStatus {
  Text name;
  int status = 0;
};

struct DeliveryMsg {
  Text type;
  Text sender;
  Text title;
  Text message;
};

ENUM(NoticeType, None, DirectMsg, Notice, Event);
// The store tab that a notice opens.
ENUM(NoticeEventAction, None, NoAction, Store = 100, Store_Package, Store_Costume, Store_Crystal, Store_Gold,
     Store_Summon, Store_Consumption, Store_Arena);

struct NoticeInfoScheme : SchemaBase {
  TYPE_CODE(1170)
  uint64_t uid = 0;
  NoticeType type{};
  Text title;
  Text contents;
  NoticeEventAction eventAction{};
  uint32_t startTime = 0;
  uint32_t endTime = 0;
  uint32_t repeatCount = 0;
  uint32_t repeatTerm = 0;  // in minutes
  int viewOrder = 0;
  FIELDS(base<SchemaBase>(this), uid, type, title, contents, eventAction, startTime, endTime, repeatCount, repeatTerm,
         viewOrder)

  bool isDirectMsg() const { return type == NoticeType::DirectMsg; }
  bool isNoticeMsg() const { return type == NoticeType::Notice; }
  bool isEventMsg() const { return type == NoticeType::Event; }
  bool isWebImage() const { return contents.view().find("http") != std::string_view::npos; }
};

}  // namespace KelvoBattleLib
