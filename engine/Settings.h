#pragma once
#include <variant>

#include "engine/Base.h"

namespace engine {

// Settings of this device: numbers and texts by key, stored in a file.
class Settings {
 public:
  explicit Settings(std::string file);

  // Returns `orElse` if the key is missing or its value has another type.
  int32_t get(std::string_view key, int32_t orElse) const { return read(key, orElse); }
  float get(std::string_view key, float orElse) const { return read(key, orElse); }
  Text get(std::string_view key, const Text& orElse) const { return read(key, orElse); }
  void set(std::string_view key, int32_t value) { write(key, value); }
  void set(std::string_view key, float value) { write(key, value); }
  void set(std::string_view key, const Text& value) { write(key, value); }

  bool has(std::string_view key) const { return values_.has(key); }
  void remove(std::string_view key);

  // Writes the file if anything has changed. A crash can't damage it. Errors are logged, and the next call tries again.
  void flush();

 private:
  using Value = std::variant<int32_t, float, Text>;
  template <class T>
  T read(std::string_view key, T orElse) const;
  void write(std::string_view key, Value value);

  std::string file_;
  Dict<Text, Value> values_ = empty;
  bool changed_ = false;
};

// Settings of the application, in its data folder. The engine saves them when the application is paused or ends.
Settings& settings();

}  // namespace engine
