#pragma once

namespace engine {

void addEngineClasses();  // all that templates may name, and their files

}  // namespace engine
