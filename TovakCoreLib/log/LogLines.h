#pragma once
#include <mutex>
#include <string>
#include <vector>

#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib {

// Records the log in tests, for as long as it exists. Warnings begin with "W ", errors with "E ".
class LogLines {
 public:
  LogLines() { Logger::add(output_); }
  ~LogLines() { Logger::remove(output_); }
  LogLines(const LogLines&) = delete;
  LogLines& operator=(const LogLines&) = delete;

  // Returns the lines since the last call.
  std::vector<std::string> take() {
    std::lock_guard lock(output_->guard);
    return std::exchange(output_->lines, {});
  }

 private:
  struct Lines : Logger::Output {
    std::mutex guard;
    std::vector<std::string> lines;
    void printLine(std::string_view line, Logger::Level level) override {
      constexpr const char* marks[] = {"", "W ", "E "};
      std::lock_guard lock(guard);
      lines.push_back(marks[level] + std::string(line));
    }
  };
  std::shared_ptr<Lines> output_ = std::make_shared<Lines>();
};

}  // namespace TovakCoreLib
