#pragma once
#include <array>
#include <optional>

#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"

namespace KelvoBattleLib {

struct EventDataSchema;
struct MailRewardItem;
struct QuestInfo;

ENUM(EventDataType, None, Attendance_7 = 11, Attendance_14 = 13, ReturnUser = 21, Connect = 31, StarterPack = 41,
     Achievement = 51, GlobalDrop = 61, Hottime = 71, PremiumPass = 81, NpcSummon = 101, HuntNpcSummon);

// Store entries that open an event name its kind by one of these, in any letter case.
namespace EventDataTypeString {
inline constexpr std::string_view StarterPack = "starter", LevelCheckAchievement = "levelcheck",
                                  PremiumPass = "premiumpass";
}  // namespace EventDataTypeString

// Whether progress is held for the account or for each character.
ENUM(EventRestrictType, None, User, Character);

// Reward of an event, and what a player does for it.
struct EventRewardItemUnit : Record {
  int pos = 0;  // in the event's list; progress is counted by it
  int dayOrStep = 0;
  AchievementTaskType achievementTaskType{};
  Text achievementTarget;
  int condition = 0;
  bool accumulate = false;
  bool allDay = false;
  float rate = 0;
  Ref<MailRewardItem> rewardItem;
  FIELDS(pos, dayOrStep, achievementTaskType, achievementTarget, condition, accumulate, allDay, rate, rewardItem)

  int getSize() const;  // about as much as it takes on the wire
};

// The rewards of an event, sorted into its steps.
struct EventSteps {
  using Units = List<Ref<EventRewardItemUnit>>;
  int max = -1;
  List<int> keys = empty;  // ascending
  Dict<int, Units> units = empty;
  Units allDay = empty;  // those that come on every day
};

// Server event with its times and rewards; a player's progress in it is an EventDataSchema.
struct EventDataInfo : Record {
  uint64_t eventId = 0;
  int serverIdx = 0;
  EventRestrictType restrictType{};
  EventDataType eventType{};
  uint32_t startTime = 0;
  uint32_t endTime = 0;
  int activeTimeStartHour = 0;
  int activeTimeEndHour = 0;
  bool useActiveTime = false;
  int checkValue = 0;
  uint32_t subType = 0;
  Text title;
  Text message;
  Text bgurl;
  List<Ref<EventRewardItemUnit>> rewards = empty;
  FIELDS(eventId, serverIdx, restrictType, eventType, startTime, endTime, activeTimeStartHour, activeTimeEndHour,
         useActiveTime, checkValue, subType, title, message, bgurl, rewards)

  // --- its rewards. They are sorted into steps on the first question; what is inserted later isn't among them.

  using Units = EventSteps::Units;
  ENUM(IncludeRewardType, None, IncludeAllDays, AllRewards);  // with those of all days, of all steps

  const List<int>& getRewardStepKeys() const { return steps().keys; }
  int GetMaxRewardNum() const { return steps().max; }  // the last step, or the number of days
  Units GetRewardItems(int num, IncludeRewardType includeType = IncludeRewardType::None) const;  // days count from 1
  // Steps, or days of events that count days, whose reward the player can take now. A starter pack gives each by
  // itself, all others every one up to that which is asked for.
  List<int> getEarnedSteps(const EventDataSchema& record) const;
  AchievementTaskType getFirstAchievementTaskType() const;

  // --- when it runs

  bool isActivated(uint32_t curSec) const;  // its hours of the day count, too
  bool ValidEventTime(uint32_t curSec) const { return startTime <= curSec && curSec <= endTime; }
  bool isTodayProgressAble() const;  // a premium pass has a day for each part

  static constexpr int StartPackMaxPeriod = 7;  // days that a starter pack stays after its last one
  bool isDeleteAble_StartPack_Time(const EventDataSchema& eventDataSchema) const;
  bool isDeleteAble_StartPack_Reward(const EventDataSchema& eventDataSchema) const;  // all were taken

  // --- kinds of events

