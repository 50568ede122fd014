#pragma once
#include <deque>

#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/platform/InBackground.h"
#include "Kelvo/platform/ReportDocument.h"

namespace Kelvo {

struct ErrorReportSetting;

// Sends reports to those who run the game: of errors by itself, and those that a manager writes.
class ErrorReportModule : public Module<ErrorReportModule> {
 public:
  // Each pair once in a run. They go one after the other; while many wait, further ones are dropped.
  void ReportAuto(const Text& subject, const Text& desc);
  void ShowReportUI();
  // Stamps the document and sends it, whatever else waits. The callback hears why it hasn't arrived, or an empty text.
  Handle DoReport(ReportDocument doc, Callback<const Text&> callback = {}, double patience = 60);  // seconds

  // The last drawn frame as a JPEG; none when nothing draws. After `co_await frameDrawn()` it is the one at hand.
  static Ref<Background<Bytes>> GetScreenShot();
  static Text ReporterName();
  static const ErrorReportSetting& errorReportSetting();

  Routine Init() override { co_return; }
  void onFrame() override;

 private:
  struct Waiting {
    Text subject, desc;
  };
  Routine sendWaiting();
  Routine showForm();
  Routine Upload(Text url, ReportDocument doc, Callback<const Text&> callback, double patience);

  Set<Text> reported_ = empty;
  std::deque<Waiting> waiting_;
  Handle sending_, opening_;
};

}  // namespace Kelvo
