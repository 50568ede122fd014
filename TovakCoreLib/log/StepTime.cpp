/*
 * Collects the durations of named steps in one table per operation. start() creates the table and
 * starts its stopwatch, check() adds a step, and end() removes the table and hands over its steps.
 */
#include "TovakCoreLib/log/StepTime.h"

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace TovakCoreLib {

namespace {

struct Table {
  Stopwatch sinceLast;
  List<StepTime::Data> steps = empty;
};
Dict<Text, Table>& tables() {
  static Dict<Text, Table> tables;
  return tables;
}

}  // namespace

// Starting again only restarts the stopwatch. Steps that were already collected stay in the table.
void StepTime::start(std::string_view name) { tables().getOrAdd(name).sinceLast.restart(); }

void StepTime::check(std::string_view name, std::string_view step) {
  auto* table = tables().find(name);
  if (!table) return;
  table->steps.add({std::string(step), int(table->sinceLast.milliseconds())});
  // Each step is timed from the previous one, not from start().
  table->sinceLast.restart();
}

List<StepTime::Data> StepTime::end(std::string_view name, bool logToLogger) {
  auto* table = tables().find(name);
  if (!table) return nullptr;
  // Taken out first, since the table is gone after remove().
  auto steps = std::move(table->steps);
  tables().remove(name);
  if (logToLogger) Logger::log(makeTableString(name, steps));
  return steps;
}

std::string StepTime::makeTableString(std::string_view name, const List<Data>& steps) {
  auto text = format("[{0}]\n", name);
  for (auto& [step, elapsed] : steps) text += format("{0} : {1}\n", step, elapsed);
  return text;
}

}  // namespace TovakCoreLib
