/*
 * Keeps one list of lines per enabled name. An entry in logs() means that the log is enabled, and
 * its list stays empty until begin() puts in the first line. toggle() updates any_ along with the
 * table, so that the header can skip lookups while nothing is enabled.
 */
#include "TovakCoreLib/log/StepLog.h"

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib {

namespace {

// The lines of all enabled logs.
Dict<Text, List<std::string>>& logs() {
  static Dict<Text, List<std::string>> logs;
  return logs;
}

}  // namespace

bool StepLog::toggle(std::string_view name) {
  bool on = !logs().remove(name);
  if (on) logs().add(name, empty);
  any_ = logs().size() > 0;
  return on;
}

void StepLog::begin(std::string_view name) {
  // Drops the lines of a run that wasn't finished. The first line also makes isOpen() true.
  if (auto* lines = logs().find(name)) *lines = {"Start"};
}

bool StepLog::isOpen(std::string_view name) {
  auto* lines = logs().find(name);
  return lines && !lines->isEmpty();
}

void StepLog::add(std::string_view name, std::string line) { logs()[name].add(std::move(line)); }

void StepLog::finish(std::string_view name, bool logToLogger) {
  auto* lines = logs().find(name);
  if (!lines) return;
  if (logToLogger) Logger::log(format("<<{0}>>\n", name) + join(*lines, "\n") + (lines->isEmpty() ? "" : "\n"));
  // Closes the log, but leaves it enabled for the next begin().
  lines->clear();
}

}  // namespace TovakCoreLib
