#pragma once
#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {

// A list of classes with a common base, to show them all or to find one by its name:
//   static const auto scenarios = TypeUtil<TestScenario>::of<AutoBattle, MoveField>();
template <class BaseType>
class TypeUtil {
 public:
  struct Type {
    std::string_view name;
    std::string_view fullName;  // with its namespace
    Ref<BaseType> (*create)();
  };

  template <class... Classes>
  static TypeUtil of() {
    TypeUtil util;
    util.types_ = {{typeName<Classes>(), fullTypeName<Classes>(), [] { return Ref<BaseType>(make<Classes>()); }}...};
    return util;
  }

  // Returns the types in the order in which they were listed, or sorted by full name.
  List<Type> getTypes(bool sort = false) const {
    auto types = types_;
    if (sort) std::ranges::sort(types, {}, &Type::fullName);
    return types;
  }

  // Returns the first type with this short or full name, or null.
  const Type* findType(std::string_view name, bool useFullName = false, bool ignoreCase = false) const {
    auto same = [&](std::string_view own) { return ignoreCase ? equalsIgnoreCase(own, name) : own == name; };
    return types_.find([&](const Type& type) { return same(type.fullName) || (!useFullName && same(type.name)); });
  }

 private:
  List<Type> types_;
};

}  // namespace TovakCoreLib
