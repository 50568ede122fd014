#pragma once
#include <optional>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"

namespace Kelvo {

// The timetable of contents that begin or end soon, with a row for each. Some rows are sent by the server, others are
// computed from the opening hours of fields. Their `endTime` differs: a Unix time in rows from the server, the
// remaining minutes for a world boss, and the remaining seconds in all others.
class BattleStatusTimes {
 public:
  using Info = BattleStatusTime::Info;
  using Rows = Dict<ContentType, Ref<const Info>>;

  const Rows& rows() const { return rows_; }
  const Rows& serverRows() const { return serverRows_; }

  void setServerRow(const Ref<const Info>& info) { serverRows_.set(info->contentType, info); }
  void replaceServerRows(const List<Ref<Info>>& infos);  // replaces all rows from the server
  void clearServerRows() { serverRows_.clear(); }        // until the server sends them again
  void hide(ContentType content) { rows_.remove(content); }
  void update(bool isInGuild);  // updates the rows to the current game time

  // The current opening period of a field, or else the next one, in seconds from now. During the period, toStart isn't
  // above 0.
  struct Hours {
    int toStart = 0, toEnd = 0;
    int round = 0;  // index of the period
    bool isOpen() const { return toStart < 1; }
  };
  static std::optional<Hours> hoursOf(const Text& fieldId);  // no value if the field is always open
  static bool endsSoon(const Info& info);                    // whether the time is highlighted

 private:
  void showServerRows(bool isInGuild);
  void showWorldBosses();
  void showShowDown(const Text& fieldId);
  void showArena(const Text& fieldId);
  void show(ContentType content, const Ref<const Info>& row);  // null removes the row

  Rows rows_ = empty, serverRows_ = empty;
};

}  // namespace Kelvo
