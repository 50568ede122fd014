#pragma once
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// Uses the standard alphabet, padded with "=".
std::string toBase64(ByteView data);
// Ignores white space. Throws FormatError for anything else that isn't Base64.
Bytes fromBase64(std::string_view text);

}  // namespace TovakCoreLib
