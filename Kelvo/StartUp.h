#pragma once
#include "engine/Engine.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// What the client brings to its first state whenever an engine starts: Engine engine(startUp());
const Engine::StartUp& startUp();

}  // namespace Kelvo
