#pragma once
#include "engine/Log.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Keeps what was logged last, for reports of errors, and begins one for each new error. Lines in front of which
// "[DONTSEND]" stands begin none.
class LogWriter : public Module<LogWriter> {
 public:
  bool deepLogEnabled = true;

  void SetReportUrl(const Text& reportUrl);  // without one the log isn't kept
  // Reports the error unless its title was there before. For who logs it with "[DONTSEND]", or not at all.
  void sendLog(const Text& title, const Text& stack);
  static bool CheckFilter(const Text& title);  // whether it is worth a report

  Text GetDeepLog() const { return reserved_ + current_; }
  // Facts about the player and the device for error reports. Nothing in it signs anybody in.
  Dict<Text, Text> GetEnvString(const Text& title = "", const Text& stacktrace = "", const Text& dump = "",
                                const Text& localdate = "") const;
  Text envText() const;  // as JSON for people

  Routine Init() override;

 private:
  void HandleLog(Text line, Text stackTrace, LogType type);
  void AppendLog(std::string_view log);

  Text url_;
  std::string reserved_, current_;  // the older half, and the one that grows
  Set<Text> reported_ = empty;
};

}  // namespace Kelvo
