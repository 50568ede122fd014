#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class ErrorReportModule : public Module<ErrorReportModule> {
 public:
  virtual void ReportAuto(const Text& subject, const Text& args) = 0;  // each once in a run
  virtual void ShowReportUI() = 0;
};

}  // namespace Kelvo
