#pragma once
#include <string>
#include <string_view>

#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// Measures the time between the named steps of a long operation, such as loading. Only for the main thread.
class StepTime {
 public:
  struct Data {
    std::string step;
    int elapsed = 0;  // in milliseconds
    friend bool operator==(const Data&, const Data&) = default;
  };

  static void start(std::string_view name);
  // Does nothing if start() hasn't been called for this name.
  static void check(std::string_view name, std::string_view step);
  // Returns the steps so far. Absent if start() hasn't been called for this name.
  static List<Data> end(std::string_view name, bool logToLogger);
  static std::string makeTableString(std::string_view name, const List<Data>& steps);
};

}  // namespace TovakCoreLib
