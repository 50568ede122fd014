#pragma once
#include <type_traits>

#include "Kelvo/Base.h"

namespace Kelvo {

// Reports failures of a method that is known to fail now and then: missing objects, and runs that end before
// Complete().
//   ErrorLineChecker checker("QuestTimeline", "Stop", name);
//   checker.Check("camera", camera);
//   checker.Check(1);
//   ...
//   checker.Complete();
class ErrorLineChecker {
 public:
  ErrorLineChecker(const char* className, const char* method, Text argument);
  ~ErrorLineChecker();
  ErrorLineChecker(const ErrorLineChecker&) = delete;
  ErrorLineChecker& operator=(const ErrorLineChecker&) = delete;

  void Check(int point) { checkPoint_ = point; }  // number of the last step, for the report
  template <class T>
    requires std::is_constructible_v<bool, const T&>
  bool Check(std::string_view name, const T& object) {  // returns whether the object exists, and reports it if not
    if (!object) missing(name);
    return bool(object);
  }
  void Complete() { completed_ = true; }

 private:
  void missing(std::string_view name);
  void report(const Text& text) const noexcept;
  const char *const className_, *const method_;
  const Text argument_;
  int checkPoint_ = 0;
  bool completed_ = false;
};

}  // namespace Kelvo
