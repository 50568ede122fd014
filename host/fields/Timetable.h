#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"

namespace host {

class Host;

// Schedule of the guild season, the castle siege and the next field boss, which have no fixed hours. Players see it as
// a list of what begins or ends soon.
class Timetable {
 public:
  using Info = BattleStatusTime::Info;

  explicit Timetable(Host& host) : host_(host) {}
  List<Ref<Info>> rows() const;
  void sendChanges();  // notifies all players

  struct Showdowns {
    int number = 0;
    ShowDownSingleSeasonPhase phase{};
    uint32_t end = 0;  // of the phase, in Unix seconds
  };
  static Showdowns showdowns();  // a season is a week, and its last day is for rewards

 private:
  void announceOpenings();

  Host& host_;
  Dict<ContentType, uint32_t> sentEndTimes_ = empty;  // end times that players have received
  uint32_t sentShowdownEnd_ = 0;                      // end time that players have received
  Dict<Text, int> secondsToOpening_ = empty;          // at the last check, by dungeon
};

}  // namespace host
