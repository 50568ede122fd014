#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

namespace KelvoBattleLib {
struct GlobalDropEventList;
}

// Bonuses that take turns: each hour helps all players with something else.
namespace host::LuckyHours {

HotTimeType current();
float bonus(HotTimeType type);        // a fraction, such as 0.2 for 20% more; 0 in other hours
const char* message();                // announces the current bonus; the client translates it
Ref<GlobalDropEventList> schedule();  // the current hour and the next 24, for clients

}  // namespace host::LuckyHours
