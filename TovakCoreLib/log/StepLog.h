#pragma once
#include <string>
#include <string_view>

#include "TovakCoreLib/base/Format.h"

namespace TovakCoreLib {

// Debug logs that developers enable by name. Their lines are collected step by step, and written together at the end.
// Only for the main thread.
class StepLog {
 public:
  // Returns whether the log is enabled now.
  static bool toggle(std::string_view name);
  static void start(std::string_view name) {
    if (any_) begin(name);
  }
  // Only has an effect between start() and end() of an enabled log. Otherwise it costs at most a lookup.
  template <class... A>
  static void log(std::string_view name, std::string_view pattern, const A&... values) {
    if (any_ && isOpen(name)) add(name, format(pattern, values...));
  }
  static void end(std::string_view name, bool logToLogger) {
    if (any_) finish(name, logToLogger);
  }

 private:
  static inline bool any_ = false;  // whether any log is enabled
  static void begin(std::string_view name);
  static bool isOpen(std::string_view name);
  static void add(std::string_view name, std::string line);
  static void finish(std::string_view name, bool logToLogger);
};

}  // namespace TovakCoreLib
