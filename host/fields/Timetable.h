#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"

namespace host {

class Host;

// Times of the guilds' war and of the next boss in the open, which follow no hours of a field. Players see them as what
// begins or ends soon.
class Timetable {
 public:
  using Info = BattleStatusTime::Info;

  explicit Timetable(Host& host) : host_(host) {}
  List<Ref<Info>> rows() const;
  void tellChanges();  // to all who play

  struct Showdowns {
    int number = 0;
    ShowDownSingleSeasonPhase phase{};
    uint32_t end = 0;  // of the phase
  };
  static Showdowns showdowns();  // a week; its last day is for the rewards

 private:
  Host& host_;
  Dict<ContentType, uint32_t> told_ = empty;  // the ends
  uint32_t toldShowdowns_ = 0;                // the same
};

}  // namespace host
