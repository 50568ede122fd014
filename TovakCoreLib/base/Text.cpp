/*
 * Converts between UTF-8 and UTF-16, and handles letter case and white space for ASCII only.
 * toUtf16() and length() both read through nextCharacter(), so they agree on the number of units
 * even if the input is malformed. toUtf8() goes the other way and joins surrogate pairs. Whatever
 * can't be decoded becomes U+FFFD instead of an error.
 */
#include "TovakCoreLib/base/Text.h"

#include <algorithm>
#include <cstdint>

namespace TovakCoreLib {

namespace {

// Bytes from 0x80 on pass unchanged, so multi-byte UTF-8 characters stay intact.
char lowerLetter(char c) { return c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c; }

// Removes the first character and returns it. For malformed input, removes one byte and returns U+FFFD.
char32_t nextCharacter(std::string_view& text) {
  // Reads 0 past the end. That is no continuation byte, so a character that is cut off fails the
  // check in the loop.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  auto first = byte(0);
  // 0xC0 and 0xC1 count as malformed, because they could only begin overlong forms.
  int more = first < 0x80                    ? 0
             : first >= 0xC2 && first < 0xE0 ? 1
             : (first & 0xF0) == 0xE0        ? 2
             : (first & 0xF8) == 0xF0        ? 3
                                             : -1;
  // Keeps the payload bits of the first byte. E2 82 AC gives 2, then 0x82, then 0x20AC.
  char32_t c = more <= 0 ? first : first & (0x3F >> more);
  for (int i = 1; i <= more; ++i) {
    if ((byte(i) & 0xC0) != 0x80)
      more = -1;
    else
      c = c << 6 | (byte(i) & 0x3F);
  }
  bool overlong = (more == 2 && c < 0x800) || (more == 3 && c < 0x10000);
  if (more < 0 || overlong || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) {
    // Only one byte goes, so a valid character right after a broken one is still read.
    text.remove_prefix(1);
    return 0xFFFD;
  }
  text.remove_prefix(more + 1);
  return c;
}

}  // namespace

std::string lower(std::string_view text) {
  std::string result(text);
  std::transform(result.begin(), result.end(), result.begin(), lowerLetter);
  return result;
}

bool equalsIgnoreCase(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](char x, char y) { return lowerLetter(x) == lowerLetter(y); });
}

std::string_view trim(std::string_view text) {
  constexpr auto space = " \t\n\v\f\r";
  auto first = text.find_first_not_of(space);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(space) - first + 1);
}

std::u16string toUtf16(std::string_view utf8) {
  std::u16string result;
  result.reserve(utf8.size());
  while (!utf8.empty()) {
    char32_t c = nextCharacter(utf8);
    if (c < 0x10000) {
      result += char16_t(c);
    } else {
      // 0xD7C0 is 0xD800 - (0x10000 >> 10), so the offset is subtracted in the same step: U+1F600
      // becomes D83D DE00.
      result += char16_t(0xD7C0 + (c >> 10));
      result += char16_t(0xDC00 + (c & 0x3FF));
    }
  }
  return result;
}

std::string toUtf8(std::u16string_view utf16) {
  std::string result;
  result.reserve(utf16.size());
  for (size_t i = 0; i < utf16.size(); ++i) {
    char32_t c = utf16[i];
    bool leads = c >= 0xD800 && c < 0xDC00;
    if (leads && i + 1 < utf16.size() && utf16[i + 1] >= 0xDC00 && utf16[i + 1] < 0xE000) {
      // Reverses the step in toUtf16(); ++i consumes the second half of the pair.
      c = ((c - 0xD7C0) << 10) | (utf16[++i] & 0x3FF);
    } else if (c >= 0xD800 && c < 0xE000) {
      c = 0xFFFD;  // unpaired surrogate
    }
    if (c < 0x80) {
      result += char(c);
    } else if (c < 0x800) {
      result += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
      result += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
      result +=
          {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    }
  }
  return result;
}

Text Text::fromUtf16(std::u16string_view text) { return Text(toUtf8(text)); }
std::u16string Text::utf16() const { return toUtf16(text_); }

int Text::length() const {
  int count = 0;
  for (auto rest = view(); !rest.empty();) count += nextCharacter(rest) < 0x10000 ? 1 : 2;
  return count;
}

}  // namespace TovakCoreLib
