#pragma once
#include <concepts>
#include <cstdint>
#include <limits>
#include <string_view>
#include <type_traits>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {

class Text;

// Conversions from floating point truncate the fraction and clamp to the range of the type. NaN gives 0.
template <std::integral I>
constexpr I saturate(double value) {
  // 2^63 and 2^64 can be represented exactly as double, but the largest integers can't, hence >=
  constexpr double top = std::is_signed_v<I> ? double(uint64_t(1) << (8 * sizeof(I) - 1))
                                             : 2.0 * double(uint64_t(1) << (8 * sizeof(I) - 1));
  if (value != value) return 0;
  if (value >= top) return std::numeric_limits<I>::max();
  if (value <= double(std::numeric_limits<I>::min())) return std::numeric_limits<I>::min();
  return I(value);
}
constexpr int32_t toInt(double value) { return saturate<int32_t>(value); }
constexpr int64_t toLong(double value) { return saturate<int64_t>(value); }
// Negative values are converted to a signed number first: -1.5 gives 4294967295.
constexpr uint32_t toUInt(double value) { return value < 0 ? uint32_t(toInt(value)) : saturate<uint32_t>(value); }
constexpr uint64_t toULong(double value) { return value < 0 ? uint64_t(toLong(value)) : saturate<uint64_t>(value); }

[[noreturn]] void throwDivision(bool byZero);

template <std::integral A, std::integral B>
constexpr std::common_type_t<A, B> div(A a, B b) {
  using I = std::common_type_t<A, B>;
  if (b == 0) throwDivision(true);
  if constexpr (std::is_signed_v<I>) {
    if (I(b) == -1 && I(a) == std::numeric_limits<I>::min()) throwDivision(false);
  }
  return I(a) / I(b);
}

template <std::integral A, std::integral B>
constexpr std::common_type_t<A, B> mod(A a, B b) {
  using I = std::common_type_t<A, B>;
  if (b == 0) throwDivision(true);
  if constexpr (std::is_signed_v<I>) {
    if (I(b) == -1) return 0;  // the processor would trap on the smallest value
  }
  return I(a) % I(b);
}

// Errors of parse().
struct FormatError : Error {
  using Error::Error;
};
struct OverflowError : Error {
  using Error::Error;
};

enum class Parsed { Good, BadFormat, Overflow };

// Parses a number independently of the locale. Surrounding white space and a sign are allowed; floating-point numbers
// may also have a fraction, an exponent and group separators. Defined for int8 to uint64, float and double.
template <class N>
Parsed readNumber(std::string_view text, N& number);

template <class N>
bool tryParse(std::string_view text, N& number) {
  return readNumber(text, number) == Parsed::Good;
}
// Throws FormatError or OverflowError.
template <class N>
N parse(std::string_view text);
// The same, but an absent text gives 0.
int32_t toInt(const Text& text);

}  // namespace TovakCoreLib
