#pragma once
#include <map>

#include "host/Base.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct RewardInfo;
struct TeamInfo;
}  // namespace KelvoBattleLib

// Progress of achievements, daily missions and the field guide. Whoever sees a character do something says so:
//
//   Goals::count(*visitor.team, AchievementTaskType::CraftAny);
//
// The records change at once, and the player hears of it with the server's next turn.
namespace host::Goals {

void count(TeamInfo& team, AchievementTaskType deed, int times = 1);
void reach(TeamInfo& team, AchievementTaskType deed, int height);  // where it counts how far one has come
void countTarget(TeamInfo& team, FieldGuideType type, const Text& target, int times = 1);
void countGoods(TeamInfo& team, const RewardInfo& goods);

// Events count the same; they belong to accounts, too.
struct Deed {
  uint64_t teamId;
  AchievementTaskType type;
  int times;
};
std::vector<Deed> takeDeeds();

// Of each character, in order, since the last call.
using News = std::map<uint64_t, std::vector<Ref<NetMsgResult>>>;
News takeNews();

void begin(TeamInfo& team);         // he comes to play, and has his records after this
void turnDay(TeamInfo& team);       // he plays, and perhaps a new day or week has begun
void end(TeamInfo& team);           // he goes
int playedMinutes(TeamInfo& team);  // since then; his client adds them to missions by itself

}  // namespace host::Goals
