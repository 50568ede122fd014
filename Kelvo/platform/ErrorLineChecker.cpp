/*
 * Reports a method that ends without being marked as completed, together with the last checkpoint
 * it reached. The destructor does this, so it also works when an exception leaves the method.
 */
#include "Kelvo/platform/ErrorLineChecker.h"

#include "Kelvo/platform/ErrorReportModule.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

ErrorLineChecker::ErrorLineChecker(const char* className, const char* method, Text argument)
    : className_(className), method_(method), argument_(std::move(argument)) {}

ErrorLineChecker::~ErrorLineChecker() {
  if (!completed_) report(format("unhandled exception  checkpoint : {0}", checkPoint_));
}

void ErrorLineChecker::missing(std::string_view name) {
  report(format("obj is null: {0}", name));
  // The null object has been reported, so the destructor must not add a second report.
  completed_ = true;
}

// Called by the destructor during an exception, so it must not throw.
void ErrorLineChecker::report(const Text& text) const noexcept {
  try {
    auto subject = format("{0}.{1} {2}", className_, method_, argument_);
    // Without the report module, the error is dropped silently.
    if (ErrorReportModule::Instance) ErrorReportModule::Instance->ReportAuto(subject, text);
  } catch (...) {
    Logger::exception("In an error report");
  }
}

}  // namespace Kelvo
