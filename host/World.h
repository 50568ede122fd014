#pragma once
#include <string>

namespace host {

// Takes the design data, and where one can walk, from a folder that tools/world has made.
void loadWorld(const std::string& folder, const std::string& shields);

}  // namespace host
