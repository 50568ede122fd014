#pragma once

namespace engine {

void addEngineClasses();  // all components of the engine that templates may name

}  // namespace engine
