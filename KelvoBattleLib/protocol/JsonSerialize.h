#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/util/JsonForms.h"

namespace KelvoBattleLib {

// The one place through which records become JSON and come back. A text that can't be read gives none and three log
// lines: its length, what is wrong and where, and the call stack. The text itself is never logged, since replies of the
// platform hold one-time passwords.
struct JsonSerialize {
  static std::string serializeToJson(const Record& record, JsonStyle style = {}) { return toJson(record, style); }

  template <class T>
  static Ref<T> deserializeFromJson(std::string_view json, bool logException = true) {
    auto record = make<T>();
    return read(json, *record, logException) ? record : nullptr;
  }
  // A JSON array; anything else gives an empty list.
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
