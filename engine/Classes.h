#pragma once

namespace engine {

struct ComponentClass;

void addEngineClasses();  // registers the engine's component and timeline classes, and its file loaders
bool isEngineClass(const ComponentClass& type);

}  // namespace engine
