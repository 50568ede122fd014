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

// Progress of achievements, daily missions, the field guide, and quests that ask for a deed, such as a duel. Report
// each deed of a character:
//
//   Goals::count(*session.team, AchievementTaskType::CraftAny);
//
// The records change immediately, and the client is notified in the next frame of the server.
namespace host::Goals {

void count(TeamInfo& team, AchievementTaskType deed, int times = 1);
// For deeds whose goals ask for a certain grade or boss, such as PetGetGrade.
void countKind(TeamInfo& team, AchievementTaskType deed, const Text& kind, int times = 1);
// For goals that need a certain value, such as a level.
void setProgress(TeamInfo& team, AchievementTaskType deed, int value);
void countTarget(TeamInfo& team, FieldGuideType type, const Text& target, int times = 1);
void countGoods(TeamInfo& team, const RewardInfo& goods);

// A reported deed. Server events count it, too, perhaps for the whole account.
struct Deed {
  uint64_t teamId;
  AchievementTaskType type;
  int times;
};
std::vector<Deed> takeDeeds();

// Pending messages for the client of each character, in order. takeNews() returns and removes them.
using News = std::map<uint64_t, std::vector<Ref<NetMsgResult>>>;
News takeNews();

void discard(uint64_t teamId);  // drops pending deeds and messages of a character whose changes have been undone

void begin(TeamInfo& team);         // called when the character enters the game, before its records are sent
void updateDay(TeamInfo& team);     // called regularly; starts a new day or week for a character who is online
void end(TeamInfo& team);           // called when the character leaves the game
int playedMinutes(TeamInfo& team);  // since the sign-in or midnight; the client adds them to missions itself

}  // namespace host::Goals
