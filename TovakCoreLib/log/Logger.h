#pragma once
#include <exception>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace TovakCoreLib {

// The one way into the log, from any thread.
class Logger {
 public:
  enum Level { Normal = 0, Warning = 1, Failure = 2 };

  // Takes every line and decides what to do with it. Lines come from several threads at once.
  struct Output {
    virtual ~Output() = default;
    virtual void printLine(std::string_view line, Level level) = 0;
    // An exception that was caught; the line tells all of it.
    virtual void printException(std::string_view line, const std::exception_ptr& /*failure*/,
                                std::string_view /*message*/) {
      printLine(line, Failure);
    }
  };

  // The console; the one output as long as nobody names others.
  struct ConsoleOutput : Output {
    explicit ConsoleOutput(bool showLog = true) : showLog(showLog) {}
    void printLine(std::string_view line, Level level) override;
    void printException(std::string_view line, const std::exception_ptr& failure, std::string_view message) override;
    const bool showLog;  // false keeps normal lines back
  };

  static void log(std::string_view line) { print(line, Normal); }
  static void warning(std::string_view line) { print(line, Warning); }
  static void error(std::string_view line) { print(line, Failure); }
  // The exception's text, call stack and cause. Without a first argument, inside a catch block, the one at hand.
  static void exception(std::string_view message = {}) { exception(std::current_exception(), message); }
  static void exception(const std::exception_ptr& failure, std::string_view message = {});

  // An error line when the value is false, null or none. (`assert` is taken by the standard library's macro.)
  template <class T>
  static void check(std::string_view message, const T& value) {
    if (!value) assertionFailed(message);
  }

  // Outputs get the lines in the order in which they stand here. The prefix is for those that show whose lines they
  // write.
  static void init(std::string prefix, std::vector<std::shared_ptr<Output>> outputs);
  static std::string prefix();
  // An engine with a console of its own takes the place of the error stream; none gives it back.
  static void setConsole(std::shared_ptr<Output> console);
  static void add(std::shared_ptr<Output> output);
  static void remove(const std::shared_ptr<Output>& output);

 private:
  static void assertionFailed(std::string_view message);
  static void print(std::string_view line, Level level);
  static std::vector<std::shared_ptr<Output>> outputs();
};

}  // namespace TovakCoreLib
