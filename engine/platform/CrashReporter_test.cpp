/*
 * Lets a child process crash after it has filled a CrashReporter, then reads the report file it
 * left in a temporary data folder.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>

#include "engine/platform/Files.h"
#include "engine/platform/Services.h"
#include "TovakCoreLib/base/Format.h"

namespace engine {
namespace {

TEST(CrashReporterDeathTest, WritesAReportFile) {
  auto before = files::dataFolder();
  files::setDataFolder(testing::TempDir() + "engine_crash" + std::to_string(getpid()));
  auto path = files::dataFolder() + "/crash.txt";
  auto die = [] {
    CrashReporter reporter;
    reporter.start();
    reporter.setUser(77);
    reporter.setKey("scene", "town");
    reporter.setKey("scene", "castle");
    for (int i = 0; i < 70; ++i) reporter.log(format("line {0}.", i));
    raise(SIGSEGV);
  };
  // EXPECT_EXIT runs die() in a child process, so the signal doesn't end the test program.
  EXPECT_EXIT(die(), testing::KilledBySignal(SIGSEGV), "");
  auto report = files::readText(path);
  EXPECT_TRUE(report.starts_with("signal 11\nuser 77\nscene: castle\nline 6.\nline 7.\n")) << report.substr(0, 200);
  EXPECT_NE(report.find("line 69.\n"), report.npos);
  EXPECT_GT(report.size(), report.find("line 69.\n") + 50) << "the report must end with the call stack";
  files::remove(files::dataFolder());
  files::setDataFolder(before);
}

}  // namespace
}  // namespace engine
