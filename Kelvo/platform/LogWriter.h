#pragma once
#include "engine/Log.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Keeps the latest part of the log for error reports, and sends a report for each new error, except for lines that
// start with "[DONTSEND]".
class LogWriter : public Module<LogWriter> {
 public:
  bool deepLogEnabled = true;

  void SetReportUrl(const Text& reportUrl);  // without a URL, the log isn't kept
  // Reports an error, unless one with the same title was reported before. For errors that are logged with "[DONTSEND]",
  // or not at all.
  void sendLog(const Text& title, const Text& stack);
  static bool CheckFilter(const Text& title);  // whether the error should be reported

  Text GetDeepLog() const { return reserved_ + current_; }
  // Information about the player and the device for error reports. It contains nothing that could be used to sign in.
  Dict<Text, Text> GetEnvString(const Text& title = "", const Text& stacktrace = "", const Text& dump = "",
                                const Text& localdate = "") const;
  Text envText() const;  // as readable JSON

  Routine Init() override;

 private:
  void HandleLog(Text line, Text stackTrace, LogType type);
  void AppendLog(std::string_view log);

  Text url_;
  std::string reserved_, current_;  // previous and current part of the log
  Set<Text> reported_ = empty;
};

}  // namespace Kelvo