  bool isConnectVisible() const { return eventType == EventDataType::Connect && subType == 0; }
  bool isStoreCtrlAchievement() const { return eventType == EventDataType::Achievement && checkValue != 0; }
  bool isStoreCtrlPremiumPass() const { return eventType == EventDataType::PremiumPass && checkValue != 0; }
  // Achievements with a task that only events have; None asks for any of these.
  bool isSpecialType(AchievementTaskType checkType = AchievementTaskType::None) const;
  bool isSpecialQuest() const { return isSpecialType(AchievementTaskType::SpecialQuest); }
  bool isSpecialCraft() const { return isSpecialType(AchievementTaskType::SpecialCraft); }
  bool isSpecialNewCharGift() const { return isSpecialType(AchievementTaskType::SpecialNewCharGift); }
  static bool isEventAbleType(EventDataType type);  // players take part in it

  // --- for servers, which keep each reward as a JSON text

  void insertReward(int pos, const Text& rewardStr);
  // None for a text that gives nothing; one that can't be read is logged.
  static Ref<EventRewardItemUnit> ConverterRewardInfo(EventDataType eventType, int pos, const Text& rewardStr);
  bool updateMessages(const Text& title, const Text& bodyMsg, const Text& bgUrl);  // whether one is new
  int getSize() const;

 private:
  const EventSteps& steps() const;
  int stepOf(const EventRewardItemUnit& unit) const;
  mutable std::optional<EventSteps> steps_;
};

// Progress in one event; Id is the account's or the character's.
struct EventDataSchema : SchemaBase {
  TYPE_CODE(1195)
  static constexpr int MaxProgressSlotCount = 28;

  EventDataSchema() = default;
  EventDataSchema(uint64_t usernId, uint64_t event);
  EventDataSchema(uint64_t usernId, const EventDataInfo& event);  // who begins to take part

  uint64_t eventId = 0;
  int serveridx = 0;
  int day = 0;
  int rewardedDay = 0;                               // the last step whose reward was taken; -1 before the first one
  int64_t rewardInfoBit = 0;                         // days whose reward was taken
  std::array<int, MaxProgressSlotCount> progress{};  // by the position of the reward that watches it
  uint32_t startTime = 0;
  void sync(ISynchronizer& s) override;

  bool checkRewardInfoBit(int day) const;
  void passRewardInfoBit(int day);
  // Progress only rises.
  int getProgressByPos(int pos) const { return hasPos(pos) ? progress[pos] : 0; }
  void setProgressByPos(int pos, int setValue);
  void addProgressByPos(int pos, int addValue);
  // Some events follow a quest.
  void applyByQuestInfo(const QuestInfo& info);
  Ref<QuestInfo> BuildQuestInfo() const;

  static std::string BuildAllWhere(uint64_t owner) { return BuildWhere(owner); }

 private:
  static bool hasPos(int pos) { return pos >= 0 && pos < MaxProgressSlotCount; }
};

// A character's or an account's events. The first takes over what the server sent, and answers the record that is held.
Ref<EventDataSchema> updateEventData(List<Ref<EventDataSchema>>& held, const Ref<EventDataSchema>& record);
Ref<EventDataSchema> findEventData(const List<Ref<EventDataSchema>>& held, uint64_t eventId);

struct EventDataUserSchema : SchemaBase {
  TYPE_CODE(1194)
  EventDataUserSchema() = default;
  explicit EventDataUserSchema(uint64_t usernId) { Id = usernId; }

  int checkedGameDay = 0;  // the last one whose start the account's events have seen
  FIELDS(base<SchemaBase>(this), checkedGameDay)
};

// The account's part in the events.
struct EventUserInfo : Record {
  Ref<EventDataUserSchema> info;
  List<Ref<EventDataSchema>> eventList;
  FIELDS(info, eventList)

  uint64_t usernid() const { return info->Id; }
  Ref<EventDataSchema> GetEventDataSchema(uint64_t eventId) const { return findEventData(eventList, eventId); }
  Ref<EventDataSchema> updateEventDataSchema(const Ref<EventDataSchema>& record) {
    return updateEventData(eventList, record);
  }
};

}  // namespace KelvoBattleLib
