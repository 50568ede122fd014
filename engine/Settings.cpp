/*
 * Keeps settings in memory and stores them in a JSON file. The constructor reads the file once,
 * set() and remove() change only values_ and mark it as changed, and flush() writes everything
 * back. No destructor saves anything, so changes since the last flush() are lost.
 */
#include "engine/Settings.h"

#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {

Settings::Settings(std::string file) : file_(std::move(file)) {
  if (!files::exists(file_)) return;
  try {
    Json all = parseJson(files::readText(file_));
    for (auto& [key, value] : all.items()) {
      // Integers come first, since is_number() is true for them as well. Values of other kinds,
      // such as true or lists, are skipped and therefore missing from the next file written.
      if (value.is_number_integer())
        values_.set(key, toInt(value.get<int64_t>()));
      else if (value.is_number())
        values_.set(key, value.get<float>());
      else if (value.is_string())
        values_.set(key, Text(value.get<std::string>()));
    }
  } catch (...) {
    Logger::exception("While reading " + file_);
  }
}

template <class T>
T Settings::read(std::string_view key, T orElse) const {
  auto* value = values_.find(key);
  auto* held = value ? std::get_if<T>(value) : nullptr;
  return held ? *held : orElse;
}
// The template is defined here but called from the header, so each type that get() offers needs
// its instantiation.
template int32_t Settings::read(std::string_view, int32_t) const;
template float Settings::read(std::string_view, float) const;
template Text Settings::read(std::string_view, Text) const;

void Settings::write(std::string_view key, Value value) {
  values_.set(key, std::move(value));
  changed_ = true;
}

void Settings::remove(std::string_view key) { changed_ |= values_.remove(key); }

void Settings::flush() {
  if (!changed_) return;
  Json all = Json::object();
  for (auto [key, value] : values_) {
    auto& place = all[key.str()];
    if (auto* text = std::get_if<Text>(&value))
      place = text->str();
    else if (auto* number = std::get_if<float>(&value))
      place = *number;
    else
      place = std::get<int32_t>(value);
  }
  try {
    // Bytes that aren't valid UTF-8 are replaced, since dump() would otherwise throw. changed_ is
    // cleared only after the write has succeeded.
    files::write(file_, all.dump(2, ' ', false, Json::error_handler_t::replace));
    changed_ = false;
  } catch (...) {
    Logger::exception("While saving the settings");
  }
}

Settings& settings() {
  static Settings settings(files::dataFolder() + "/settings.json");
  return settings;
}

}  // namespace engine
