#pragma once
#include <compare>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>

namespace TovakCoreLib {

// Creates a text, list or map that is present but empty: List<int> ids = empty;
inline constexpr struct Empty {
} empty;

// A UTF-8 text that can be absent. An absent text reads as "", but isn't equal to it, since the wire format, files and
// some rules distinguish the two.
class Text {
 public:
  Text() = default;
  Text(std::nullptr_t) {}
  Text(Empty) : present_(true) {}
  Text(const char* text) : text_(text ? text : ""), present_(text != nullptr) {}
  Text(std::string text) : text_(std::move(text)), present_(true) {}
  Text(std::string_view text) : text_(text), present_(true) {}
  static Text fromUtf16(std::u16string_view text);

  bool isAbsent() const { return !present_; }
  bool isEmpty() const { return text_.empty(); }  // also true if it is absent
  int byteCount() const { return int(text_.size()); }
  std::string_view view() const [[clang::lifetimebound]] { return text_; }
  const std::string& str() const [[clang::lifetimebound]] { return text_; }
  const char* c_str() const [[clang::lifetimebound]] { return text_.c_str(); }
  operator std::string_view() const [[clang::lifetimebound]] { return text_; }
  explicit operator bool() const = delete;  // ambiguous: use isAbsent() or isEmpty()

  // The game measures and hashes texts in UTF-16 units. Invalid UTF-8 is read as U+FFFD.
  std::u16string utf16() const;
  int length() const;

  Text& operator+=(std::string_view more) {
    text_ += more;
    present_ = true;
    return *this;
  }
  friend Text operator+(Text a, std::string_view b) { return std::move(a += b); }

  friend bool operator==(const Text&, const Text&) = default;
  friend bool operator==(const Text& a, std::string_view b) { return a.present_ && a.text_ == b; }
  friend bool operator==(const Text& a, const std::string& b) { return a == std::string_view(b); }
  friend bool operator==(const Text& a, const char* b) { return b ? a == std::string_view(b) : !a.present_; }
  friend std::strong_ordering operator<=>(const Text& a, const Text& b) {
    if (a.present_ != b.present_) return a.present_ <=> b.present_;
    return a.text_.compare(b.text_) <=> 0;
  }

 private:
  std::string text_;
  bool present_ = false;
};

// Only ASCII letters are affected, whatever the device's language.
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
