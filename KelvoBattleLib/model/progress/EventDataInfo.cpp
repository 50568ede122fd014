/*
 * Reads the rewards of server events from JSON and answers what a player can claim, when an event
 * runs and when a starter pack can be removed. insertReward() converts a text through one of two
 * text records and appends the resulting unit to rewards. The first query that needs steps groups
 * these units by eventType and caches the groups, so type and rewards have to be complete before
 * it. getEarnedSteps() then compares the groups with the player's EventDataSchema.
 */
#include <algorithm>

#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

// An event reward as servers store it, with all values as texts.
struct TempEventMailRewardItem : Record {
  Text day, taskType, target, condition, accumulate, allDay, rate, period, isevent;
  MailRewardItem item;
  FIELDS(named("a_day", day), named("a_type", taskType), named("a_target", target), named("a_condition", condition),
         named("a_accumulate", accumulate), named("a_allday", allDay), rate, named("type", item.type),
         named("id", item.id), named("level", item.level), named("strengthen", item.strengthen),
         named("option0", item.option0), named("option1", item.option1), named("option2", item.option2),
         named("option3", item.option3), named("optionSlotNum", item.optionSlotNum), named("count", item.count), period,
         isevent)

  Ref<EventRewardItemUnit> getEventRewardItemUnit() const;
};
// The reward of a hot time event, which only increases what all players earn.
struct HottimeEventRewardItem : Record {
  Text increase_rate;
  FIELDS(increase_rate)

  Ref<EventRewardItemUnit> getEventRewardItemUnit() const;
};

RECORDS(EventRewardItemUnit, EventDataInfo, TempEventMailRewardItem, HottimeEventRewardItem)

// --- parsing rewards

static bool isTrue(const Text& text) { return equalsIgnoreCase(trim(text), "true"); }
// Stricter than isTrue(): an empty or misspelled text throws, and ConverterRewardInfo() then drops
// the whole reward.
static bool parseBool(const Text& text) {
  if (!isTrue(text) && !equalsIgnoreCase(trim(text), "false"))
    throw FormatError("'" + text.str() + "' is neither true nor false");
  return isTrue(text);
}

// Case matters: "KillMonster" is found, "killmonster" throws. An empty name is valid and means no
// task.
static AchievementTaskType parseTask(const Text& name) {
  if (name.isEmpty()) return AchievementTaskType::None;
  for (auto& task : enumNames<AchievementTaskType>().entries())
    if (task.name == name.view()) return AchievementTaskType(task.value);
  throw FormatError("'" + name.str() + "' isn't an AchievementTaskType");
}

Ref<EventRewardItemUnit> TempEventMailRewardItem::getEventRewardItemUnit() const {
  auto unit = make<EventRewardItemUnit>();
  unit->dayOrStep = parse<int>(day);
  unit->achievementTaskType = parseTask(taskType);
  unit->achievementTarget = target;
  unit->condition = parse<int>(condition);
  unit->accumulate = parseBool(accumulate);
  // Any text but "true", such as "yes" or a missing value, counts as false here instead of
  // rejecting the reward.
  unit->allDay = isTrue(allDay);
  unit->rate = parse<float>(rate);
  unit->rewardItem = make<MailRewardItem>(item);
  unit->rewardItem->period = parse<int>(period);
  unit->rewardItem->isevent = parseBool(isevent);
  return unit;
}

Ref<EventRewardItemUnit> HottimeEventRewardItem::getEventRewardItemUnit() const {
  auto unit = make<EventRewardItemUnit>();
  // rewardItem stays null for these units, so code that handles rewards of all types has to check
  // it, as getSize() does.
  unit->rate = parse<float>(increase_rate);
  return unit;
}

static Ref<EventRewardItemUnit> readUnit(EventDataType eventType, const Text& json) {
  if (eventType == EventDataType::Hottime) {
    auto item = JsonSerialize::deserializeFromJson<HottimeEventRewardItem>(json);
    auto unit = item ? item->getEventRewardItemUnit() : nullptr;
    return unit && unit->rate > 0 ? unit : nullptr;
  }
  auto text = JsonSerialize::deserializeFromJson<TempEventMailRewardItem>(json);
  if (!text) return nullptr;
  auto unit = text->getEventRewardItemUnit();
  // Rewards with these two tasks are kept without an item. For other tasks, an empty item type
  // means that there is no reward.
  bool opensByItself = unit->achievementTaskType == AchievementTaskType::SpecialQuest ||
                       unit->achievementTaskType == AchievementTaskType::SpecialCraft;
  return opensByItself || !unit->rewardItem->type.isEmpty() ? unit : nullptr;
}

