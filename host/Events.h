#pragma once
#include "host/Goals.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

// Server events that run while the host has news, and how far everybody is in them.
namespace host {

class Host;
class Visitor;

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

Text pictureUrl(const char* file);  // of one in data/http, for clients on this machine

namespace Events {

constexpr float anvilLuck = 0.2f;  // by so much strengthening succeeds more often

List<Ref<EventDataInfo>> running();
// Of the account; each new day counts, and what began meanwhile is there.
Ref<EventUserInfo> join(Visitor& visitor);
void turnDay(Visitor& visitor);  // for who plays through midnight: he hears what runs now
Ref<EventDataSchema> find(Visitor& visitor, const EventDataInfo& event);   // how far he is; none for who takes no part
Ref<EventDataSchema> begin(Visitor& visitor, const EventDataInfo& event);  // who has bought it; nothing is held yet
void hold(Visitor& visitor, const Ref<EventDataSchema>& record);
void count(Host& host, const Goals::Deed& deed);  // and tells him

}  // namespace Events

}  // namespace host
