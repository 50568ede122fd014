#pragma once
#include <exception>
#include <memory>
#include <string_view>

namespace TovakCoreLib {

// The one way into the log, from any thread.
class Logger {
 public:
  enum Level { Normal = 0, Warning = 1, Failure = 2 };

  // Takes every line and decides what to do with it.
  struct Output {
    virtual ~Output() = default;
    virtual void printLine(std::string_view line, Level level) = 0;
  };

  static void log(std::string_view line) { print(line, Normal); }
  static void warning(std::string_view line) { print(line, Warning); }
  static void error(std::string_view line) { print(line, Failure); }
  // The exception's text, call stack and cause. Without a first argument, inside a catch block, the one at hand.
  static void exception(std::string_view message = {}) { exception(std::current_exception(), message); }
  static void exception(const std::exception_ptr& failure, std::string_view message = {});

  static void add(std::shared_ptr<Output> output);
  static void remove(const std::shared_ptr<Output>& output);

 private:
  static void print(std::string_view line, Level level);
};

}  // namespace TovakCoreLib
