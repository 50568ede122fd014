#pragma once
#include "engine/Engine.h"

namespace Kelvo {

// What the client brings to its first state whenever an engine starts: Engine engine(startUp());
const engine::Engine::StartUp& startUp();

}  // namespace Kelvo
