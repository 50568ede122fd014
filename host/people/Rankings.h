#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"

namespace KelvoBattleLib {
struct TeamInfo;
}

namespace host {

class Host;

// Duels of one week, and what is left of the last one.
struct DuelBook : Record {
  static constexpr const char* file = "duels";
  int week = 0;
  List<Ref<RankSchema>> points = empty;  // of who has fought this week
  List<Ref<RankSchema>> last = empty;    // with their places
  List<Ref<ArenaHistorySchema>> history = empty;
  FIELDS(week, points, last, history)
};

// Leaderboards of all kinds. Made-up names fill the places that no player has taken.
class Rankings {
 public:
  explicit Rankings(Host& host) : host_(host) {}

  struct Board {
    List<Ref<RankSchema>> best;  // the first hundred
    uint32_t place = 0;          // of the one who asks; 0 for none
    float points = 0;
  };
  Board boardOf(RankType kind, uint64_t teamId);

  // The winner takes points from the other, more of them from a stronger one.
  void addDuel(TeamInfo& winner, TeamInfo& loser);
  void addDraw(TeamInfo& one, TeamInfo& other);
  List<Ref<ArenaHistorySchema>> historyOf(uint64_t teamId);  // the last duels first
  Ref<RankSchema> lastWeek(uint64_t teamId);                 // none for who didn't fight then

  static Ref<AvatarGuildSchema> madeUp(uint64_t teamId);  // none for others

 private:
  DuelBook& duels();
  List<Ref<RankSchema>> all(RankType kind);
  void remember(const TeamInfo& team, const TeamInfo& opponent, bool won, int before);

  Host& host_;
};

}  // namespace host
