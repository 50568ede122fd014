#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace KelvoBattleLib {
struct PeriodOfDay;
}

namespace Kelvo {

// Shows a time on a label, at once and then once a second for as long as the label is seen:
//   UITimeUpdater::SetRemainTime(tmp_time, event->endTime);
// The last call counts. A time that is over leaves the label empty until somebody sets another; 0 is no time and shows
// "-". The short form has only the largest unit.
class UITimeUpdater : public Component {
 public:
  ENUM(TimeStringType, RemainTime, ElapsedTime, ChatTime, BeforeEntryTime, DeadLineTime);

  // They differ in their texts.
  static void SetRemainTimePlane(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetRemainTime(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetRemainTimeToEnd(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetRefreshMsg(Live<Label> label, USec lastTime, bool shorten = false);
  static void SetBeforeEntryTime(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetDeadlineTime(Live<Label> label, USec nextTime, bool shorten = false);
  static void SetElapsedTime(Live<Label> label, USec lastTime, bool shorten = false);
  static void SetElapsedTimeForChat(Live<Label> label, USec lastTime);
  static void SetItemExpireTime(Live<Label> label, USec expireTime, bool isPeriod, bool shorten = false);
  // Until the period that runs now ends, or the next one starts; both in seconds, whatever their names say.
  static void SetBeforeEntryTime(Live<Label> label, Ptr<const PeriodOfDay> inPeriod, int minsToStart, int minsToEnd,
                                 bool shorten = false);
  static void SetContentTime(Live<Label> label, Ptr<const PeriodOfDay> inPeriod, int minsToStart, int minsToEnd,
                             bool shorten = false);

  // The setter writes whatever it wants: SetCustomUpdater(tmp_cost, *this, &CraftWindow::showCost).
  template <class X, class F>
  static void SetCustomUpdater(Live<Label> label, X& owner, F setter) {
    if (!label) return;
    auto& updater = of(*label);
    updater.callback_.clear();
    updater.callback_.add(owner, setter);
    updater.begin();
  }

  static void Stop(Live<Label> label);   // the text stays
  static void Clear(Live<Label> label);  // and here it goes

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
  const TimeStringUtil::FmtStrSet* fmt_ = nullptr;  // lasts, and changes with the language
  USec basisTime_ = 0;
  bool shorten_ = false, coroutineUpdating_ = false;
  Event<> callback_;  // in place of a time
};

}  // namespace Kelvo
