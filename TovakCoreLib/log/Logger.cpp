#include "TovakCoreLib/log/Logger.h"

#include <cstdio>
#include <mutex>
#include <string>
#include <vector>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {

namespace {

struct Console : Logger::Output {
  void printLine(std::string_view line, Logger::Level) override {
    fprintf(stderr, "%.*s\n", int(line.size()), line.data());
  }
};

std::mutex guard;
std::vector<std::shared_ptr<Logger::Output>>& outputs() {
  static std::vector<std::shared_ptr<Logger::Output>> list;
  return list;
}

}  // namespace

void Logger::add(std::shared_ptr<Output> output) {
  std::lock_guard lock(guard);
  outputs().push_back(std::move(output));
}

void Logger::remove(const std::shared_ptr<Output>& output) {
  std::lock_guard lock(guard);
  std::erase(outputs(), output);
}

void Logger::print(std::string_view line, Level level) {
  std::unique_lock lock(guard);
  if (outputs().empty()) outputs().push_back(std::make_shared<Console>());
  auto list = outputs();
  lock.unlock();  // an output may log itself
  for (auto& output : list) output->printLine(line, level);
}

void Logger::exception(const std::exception_ptr& failure, std::string_view message) {
  std::string text = "Exception: " + messageOf(failure);
  if (!message.empty()) text.append("\nMsg: ").append(message);
  text += "\nStackTrace: " + stackOf(failure) + "\n";
  if (auto cause = causeOf(failure))
    text += "\nInnerException: " + messageOf(cause) + "\nStackTrace: " + stackOf(cause) + "\n";
  error(text);
}

}  // namespace TovakCoreLib
