#pragma once
#include <map>
#include <string>
#include <vector>

#include "Kelvo/devtools/world/FieldMap.h"

// Generates the scenes of a field: the ground with its obstacles, and the stage with the settings for battles.
namespace Kelvo {

using SceneFiles = std::map<std::string, std::vector<uint8_t>>;  // by their names in archives
SceneFiles groundScene(const FieldData& field, const FieldMap& map);
SceneFiles stageScene(const Text& map, const List<Ptr<const FieldData>>& fields);  // for all fields on this map

// Generates the grass of a field: low beside paths, and none around NPCs.
std::vector<uint8_t> grassFile(const FieldData& field, const FieldMap& map);

}  // namespace Kelvo
