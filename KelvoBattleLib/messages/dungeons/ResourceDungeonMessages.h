#pragma once
#include "KelvoBattleLib/battle/ResourceDungeonDefinition.h"
#include "KelvoBattleLib/messages/Message.h"

// Dungeon in which characters gather materials for as long as their tickets last. It has a waiting line.
namespace KelvoBattleLib {

struct ResourceDungeon_GetStatus : Request<1115> {
  Text dungeonId;
  FIELDS(dungeonId)

  struct Result : Reply<1122> {
    int playerCount = 0;  // playing and waiting
    int playingCount = 0;
    int waitingCount = 0;
    FIELDS(playerCount, playingCount, waitingCount)
  };
};

// Enters the waiting line.
struct ResourceDungeon_StartBattle : Request<308> {
  Text dungeonId;
  FIELDS(dungeonId)

  struct Result : Reply<1093> {
    static constexpr int NONE = 0;
    int reservationNumber = NONE;
    FIELDS(reservationNumber)
  };
};

// Leaves the waiting line or the dungeon.
struct ResourceDungeon_Leave : Request<1116> {
  FIELDS()

  struct Result : Reply<1123> {
    bool success = false;
    FIELDS(success)
  };
};

struct ResourceDungeon_StartingNotify : Push<1117> {
  int64_t startTime = 0;
  FIELDS(startTime)
};

struct ResourceDungeon_Alarm_TimeLeft : Push<1135> {
  float timeLeft = ResourceDungeonDefinition::ALARM_TIMELEFT_COUNT;
  Text message = ResourceDungeonDefinition::ALARM_TIMELEFT_MESSAGE;
  FIELDS(timeLeft, message)
  friend std::string toText(const ResourceDungeon_Alarm_TimeLeft& alarm);
};

// The character has to leave.
struct ResourceDungeon_Alarm_KickOut : Push<1136> {
  Text message = "Alarm_KickOut";
  FIELDS(message)
  friend std::string toText(const ResourceDungeon_Alarm_KickOut& alarm);
};

// Number of resources gathered today, and the daily maximum.
struct ResourceDungeon_AcquisitionNotify : Push<1142> {
  int acquisitionCurrentCount = 0;
  int acquisitionMaxCount = 0;
  FIELDS(acquisitionCurrentCount, acquisitionMaxCount)
  friend std::string toText(const ResourceDungeon_AcquisitionNotify& message);
};

struct ResourceDungeon_AcquireDenialNotify : Push<1143> {
  int amount = 0;
  FIELDS(amount)
  friend std::string toText(const ResourceDungeon_AcquireDenialNotify& message);
};

struct ResourceDungeon_AcquisitionDailyReset : Push<1148> {
  int acquisitionCurrentCount = 0;
  int acquisitionMaxCount = 0;
  FIELDS(acquisitionCurrentCount, acquisitionMaxCount)
  friend std::string toText(const ResourceDungeon_AcquisitionDailyReset& message);
};

struct ResourceDungeon_BreakItems : Push<1159> {
  List<uint64_t> itemIDs = empty;
  FIELDS(itemIDs)
  friend std::string toText(const ResourceDungeon_BreakItems& message);
};

}  // namespace KelvoBattleLib
