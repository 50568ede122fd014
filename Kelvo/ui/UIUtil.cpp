/*
 * Converts colours to and from hex digits, two for each of red, green and blue, and works out page
 * numbers for lists.
 */
#include "Kelvo/ui/UIUtil.h"

#include <charconv>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo::UIUtil {

namespace {
// Cuts the fraction off: 0.5 gives 127, written as 7F. Shares outside 0 to 1 end up at 0 or 255.
int toByte(float share) { return std::clamp(int(share * 255), 0, 255); }
}  // namespace

Text ColorToHex(const Colour& colour) {
  char hex[7];
  snprintf(hex, sizeof hex, "%02X%02X%02X", toByte(colour.r), toByte(colour.g), toByte(colour.b));
  return hex;
}

Colour HexToColor(std::string_view hex, float alpha) {
  auto share = [&](size_t at) {
    int value = 0;
    auto* start = hex.data() + at;
    // Both characters have to be digits: "1G" stops the parser early, and "-1" parses but is
    // negative. Anything after the sixth character is ignored.
    if (at + 2 > hex.size() || std::from_chars(start, start + 2, value, 16).ptr != start + 2 || value < 0)
      throw Error("Invalid colour: " + std::string(hex));
    return float(value) / 255;
  };
  return {share(0), share(2), share(4), float(toByte(alpha)) / 255};
}

int CalcTotalPage(int count, int countPerPage) {
  if (count == 0) return 0;
  return std::max(0, TovakCoreLib::div(count, countPerPage) - (count % countPerPage == 0));
}

}  // namespace Kelvo::UIUtil
