/*
 * Writes the lines that the templates of LogWriter let through, to the log or to a file. Those
 * templates check the switches and the level before they build a text, so print() and WriteLog()
 * check nothing themselves. The file is opened by the first line written to it.
 */
#include "Kelvo/devtools/DebugLogger.h"

#include <filesystem>

#include "engine/platform/Files.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo::Debugger {

Text Configure::NAME() { return KelvoBuildSetting::currentSetting().productName; }

bool Configure::IsDebugBuild() {
#ifdef NDEBUG
  return false;
#else
  return true;
#endif
}

static void writeConfiguration() {
  auto write = [](std::string_view pattern, bool on) { Logger::log(format(pattern, Configure::NAME(), on)); };
  write("{0} >> TovakGames.Engine.Debugger.Configure.RELEASE  = {1}", Configure::RELEASE);
  write("{0} >> TovakGames.Engine.Debugger.Configure.ENABLED  = {1}", Configure::ENABLED);
  write("{0} >> TovakGames.Engine.Debugger.Configure.FILE_LOG = {1}", Configure::FILE_LOG);
}

Text LogWriter::GetPrefixAppMsgFormat(std::string_view typeName, std::string_view message) {
  return format("#{0}# - {1} :: {2}", Configure::NAME(), typeName, message);
}

void LogWriter::print(LogLevel level, std::string_view message) {
  static bool first = true;
  // The configuration precedes the first line. This flag is a plain static, so
  // resetStaticVariables() doesn't bring those lines back.
  if (std::exchange(first, false)) writeConfiguration();
  // Indexed by the number of the level, so the order must be that of LogLevel.
  constexpr std::string_view tags[] = {"[VOID]", "[DEBUG]", "[WARNING]", "[ERROR]"};
  auto line = GetPrefixAppMsgFormat(tags[int(level)], message);
  if (level == LogLevel::Error)
    Logger::error(line);
  else if (level == LogLevel::Warning)
    Logger::warning(line);
  else
    Logger::log(line);
}

double LogWriter::GetTimeStamp() {
  // Starts at the first call, which therefore returns about 0.
  static Stopwatch watch;
  return watch.milliseconds() / 1000;
}
Text LogWriter::ToTimeStamp() { return format("[{0:0.0000}]", GetTimeStamp()); }

void ResourceSaver::SetupLogFile() {
  // Opening empties the file, so an open one is kept.
  if (writer_.is_open()) return;
  std::error_code ignored;
  std::filesystem::create_directories(files::dataFolder(), ignored);
  writer_.open(files::dataFolder() + "/" + std::string(LOG_FILE_NAME));
}

void ResourceSaver::WriteLog(std::string_view line) {
  SetupLogFile();
  // endl flushes, so the lines written so far survive a crash.
  writer_ << line << std::endl;
}

void ResourceSaver::CloseLog() { writer_.close(); }

}  // namespace Kelvo::Debugger
