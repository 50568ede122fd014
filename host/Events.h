#pragma once
#include "host/Goals.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

// Server events, which only run if the host has news, and each player's progress in them.
namespace host {

class Host;
class ClientSession;

struct AccountEvents : Record {
  uint64_t userNid = 0;
  Ref<EventUserInfo> info;
  FIELDS(userNid, info)
};
struct EventBook : Record {
  static constexpr const char* file = "events";
  List<Ref<AccountEvents>> accounts = empty;
  FIELDS(accounts)
};

Text pictureUrl(const char* file);  // URL of a file in data/http, for clients on this machine

// Returns the event sold by a store row with this link, such as "starter/1", or null if it isn't running.
Ref<EventDataInfo> soldEvent(const Host& host, const Text& link);

namespace Events {

List<Ref<EventDataInfo>> running(const Host& host);
void announce(Host& host);  // sends all players the events; their clients show new ones within about a minute
void createTest(Host& host);
void endTests(Host& host);
bool isNewcomer(const TeamInfo& team);  // whether the character has yet to learn how to play in the camp
// Returns the event records of the account, after counting a new day and adding events that have started meanwhile.
Ref<EventUserInfo> join(ClientSession& session);
void updateDay(ClientSession& session);  // called regularly; after midnight, notifies a player who is still online
// The player's progress, or null if not taking part.
Ref<EventDataSchema> find(ClientSession& session, const EventDataInfo& event);
// Creates the record without storing it; see store().
Ref<EventDataSchema> begin(ClientSession& session, const EventDataInfo& event);
void store(ClientSession& session, const Ref<EventDataSchema>& record);
void count(Host& host, const Goals::Deed& deed);  // adds progress and notifies the client

// The event that opens a chapter of special quests. Each character can complete it once a day.
Ref<EventDataInfo> quests();
bool hasDoneQuests(const TeamInfo& team);  // whether the character has completed it today

}  // namespace Events

}  // namespace host
