/*
 * Checks the logger, the indentation and the registry of log categories. The logger's outputs and
 * prefix are shared by the whole process, so tests that call Logger::init() end by resetting them.
 * Most tests read the log through a LogLines, which registers itself as an output and hands over
 * the collected lines with take().
 */
#include "TovakCoreLib/log/Logger.h"

#include <gmock/gmock.h>

#include <regex>
#include <thread>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Ref.h"
#include "TovakCoreLib/log/Indent.h"
#include "TovakCoreLib/log/LogInfo.h"
#include "TovakCoreLib/log/LogLines.h"

namespace TovakCoreLib {
namespace {

using testing::ElementsAre;
using testing::MatchesRegex;
using Lines = std::vector<std::string>;

TEST(Logger, WritesToTheConsoleByDefault) {
  struct {
    // The empty list makes the logger create its own ConsoleOutput at the first line; the other
    // case passes one that omits normal lines.
    std::vector<std::shared_ptr<Logger::Output>> outputs;
    const char* written;
  } cases[] = {{{}, "TIME I normal\nTIME W warning\nTIME E error\n"},
               {{std::make_shared<Logger::ConsoleOutput>(false)}, "TIME W warning\nTIME E error\n"}};
  for (auto& [outputs, written] : cases) {
    Logger::init("", outputs);
    testing::internal::CaptureStderr();
    Logger::log("normal");
    Logger::warning("warning");
    Logger::error("error");
    auto actual = testing::internal::GetCapturedStderr();
    // The stamp contains the local time, which differs in each run.
    EXPECT_EQ(std::regex_replace(actual, std::regex(R"(\d\d:\d\d:\d\d\.\d{3})"), "TIME"), written);
  }
  Logger::init("", {});
}

TEST(Logger, CheckLogsOnlyFailures) {
  LogLines lines;
  Logger::check("true", true);
  Logger::check("there", make<Object>());
  // take() also empties the record, so the next expectation sees only the two failures.
  EXPECT_EQ(lines.take(), Lines());
  Logger::check("false", false);
  Logger::check("none", Ref<Object>());
  EXPECT_EQ(lines.take(), (Lines{"E Assertion Failed false", "E Assertion Failed none"}));
}

TEST(Logger, LogsAnExceptionWithItsDirectCause) {
  LogLines lines;
  try {
    try {
      try {
        throw Error("first");
      } catch (...) {
        throw Error("second");
      }
    } catch (...) {
      throw Error("third");
    }
  } catch (...) {
    // Must be called inside the catch block, since both calls obtain the exception from
    // std::current_exception().
    Logger::exception("while testing");
    Logger::exception();
  }
  EXPECT_THAT(lines.take(), ElementsAre(MatchesRegex("E Exception: third\nMsg: while testing\nStackTrace: .*\n\n"
                                                     "InnerException: second\nStackTrace: .*\n"),
                                        MatchesRegex("E Exception: third\nStackTrace: .*\n\n"
                                                     "InnerException: second\nStackTrace: .*\n")));
}

TEST(Indent, IndentsFromTheSecondLevelOn) {
  EXPECT_EQ(Indent::prefix(), "");
  {
    // The depth starts at -1, so this one raises it to 0 and the inner one to 1, which gives one
    // tab.
    Indent outer;
    EXPECT_EQ(Indent::prefix(), "");
    Indent inner;
    EXPECT_EQ(Indent::prefix(), "\t");
  }
  EXPECT_EQ(Indent::prefix(), "");
}

TEST(LogInfo, StaysRegistered) {
  // The reference returned by make() is gone after this statement, so only the registry keeps the
  // object alive. The flags combine as 5 | 2 = 7.
  make<LogInfo>("battle", List<Text>{"damage"}, 5)->logFlagByTag = 2;
  auto& info = LogInfo::getLogInfos().last();
  EXPECT_EQ(info->name, "battle");
  EXPECT_EQ(info->getFlag(), 7);
}

// Logs a line for each line it receives, as outputs do when they fail.
struct Talkative : Logger::Output {
  void printLine(std::string_view line, Logger::Level level) override {
    // Reacts to normal lines only. The warning comes back to this output too, and answering it
    // would never end. Logger::prefix() takes the logger's lock, so this would also hang if
    // outputs were called under it.
    if (level == Logger::Normal) Logger::warning(Logger::prefix() + std::string(line));
  }
};

TEST(Logger, SupportsConcurrentThreadsAndOutputsThatLog) {
  Logger::init("game ", {std::make_shared<Talkative>()});
  // Has to follow init(), which replaces the whole list and would drop this recorder.
  LogLines lines;
  std::vector<std::thread> threads;
  for (int t = 0; t < 4; ++t) {
    threads.emplace_back([] {
      for (int i = 0; i < 500; ++i) {
        LogLines others;  // adds and removes an output meanwhile
        Logger::log("line");
      }
    });
  }
  for (auto& thread : threads) thread.join();
  auto all = lines.take();
  // 4 threads with 500 lines each make 2000, and each line causes one warning, hence 4000 in
  // total.
  EXPECT_EQ(std::count(all.begin(), all.end(), "line"), 2000);
  EXPECT_EQ(std::count(all.begin(), all.end(), "W game line"), 2000);
  EXPECT_EQ(all.size(), 4000u);
  Logger::init("", {});
}

}  // namespace
}  // namespace TovakCoreLib
