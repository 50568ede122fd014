#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

// Rules of the dungeon in which characters gather materials.
struct ResourceDungeonDefinition {
  static constexpr int PLAYER_CAPACITY = 60;
  static constexpr int REVIVED_IMMUNE_TIME = 20;
  static constexpr int HARVEST_MAX_COUNT = 50;
  static constexpr int TICKET_COUNTDOWN_TIME = 5;  // seconds
  static constexpr int64_t TICKET_COUNTDOWN_TICKS = TICKET_COUNTDOWN_TIME * ticksPerSecond;
  static constexpr float ALARM_TIMELEFT_COUNT = 30;
  static constexpr const char* ALARM_TIMELEFT_MESSAGE = "Alarm_TimeLeft";
  static constexpr const char* DAILY_RESET_TIME_NAME = "resource_dungeon_daily_reset_time";
  static constexpr int DAILY_RESET_TIME_HOURS = 0;

  // Returns the same maximum for all dungeons.
  static int GetAcquisitionMaxCount(const Text& /*dungeonId*/) { return HARVEST_MAX_COUNT; }
  static int DailyCount() { return TimeUtil::getGameDay(); }
};

}  // namespace KelvoBattleLib
