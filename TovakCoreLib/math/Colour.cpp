/*
 * Turns a text into a colour by trying the names first, and then hexadecimal digits. An unknown
 * name fails the check of the length or of the digits, and gives no value.
 */
#include "TovakCoreLib/math/Colour.h"

#include <charconv>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace TovakCoreLib {

RECORDS(Colour)

std::optional<Colour> parseColour(std::string_view text) {
  constexpr std::pair<std::string_view, Colour> names[] = {
      {"black", {0, 0, 0}},         {"blue", {0, 0, 1}},      {"cyan", {0, 1, 1}},
      {"gray", {0.5f, 0.5f, 0.5f}}, {"green", {0, 1, 0}},     {"grey", {0.5f, 0.5f, 0.5f}},
      {"magenta", {1, 0, 1}},       {"orange", {1, 0.5f, 0}}, {"purple", {0.6f, 0.1f, 0.9f}},
      {"red", {1, 0, 0}},           {"white", {1, 1, 1}},     {"yellow", {1, 1, 0}},
  };
  for (auto& [name, colour] : names)
    if (equalsIgnoreCase(text, name)) return colour;

  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.size() != 6 && text.size() != 8) return {};
  uint32_t bits = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
  // from_chars stops at the first character that isn't a digit, so "ff00zz" succeeds, but with
  // `end` too early.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  // Without an opacity the colour is opaque: ff8800 becomes ff8800ff.
  if (text.size() == 6) bits = bits << 8 | 255;
  auto part = [&](int shift) { return float(bits >> shift & 255) / 255; };
  return Colour{part(24), part(16), part(8), part(0)};
}

}  // namespace TovakCoreLib
