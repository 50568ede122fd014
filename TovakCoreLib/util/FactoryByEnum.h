#pragma once
#include <functional>

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/base/Ref.h"

namespace TovakCoreLib {

// Creates an object of the class that belongs to a key. Each class in the list provides its own key:
//   static const auto commands = FactoryByEnum<int, Cmd>::of<MoveCmd, PotionCmd>(&Cmd::type);
template <class EnumType, class BaseType>
class FactoryByEnum {
 public:
  // Throws if two classes have the same key.
  template <class... Classes, class GetKey>
  static FactoryByEnum of(GetKey getKey) {
    FactoryByEnum factory;
    (factory.creators_.add(std::invoke(getKey, *make<Classes>()), [] { return Ref<BaseType>(make<Classes>()); }), ...);
    return factory;
  }

  // Returns null if no class has this key.
  Ref<BaseType> create(const EnumType& key) const {
    auto* creator = creators_.find(key);
    return creator ? (*creator)() : nullptr;
  }

 private:
  Dict<EnumType, Ref<BaseType> (*)()> creators_;
};

}  // namespace TovakCoreLib
