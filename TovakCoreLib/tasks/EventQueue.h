#pragma once
#include <cstdint>
#include <functional>
#include <map>

#include "TovakCoreLib/base/Number.h"

namespace TovakCoreLib {

// Callbacks that run at given times. Each one receives the time by which it is late.
class EventQueue {
 public:
  using Proc = std::function<void(int64_t late)>;

  void add(int64_t time, Proc proc) { queue_.emplace(time, std::move(proc)); }

  // Runs all callbacks that are due, including those that other callbacks add. Callbacks for the same time run in the
  // order in which they were added.
  void update(int64_t time) {
    while (!queue_.empty() && queue_.begin()->first <= time) {
      auto event = queue_.extract(queue_.begin());
      event.mapped()(time - event.key());
    }
  }

  // Convert between the seconds of the frame clock and the queue's milliseconds.
  static float toSec(int64_t milliseconds) { return float(milliseconds) / 1000; }
  static int64_t toMSec(float seconds) { return toLong(seconds * 1000); }

 private:
  std::multimap<int64_t, Proc> queue_;
};

}  // namespace TovakCoreLib
