#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace KelvoBattleLib {
struct PeriodOfDay;
}

namespace Kelvo {

// Shows a time on a label, updated once a second while the label is active:
//   UITimeUpdater::SetRemainTime(tmp_time, event->endTime);
// A new call replaces the previous one. Once the time has expired, the label stays empty; a time of 0 shows "-". The
// short form has only the largest unit.
class UITimeUpdater : public Component {
 public:
  ENUM(TimeStringType, RemainTime, ElapsedTime, ChatTime, BeforeEntryTime, DeadLineTime);

  // These differ only in their texts.
  static void SetRemainTimePlane(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetRemainTime(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetRemainTimeToEnd(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetRefreshMsg(Live<Label> label, USec lastTime, bool shorten = false);
  static void SetBeforeEntryTime(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetDeadlineTime(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetElapsedTime(Live<Label> label, USec lastTime, bool shorten = false);
  static void SetElapsedTimeForChat(Live<Label> label, USec lastTime);
  static void SetItemExpireTime(Live<Label> label, USec expireTime, bool isPeriod, bool shorten = false);
  // Shows the time until the current period ends, or the next one starts. Both are in seconds, despite their names.
  static void SetBeforeEntryTime(Live<Label> label, Ptr<const PeriodOfDay> inPeriod, int minsToStart, int minsToEnd,
                                 bool shorten = false);
  static void SetContentTime(Live<Label> label, Ptr<const PeriodOfDay> inPeriod, int minsToStart, int minsToEnd,
                             bool shorten = false);

  // The setter writes the text itself: SetCustomUpdater(tmp_cost, *this, &CraftWindow::showCost).
  template <class X, class F>
  static void SetCustomUpdater(Live<Label> label, X& owner, F setter) {
    if (!label) return;
    auto& updater = of(*label);
    updater.callback_.clear();
    updater.callback_.add(owner, setter);
    updater.begin();
  }

  static void Stop(Live<Label> label);   // keeps the text
  static void Clear(Live<Label> label);  // also clears the text

  void onEnable() override;
  void onDisable() override { coroutineUpdating_ = false; }

 private:
  static UITimeUpdater& of(Label& label);
  static void doSetUpdater(const Live<Label>& label, TimeStringType kind, const TimeStringUtil::FmtStrSet& fmt,
                           USec basisTime, bool shorten);
  void begin();
  Routine update();
  void refresh();

  Live<Label> label_;
  TimeStringType timeStringType_{};
  const TimeStringUtil::FmtStrSet* fmt_ = nullptr;  // static; its texts change with the language
  USec basisTime_ = 0;
  bool shorten_ = false, coroutineUpdating_ = false;
  Event<> callback_;  // used instead of a time, if set
};

}  // namespace Kelvo
