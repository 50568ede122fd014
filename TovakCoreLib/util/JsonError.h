#pragma once
#include "TovakCoreLib/util/Json.h"

namespace TovakCoreLib {

// Thrown by JsonReader. The message contains nothing of the text, which may contain secrets.
struct JsonError : Error {
  explicit JsonError(std::string message, const Json* value = nullptr, const EnumNames* names = nullptr)
      : Error(std::move(message)), value(value), names(names) {}
  const Json* value;       // the wrong value in the JSON that was read; null if unknown
  const EnumNames* names;  // the possible values; null if it isn't an enumeration
};

}  // namespace TovakCoreLib
