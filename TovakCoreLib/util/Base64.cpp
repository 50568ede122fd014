/*
 * Converts bytes to Base64 and back in groups of three bytes and four digits. Decoding ignores
 * spaces and line breaks but requires complete groups with their padding.
 */
#include "TovakCoreLib/util/Base64.h"

#include <array>

#include "TovakCoreLib/base/Number.h"

namespace TovakCoreLib {

static constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string toBase64(ByteView data) {
  std::string text;
  text.reserve((data.size() + 2) / 3 * 4);
  for (size_t i = 0; i < data.size(); i += 3) {
    size_t count = std::min<size_t>(3, data.size() - i);
    uint32_t group = data[i] << 16 | (count > 1 ? data[i + 1] << 8 : 0) | (count > 2 ? data[i + 2] : 0);
    // A group of n bytes needs n + 1 digits, so a single byte gives two digits and "==".
    for (size_t digit = 0; digit < 4; ++digit) text += digit <= count ? digits[group >> (18 - 6 * digit) & 63] : '=';
  }
  return text;
}

Bytes fromBase64(std::string_view text) {
  static const auto values = [] {
    std::array<int8_t, 256> table;
    table.fill(-1);
    for (size_t i = 0; i < digits.size(); ++i) table[uint8_t(digits[i])] = int8_t(i);
    return table;
  }();

  Bytes data = empty;
  data.reserve(int(text.size() / 4 * 3));
  uint32_t group = 0;
  int count = 0, padding = 0;
  for (char c : text) {
    if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
    int value = values[uint8_t(c)];
    if (c == '=')
      ++padding;
    else if (value < 0 || padding)
      throw FormatError("invalid Base64");
    // Old bits needn't be cleared: four digits push them above the 24 bits that are read.
    group = group << 6 | uint32_t(c == '=' ? 0 : value);
    if (++count % 4) continue;
    if (padding > 2) throw FormatError("invalid Base64");
    // Each '=' stands for one byte less, so "==" leaves one.
    for (int i = 0; i < 3 - padding; ++i) data.add(uint8_t(group >> (16 - 8 * i)));
  }
  if (count % 4) throw FormatError("invalid Base64");
  return data;
}

}  // namespace TovakCoreLib
