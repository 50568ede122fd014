#pragma once
#include <exception>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace TovakCoreLib {

// Writes to the log. Thread-safe.
class Logger {
 public:
  enum Level { Normal = 0, Warning = 1, Failure = 2 };

  // Receives all log lines. Called by several threads at once.
  struct Output {
    virtual ~Output() = default;
    virtual void printLine(std::string_view line, Level level) = 0;
    // Called for a caught exception. The line contains all details.
    virtual void printException(std::string_view line, const std::exception_ptr& /*failure*/,
                                std::string_view /*message*/) {
      printLine(line, Failure);
    }
  };

  // Writes to the console. Used if no outputs are set.
  struct ConsoleOutput : Output {
    explicit ConsoleOutput(bool showLog = true) : showLog(showLog) {}
    void printLine(std::string_view line, Level level) override;
    void printException(std::string_view line, const std::exception_ptr& failure, std::string_view message) override;
    const bool showLog;  // if false, omits normal lines
  };

  static void log(std::string_view line) { print(line, Normal); }
  static void warning(std::string_view line) { print(line, Warning); }
  static void error(std::string_view line) { print(line, Failure); }
  // Logs an exception's message, call stack and cause. Without an exception as argument, logs the one that the
  // surrounding catch block has caught.
  static void exception(std::string_view message = {}) { exception(std::current_exception(), message); }
  static void exception(const std::exception_ptr& failure, std::string_view message = {});

  // Logs an error if the value is false or null. (Not called `assert`, since that is a macro of the standard library.)
  template <class T>
  static void check(std::string_view message, const T& value) {
    if (!value) assertionFailed(message);
  }

  // Returns what the console shows before a line: the local time and I, W or E, as in "14:08:38.374 W ".
  static std::string stamp(Level level);

  // Sets the outputs, which receive each line in this order. The prefix is for outputs that show which program has
  // written a line.
  static void init(std::string prefix, std::vector<std::shared_ptr<Output>> outputs);
  static std::string prefix();
  // Replaces the standard error stream with the console of an engine. Null restores it.
  static void setConsole(std::shared_ptr<Output> console);
  static void add(std::shared_ptr<Output> output);
  static void remove(const std::shared_ptr<Output>& output);

 private:
  static void assertionFailed(std::string_view message);
  static void print(std::string_view line, Level level);
  static std::vector<std::shared_ptr<Output>> outputs();
};

}  // namespace TovakCoreLib
