#pragma once
#include <compare>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>

namespace TovakCoreLib {

// Marks a text, list or map that is there and holds nothing: List<int> ids = empty;
inline constexpr struct Empty {
} empty;

// UTF-8 text that may be absent. Absent reads as "" everywhere, but isn't equal to it: the wire, the files and some
// rules tell the two apart.
class Text {
 public:
  Text() = default;
  Text(std::nullptr_t) {}
  Text(Empty) : there_(true) {}
  Text(const char* text) : text_(text ? text : ""), there_(text != nullptr) {}
  Text(std::string text) : text_(std::move(text)), there_(true) {}
  Text(std::string_view text) : text_(text), there_(true) {}
  static Text fromUtf16(std::u16string_view text);

  bool isNone() const { return !there_; }
  bool isEmpty() const { return text_.empty(); }  // also when absent
  int bytes() const { return int(text_.size()); }
  std::string_view view() const [[clang::lifetimebound]] { return text_; }
  const std::string& str() const [[clang::lifetimebound]] { return text_; }
  const char* c_str() const [[clang::lifetimebound]] { return text_.c_str(); }
  operator std::string_view() const [[clang::lifetimebound]] { return text_; }
  explicit operator bool() const = delete;  // absent, or empty? say which

  // The game counts and hashes texts in UTF-16 units. Bytes that are no UTF-8 read as U+FFFD.
  std::u16string utf16() const;
  int length() const;

  Text& operator+=(std::string_view more) {
    text_ += more;
    there_ = true;
    return *this;
  }
  friend Text operator+(Text a, std::string_view b) { return std::move(a += b); }

  friend bool operator==(const Text&, const Text&) = default;
  friend bool operator==(const Text& a, std::string_view b) { return a.there_ && a.text_ == b; }
  friend bool operator==(const Text& a, const std::string& b) { return a == std::string_view(b); }
  friend bool operator==(const Text& a, const char* b) { return b ? a == std::string_view(b) : !a.there_; }
  friend std::strong_ordering operator<=>(const Text& a, const Text& b) {
    if (a.there_ != b.there_) return a.there_ <=> b.there_;
    return a.text_.compare(b.text_) <=> 0;
  }

 private:
  std::string text_;
  bool there_ = false;
};

// Plain Latin letters change; all others stay, in whatever language the device runs.
std::string lower(std::string_view text);
bool equalsIgnoreCase(std::string_view a, std::string_view b);
std::string_view trim(std::string_view text);

std::u16string toUtf16(std::string_view utf8);
std::string toUtf8(std::u16string_view utf16);

}  // namespace TovakCoreLib

template <>
struct std::hash<TovakCoreLib::Text> {
  size_t operator()(const TovakCoreLib::Text& text) const { return std::hash<std::string_view>()(text); }
};
