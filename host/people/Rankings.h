#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"

namespace KelvoBattleLib {
struct TeamInfo;
}

namespace host {

class Host;

// Duels of the current week, and the ranking of the previous one.
struct DuelBook : Record {
  static constexpr const char* file = "duels";
  int week = 0;
  List<Ref<RankSchema>> points = empty;  // of all players who have fought this week
  List<Ref<RankSchema>> last = empty;    // ranking of the previous week
  List<Ref<ArenaHistorySchema>> history = empty;
  FIELDS(week, points, last, history)
};

// Leaderboards of all kinds. Made-up characters fill the free places.
class Rankings {
 public:
  explicit Rankings(Host& host) : host_(host) {}

  struct Board {
    List<Ref<RankSchema>> best;  // the first hundred places
    uint32_t place = 0;          // rank of the requested character; 0 if unranked
    float points = 0;
  };
  Board boardOf(RankType kind, uint64_t teamId);

  // Moves rating points from the loser to the winner, more of them if the loser had the higher rating.
  void addDuel(TeamInfo& winner, TeamInfo& loser);
  void addDraw(TeamInfo& one, TeamInfo& other);
  List<Ref<ArenaHistorySchema>> historyOf(uint64_t teamId);  // latest duels first
  Ref<RankSchema> lastWeek(uint64_t teamId);                 // null if the character didn't fight last week
  void endWeek();                                            // ranks the duels of this week as if it had passed

  static constexpr uint64_t firstMadeUp = 3001;  // ids of the made-up characters are consecutive
  static constexpr int madeUps = 100;
  static bool isMadeUp(uint64_t teamId) { return teamId >= firstMadeUp && teamId < firstMadeUp + madeUps; }
  static Ref<TeamInfo> madeUp(uint64_t teamId);  // null for other ids

 private:
  DuelBook& duels();
  List<Ref<RankSchema>> all(RankType kind);
  void addHistory(const TeamInfo& team, const TeamInfo& opponent, bool won, int before);

  Host& host_;
};

}  // namespace host
