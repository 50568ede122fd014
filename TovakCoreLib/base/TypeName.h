#pragma once
#include <string_view>

namespace TovakCoreLib {

namespace detail {
constexpr std::string_view plainTypeName(std::string_view signature) {
  // clang ends the signature with "[T = TovakCoreLib::Name]"
  auto name = signature.substr(signature.find("T = ") + 4);
  name.remove_suffix(1);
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

// The type's name without its namespace; nested types keep the outer one: "CombineItem::Result".
template <class T>
constexpr std::string_view typeName() {
  return detail::plainTypeName(__PRETTY_FUNCTION__);
}

}  // namespace TovakCoreLib
