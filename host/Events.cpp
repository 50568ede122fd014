/*
 * Works out the server events from the clock and keeps each player's progress in them. The
 * schedule isn't stored: running() builds it anew on each call, so event ids and start times are
 * what tie a stored record to its event. Records lie with the account or with the character,
 * depending on the event's restrictType, and recordsOf() makes that choice for find(), store() and
 * begin(). join() brings the records up to date on a new day, and count() adds deeds to them.
 * Events that must be bought get no record from join().
 */
#include "host/Events.h"

#include <filesystem>

#include "host/Host.h"
#include "host/LuckyHours.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

RECORDS(AccountEvents, EventBook)

using enum EventDataType;

// --- running events

Text pictureUrl(const char* file) {
  // A relative path is resolved against the working directory, so the URL depends on where the
  // server was started.
  return "file://" + std::filesystem::absolute(std::filesystem::path("data/http") / file).string();
}

static Ref<MailRewardItem> rewardItem(const char* type, int id, int count) {
  auto item = make<MailRewardItem>();
  item->type = type;
  item->id = std::to_string(id);
  item->count = std::to_string(count);
  return item;
}

// Alternates between gold and potions.
static Ref<EventRewardItemUnit> reward(int pos, int step) {
  auto unit = make<EventRewardItemUnit>();
  unit->pos = pos;
  unit->dayOrStep = step;
  // Position 0 gives 100 gold, position 1 gives 2 potions, position 2 gives 300 gold.
  unit->rewardItem = pos % 2 == 1 ? rewardItem("material", int(ItemType::HPPotion_01), 1 + pos)
                                  : rewardItem("point", int(RewardType::Gold), 100 * (1 + pos));
  return unit;
}

// An event runs for four weeks, and then begins again.
static Ref<EventDataInfo> event(uint64_t id, EventDataType type, const char* title, int rewards) {
  constexpr int weeks = 4, daysPerWeek = 7;
  auto made = make<EventDataInfo>();
  made->eventId = id;
  made->eventType = type;
  made->restrictType = EventRestrictType::User;
  made->title = title;
  // In game week 10, 10 % 4 = 2 makes 3 weeks. The event then started 21 days before the coming
  // week, with week 8, and ends with week 11. All events made here thus restart together, in weeks
  // divisible by 4.
  int pastWeeks = 1 + TimeUtil::getGameWeek() % weeks;  // including this one
  made->startTime = TimeUtil::getNextGameWeekUSec() - TimeUtil::DayToUSec(pastWeeks * daysPerWeek);
  made->endTime = made->startTime + TimeUtil::DayToUSec(weeks * daysPerWeek);
  bool hasDay = type == ReturnUser || type == Connect;  // a single day, counted from 0
  for (int i = 0; i < rewards; ++i) made->rewards.add(reward(i, hasDay ? i : i + 1));
  return made;
}

// The counts go to the rewards in order, so the event needs at least as many rewards as there are
// counts.
static void ask(EventDataInfo& event, AchievementTaskType task, std::initializer_list<int> counts) {
  int step = 0;
  for (int count : counts) {
    event.rewards[step]->achievementTaskType = task;
    event.rewards[step++]->condition = count;
  }
}

// Adds the premium pass of this week. Each day has a free and a paid track.
static void addPremiumPass(List<Ref<EventDataInfo>>& events) {
  constexpr AchievementTaskType tasks[] = {
      AchievementTaskType::KillMonsterAny, AchievementTaskType::CraftAny, AchievementTaskType::HarvestResourceAny,
      AchievementTaskType::KillMonsterAny, AchievementTaskType::CraftAny, AchievementTaskType::ItemStrengthenTry,
      AchievementTaskType::KillMonsterAny};
  constexpr int days = 7;
  auto end = TimeUtil::getNextGameWeekUSec();
  for (int day = 1; day <= days; ++day)
    for (int sold : {0, 1}) {
      // Week 12, day 3, paid gives 1000 + 1200 + 30 + 1 = 2231. The paid id is the free one plus
      // 1, which begin() relies on. As the week is part of it, each week's pass has new ids, and
      // countDay() drops the records of the old ones.
      auto id = 1000 + uint64_t(TimeUtil::getGameWeek()) * 100 + uint64_t(day) * 10 + uint64_t(sold);
      auto& track = *events.add(event(id, PremiumPass, "Seven days for heroes", 3));
      track.subType = uint32_t(day);
      // Stays 0 for the free track. For the paid one it is the day, which soldEvent() expects
      // after the slash of the link.
      track.checkValue = sold * day;
      // Replaces the four weeks set by event() with the current week.
      track.startTime = end - TimeUtil::DayToUSec(days);
      track.endTime = end;
      ask(track, tasks[day - 1], {1, 3, 6});
    }
}

