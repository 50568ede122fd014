/*
 * Floods a log under a clock that the test moves by hand, then checks that logging recovers.
 */
#include "host/ServerLog.h"

#include <gtest/gtest.h>

#include <sstream>

namespace host {

TEST(ServerLog, StaysSmallWhileClientsCauseErrors) {
  static int64_t now;
  Stopwatch::clock = [] { return now; };
  std::ostringstream text;
  ServerLog log(text);
  constexpr int seconds = 100, linesPerSecond = 10'000;
  const std::string error(100, 'x');
  // A million lines of 100 bytes would take 100 MB. The budget is 1 MB plus 100 times 10 kB, and
  // twice that leaves room for the dates.
  for (int i = 0; i < seconds * linesPerSecond; ++i) {
    log.printLine(error, Logger::Failure);
    now += 1'000'000'000 / linesPerSecond;
  }
  EXPECT_LT(double(text.str().size()), 2 * (ServerLog::burst + seconds * ServerLog::perSecond));

  // One second restores 10,000 bytes, enough for the next line.
  now += 1'000'000'000;
  text.str("");
  log.printLine("Ready", Logger::Normal);
  EXPECT_NE(text.str().find(" lines omitted\n"), std::string::npos);
  EXPECT_TRUE(text.str().ends_with(" I Ready\n")) << text.str();
  Stopwatch::clock = &Stopwatch::steadyNanoseconds;
}

}  // namespace host
