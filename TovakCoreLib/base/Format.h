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
struct IfSet;
struct TeamId;

// Argument of format(). Other types take part when toText(value) gives their text.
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
  FormatValue(const IfSet<T>& number) : FormatValue(number.value) {}
  FormatValue(const TeamId& id);
  template <class T>
    requires(!std::convertible_to<const T&, std::string_view> && !std::is_arithmetic_v<T>)
  FormatValue(const T& value) : text_(toText(value)) {}

  // How: "" plain, a float with at most 7 digits and a double with 15; R with all it takes to read the same number
  // back; D, F, N, X, P with a number of digits; or a picture such as "00", "0.0", "#,##0" or "#'d'".
  std::string text(std::string_view how) const;

 private:
  enum Kind { String, Signed, Unsigned, Single, Double } kind_ = String;
  int bytes_ = 0;
  uint64_t whole_ = 0;
  double real_ = 0;
  std::string text_;
};

std::string formatValues(std::string_view pattern, std::span<const FormatValue> values);
// Throws where that one leaves a place as it is.
std::string formatStrictly(std::string_view pattern, std::span<const FormatValue> values);

// Patterns come from text tables: "{0}", "{1:00}", "{0:F1}"; "{{" is a brace. A place that no value fills, or that
// can't be read, stays as it is. Always the invariant form, whatever the device's language.
template <class... A>
std::string format(std::string_view pattern, const A&... values) {
  return formatValues(pattern, std::array<FormatValue, sizeof...(A)>{FormatValue(values)...});
}

// The items as texts with the separator between them. A list without any gives `whenEmpty`.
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

// Adds the texts with ", " behind each, and a new line after every `length` of them.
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

// 1,234,567; but 0 shows nothing.
std::string grouped(int64_t number);

// The shortest text that reads back as the same number.
std::string toText(float value);
std::string toText(double value);

}  // namespace TovakCoreLib