// A checkValue other than 0 marks what has to be bought.
static bool isSold(const EventDataInfo& event) { return event.checkValue != 0; }

static List<Ref<EventDataInfo>> scheduled() {
  List<Ref<EventDataInfo>> events = {
      event(1, Attendance_7, "Seven days in the camp", 7), event(5, Attendance_14, "Two weeks in the camp", 14),
      event(6, ReturnUser, "Welcome to the camp", 1), event(7, Connect, "Soup for all", 1)};
  // The indexes here and last() below refer to the four events listed above, so they depend on
  // that order and on nothing being added in between.
  events[2]->bgurl = pictureUrl("welcome.png");
  events[3]->bgurl = pictureUrl("soup.png");
  events[3]->rewards[0]->rewardItem = rewardItem("material", int(parseEnum<ItemType>("Meadow_Soup")), 1);
  events.last()->restrictType = EventRestrictType::Character;
  auto& pack = *events.add(event(4, StarterPack, "A good start", 7));
  pack.checkValue = 1;  // as in the store's link "starter/1"
  auto& hunt = *events.add(event(8, Achievement, "The great hunt", 3));
  hunt.restrictType = EventRestrictType::Character;
  hunt.message = "Drive the beasts away from the camp.";
  ask(hunt, AchievementTaskType::KillMonsterAny, {1, 3, 10});
  addPremiumPass(events);
  return events;
}

List<Ref<EventDataInfo>> Events::running(const Host& host) {
  // Without news only the test events run.
  auto events = host.news ? scheduled() : empty;
  for (auto& test : host.testEvents) events.add(test);
  return events;
}

void Events::announce(Host& host) {
  auto news = make<EventData_NewData>();
  news->eventDataInfos = running(host);
  host.sendToAll(news);
}

void Events::createTest(Host& host) {
  // The new id matches no stored record, so everybody can take part in each test afresh.
  host.testEvents.add(event(Uid::genUnique(), Connect, "Test", 1));
  announce(host);
}

void Events::endTests(Host& host) {
  auto news = make<EventData_DeleteData>();
  // Empties the host's list while its ids are collected, so running() no longer returns these
  // events when the clients hear of it.
  for (auto& test : std::exchange(host.testEvents, List<Ref<EventDataInfo>>(empty))) news->eventIds.add(test->eventId);
  host.sendToAll(news);
}

Ref<EventDataInfo> soldEvent(const Host& host, const Text& link) {
  // The pass of day 3 has the same link every week, and this finds the event of the current week
  // for it.
  return Events::running(host).getIf([&](auto& event) {
    auto word = event->eventType == StarterPack ? EventDataTypeString::StarterPack : EventDataTypeString::PremiumPass;
    return isSold(*event) && link == format("{0}/{1}", word, event->checkValue);
  });
}

bool Events::isNewcomer(const TeamInfo& team) {
  constexpr int64_t openingScene = 1;  // the client sets this bit after the tutorial dungeon, others after each lesson
  // States 0 and 1 are those of a newcomer; 2 or 3 means that a lesson is done.
  return (team.team->tutorialState & ~openingScene) == 0;
}

// --- progress of players

static void countDay(EventUserInfo& own, const List<Ref<EventDataInfo>>& events) {
  int today = TimeUtil::getGameDay();
  // Stores today and compares the day before it in one go, so a day counts once however often this
  // is called. Several days of absence also count as one.
  if (std::exchange(own.info->checkedGameDay, today) == today) return;
  own.eventList.removeIf([&](auto& record) {
    auto event = events.getIf([&](auto& one) { return one->eventId == record->eventId; });
    bool counts = event && (event->eventType == Attendance_7 || event->eventType == Attendance_14 ||
                            event->eventType == StarterPack);
    // Stops at the last reward: with seven of them, day 7 stays 7. Events of other types keep
    // their day.
    if (counts && record->day < event->GetMaxRewardNum()) ++record->day;
    // Drops the record of an event that no longer runs.
    return !event;
  });
}

static Ref<EventUserInfo> ofAccount(ClientSession& session) {
  auto& accounts = session.host.books.open<EventBook>().accounts;
  if (auto known = accounts.getIf([&](auto& one) { return one->userNid == session.id(); })) return known->info;
  auto& account = *accounts.add(make<AccountEvents>());
  account.userNid = session.id();
  account.info = make<EventUserInfo>();
  account.info->info = make<EventDataUserSchema>(session.id());
  // Starting with today keeps countDay() from counting the day on which the account is first seen.
  account.info->info->checkedGameDay = TimeUtil::getGameDay();
  account.info->eventList = empty;
  return account.info;
}

