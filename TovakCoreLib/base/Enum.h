#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "TovakCoreLib/base/TypeName.h"

// An enumeration that knows its names, at namespace scope as inside a class: ENUM(JobType, None, Mining, Fishing = 2)
// Values may be numbers, earlier names, and sums of these with |, + or <<.
#define ENUM(Name, ...) ENUM_OF_KIND(false, Name, __VA_ARGS__)

// Enumeration with thousands of names, most of which the code never mentions: those few stand here, a file brings all
// of them through enumCatalogue<Name>().
#define ENUM_CATALOGUE(Name, ...) ENUM_OF_KIND(true, Name, __VA_ARGS__)

#define ENUM_OF_KIND(catalogue, Name, ...)                                                          \
  struct Name##Names {                                                                              \
    enum class Name : int32_t { __VA_ARGS__ };                                                      \
    [[maybe_unused]] friend constexpr std::string_view declarationOf(Name) { return #__VA_ARGS__; } \
    [[maybe_unused]] friend constexpr bool isCatalogue(Name) { return catalogue; }                  \
  };                                                                                                \
  using Name = Name##Names::Name

namespace TovakCoreLib {

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { declarationOf(e); };

// The names of one enumeration, sorted by value taken as unsigned; equal values in the order of the declaration.
class EnumNames {
 public:
  struct Entry {
    std::string name;
    int32_t value;
  };
  EnumNames(std::string_view type, std::string_view declaration, bool catalogue = false, std::string_view outer = {});
  ~EnumNames();

  std::string_view type() const { return type_; }
  std::string_view outer() const { return outer_; }  // the class that it is declared in
  const std::vector<Entry>& entries() const { return entries_; }
  std::string_view nameOf(int32_t value) const;  // empty for a value without name

  // Enumerations above 100 names are read through a table of lower-case names: any case fits, and numbers and lists
  // of names don't count there.
  bool isLarge() const { return catalogue_ || entries_.size() > 100; }
  bool find(std::string_view text, bool ignoreCase, int32_t& value) const;

  // For catalogues: to be filled before anybody reads. A name that came before with another value keeps it and gives
  // an error line.
  void add(std::vector<Entry> more);

 private:
  struct Table;
  std::string_view type_;
  std::string_view outer_;
  std::vector<Entry> entries_;
  bool catalogue_;
  std::unique_ptr<Table> table_;  // entries by lower-case name
};

namespace detail {
template <class E>
EnumNames& namesOf() {
  static EnumNames names(typeName<E>(), declarationOf(E()), isCatalogue(E()), outerTypeName<E>());
  return names;
}
}  // namespace detail

template <NamedEnum E>
const EnumNames& enumNames() {
  return detail::namesOf<E>();
}

template <NamedEnum E>
  requires(isCatalogue(E()))
EnumNames& enumCatalogue() {
  return detail::namesOf<E>();
}

template <NamedEnum E>
std::string_view nameOf(E value) {
  return enumNames<E>().nameOf(int32_t(value));
}

// The name, or the number of a value that has none.
std::string enumText(const EnumNames& names, int32_t value);
template <NamedEnum E>
std::string toText(E value) {
  return enumText(enumNames<E>(), int32_t(value));
}

// An unknown name fails in a small enumeration, and reads as 0 in one above 100 names.
int32_t parseEnum(const EnumNames& names, std::string_view text, bool ignoreCase);
template <NamedEnum E>
E parseEnum(std::string_view text, bool ignoreCase = true) {
  return E(parseEnum(enumNames<E>(), text, ignoreCase));
}

// An unknown name gives false; in an enumeration above 100 names also an error line.
bool tryParseEnum(const EnumNames& names, std::string_view text, bool ignoreCase, int32_t& value);
template <NamedEnum E>
bool tryParseEnum(std::string_view text, bool ignoreCase, E& value) {
  int32_t number = 0;
  if (!tryParseEnum(enumNames<E>(), text, ignoreCase, number)) return false;
  value = E(number);
  return true;
}

}  // namespace TovakCoreLib
