#pragma once
#include <deque>

#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/platform/InBackground.h"
#include "Kelvo/platform/ReportDocument.h"

namespace Kelvo {

struct ErrorReportSetting;

// Sends error reports to the operators of the game: automatic ones, and those written by managers.
class ErrorReportModule : public Module<ErrorReportModule> {
 public:
  // Each pair is reported once per run. Reports are sent one after another, and dropped while too many are waiting.
  void ReportAuto(const Text& subject, const Text& desc);
  void ShowReportUI();
  // Adds stage and version to the document, and sends it without waiting for other reports. The callback receives the
  // reason of a failure, or an empty text. `timeout` is the time limit in seconds.
  Handle DoReport(ReportDocument doc, Callback<const Text&> callback = {}, double timeout = 60);

  // Returns the last rendered frame as a JPEG, or no data if nothing is rendered. After `co_await frameDrawn()`, it is
  // the current frame.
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
  Routine Upload(Text url, ReportDocument doc, Callback<const Text&> callback, double timeout);

  Set<Text> reported_ = empty;
  std::deque<Waiting> waiting_;
  Handle sending_, opening_;
};

}  // namespace Kelvo
