#pragma once
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

// Formats a number for players, with the marks of the selected language: 1.234,5 in Portuguese, 1,234.5 in English.
// `numberFormat` is the one of FormatValue::text(). The value may also be a text that contains only a formatted number.
// Use it for texts on the screen only, since stored values, messages and logs mustn't depend on the language.
std::string localNumber(const FormatValue& value, std::string_view numberFormat = {});

}  // namespace Kelvo
