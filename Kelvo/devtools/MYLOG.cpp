/*
 * Filters log lines by title and writes those that pass with the time since the line before.
 * Check() looks a title up in a dictionary that is read from the settings on first use; a title
 * that it doesn't find is added as enabled and saved, so the stored list grows with use.
 */
#include "Kelvo/devtools/MYLOG.h"

#include <algorithm>
#include <optional>

#include "engine/ResetAtStart.h"
#include "engine/Settings.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo {

namespace {

constexpr std::string_view stored = "MyLogTitles";  // such as "BattleScene:0,Mem Check:1", where 1 means disabled
Dict<Text, bool>& isOff = resetAtStart();           // loaded on first use
std::optional<Stopwatch>& sinceLast = resetAtStart();

// Titles may contain names of models and clips, so this replaces the characters that separate stored entries.
Text keyOf(std::string_view title) {
  std::string key(title);
  std::ranges::replace_if(key, [](char c) { return c == ',' || c == ':'; }, '_');
  return key;
}

void load() {
  isOff = empty;
  auto text = settings().get(stored, Text("")).str();
  for (size_t at = 0; at < text.size();) {
    auto end = std::min(text.find(',', at), text.size());
    auto entry = std::string_view(text).substr(at, end - at);
    // Steps over the comma. After the last entry this is one more than the size, which ends the
    // loop.
    at = end + 1;
    int off = 0;
    // An entry without a colon or without a number behind it is dropped, and its title counts as
    // new.
    if (auto colon = entry.find(':'); colon != entry.npos && tryParse(entry.substr(colon + 1), off))
      isOff.set(entry.substr(0, colon), off == 1);
  }
}

void save() {
  std::string text;
  for (auto [title, off] : isOff) text += format("{0}{1}:{2}", text.empty() ? "" : ",", title, off ? 1 : 0);
  settings().set(stored, Text(text));
}

Text lineOf(std::string_view title, std::string_view line) {
  double elapsed = sinceLast ? sinceLast->milliseconds() : 0;
  // Lines that Check() refuses don't get here, so they don't restart the stopwatch.
  sinceLast.emplace();
  return format("[{0}] {1}  #{2}", title, line, elapsed);
}

}  // namespace

void MYLOG::SetLogEnabled(bool val) { ClientSaveData::LogEnabled.set(val); }

bool MYLOG::Check(std::string_view title) {
  // Comes first, so that no titles are loaded or added while logging is off.
  if (!ClientSaveData::LogEnabled.get()) return false;
  if (isOff.isAbsent()) load();
  auto key = keyOf(title);
  if (auto* off = isOff.find(key)) return !*off;
  isOff.set(key, false);
  save();
  return true;
}

void MYLOG::Log(std::string_view line) {
  if (Check("UNDEFINED")) Logger::log(lineOf("", line));
}
void MYLOG::Log(std::string_view title, std::string_view line) {
  if (Check(title)) Logger::log(lineOf(title, line));
}
void MYLOG::Warning(std::string_view title, std::string_view line) {
  if (Check(title)) Logger::warning(lineOf(title, line));
}
void MYLOG::Error(std::string_view title, std::string_view line) {
  if (Check(title)) Logger::error(lineOf(title, line));
}
void MYLOG::ErrorOnce(std::string_view title, std::string_view line) {
  if (!Check(title)) return;
  Logger::error(lineOf(title, line));
  // Check() has loaded the dictionary and added the title by now, so this changes an existing
  // entry.
  isOff.set(keyOf(title), true);
}

}  // namespace Kelvo
