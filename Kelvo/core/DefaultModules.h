#pragma once
#include <span>

namespace engine {
struct ComponentClass;
}

namespace Kelvo {

// The modules of the game, in the order in which they start.
std::span<const engine::ComponentClass* const> defaultModules();

}  // namespace Kelvo