Ref<EventRewardItemUnit> EventDataInfo::ConverterRewardInfo(EventDataType eventType, int pos, const Text& rewardStr) {
  if (rewardStr.isEmpty()) return nullptr;
  try {
    auto unit = readUnit(eventType, rewardStr);
    // pos comes from the caller, not from the size of rewards: if reward 1 is dropped, reward 2
    // still has pos 2 and so its own progress slot.
    if (unit) unit->pos = pos;
    return unit;
  } catch (const std::exception&) {
    Logger::exception("Invalid reward " + std::to_string(pos) + " of an event");
    return nullptr;
  }
}

void EventDataInfo::insertReward(int pos, const Text& rewardStr) {
  if (auto unit = ConverterRewardInfo(eventType, pos, rewardStr)) rewards.add(unit);
}

// --- steps

int EventDataInfo::stepOf(const EventRewardItemUnit& unit) const {
  using enum EventDataType;
  // The first group has one reward per step, by position, whatever dayOrStep says. In the second,
  // rewards can share a step. The remaining types put all rewards into step 0.
  switch (eventType) {
    case Attendance_7:
    case Attendance_14:
    case StarterPack:
    case GlobalDrop:
      return unit.pos;
    case ReturnUser:
    case Connect:
    case Achievement:
    case PremiumPass:
      return unit.dayOrStep;
    default:
      return 0;
  }
}

const EventSteps& EventDataInfo::steps() const {
  if (steps_) return *steps_;
  auto& steps = steps_.emplace();
  for (auto& unit : rewards) {
    int step = stepOf(*unit);
    steps.max = std::max(steps.max, step);
    (unit->allDay ? steps.allDay : steps.units.getOrAdd(step)).add(unit);
  }
  using enum EventDataType;
  // Positions start at 0, so seven rewards would give a max of 6, but callers need the number of
  // days, 7.
  if (eventType == Attendance_7 || eventType == Attendance_14 || eventType == StarterPack) steps.max = rewards.size();
  // getEarnedSteps() stops at the first unreached step and therefore needs ascending keys. Rewards
  // inserted with steps 3, 1, 3 give the keys 1, 3.
  for (auto [step, units] : steps.units) steps.keys.addSorted(step);
  return steps;
}

// Days are passed from 1 but grouped from 0: day 7 reads group 6, while 0 and 1 both read group 0.
// A number without a group adds nothing, and AllRewards ignores num.
EventDataInfo::Units EventDataInfo::GetRewardItems(int num, IncludeRewardType includeType) const {
  using enum EventDataType;
  bool countsDays = eventType == Attendance_7 || eventType == Attendance_14 || eventType == ReturnUser ||
                    eventType == Connect || eventType == StarterPack;
  Units items = empty;
  if (includeType != IncludeRewardType::None) items.addAll(steps().allDay);
  if (includeType == IncludeRewardType::AllRewards)
    for (auto [step, units] : steps().units) items.addAll(units);
  else
    items.addAll(steps().units.get(countsDays ? std::max(num - 1, 0) : num));
  return items;
}

List<int> EventDataInfo::getEarnedSteps(const EventDataSchema& record) const {
  using enum EventDataType;
  List<int> earned = empty;
  if (eventType != Achievement && eventType != PremiumPass) {
    // With day 3 and rewardedDay 1, an attendance event yields 2 and 3. A starter pack ignores
    // rewardedDay and checks the bits from day 1 on: if just bit 2 is set, it yields 1 and 3.
    for (int day = eventType == StarterPack ? 1 : record.rewardedDay + 1; day <= record.day; ++day)
      if (eventType != StarterPack || !record.checkRewardInfoBit(day)) earned.add(day);
    return earned;
  }
  if (!isTodayProgressAble()) return earned;
  for (int step : getRewardStepKeys()) {
    if (step <= record.rewardedDay) continue;
    // One reward below its condition ends the search even if later steps are complete, because
    // claiming a later step would claim this one too. Rewards for every day aren't checked.
    if (GetRewardItems(step).any([&](auto& unit) { return record.getProgressByPos(unit->pos) < unit->condition; }))
      break;
    earned.add(step);
  }
  return earned;
}

