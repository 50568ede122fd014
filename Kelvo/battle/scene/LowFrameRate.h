#pragma once

namespace Kelvo {

// Detects low frame rates that last for a while. Reports them at most twice an hour.
class LowFrameRate {
 public:
  float lowFrameCrit = 1, lowFrameAve = 10;  // frames per second

  struct Found {
    bool longPeriod = false, critical = false;
  };
  // Call once per frame, with the current time in seconds.
  Found step(double now, float fps) {
    Found found;
    if (now - lastReport_ <= pause) return found;
    if (fps >= lowFrameAve) {
      low_ = false;
    } else if (!low_) {
      low_ = true;
      since_ = now;
    } else {
      found.longPeriod = now - since_ > 10;
    }
    found.critical = low_ && fps < lowFrameCrit && now - since_ > 0.1;
    if (found.longPeriod || found.critical) lastReport_ = now;
    return found;
  }

 private:
  static constexpr double pause = 1800;
  bool low_ = false;
  double since_ = 0, lastReport_ = -10000;
};

}  // namespace Kelvo
