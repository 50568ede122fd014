#pragma once

namespace engine {

void addEngineClasses();  // all components of the engine that templates may name
void addEngineFiles();    // all kinds of assets beside pictures

}  // namespace engine
