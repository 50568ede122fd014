/*
 * Passes each log line to a shared list of outputs, and falls back to the console if the list is
 * empty. One mutex guards the list, the prefix and the engine's console. It is held only to read
 * or change them, and the outputs are called on copies after it is released. An output can
 * therefore log or change the list itself without a deadlock.
 */
#include "TovakCoreLib/log/Logger.h"

#include <cstdio>
#include <mutex>

#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {

namespace {

struct State {
  std::mutex guard;
  std::string prefix;
  std::vector<std::shared_ptr<Logger::Output>> outputs;
  std::shared_ptr<Logger::Output> console;
};
State& state() {
  static auto& state = *new State;  // never destroyed, since threads and destructors log until the program ends
  return state;
}

// Returns a shared pointer, so the console stays alive while a line is printed even if
// setConsole() replaces it meanwhile.
std::shared_ptr<Logger::Output> console() {
  std::lock_guard lock(state().guard);
  return state().console;
}

}  // namespace

void Logger::ConsoleOutput::printLine(std::string_view line, Level level) {
  // Comes before the choice of console, so showLog also applies to the engine's.
  if (level == Normal && !showLog) return;
  if (auto engine = console())
    engine->printLine(line, level);
  else
    fprintf(stderr, "%s%.*s\n", stamp(level).c_str(), int(line.size()), line.data());
}

void Logger::ConsoleOutput::printException(std::string_view line, const std::exception_ptr& failure,
                                           std::string_view message) {
  if (auto engine = console())
    engine->printException(line, failure, message);
  else
    printLine(line, Failure);
}

std::string Logger::stamp(Level level) {
  auto now = localNow();
  char text[32];
  // The levels 0, 1 and 2 index the letters, so their values must keep this order.
  snprintf(text, sizeof text, "%02d:%02d:%02d.%03d %c ", now.hour(), now.minute(), now.second(), now.millisecond(),
           "IWE"[level]);
  return text;
}

void Logger::setConsole(std::shared_ptr<Output> console) {
  std::lock_guard lock(state().guard);
  // After the swap, the parameter holds the old console. It outlives the lock, so a destructor
  // that logs can't deadlock here.
  state().console.swap(console);
}

void Logger::init(std::string prefix, std::vector<std::shared_ptr<Output>> outputs) {
  std::lock_guard lock(state().guard);
  state().prefix = std::move(prefix);
  state().outputs.swap(outputs);
}

std::string Logger::prefix() {
  std::lock_guard lock(state().guard);
  return state().prefix;
}

void Logger::add(std::shared_ptr<Output> output) {
  std::lock_guard lock(state().guard);
  state().outputs.push_back(std::move(output));
}

// Another thread may still be printing to its copy of the list, so the output can receive a line
// shortly after this returns.
void Logger::remove(const std::shared_ptr<Output>& output) {
  std::lock_guard lock(state().guard);
  std::erase(state().outputs, output);
}

std::vector<std::shared_ptr<Logger::Output>> Logger::outputs() {
  std::lock_guard lock(state().guard);
  // The default is stored and stays beside outputs that are added later. If add() comes before the
  // first line, no default is created.
  if (state().outputs.empty()) state().outputs.push_back(std::make_shared<ConsoleOutput>());
  return state().outputs;  // a copy: outputs may log, too, so they must not be called under the lock
}

void Logger::print(std::string_view line, Level level) {
  for (auto& output : outputs()) output->printLine(line, level);
}

void Logger::assertionFailed(std::string_view message) { error("Assertion Failed " + std::string(message)); }

void Logger::exception(const std::exception_ptr& failure, std::string_view message) {
  std::string text = "Exception: " + messageOf(failure);
  if (!message.empty()) text.append("\nMsg: ").append(message);
  text += "\nStackTrace: " + stackOf(failure) + "\n";
  // Goes one level deep: the cause of the cause isn't written.
  if (auto cause = causeOf(failure))
    text += "\nInnerException: " + messageOf(cause) + "\nStackTrace: " + stackOf(cause) + "\n";
  for (auto& output : outputs()) output->printException(text, failure, message);
}

}  // namespace TovakCoreLib
