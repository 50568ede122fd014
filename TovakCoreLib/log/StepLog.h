#pragma once
#include <string>
#include <string_view>

#include "TovakCoreLib/base/Format.h"

namespace TovakCoreLib {

// Logs that a developer switches on by name, written step by step and shown as a whole. For the main thread.
class StepLog {
 public:
  // Whether it is on now.
  static bool toggle(std::string_view name);
  static void start(std::string_view name) {
    if (any_) begin(name);
  }
  // Counts between start and end of a log that is on; the others cost a look-up.
  template <class... A>
  static void log(std::string_view name, std::string_view pattern, const A&... values) {
    if (any_ && isOpen(name)) add(name, format(pattern, values...));
  }
  static void end(std::string_view name, bool logToLogger) {
    if (any_) finish(name, logToLogger);
  }

 private:
  static inline bool any_ = false;  // of the logs is on
  static void begin(std::string_view name);
  static bool isOpen(std::string_view name);
  static void add(std::string_view name, std::string line);
  static void finish(std::string_view name, bool logToLogger);
};

}  // namespace TovakCoreLib
