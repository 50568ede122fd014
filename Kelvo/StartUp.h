#pragma once
#include "engine/Engine.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The functions that initialize the client whenever an engine starts: Engine engine(startUp());
const Engine::StartUp& startUp();

}  // namespace Kelvo
