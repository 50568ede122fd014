/*
 * Turns text into numbers and tells malformed text from a number that is out of range.
 * readNumber() trims the text and passes it to the read() overload for integers or for floating
 * point; parse() calls it and turns a failure into an exception. The caller's number is only
 * written on success. Since the template bodies are only visible here, the supported types are
 * instantiated at the end.
 */
#include "TovakCoreLib/base/Number.h"

#include <cerrno>
#include <charconv>
#include <cmath>
#include <cstdlib>

#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

void throwDivision(bool byZero) { throw Error(byZero ? "division by zero" : "the quotient is out of range"); }

namespace {

template <std::integral N>
Parsed read(std::string_view text, N& number) {
  bool minus = text.starts_with('-');
  if (minus || text.starts_with('+')) text.remove_prefix(1);
  // from_chars stops at the first character it can't use and still succeeds, so without this check
  // "4.2" would give 4.
  if (text.empty() || text.find_first_not_of("0123456789") != text.npos) return Parsed::BadFormat;
  uint64_t size = 0;
  auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), size);
  uint64_t most = uint64_t(std::numeric_limits<N>::max());
  // The negative range reaches one further: for int8_t, 127 becomes 128, so "-128" passes and
  // "-129" overflows. An unsigned type only accepts 0 after a minus.
  if (minus) most = std::is_signed_v<N> ? most + 1 : 0;
  if (failure != std::errc() || size > most) return Parsed::Overflow;
  // Negates as unsigned, where wrapping is defined: for int8_t, a size of 128 becomes -128.
  number = N(minus ? 0 - size : size);
  return Parsed::Good;
}

// Like std::from_chars, which the standard library of phones (libc++) only has for whole numbers before version 20.
template <std::floating_point N>
std::from_chars_result readReal(std::string_view text, N& number) {
#ifdef __cpp_lib_to_chars
  return std::from_chars(text.data(), text.data() + text.size(), number);
#else
  std::string digits(text.substr(0, text.find_first_not_of("0123456789.eE+-")));  // strtod also takes "0x1p3"
  char* end = nullptr;
  // strtod doesn't clear errno on success, so an old ERANGE would look like a new failure.
  errno = 0;
  if constexpr (std::is_same_v<N, float>)
    number = std::strtof(digits.c_str(), &end);
  else
    number = std::strtod(digits.c_str(), &end);
  return {text.data() + (end - digits.c_str()), errno == ERANGE ? std::errc::result_out_of_range : std::errc()};
#endif
}

template <std::floating_point N>
Parsed read(std::string_view text, N& number) {
  bool minus = text.starts_with('-');
  auto digits = text.substr(minus || text.starts_with('+'));
  if (!minus) text = digits;
  // Turns away "inf" and "nan", which from_chars accepts, and "+-5", whose plus is already removed
  // from text.
  if (digits.empty() || !(digits[0] == '.' || (digits[0] >= '0' && digits[0] <= '9'))) return Parsed::BadFormat;
  // Declared outside the block because text becomes a view of it.
  std::string plain;
  if (text.find(',') != text.npos) {  // group separators are only allowed before the decimal point
    auto point = std::min(text.find_first_of(".eE"), text.size());
    if (text.find(',', point) != text.npos) return Parsed::BadFormat;
    for (char c : text)
      if (c != ',') plain += c;
    text = plain;
  }
  N value = 0;
  auto [end, failure] = readReal(text, value);
  if (end != text.data() + text.size() || failure == std::errc::invalid_argument) return Parsed::BadFormat;
  if (failure == std::errc::result_out_of_range) {
    // from_chars doesn't distinguish overflow from underflow
    double wide = std::strtod(std::string(text).c_str(), nullptr);
    // Overflow gives a huge value or infinity, underflow one close to 0: "1e-60" read as a float
    // becomes 0.
    if (std::fabs(wide) > 1) return Parsed::Overflow;
    value = N(wide);
  }
  number = value;
  return Parsed::Good;
}

}  // namespace

template <class N>
Parsed readNumber(std::string_view text, N& number) {
  return read(trim(text), number);
}

template <class N>
N parse(std::string_view text) {
  N number{};
  switch (readNumber(text, number)) {
    case Parsed::Good:
      return number;
    case Parsed::Overflow:
      throw OverflowError("'" + std::string(text) + "' is out of range");
    default:
      throw FormatError("'" + std::string(text) + "' is not a number");
  }
}

int32_t toInt(const Text& text) { return text.isAbsent() ? 0 : parse<int32_t>(text); }

#define NUMBER(N)                                      \
  template Parsed readNumber<N>(std::string_view, N&); \
  template N parse<N>(std::string_view);
NUMBER(int8_t)
NUMBER(uint8_t)
NUMBER(int16_t)
NUMBER(uint16_t)
NUMBER(int32_t)
NUMBER(uint32_t)
NUMBER(int64_t)
NUMBER(uint64_t)
NUMBER(float)
NUMBER(double)

}  // namespace TovakCoreLib
