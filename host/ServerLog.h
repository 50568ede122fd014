#pragma once
#include <algorithm>
#include <mutex>
#include <ostream>
#include <utility>

#include "host/Base.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace host {

// The log of a server that runs for days: lines begin with the date, too. Omits lines while there are too many, because
// clients could otherwise fill the disk by causing errors.
class ServerLog : public Logger::Output {
 public:
  static constexpr double burst = 1e6, perSecond = 1e4;  // in bytes

  explicit ServerLog(std::ostream& out) : out_(out) {}

  void printLine(std::string_view line, Logger::Level level) override {
    std::lock_guard lock(guard_);
    room_ = std::min(burst, room_ + perSecond * sinceLast_.milliseconds() / 1000);
    sinceLast_.restart();
    if (room_ < double(line.size())) {
      ++omitted_;
      return;
    }
    room_ -= double(line.size());
    if (int count = std::exchange(omitted_, 0)) write(format("{0} lines omitted", count), Logger::Warning);
    write(line, level);
  }

 private:
  void write(std::string_view line, Logger::Level level) {
    auto now = localNow();
    out_ << format("{0:D4}-{1:D2}-{2:D2} ", now.year(), now.month(), now.day()) << Logger::stamp(level) << line
         << std::endl;
  }

  std::ostream& out_;
  std::mutex guard_;
  double room_ = burst;
  Stopwatch sinceLast_;
  int omitted_ = 0;
};

}  // namespace host