AchievementTaskType EventDataInfo::getFirstAchievementTaskType() const {
  bool hasTasks = eventType == EventDataType::Achievement || eventType == EventDataType::PremiumPass;
  if (!hasTasks || steps().keys.isEmpty()) return AchievementTaskType::None;
  // A key exists only for a step with at least one reward, so first() has an element to return.
  return GetRewardItems(steps().keys.first()).first()->achievementTaskType;
}

// --- times

bool EventDataInfo::isActivated(uint32_t curSec) const {
  if (!ValidEventTime(curSec) || !useActiveTime) return ValidEventTime(curSec);
  int from = activeTimeStartHour, to = activeTimeEndHour;
  // The hour comes from the clock, while curSec is only compared with the event's start and end.
  int hour = TimeUtil::getSecsOfDay().first % TimeUtil::Const_SecPerDay / TimeUtil::Const_SecPerHour;
  // The end hour is excluded: 22 to 2 covers 22, 23, 0 and 1. Equal hours cover none.
  return to < from ? hour >= from || hour < to : hour >= from && hour < to;  // if from > to, the hours span midnight
}

// Part 1 belongs to the game day of the start, part 2 to the next. subType is unsigned, so 0 - 1
// wraps to 4294967295 instead of meaning the day before.
bool EventDataInfo::isTodayProgressAble() const {
  // A subType of 0 matches no day.
  return eventType != EventDataType::PremiumPass ||
         TimeUtil::getGameDay() == TimeUtil::calcGameDay(startTime + 1) + int64_t(subType - 1);
}

// A pack of 2 rewards is kept for 2 + 7 = 9 days after the player's start, and the last second of
// these still counts. A record without a start time never expires here.
bool EventDataInfo::isDeleteAble_StartPack_Time(const EventDataSchema& eventDataSchema) const {
  return eventDataSchema.startTime != 0 && eventType == EventDataType::StarterPack &&
         TimeUtil::GetCurrentUSec() >
             eventDataSchema.startTime + TimeUtil::DayToUSec(GetMaxRewardNum() + StartPackMaxPeriod);
}

// Checks the same bits as getEarnedSteps(). A pack without rewards has no unclaimed day and yields
// true.
bool EventDataInfo::isDeleteAble_StartPack_Reward(const EventDataSchema& eventDataSchema) const {
  if (eventType != EventDataType::StarterPack) return false;
  for (int day = 1; day <= GetMaxRewardNum(); ++day)
    if (!eventDataSchema.checkRewardInfoBit(day)) return false;
  return true;
}

// --- event types

bool EventDataInfo::isSpecialType(AchievementTaskType checkType) const {
  using enum AchievementTaskType;
  return eventType == EventDataType::Achievement && rewards.any([&](auto& unit) {
    auto task = unit->achievementTaskType;
    return checkType != None ? task == checkType
                             : task == SpecialQuest || task == SpecialCraft || task == SpecialNewCharGift;
  });
}

bool EventDataInfo::isEventAbleType(EventDataType type) {
  using enum EventDataType;
  return List{Attendance_7, Attendance_14, ReturnUser, Connect, StarterPack, Achievement, PremiumPass}.contains(type);
}

// --- texts and sizes

bool EventDataInfo::updateMessages(const Text& newTitle, const Text& bodyMsg, const Text& bgUrl) {
  if (title == newTitle && message == bodyMsg && bgurl == bgUrl) return false;
  title = newTitle;
  message = bodyMsg;
  bgurl = bgUrl;
  return true;
}

int EventDataInfo::getSize() const {
  return 32 + title.length() + message.length() + bgurl.length() + rewards.sum(&EventRewardItemUnit::getSize);
}

int EventRewardItemUnit::getSize() const {
  if (!rewardItem) return 21 + achievementTarget.length();
  auto& item = *rewardItem;
  int size = 26 + achievementTarget.length();
  for (auto* text : {&item.type, &item.sender, &item.title, &item.message, &item.id, &item.level, &item.strengthen,
                     &item.tier, &item.option0, &item.option1, &item.option2, &item.option3, &item.optionSlotNum,
                     &item.count, &item.product_code})
    size += text->length();
  return size;
}

}  // namespace KelvoBattleLib
