/*
 * Replaces the game's clock by one that stands still unless it is moved, and switches the whole
 * process to a chosen time zone. The destructor restores both, so nested instances must be
 * destroyed in reverse order.
 */
#pragma once
#include <cstdlib>
#include <ctime>

#include "TovakCoreLib/base/Text.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace TovakCoreLib {

// Clock for tests. Sets the device's time zone, in the format of TZ, and its time. Game day 0 is 2017-01-04 in that
// zone.
class FixedClock : public TimeUtil::DefaultTickProvider {
 public:
  explicit FixedClock(const char* zone = "UTC0", const DateTime& time = DateTime(2020, 1, 1)) {
    // Comes first because the conversions below depend on the zone: with KST-9, 12:05 becomes
    // 03:05 UTC.
    setZone(zone);
    TimeUtil::Init(this, DateKind::Utc, toOffset(DateTime(2017, 1, 4)).utc());
    set(time);
  }
  ~FixedClock() override {
    TimeUtil::Init(before_, kindBefore_, basisBefore_);
    setZone(zoneBefore_.isAbsent() ? nullptr : zoneBefore_.c_str());
  }
  FixedClock(const FixedClock&) = delete;
  FixedClock& operator=(const FixedClock&) = delete;

  void set(const DateTime& time) { now_ = toOffset(time).utc().ticks(); }
  void pass(double seconds) { now_ += toLong(seconds * ticksPerSecond); }
  int64_t GetNow() const override { return now_ + GetTestTick(); }

 private:
  static void setZone(const char* zone) {
    if (zone)
      setenv("TZ", zone, 1);
    else
      unsetenv("TZ");
    tzset();
  }

  // Initialized before the constructor's body runs, so these members still get the former zone and
  // clock.
  Text zoneBefore_ = getenv("TZ");
  Ref<TimeUtil::ITickProvider> before_ = TimeUtil::GetTickProvider();
  DateKind kindBefore_ = TimeUtil::dateTimeKind();
  DateTime basisBefore_ = TimeUtil::timebasis();
  int64_t now_ = 0;
};

}  // namespace TovakCoreLib
