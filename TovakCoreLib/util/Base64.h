#pragma once
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// The standard alphabet, padded with "=".
std::string toBase64(ByteView data);
// White space between the digits doesn't count; anything else that is no Base64 throws FormatError.
Bytes fromBase64(std::string_view text);

}  // namespace TovakCoreLib