Ref<EventUserInfo> Events::join(ClientSession& session) {
  auto own = ofAccount(session);
  auto events = running(session.host);
  if (events.isEmpty()) return own;
  // Must come before new records are begun below, or their first day would be counted as a second
  // one.
  countDay(*own, events);
  for (auto* records : {&own->eventList, &session.team->teamEvents})
    records->removeIf([&](auto& record) {
      // An event keeps its id when its four weeks begin again, so only the older start time shows
      // that a record belongs to the previous run. It is removed here and begun anew below.
      // Records of bought events stay, since nothing below would replace them.
      return events.any([&](auto& event) {
        return event->eventId == record->eventId && record->startTime < event->startTime && !isSold(*event);
      });
    });
  for (auto& event : events)
    if (!isSold(*event) && !find(session, *event)) store(session, begin(session, *event));
  return own;
}

void Events::updateDay(ClientSession& session) {
  // join() marks the day as checked, so the player is notified once and later calls return here
  // until the next day.
  if (!session.host.news || ofAccount(session)->info->checkedGameDay == TimeUtil::getGameDay()) return;
  join(session);
  auto news = make<EventData_NewData>();
  news->eventDataInfos = running(session.host);
  session.Send(news);
  session.Send(LuckyHours::schedule());
}

// Returns the stored list itself, so changes to its records need no copying back. Lists of an
// account are shared by all its characters.
static List<Ref<EventDataSchema>>& recordsOf(ClientSession& session, const EventDataInfo& event) {
  bool isOwn = event.restrictType == EventRestrictType::Character;
  return isOwn ? session.team->teamEvents : ofAccount(session)->eventList;
}

Ref<EventDataSchema> Events::find(ClientSession& session, const EventDataInfo& event) {
  return findEventData(recordsOf(session, event), event.eventId);
}

// The paid track of a pass starts with the progress of the free one.
Ref<EventDataSchema> Events::begin(ClientSession& session, const EventDataInfo& event) {
  bool isOwn = event.restrictType == EventRestrictType::Character;
  auto record = make<EventDataSchema>(isOwn ? session.team->Id() : session.id(), event);
  // For the paid track 2231 this looks up the free track 2230. If the player has no record there,
  // the progress starts empty.
  if (event.eventType == PremiumPass && isSold(event))
    if (auto free = findEventData(recordsOf(session, event), event.eventId - 1)) record->progress = free->progress;
  return record;
}

void Events::store(ClientSession& session, const Ref<EventDataSchema>& record) {
  // Does nothing if the event has ended since begin().
  if (auto event = running(session.host).getIf([&](auto& one) { return one->eventId == record->eventId; }))
    updateEventData(recordsOf(session, *event), record);
}

Ref<EventDataInfo> Events::quests() {
  constexpr int chapter = 40001;
  // This event isn't part of running(), so store() and the loop in count() pass it by;
  // completeQuests() writes its record directly to the character.
  auto made = event(9, Achievement, "The feast", 1);
  made->restrictType = EventRestrictType::Character;
  ask(*made, AchievementTaskType::SpecialQuest, {chapter});
  return made;
}

bool Events::hasDoneQuests(const TeamInfo& team) {
  auto record = team.findEventDataSchema(quests()->eventId);
  // Lapses by itself on the next day, without anything being reset.
  return record && record->rewardedDay == TimeUtil::getGameDay();
}

static Ref<EventDataSchema> completeQuests(TeamInfo& team) {
  auto record = make<EventDataSchema>(team.Id(), *Events::quests());
  record->day = record->rewardedDay = TimeUtil::getGameDay();
  return team.updateEventDataSchema(record);
}

void Events::count(Host& host, const Goals::Deed& deed) {
  // Deeds of a team that isn't found here, or on a host without news, are not counted.
  auto* session = host.findTeam(deed.teamId);
  if (!session || !host.news) return;
  auto news = make<EventAchievementChangeNotify>();
  if (deed.type == AchievementTaskType::SpecialQuest) news->eventList.add(completeQuests(*session->team));
  for (auto& event : running(host)) {
    auto record = event->isTodayProgressAble() ? find(*session, *event) : nullptr;
    bool counts = false;
    // One deed counts for each reward that asks for it: a kill moves all three steps of the hunt,
    // with their conditions 1, 3 and 10.
    for (auto& unit : event->rewards) {
      if (!record || unit->achievementTaskType != deed.type) continue;
      record->addProgressByPos(unit->pos, deed.times);
      counts = true;
    }
    if (counts) news->eventList.add(record);
  }
  // Most deeds may concern no event, and then there is nothing to save or send.
  if (news->eventList.isEmpty()) return;
  host.save(*session->account);
  session->Send(news);
}

}  // namespace host
