#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "TovakCoreLib/base/TypeName.h"

// Declares an enumeration whose names are available at run time, at namespace or class scope:
//   ENUM(JobType, None, Mining, Fishing = 2)
// Values may be numbers, earlier names, and combinations of these with |, + or <<.
#define ENUM(Name, ...) ENUM_OF_KIND(false, Name, __VA_ARGS__)

// For an enumeration with thousands of names: declares only those that the code uses. All others are loaded from a file
// by enumCatalogue<Name>().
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

// The names of an enumeration, sorted by unsigned value. Names with equal values keep the order of the declaration.
class EnumNames {
 public:
  struct Entry {
    std::string name;
    int32_t value;
  };
  EnumNames(std::string_view type, std::string_view declaration, bool catalogue = false, std::string_view outer = {});
  ~EnumNames();

  std::string_view type() const { return type_; }
  std::string_view outer() const { return outer_; }  // the enclosing class, if there is one
  const std::vector<Entry>& entries() const { return entries_; }
  std::string_view nameOf(int32_t value) const;  // empty if the value has no name

  // Enumerations with more than 100 names are parsed with a hash table. It always ignores case, and doesn't support
  // numbers or lists of names.
  bool isLarge() const { return catalogue_ || entries_.size() > 100; }
  bool find(std::string_view text, bool ignoreCase, int32_t& value) const;

  // Adds the names of a catalogue. Call this before other threads read them. A name that already has a different value
  // keeps it, and an error is logged.
  void add(std::vector<Entry> more);

 private:
  struct Table;
  std::string_view type_;
  std::string_view outer_;
  std::vector<Entry> entries_;
  bool catalogue_;
  std::unique_ptr<Table> table_;  // values by lower-case name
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

// Returns the name, or the number if the value has no name.
std::string enumText(const EnumNames& names, int32_t value);
template <NamedEnum E>
std::string toText(E value) {
  return enumText(enumNames<E>(), int32_t(value));
}

// Throws for an unknown name, but returns 0 if names.isLarge().
int32_t parseEnum(const EnumNames& names, std::string_view text, bool ignoreCase);
template <NamedEnum E>
E parseEnum(std::string_view text, bool ignoreCase = true) {
  return E(parseEnum(enumNames<E>(), text, ignoreCase));
}

// Returns false for an unknown name, and logs an error if names.isLarge().
bool tryParseEnum(const EnumNames& names, std::string_view text, bool ignoreCase, int32_t& value);
template <NamedEnum E>
bool tryParseEnum(std::string_view text, bool ignoreCase, E& value) {
  int32_t number = 0;
  if (!tryParseEnum(enumNames<E>(), text, ignoreCase, number)) return false;
  value = E(number);
  return true;
}

}  // namespace TovakCoreLib
