#include "TovakCoreLib/base/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstring>

#include "TovakCoreLib/base/Fields.h"
#include "TovakCoreLib/base/Number.h"

namespace TovakCoreLib {

namespace {

// A number in decimal digits: 0.digits * 10^point.
struct Decimal {
  bool minus = false;
  std::string digits;
  int point = 0;

  // Rounds halves away from zero.
  void round(int fraction) {
    int keep = point + fraction;
    if (keep >= int(digits.size())) return;
    bool up = keep >= 0 && digits[keep] >= '5';
    digits.resize(std::max(keep, 0));
    if (up) {
      int i = keep - 1;
      while (i >= 0 && digits[i] == '9') digits[i--] = '0';
      if (i >= 0) {
        ++digits[i];
      } else {
        digits.insert(0, "1");
        ++point;
      }
    }
    if (digits.find_first_not_of('0') == digits.npos) {
      digits.clear();
      point = 0;
      minus = false;
    }
  }
  std::string whole() const {
    if (point <= 0 || digits.empty()) return "";
    std::string text = digits.substr(0, point);
    return text + std::string(point - text.size(), '0');
  }
  std::string fraction(int least) const {
    std::string text(point < 0 && !digits.empty() ? -point : 0, '0');
    if (int(digits.size()) > point) text += digits.substr(std::max(point, 0));
    while (int(text.size()) > least && text.back() == '0') text.pop_back();
    if (int(text.size()) < least) text.resize(least, '0');
    return text;
  }
};

Decimal decimalOf(uint64_t size, bool minus) {
  auto digits = size ? std::to_string(size) : "";
  return {minus, digits, int(digits.size())};
}

// Parses a number in scientific notation, such as -1.25e+07.
Decimal decimalOf(const char* text) {
  Decimal number{*text == '-'};
  for (; *text != 'e'; ++text)
    if (*text >= '0' && *text <= '9') number.digits += *text;
  number.point = std::atoi(text + 1) + 1;
  number.digits.erase(number.digits.find_last_not_of('0') + 1);
  if (number.digits.empty()) number.point = 0;
  return number;
}

// Uses only as many digits as the type can represent reliably, so that players see the expected number.
Decimal decimalOf(double value, int precision) {
  char text[40];
  snprintf(text, sizeof text, "%.*e", precision - 1, value + 0.0);  // -0 becomes 0
  return decimalOf(text);
}

std::string withGroups(std::string whole) {
  for (int i = int(whole.size()) - 3; i > 0; i -= 3) whole.insert(i, ",");
  return whole;
}

std::string fixed(Decimal number, int fraction, bool groups) {
  number.round(fraction);
  std::string whole = number.whole();
  if (whole.empty()) whole = "0";
  std::string text = (number.minus ? "-" : "") + (groups ? withGroups(whole) : whole);
  if (fraction > 0) text += "." + number.fraction(fraction);
  return text;
}

// Formats a number by a pattern: 0 stands for a digit that is always shown, # for one that is only shown if
// significant. Other characters are copied.
std::string pictured(Decimal number, std::string_view picture) {
  int whole = 0, wholeZeros = 0, fraction = 0, fractionZeros = 0;
  bool point = false, groups = false, quoted = false;
  for (char c : picture) {
    if (c == '\'') quoted = !quoted;
    if (quoted) continue;
    if (c == '.') point = true;
    if (c == ',' && whole > 0 && !point) groups = true;
    if (c == '%') number.point += 2;
    if (c != '0' && c != '#') continue;
    if (point) {
      ++fraction;
      if (c == '0') fractionZeros = fraction;
    } else {
      ++whole;
      if (c == '0' || wholeZeros) ++wholeZeros;
    }
  }
  number.round(fraction);
  std::string digits = number.whole();
  if (int(digits.size()) < wholeZeros) digits.insert(0, wholeZeros - digits.size(), '0');
  if (groups) digits = withGroups(digits);
  std::string rest = number.fraction(fractionZeros);

  std::string text = number.minus ? "-" : "";
  bool wholeShown = false, pointShown = false;
  for (char c : picture) {
    if (c == '\'') {
      quoted = !quoted;
    } else if (quoted) {
      text += c;
    } else if (c == '0' || c == '#') {
      if (!wholeShown && !pointShown) text += digits;
      wholeShown = true;
    } else if (c == '.') {
      if (!wholeShown) text += digits;
      if (!pointShown && !rest.empty()) text += "." + rest;
      wholeShown = pointShown = true;
    } else if (c != ',') {
      text += c;
    }
  }
  return text;
}

std::string plain(const Decimal& number, int maxWholeDigits) {
  std::string text = number.minus ? "-" : "";
  std::string whole = number.whole(), fraction = number.fraction(0), power;
  if (number.point > maxWholeDigits || number.point < -4) {
    whole = number.digits.substr(0, 1);
    fraction = number.digits.substr(1);
    char mark[8];
    snprintf(mark, sizeof mark, "E%+03d", number.point - 1);
    power = mark;
  }
  text += whole.empty() ? "0" : whole;
  if (!fraction.empty()) text += "." + fraction;
  return text + power;
}

template <class R>
std::string shortest(R value, int maxWholeDigits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  char text[40] = {};
  std::to_chars(text, text + sizeof text, value, std::chars_format::scientific);
  return plain(decimalOf(text), maxWholeDigits);
}

}  // namespace

std::string grouped(int64_t number) { return FormatValue(number).text("#,###"); }

std::string toText(float value) { return shortest(value, 7); }
std::string toText(double value) { return shortest(value, 15); }

FormatValue::FormatValue(const TeamId& id) : FormatValue(id.value) {}

std::string FormatValue::text(std::string_view numberFormat) const {
  if (kind_ == String) return text_;
  bool real = kind_ == Single || kind_ == Double;
  bool minus = kind_ == Signed && int64_t(whole_) < 0;
  if (real && !std::isfinite(real_)) return toText(real_);
  if (numberFormat.empty() && !real) return minus ? std::to_string(int64_t(whole_)) : std::to_string(whole_);
  int precision = kind_ == Single ? 7 : 15;
  auto number = real ? decimalOf(real_, precision) : decimalOf(minus ? 0 - whole_ : whole_, minus);
  if (numberFormat.empty()) return plain(number, precision);

  int digits = -1;
  bool standard = std::isalpha((unsigned char)numberFormat[0]) &&
                  (numberFormat.size() == 1 || tryParse(numberFormat.substr(1), digits));
  digits = std::min(digits, 99);
  switch (standard ? numberFormat[0] & ~0x20 : 0) {
    case 'F':
      return fixed(number, digits < 0 ? 2 : digits, false);
    case 'N':
      return fixed(number, digits < 0 ? 2 : digits, true);
    case 'P':
      number.point += 2;
      return fixed(number, digits < 0 ? 2 : digits, true) + " %";
    case 'G':
      return text("");
    case 'R':
      return kind_ == Single ? toText(float(real_)) : real ? toText(real_) : text("");
    case 'D':
    case 'X': {
      if (real) return text("");
      std::string result;
      if ((numberFormat[0] & ~0x20) == 'D') {
        result = number.digits;
      } else {
        auto bits = bytes_ < 8 ? whole_ & ((uint64_t(1) << 8 * bytes_) - 1) : whole_;
        char hex[20];
        snprintf(hex, sizeof hex, numberFormat[0] == 'x' ? "%lx" : "%lX", bits);
        result = hex;
        minus = false;
      }
      result.insert(0, std::max<int>(std::max(digits, 1) - int(result.size()), 0), '0');
      return minus ? "-" + result : result;
    }
    default:
      return pictured(number, numberFormat);
  }
}

static std::string fill(std::string_view pattern, std::span<const FormatValue> values, bool strict) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    bool brace = c == '{' || c == '}';
    if (brace && i + 1 < pattern.size() && pattern[i + 1] == c) {
      ++i;
    } else if (c == '{') {
      auto end = pattern.find('}', i);
      auto place = pattern.substr(i + 1, end == pattern.npos ? 0 : end - i - 1);
      auto colon = std::min(place.find(':'), place.size());
      uint32_t index = 0;
      if (tryParse(place.substr(0, colon), index) && index < values.size()) {
        text += values[index].text(place.substr(std::min(colon + 1, place.size())));
        i = end;
        continue;
      }
      if (strict) throw FormatError("no value for the placeholder {" + std::string(place) + "}");
    } else if (brace && strict) {
      throw FormatError("unmatched }");
    }
    text += c;
  }
  return text;
}

std::string formatValues(std::string_view pattern, std::span<const FormatValue> values) {
  return fill(pattern, values, false);
}
std::string formatStrictly(std::string_view pattern, std::span<const FormatValue> values) {
  return fill(pattern, values, true);
}

}  // namespace TovakCoreLib
