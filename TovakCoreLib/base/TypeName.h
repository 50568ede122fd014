#pragma once
#include <string_view>

namespace TovakCoreLib {

namespace detail {
constexpr std::string_view withoutNamespace(std::string_view name) {
  if (auto scope = name.find("::"); scope != name.npos) name.remove_prefix(scope + 2);
  constexpr std::string_view unnamed = "(anonymous namespace)::";
  if (name.starts_with(unnamed)) name.remove_prefix(unnamed.size());
  return name;
}

struct EnumTypeName {
  std::string_view outer, plain;
};
// ENUM declares an enumeration in a struct of its own: "BuyItem::ResultTypeNames::ResultType"
constexpr EnumTypeName enumTypeName(std::string_view name) {
  auto holder = name.rfind("Names::");
  if (holder == name.npos) return {};
  auto plain = name.substr(holder + 7);
  auto outer = name.substr(0, holder);
  if (!outer.ends_with(plain)) return {};
  outer.remove_suffix(plain.size());
  if (outer.ends_with("::")) outer.remove_suffix(2);
  return {outer, plain};
}
}  // namespace detail

// Returns the name of a type with its namespace: "KelvoBattleLib::CombineItem::Result".
template <class T>
constexpr std::string_view fullTypeName() {
  // clang ends the signature with "[T = TovakCoreLib::Name]"
  std::string_view signature = __PRETTY_FUNCTION__;
  signature.remove_suffix(1);
  return signature.substr(signature.find("T = ") + 4);
}

// Returns the name of a type without its namespace. Nested types include the outer one: "CombineItem::Result".
template <class T>
constexpr std::string_view typeName() {
  auto name = detail::withoutNamespace(fullTypeName<T>());
  auto asEnum = detail::enumTypeName(name);
  return asEnum.plain.empty() ? name : asEnum.plain;
}

// Returns the name of the class that contains an enumeration, or an empty string.
template <class T>
constexpr std::string_view outerTypeName() {
  return detail::enumTypeName(detail::withoutNamespace(fullTypeName<T>())).outer;
}

}  // namespace TovakCoreLib
