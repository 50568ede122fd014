#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"

namespace host {

class Host;

// What begins or ends soon and follows no hours of a field: the war of the guilds, and the next boss in the open.
class Timetable {
 public:
  using Info = BattleStatusTime::Info;

  explicit Timetable(Host& host) : host_(host) {}
  List<Ref<Info>> rows() const;
  void tellChanges();  // to all who play

  struct Season {
    GuildPvPSeasonPhase phase{};
    uint32_t end = 0;  // Unix seconds
  };
  static Season guildSeason();  // it is a day long

 private:
  Host& host_;
  Dict<ContentType, uint32_t> told_ = empty;  // the ends
};

}  // namespace host
