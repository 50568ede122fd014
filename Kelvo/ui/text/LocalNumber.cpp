/*
 * Formats a number and then swaps its marks if the selected language writes a decimal comma.
 * Portuguese does so everywhere, while for Spanish the region of the device decides.
 */
#include "Kelvo/ui/text/LocalNumber.h"

#include <algorithm>

#include "engine/platform/Device.h"
#include "Kelvo/core/data/LocalData.h"

namespace Kelvo {

// Mexico and some other countries write 1,234.5 in Spanish. 419 is Latin America as a whole.
static bool hasEnglishMarks(std::string_view locale) {
  static constexpr std::string_view regions[] = {"419", "BZ", "CU", "DO", "GT", "HN", "MX",
                                                 "NI",  "PA", "PE", "PR", "SV", "US"};
  // For "es-MX" the part after the prefix is "MX", which is listed. A phone set to "en-US" fails
  // the prefix test, so Spanish gets the decimal comma there.
  return locale.starts_with("es-") && std::ranges::find(regions, locale.substr(3)) != std::end(regions);
}

static bool hasDecimalComma() {
  auto language = LocalData::CurNation();
  return language == LanguageType::Portuguese ||
         (language == LanguageType::Spanish && !hasEnglishMarks(device().locale()));
}

std::string localNumber(const FormatValue& value, std::string_view numberFormat) {
  auto text = value.text(numberFormat);
  // Both marks are swapped in a single pass, since two replacements in a row would merge them:
  // 1,234.5 becomes 1.234,5.
  if (text.find_first_of(".,") != text.npos && hasDecimalComma())
    for (char& c : text) c = c == '.' ? ',' : c == ',' ? '.' : c;
  return text;
}

}  // namespace Kelvo
