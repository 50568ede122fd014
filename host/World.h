#pragma once
#include <string>

namespace host {

// Loads the design data and the walkable areas from a folder created by tools/world.
void loadWorld(const std::string& folder, const std::string& shields);

}  // namespace host
