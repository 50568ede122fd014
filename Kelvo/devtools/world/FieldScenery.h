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

// Generates the scene behind the first screens from a scene file, to which it adds the ground, trees and houses of the
// map. A node that is "like" a figure becomes a copy of it. People have a "clip" that they play, and the layer 1, so
// that cameras can leave them out.
SceneFiles campfireScene(std::string_view sceneFile, const FieldMap& map, const SceneFiles& figures);

// Generates the grass of a field: low beside paths, and none around NPCs.
std::vector<uint8_t> grassFile(const FieldData& field, const FieldMap& map);

}  // namespace Kelvo
