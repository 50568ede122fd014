#pragma once
#include <concepts>
#include <fstream>

#include "engine/ResetAtStart.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/Format.h"

// Log lines for developers, prefixed with the program's name, in the log or in a file of their own. Both are disabled
// by default. Main thread only.
namespace Kelvo::Debugger {

struct Configure {
  static constexpr bool RELEASE = false;
  static inline bool& ENABLED = resetAtStart(false);   // enables lines in the log
  static inline bool& FILE_LOG = resetAtStart(false);  // enables lines in the file
  static Text NAME();
  static bool IsDebugBuild();
};

// The log file, overwritten by each run. Write errors are ignored.
class ResourceSaver {
 public:
  static constexpr std::string_view LOG_FILE_NAME = "default_debug.log";  // in the data folder
  static void SetupLogFile();
  static void WriteLog(std::string_view line);
  static void CloseLog();

 private:
  static inline std::ofstream& writer_ = resetAtStart();
};

// A message is a text, a pattern with its values, or a function that is only called if the line is written:
//   LogWriter::Debug("{0} wolves", count);
class LogWriter {
 public:
  ENUM(LogLevel, Void, Debug, Warning, Error);
  static void SetLogLevel(LogLevel level) { minLevel_ = level; }  // drops messages below this level
  static bool CheckLogLevel(LogLevel level) { return level >= minLevel_; }

  // Returns the prefix of a line, "#Kelvo# - [DEBUG] :: ", alone or followed by a message.
  static Text GetPrefixAppFormat(std::string_view typeName) { return GetPrefixAppMsgFormat(typeName, ""); }
  static Text GetPrefixAppMsgFormat(std::string_view typeName, std::string_view message);

  template <class M, class... A>
  static void Void(const M& message, const A&... values) {
    write(LogLevel::Void, message, values...);
  }
  template <class M, class... A>
  static void Debug(const M& message, const A&... values) {
    write(LogLevel::Debug, message, values...);
  }
  template <class M, class... A>
  static void Warning(const M& message, const A&... values) {
    write(LogLevel::Warning, message, values...);
  }
  template <class M, class... A>
  static void Error(const M& message, const A&... values) {
    write(LogLevel::Error, message, values...);
  }
  template <class M, class... A>
  static void Function(std::string_view caller, const M& message, const A&... values) {
    write(LogLevel::Debug, [&] { return std::string(caller) + "." + textOf(message, values...); });
  }
  template <std::invocable F>
  static void RunOnDebug(F onRun) {
    if (Configure::ENABLED) onRun();
  }
  template <class M, class... A>
  static void File(const M& message, const A&... values) {
    if (Configure::FILE_LOG) ResourceSaver::WriteLog(ToTimeStamp().str() + " " + textOf(message, values...));
  }

  static double GetTimeStamp();  // seconds since the first call
  static Text ToTimeStamp();

 private:
  template <class M, class... A>
  static std::string textOf(const M& message, const A&... values) {
    if constexpr (std::invocable<const M&>)
      return std::string(message());
    else if constexpr (sizeof...(A) == 0)
      return std::string(message);
    else
      return format(message, values...);
  }
  template <class M, class... A>
  static void write(LogLevel level, const M& message, const A&... values) {
    if (Configure::ENABLED && CheckLogLevel(level)) print(level, textOf(message, values...));
  }
  static void print(LogLevel level, std::string_view message);

  static inline LogLevel& minLevel_ = resetAtStart(LogLevel::Error);
};

}  // namespace Kelvo::Debugger
