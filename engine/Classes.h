#pragma once

namespace engine {

struct ComponentClass;

void addEngineClasses();  // all that templates may name, and their files
bool isEngineClass(const ComponentClass& type);

}  // namespace engine
