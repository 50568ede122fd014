#pragma once
#include <string>
#include <string_view>

#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// The time between the named steps of something long, such as loading. For the main thread.
class StepTime {
 public:
  struct Data {
    std::string step;
    int elapsed = 0;  // milliseconds
    friend bool operator==(const Data&, const Data&) = default;
  };

  static void start(std::string_view name);
  // Nothing happens for a name that wasn't started.
  static void check(std::string_view name, std::string_view step);
  // The steps so far, absent for a name that wasn't started.
  static List<Data> end(std::string_view name, bool logToLogger);
  static std::string makeTableString(std::string_view name, const List<Data>& steps);
};

}  // namespace TovakCoreLib
