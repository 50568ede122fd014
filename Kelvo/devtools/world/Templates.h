#pragma once
#include "Kelvo/devtools/world/WorldPacker.h"

namespace Kelvo {

// Loads all templates and scenes in a folder such as data/, with the built files, and returns whether they are sound.
// Faults are logged with their file. There must be an Engine, which knows the component classes.
bool checkTemplates(const std::filesystem::path& folder, const WorldFiles& files);

}  // namespace Kelvo
