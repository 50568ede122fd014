#pragma once
#include <span>
#include <string_view>

namespace engine {
struct ComponentClass;
}

namespace Kelvo {

struct DefaultModule {
  std::string_view name;
  const engine::ComponentClass* type = nullptr;  // none as long as the class doesn't exist
};
// Those of the running game, in the order in which they start.
std::span<const DefaultModule> defaultModules();

}  // namespace Kelvo
