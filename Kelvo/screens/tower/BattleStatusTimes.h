#pragma once
#include <optional>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"

namespace Kelvo {

// The timetable: what begins or ends soon, a row for each content. Some rows the server tells, others follow from the
// hours of fields. What `endTime` of a row means depends on that: a moment, minutes for a world boss, else seconds.
class BattleStatusTimes {
 public:
  using Info = BattleStatusTime::Info;
  using Rows = Dict<ContentType, Ref<const Info>>;

  const Rows& rows() const { return rows_; }
  const Rows& told() const { return told_; }

  void tell(const Ref<const Info>& info) { told_.set(info->contentType, info); }
  void tellAll(const List<Ref<Info>>& infos);  // there are no others
  void forgetTold() { told_.clear(); }         // until they come again
  void hide(ContentType content) { rows_.remove(content); }
  void update(bool isInGuild);  // the rows, by the clock of the game

  // The period of a field that it is in, or else the next one, in seconds from now. Within it the start is at most 0.
  struct Hours {
    int toStart = 0, toEnd = 0;
    int round = 0;  // from 0 on
    bool isOpen() const { return toStart < 1; }
  };
  static std::optional<Hours> hoursOf(const Text& fieldId);  // none for a field that is always open
  static bool endsSoon(const Info& info);                    // the player has to hurry

 private:
  void showTold(bool isInGuild);
  void showWorldBosses();
  void showShowDown(const Text& fieldId);
  void showArena(const Text& fieldId);
  void show(ContentType content, const Ref<const Info>& row);  // none takes it away

  Rows rows_ = empty, told_ = empty;
};

}  // namespace Kelvo
