#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/util/Json.h"

namespace KelvoBattleLib {

// The only place that converts records to JSON and back. If a text can't be read, the functions return null or an empty
// list, and log three lines: the length of the text, the error with its position, and the call stack. The text itself
// is never logged, since replies of the platform contain one-time passwords.
struct JsonSerialize {
  static std::string serializeToJson(const Record& record, JsonStyle style = {}) { return toJson(record, style); }

  template <class T>
  static Ref<T> deserializeFromJson(std::string_view json, bool logException = true) {
    auto record = make<T>();
    return read(json, *record, logException) ? record : nullptr;
  }
  // Reads a JSON array. Returns an empty list for anything else.
  template <class T>
  static List<Ref<T>> deserializeListFromJson(std::string_view json) {
    List<Ref<T>> list = empty;
    bool read = readList(json, [&]() -> Record& { return *list.add(make<T>()); });
    return read ? list : List<Ref<T>>(empty);
  }

 private:
  static bool read(std::string_view json, Record& record, bool logException);
  static bool readList(std::string_view json, const std::function<Record&()>& next);
};

}  // namespace KelvoBattleLib
