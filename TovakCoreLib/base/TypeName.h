#pragma once
#include <string_view>

namespace TovakCoreLib {

namespace detail {
constexpr std::string_view plainTypeName(std::string_view name) {
  if (auto scope = name.find("::"); scope != name.npos) name.remove_prefix(scope + 2);
  constexpr std::string_view unnamed = "(anonymous namespace)::";
  if (name.starts_with(unnamed)) name.remove_prefix(unnamed.size());
  // an enumeration stands in a struct of its own, see ENUM
  if (auto holder = name.rfind("Names::"); holder != name.npos) {
    auto plain = name.substr(holder + 7);
    if (name.substr(0, holder).ends_with(plain)) return plain;
  }
  return name;
}
}  // namespace detail

// With its namespace: "KelvoBattleLib::CombineItem::Result".
template <class T>
constexpr std::string_view fullTypeName() {
  // clang ends the signature with "[T = TovakCoreLib::Name]"
  std::string_view signature = __PRETTY_FUNCTION__;
  signature.remove_suffix(1);
  return signature.substr(signature.find("T = ") + 4);
}

// The type's name without its namespace; nested types keep the outer one: "CombineItem::Result".
template <class T>
constexpr std::string_view typeName() {
  return detail::plainTypeName(fullTypeName<T>());
}

}  // namespace TovakCoreLib
