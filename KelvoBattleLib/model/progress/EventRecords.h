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

// What a Hottime event improves. The event has it as its subType.
ENUM(HotTimeType, None, Exp, FieldDrop, ItemCombine, ItemStrengthen, PetCombine, VehicleCombine, CraftGrade, CraftTier,
     CraftSocket);

// Names of event types in store entries that open an event. Case is ignored.
namespace EventDataTypeString {
inline constexpr std::string_view StarterPack = "starter", LevelCheckAchievement = "levelcheck",
                                  PremiumPass = "premiumpass";
}  // namespace EventDataTypeString

// Whether progress is stored for the account or for each character.
ENUM(EventRestrictType, None, User, Character);

// A reward of an event, and what the player has to do for it.
struct EventRewardItemUnit : Record {
  int pos = 0;  // position in the event's list; also the index of the progress
  int dayOrStep = 0;
  AchievementTaskType achievementTaskType{};
  Text achievementTarget;
  int condition = 0;
  bool accumulate = false;
  bool allDay = false;
  float rate = 0;
  Ref<MailRewardItem> rewardItem;
  FIELDS(pos, dayOrStep, achievementTaskType, achievementTarget, condition, accumulate, allDay, rate, rewardItem)

  int getSize() const;  // approximate size on the wire, in bytes
};

// The rewards of an event, grouped by step.
struct EventSteps {
  using Units = List<Ref<EventRewardItemUnit>>;
  int max = -1;
  List<int> keys = empty;  // ascending
  Dict<int, Units> units = empty;
  Units allDay = empty;  // rewards for every day
};

// A server event with its times and rewards. A player's progress in it is stored in an EventDataSchema.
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

  // --- rewards (the first query groups them into steps; rewards inserted later are ignored)

  using Units = EventSteps::Units;
  // IncludeAllDays adds the rewards for every day, AllRewards also those of all other steps.
  ENUM(IncludeRewardType, None, IncludeAllDays, AllRewards);

  const List<int>& getRewardStepKeys() const { return steps().keys; }
  int GetMaxRewardNum() const { return steps().max; }  // the last step, or the number of days
  Units GetRewardItems(int num, IncludeRewardType includeType = IncludeRewardType::None) const;  // days count from 1
  // Returns the steps, or days, whose reward the player can claim now. In a starter pack each day is claimed
  // separately; in all other events, claiming a step also claims those before it.
  List<int> getEarnedSteps(const EventDataSchema& record) const;
  AchievementTaskType getFirstAchievementTaskType() const;

  // --- times

  bool isActivated(uint32_t curSec) const;  // also checks the active hours of the day
  bool ValidEventTime(uint32_t curSec) const { return startTime <= curSec && curSec <= endTime; }
  bool isTodayProgressAble() const;  // for a premium pass, only true on the day of this part

  static constexpr int StartPackMaxPeriod = 7;  // days that a starter pack is kept after its last day
  bool isDeleteAble_StartPack_Time(const EventDataSchema& eventDataSchema) const;
  bool isDeleteAble_StartPack_Reward(const EventDataSchema& eventDataSchema) const;  // all rewards were claimed

  // --- event types

  bool isConnectVisible() const { return eventType == EventDataType::Connect && subType == 0; }
  bool isStoreCtrlAchievement() const { return eventType == EventDataType::Achievement && checkValue != 0; }
  bool isStoreCtrlPremiumPass() const { return eventType == EventDataType::PremiumPass && checkValue != 0; }
  // Returns whether this is an achievement event with the given event-only task. None accepts any of those tasks.
  bool isSpecialType(AchievementTaskType checkType = AchievementTaskType::None) const;
  bool isSpecialQuest() const { return isSpecialType(AchievementTaskType::SpecialQuest); }
  bool isSpecialCraft() const { return isSpecialType(AchievementTaskType::SpecialCraft); }
  bool isSpecialNewCharGift() const { return isSpecialType(AchievementTaskType::SpecialNewCharGift); }
  static bool isEventAbleType(EventDataType type);  // whether players take part in such events

  // --- server only; rewards are stored as JSON

  void insertReward(int pos, const Text& rewardStr);
  // Returns null if the JSON contains no reward. Logs JSON that can't be read.
  static Ref<EventRewardItemUnit> ConverterRewardInfo(EventDataType eventType, int pos, const Text& rewardStr);
  // Returns whether anything has changed.
  bool updateMessages(const Text& title, const Text& bodyMsg, const Text& bgUrl);
  int getSize() const;

 private:
  const EventSteps& steps() const;
  int stepOf(const EventRewardItemUnit& unit) const;
  mutable std::optional<EventSteps> steps_;
};

// A player's progress in one event. Id is that of the account or the character.
struct EventDataSchema : SchemaBase {
  TYPE_CODE(1195)
  static constexpr int MaxProgressSlotCount = 28;

  EventDataSchema() = default;
  EventDataSchema(uint64_t usernId, uint64_t event);
  EventDataSchema(uint64_t usernId, const EventDataInfo& event);  // starts taking part now

  uint64_t eventId = 0;
  int serveridx = 0;
  int day = 0;
  int rewardedDay = 0;                               // last step or day that was claimed; steps start at -1
  int64_t rewardInfoBit = 0;                         // one bit for each day whose reward was claimed
  std::array<int, MaxProgressSlotCount> progress{};  // indexed by EventRewardItemUnit::pos
  uint32_t startTime = 0;
  void sync(ISynchronizer& s) override;

  bool checkRewardInfoBit(int day) const;
  void passRewardInfoBit(int day);
  // Progress never decreases.
  int getProgressByPos(int pos) const { return hasPos(pos) ? progress[pos] : 0; }
  void setProgressByPos(int pos, int setValue);
  void addProgressByPos(int pos, int addValue);
  // Some events store the progress of a quest instead.
  void applyByQuestInfo(const QuestInfo& info);
  Ref<QuestInfo> BuildQuestInfo() const;

  static std::string BuildAllWhere(uint64_t owner) { return BuildWhere(owner); }

 private:
  static bool hasPos(int pos) { return pos >= 0 && pos < MaxProgressSlotCount; }
};

// The events of a character or an account. updateEventData() copies the server's data to the existing record, or adds a
// new one, and returns the record in use.
Ref<EventDataSchema> updateEventData(List<Ref<EventDataSchema>>& held, const Ref<EventDataSchema>& record);
Ref<EventDataSchema> findEventData(const List<Ref<EventDataSchema>>& held, uint64_t eventId);

struct EventDataUserSchema : SchemaBase {
  TYPE_CODE(1194)
  EventDataUserSchema() = default;
  explicit EventDataUserSchema(uint64_t usernId) { Id = usernId; }

  int checkedGameDay = 0;  // last game day for which the account's events were updated
  FIELDS(base<SchemaBase>(this), checkedGameDay)
};

// The account's progress in events.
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
