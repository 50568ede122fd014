#pragma once
#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

template <class T>
struct OmitIfZero;
struct TeamId;

// An argument of format(). Other types are supported if there is a toText(value) for them.
class FormatValue {
 public:
  template <std::integral I>
  FormatValue(I value) : kind_(std::is_signed_v<I> ? Signed : Unsigned), bytes_(sizeof(I)), whole_(uint64_t(value)) {}
  FormatValue(bool value) : text_(value ? "True" : "False") {}
  FormatValue(char value) : text_(1, value) {}
  FormatValue(float value) : kind_(Single), real_(value) {}
  FormatValue(double value) : kind_(Double), real_(value) {}
  template <class T>
    requires std::convertible_to<const T&, std::string_view>
  FormatValue(const T& value) : text_(std::string_view(value)) {}
  template <class T>
  FormatValue(const OmitIfZero<T>& number) : FormatValue(number.value) {}
  FormatValue(const TeamId& id);
  template <class T>
    requires(!std::convertible_to<const T&, std::string_view> && !std::is_arithmetic_v<T>)
  FormatValue(const T& value) : text_(toText(value)) {}

  // Formats the value. `numberFormat` is empty for the plain form, with at most 7 digits for float and 15 for double; R
  // for all digits that are needed to parse the same number again; D, F, N, X or P with a number of digits; or a
  // pattern such as "00", "0.0", "#,##0" or "#'d'".
  std::string text(std::string_view numberFormat) const;

 private:
  enum Kind { String, Signed, Unsigned, Single, Double } kind_ = String;
  int bytes_ = 0;
  uint64_t whole_ = 0;
  double real_ = 0;
  std::string text_;
};

std::string formatValues(std::string_view pattern, std::span<const FormatValue> values);
// The same, but throws for a placeholder that is invalid or has no value.
std::string formatStrictly(std::string_view pattern, std::span<const FormatValue> values);

// Fills in placeholders such as "{0}", "{1:00}" or "{0:F1}"; "{{" is a brace. Patterns come from text tables, so
// placeholders that are invalid or have no value are left unchanged. The result doesn't depend on the device's
// language. This is an object because calls of a function would be ambiguous if a value had a type from std, which also
// has a format().
struct Formatter {
  template <class... A>
  std::string operator()(std::string_view pattern, const A&... values) const {
    return formatValues(pattern, std::array<FormatValue, sizeof...(A)>{FormatValue(values)...});
  }
};
inline constexpr Formatter format;

// Joins the items with the separator. Returns `whenEmpty` if there are none.
template <class Items>
std::string join(const Items& items, std::string_view separator, std::string_view whenEmpty = {}) {
  std::string text;
  bool any = false;
  for (auto&& item : items) {
    if (any) text += separator;
    text += FormatValue(item).text("");
    any = true;
  }
  return any ? text : std::string(whenEmpty);
}

// Appends each text followed by ", ", and a line break after every `length` texts.
template <class Texts>
void appendList(std::string& text, const Texts& list, int length) {
  int inLine = 0;
  for (std::string_view item : list) {
    text.append(item).append(", ");
    if (++inLine != length) continue;
    text += '\n';
    inLine = 0;
  }
}

// Formats a number like 1,234,567. Returns an empty string for 0.
std::string grouped(int64_t number);

// Returns the shortest text that can be parsed back to the same number.
std::string toText(float value);
std::string toText(double value);

}  // namespace TovakCoreLib
