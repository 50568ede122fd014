/*
 * Holds the untemplated part of JSON reading, where exceptions end as a false result. The
 * templates in the header turn that into null or an empty list.
 */
#include "KelvoBattleLib/protocol/JsonSerialize.h"

#include <nlohmann/json.hpp>

#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

namespace {

void logFailure(std::string_view json) {
  // Works only while a catch block is active, as current_exception is null elsewhere.
  auto failure = std::current_exception();
  Logger::log("JSON text of " + std::to_string(json.size()) + " bytes");
  Logger::log(messageOf(failure));
  Logger::log(stackOf(failure));
}

}  // namespace

bool JsonSerialize::read(std::string_view json, Record& record, bool logException) {
  try {
    fromJson(json, record);
    return true;
  } catch (...) {
    if (logException) logFailure(json);
    return false;
  }
}

bool JsonSerialize::readList(std::string_view json, const std::function<Record&()>& next) {
  try {
    auto items = parseJson(json);
    // Thrown inside the try block, so a wrong shape is logged and reported like a syntax error.
    if (!items.is_array()) throw Error("the top level of the JSON isn't an array");
    for (auto& item : items) {
      if (!item.is_object()) throw Error("an element of the JSON array isn't an object");
      // The record joins the caller's list before it is read, so a failure can leave a partial
      // list, which the caller discards.
      JsonReader(item).read(next());
    }
    return true;
  } catch (...) {
    logFailure(json);
    return false;
  }
}

}  // namespace KelvoBattleLib
